/*
 * Answers what the chain's settings are and what a branch is. Both setting calls read the same
 * settingsOf, which chooses by edition; one returns the record itself and the other a list of Code
 * and Value pairs, so a change there reaches both.
 */
import { TenantType } from '../src/common/enums'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

/** How tenants let their branches order goods: "Y" and "N", and a number of days. */
const settingsOf = ({ edition }: Tenant): Record<string, string> =>
  edition === TenantType.varsen
    ? {
        JoinBranchCashAndCarry: 'Y',
        YHSheetValidate: '15',
        IsDeliverBranchCanChange: 'N',
        RequiredSheetShowBranchStock: 'Y',
        IsYHDisableEditPrice: 'N',
        IsDBByOriginalSheetsControll: 'N',
        IsAllocationSheetNotAllowToUpdatePrice: 'Y',
      }
    : {
        JoinBranchCashAndCarry: 'N',
        IsDeliverBranchCanChange: 'Y',
        RequiredSheetShowBranchStock: 'N',
        IsYHDisableEditPrice: 'Y',
        IsDBByOriginalSheetsControll: edition === TenantType.dalvo ? 'N' : 'Y',
        IsAllocationSheetNotAllowToUpdatePrice: 'N',
      }

export const chainSettings: Area = {
  calls: {
    'api/v1/chain/setting': ({ tenant }: Ask) => ok(settingsOf(tenant)),

    'qvtool/ClientQVTool/GetChainSetting': ({ tenant }: Ask) =>
      ok(Object.entries(settingsOf(tenant)).map(([Code, Value]) => ({ Code, Value }))),

    // The second store is the usual shipper of the others.
    'api/v1/branch/(?<Id>\\d+)': ({ tenant, params }: Ask<{ Id: string }>) => {
      // The number comes out of the path as text, and the Ids are numbers.
      const branch = tenant.branches.find(({ Id }) => Id === Number(params.Id))
      // Undefined when the tenant has fewer than three branches, as places are counted from 0.
      const DefaultYHBranchId = tenant.branches[2]?.Id
      return branch ? ok({ ...branch, DefaultYHBranchId }) : refuse('门店不存在')
    },
  },
}
