import { isQuaden } from '@/common/edition'
import { pick } from '@/common/pick'
import type { Choice } from '@/common/pickers'

export interface PartyRow {
  /** The property that shows the row. */
  shownBy: 'showCustomer' | 'showSupplier' | 'showBranch' | 'showOperator' | 'showApprover'
  /** What lists call it when they ask the back end. */
  condition: 'CustomerId' | 'VendorId' | 'BranchId' | 'OperId' | 'ApproverId'
  label: string
  pick: (current?: Choice) => Promise<Choice | undefined>
}

/** Those that were chosen. */
export type Parties = Partial<Record<PartyRow['condition'], Choice>>

const pickOperator = (current?: Choice) => pick('operator', { current, queryLoginBranch: true })

/** Whom and what a document may be searched by, in the order of the rows. */
export const partyRows: PartyRow[] = [
  {
    shownBy: 'showCustomer',
    condition: 'CustomerId',
    label: '批发客户',
    pick: (current) => pick('customer', { current }),
  },
  {
    shownBy: 'showSupplier',
    condition: 'VendorId',
    label: '供应商',
    pick: (current) =>
      pick('supplier', {
        current,
        VenderType: '0,1,3',
        status: isQuaden() ? ['0', '2'] : undefined,
      }),
  },
  {
    shownBy: 'showBranch',
    condition: 'BranchId',
    label: '门店',
    pick: (current) => pick('branch', { current }),
  },
  {
    shownBy: 'showOperator',
    condition: 'OperId',
    label: '制单人',
    pick: pickOperator,
  },
  {
    shownBy: 'showApprover',
    condition: 'ApproverId',
    label: '审核人',
    pick: pickOperator,
  },
]
