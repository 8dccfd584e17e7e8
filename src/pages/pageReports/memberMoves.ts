import { money, quantity } from '@/common/numberFormat'
import type { Column } from '@/kit/report/report'
import type { MovementSums, Savings } from '@/services/report'
import { dayOf } from '@/utils/date'

export const subtotalOfMoves = ({ TotalAmount, SheetCount }: MovementSums) =>
  `${money(TotalAmount)} | ${quantity(SheetCount)}笔`

export const movedOn = ({ OperDate }: { OperDate?: string }) => dayOf(OperDate)

/** What was paid in or spent, below the day and what it was for. */
export const savingsColumns = <Row extends Savings>(
  name: string,
  field: keyof Row & string,
  gift: keyof Row & string = 'GiveAmount',
): Column<Row>[] => [
  { name: '会员卡', field: 'MemberCode', below: { field: 'MemberName' }, width: 1.8 },
  { name, field, below: { field: 'OperDate', text: movedOn } },
  { name: '金额', field: 'SavingAmount', kind: 'amount', isActive: true },
  { name: '赠送', field: gift, kind: 'amount' },
  { name: '实付', field: 'RealAmount', kind: 'amount' },
]

/** The document behind the movement, and what there is left since. */
export const noteOf = ({ BillNo, BranchName }: Savings, balance: Savings['RealAmount'] = 0) =>
  `${BillNo}【${BranchName}】余额：${money(balance)}`
