import { money, quantity } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { open, useOptions } from '@/common/wxp'
import type { Column, Where } from '@/kit/report/report'
import type { PartnerSales, ReportQuery, Subtotal } from '@/services/report'

type Sales = Column<PartnerSales>
type Named = Omit<Sales, 'name'>

const nameFirst: Named = { field: 'Name', below: { field: 'Code' } }
export const codeFirst: Named = { field: 'Code', below: { field: 'Name' } }

/**
 * For reports on the sales of partners or salespersons. A tap on one leads to the goods behind it,
 * where there is a screen for them.
 */
export const partnerRows = (
  name: string | ((count: number) => string),
  columns: Sales[],
  goods?: string,
  named = nameFirst,
) => ({
  keyOf: ({ Id }: PartnerSales) => Id,
  columns: (_: unknown, { length }: PartnerSales[]): Sales[] => [
    {
      ...named,
      name: typeof name === 'string' ? name : name(length),
      sort: 'VendorCode',
    },
    ...columns,
  ],
  tap: goods
    ? ({ Id, Name }: PartnerSales, where: Where) =>
        open(`/pages/pageReports/${goods}/${goods}`, { ...where, partner: { Id, Name } })
    : undefined,
})

/** For the reports on those goods. Whose they are is asked for by this field, and stays. */
export function goodsBehind(field: keyof ReportQuery, columns: Sales[], named = nameFirst) {
  const { partner } = useOptions<{ partner?: Choice }>()
  return {
    keyOf: ({ Code }: PartnerSales) => Code,
    ask: (): ReportQuery => ({ [field]: partner?.Id ?? 0 }),
    columns: (): Sales[] => [{ ...named, name: '商品', sort: 'ItemCode', width: 2 }, ...columns],
  }
}

export const quantitySold: Sales = { name: '数量', field: 'Qty', kind: 'quantity' }
export const amountSold: Sales = {
  name: '金额',
  field: 'Amount',
  sort: 'SaleAmount',
  kind: 'amount',
  isActive: true,
}
export const commission: Sales = { name: '提成金额', field: 'Commission', kind: 'amount' }
export const profit = (isSecret = !session.hasInPriceGrant): Sales => ({
  name: '毛利',
  field: 'ProfitAmount',
  kind: 'amount',
  isSecret,
  below: { field: 'Rate', kind: 'percent', isProfit: true },
})

/** What suppliers deliver, and what it costs. */
export const supplied = (): Sales[] => [
  { name: '经营方式', field: 'BusinessWayDesc', sort: 'BusinessWay', width: 1 },
  amountSold,
  { name: '成本', field: 'CostAmount', kind: 'amount', isSecret: !session.hasInPriceGrant },
  profit(),
]

export const subtotal = ({ TotalAmount, Count }: Subtotal) =>
  `小计：${money(TotalAmount)} | ${quantity(Count)}`
