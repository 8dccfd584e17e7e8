import { TenantType } from '../src/common/enums'
import type { MerchantAccount, PayCodes } from '../src/services/payInterfaceSetting'
import { perTenant } from './goods'
import { newerPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { posClientsOf } from './posClients'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Tenant } from './world'

/** One tenant has no account with either service. */
function accountsOf({ edition, id, name }: Tenant, type: number): MerchantAccount[] {
  if (edition === TenantType.dalvo) return []
  return [name, `${name}（文三路店）`, `${name}城西银泰城旗舰体验店专用收款账户`].map(
    (mch_name, index) => ({
      mch_no: `${type === 1 ? 'HN' : '8983301'}${id}${index + 1}`,
      mch_name,
      mch_type: index + 1,
      mch_open_date: `2025-0${index + 3}-18`,
      MchTypeName: ['聚合支付', '直连支付'][index % 2],
      pay_channel_name: ['随行付', '富友', '乐刷'][index],
    }),
  )
}

/** The accounts of branches and tills, by whose they are. */
const chosenOf = perTenant((tenant): Map<string, PayCodes> => {
  const [headOffice, store] = tenant.branches
  const [first, second] = accountsOf(tenant, 1)
  const [card] = accountsOf(tenant, 2)
  return new Map([
    [placeOf(headOffice?.Id), { HrluPayCode: first?.mch_no, UnionPayCode: card?.mch_no }],
    [placeOf(store?.Id), { HrluPayCode: second?.mch_no }],
  ])
})

const placeOf = (branchId = 0, tillId = 0) => `${branchId} ${tillId}`

/** Own stores have accounts of their own, franchises and the second store share the head office's. */
const isIndependent = ({ branches }: Tenant, branch: Branch) => branches.indexOf(branch) === 1

function listBranches({ tenant, params }: Ask<Paging & { Query?: string }>) {
  const { branches } = tenant
  const rows = branches
    .filter(({ Code, Name }) => `${Code} ${Name}`.includes(params.Query ?? ''))
    .map((branch) => {
      const owner = isIndependent(tenant, branch) ? branch : branches[0]
      return {
        BranchId: branch.Id,
        BranchCode: branch.Code,
        BranchName: branch.Name,
        BranchType: branch.Type,
        IsPaymentIndependent: owner === branch && branch.Type !== 'Z' ? 'Y' : 'N',
        ...chosenOf(tenant).get(placeOf(owner?.Id)),
      }
    })
  return ok(newerPage(rows, params))
}

const listTills = ({ tenant, params }: Ask<{ BranchId: string }>) =>
  ok(
    posClientsOf(tenant)
      .list.filter(({ BranchId }) => BranchId === Number(params.BranchId))
      .map(({ Id, Code, Name }) => ({
        PosclientId: Id,
        PosclientCode: Code,
        PosclientName: Name,
        ...chosenOf(tenant).get(placeOf(Number(params.BranchId), Id)),
      })),
  )

const change =
  (type: 1 | 2, field: keyof PayCodes) =>
  ({ tenant, params }: Ask<PayCodes & { BranchId: number; PosclientId?: number }>) => {
    const code = params[field] ?? ''
    if (code && !accountsOf(tenant, type).some(({ mch_no }) => mch_no === code)) {
      return refuse('商户号不存在')
    }
    const place = placeOf(params.BranchId, params.PosclientId)
    chosenOf(tenant).set(place, { ...chosenOf(tenant).get(place), [field]: code })
    return ok()
  }

export const payAccounts: Area = {
  calls: onlyWith('branchPaymentList', {
    'api/v1/PayInterfaceSetting/index': listBranches,
    'api/v1/PayInterfaceSetting/getclientpaysetting': listTills,
    'api/v1/PayInterfaceSetting/getaccountlist': ({ tenant, params }: Ask<{ type: string }>) =>
      ok(accountsOf(tenant, Number(params.type))),
    'api/v1/PayInterfaceSetting/updatehrlupay': change(1, 'HrluPayCode'),
    'api/v1/PayInterfaceSetting/updateunionpay': change(2, 'UnionPayCode'),
  }),
}
