/*
 * Prepares the sales of categories or brands for a report: `typesOf` offers what to rank by, and
 * the chosen type then decides both the values of the chart slices and which table column is
 * active.
 */
import type { Slice } from '@/kit/chart/chart'
import type { Column, ReportType } from '@/kit/report/report'
import type { PartOfSales } from '@/services/report'

const amount = { name: '金额', field: 'SaleAmount' }
const profit = { name: '毛利', field: 'ProfitAmount' }

/** What categories and brands are ranked by. */
export const typesOf = (hidesProfit?: boolean) => (hidesProfit ? [amount] : [amount, profit])

/**
 * Whatever isn't the amount counts as profit, so a third type would need a case of its own here.
 */
const valueOf = (part: PartOfSales, { field }: ReportType) =>
  field === amount.field ? part.SaleAmount : part.ProfitAmount

export const slicesOf = (parts: PartOfSales[], type: ReportType): Slice[] =>
  parts.map((part) => ({ name: part.Name, value: valueOf(part, type) }))

/**
 * `isSecret` goes to both profit columns, since the rate tells about the profit too.
 */
export const columnsOf = (
  name: string,
  { field }: ReportType,
  isSecret?: boolean,
): Column<PartOfSales>[] => [
  { name, field: 'Name', sort: 'BrandName' },
  { name: '数量', field: 'SaleQty', kind: 'quantity' },
  { name: '金额', field: 'SaleAmount', kind: 'amount', isActive: field === amount.field },
  {
    name: '参考毛利',
    field: 'ProfitAmount',
    sort: 'GrossProfit',
    kind: 'amount',
    isActive: field === profit.field,
    isSecret,
  },
  { name: '毛利率', field: 'ProfitRate', sort: 'GrossProfitPercent', kind: 'percent', isSecret },
]
