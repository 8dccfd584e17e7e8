/*
 * Turns a stock type into a report of goods beyond their limit. The type, fixed at setup, picks a
 * row of the table, which names the report and its limit column, and the same number goes out with
 * the request.
 */
import { percent } from '@/common/numberFormat'
import { branchGoodsRows } from '@/kit/report/rows'
import { useReport } from '@/kit/report/useReport'
import { getStockReport, type LimitedStock } from '@/services/report'

const limits = {
  1: { name: '高库存', limit: '库存上限', field: 'UpperStock' },
  2: { name: '低库存', limit: '库存下限', field: 'LowerStock' },
} as const

/** Goods of which there is too much (1) or too little (2), and how far they are from their limit. */
export function useStockLimit(StockType: 1 | 2) {
  const { name, limit, field } = limits[StockType]
  // Stock of 150 against a limit of 120 gives 25, and 80 against 100 gives -20. A limit of 0 or
  // none gives no text, which avoids dividing by zero.
  const distance = ({ StockQty, [field]: bound = 0 }: LimitedStock) =>
    Number(bound) ? percent(((StockQty - bound) / bound) * 100) : ''
  return useReport({
    name,
    isUndated: true,
    filters: branchGoodsRows(),
    load: getStockReport,
    ask: () => ({ StockType }),
    columns: () => [
      { name: '商品', field: 'ItemName', below: { field: 'ItemCode' } },
      { name: '库存数量', field: 'StockQty', kind: 'quantity' },
      { name: '库存金额', field: 'StockAmount', kind: 'amount', isActive: true },
      { name: limit, field, kind: 'quantity', below: { field, text: distance } },
    ],
    isShared: true,
  })
}
