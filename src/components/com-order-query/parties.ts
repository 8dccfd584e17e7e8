import { isQuaden } from '@/common/edition'
import { pick } from '@/common/pick'
import type { Choice, Pickers } from '@/common/pickers'

export interface PartyRow {
  /** The property that shows the row. */
  shownBy: 'showCustomer' | 'showSupplier' | 'showBranch' | 'showOperator' | 'showApprover'
  /** What lists call it when they ask the back end. */
  condition: 'CustomerId' | 'VendorId' | 'BranchId' | 'OperId' | 'ApproverId'
  label: string
  kind: keyof Pickers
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
    kind: 'customer',
    pick: (current) => pick('customer', { current }),
  },
  {
    shownBy: 'showSupplier',
    condition: 'VendorId',
    label: '供应商',
    kind: 'supplier',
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
    kind: 'branch',
    pick: (current) => pick('branch', { current }),
  },
  {
    shownBy: 'showOperator',
    condition: 'OperId',
    label: '制单人',
    kind: 'operator',
    pick: pickOperator,
  },
  {
    shownBy: 'showApprover',
    condition: 'ApproverId',
    label: '审核人',
    kind: 'operator',
    pick: pickOperator,
  },
]
