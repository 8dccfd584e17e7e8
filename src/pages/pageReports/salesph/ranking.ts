import { isVarsen } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { useOptions } from '@/common/wxp'
import type { ListRow } from '@/components2/qv-report-query-select/filterRows'
import type { Column, ReportState } from '@/kit/report/report'
import type { RankedGoods } from '@/services/report'

/** What is opened from a category or a brand has it fixed where the drawer has no row for it. */
function conditions({ type }: Pick<ReportState, 'type'>, opened: Opened) {
  return {
    CategoryId: opened.category?.Id ?? 0,
    BrandId: opened.brand?.Id ?? 0,
    VendorId: 0,
    MemberId: 0,
    sort: type.field === 'Amount' ? 1 : 2,
    Category: opened.type === 'category' ? 1 : 2,
  } as const
}

type Opened = { type?: string; days?: object; category?: Choice; brand?: Choice }

/** What the rankings of goods, styles and wholesale have in common. */
export function useRanking() {
  const opened = useOptions<Opened>()
  return {
    ranking: {
      types: [
        { name: '金额', field: 'Amount' },
        { name: '数量', field: 'Qty' },
      ],
      isRanking: true,
      canTurn: true,
      isNumbered: true,
      pageSize: 50,
      most: 300,
      keyOf: ({ Code }: RankedGoods) => Code,
      ask: (state: Pick<ReportState, 'type'>) => conditions(state, opened),
      isShared: true,
    },
    /** "类别排行" ranks the largest categories. */
    isOfCategories: opened.type === 'category',
    isOpenedByReport: opened.days !== undefined,
  }
}

export const share: Column<RankedGoods> = { name: '占比', field: 'Percent', kind: 'percent' }
export const stock: Column<RankedGoods> = {
  name: '库存',
  field: 'StockQty',
  kind: 'quantity',
  isActive: true,
}

/** The figure by which the rows are ranked. */
export const ranked = ({ type }: Pick<ReportState, 'type'>): Column<RankedGoods> =>
  type.field === 'Amount'
    ? { name: '金额', field: 'Amount', kind: 'amount', isActive: true }
    : { name: '数量', field: 'Qty', kind: 'quantity', isActive: true }

/** The stock is that of a single branch. */
export function goodsColumns(
  name: string,
  state: ReportState<{ branch: ListRow }>,
): Column<RankedGoods>[] {
  if (!isVarsen())
    return [{ name, field: 'Name' }, { name: '编码', field: 'Code' }, share, ranked(state)]
  const goods: Column<RankedGoods> = { name, field: 'Name', below: { field: 'Code' }, width: 2 }
  return [goods, share, ranked(state), ...(Number(state.filters.branch.Id) ? [stock] : [])]
}
