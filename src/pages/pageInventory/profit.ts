import { sumQty, type DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { sum, times } from '@/common/numberFormat'

/** How much more was counted than the books say. */
export const profitOf = ({ Qty, StockQty }: DocumentLine) => sumQty(Qty, -toNumber(StockQty))

/** What that comes to at cost. */
export const profitCost = (lines: DocumentLine[]) =>
  lines.reduce((total, line) => sum(total, times(profitOf(line), toNumber(line.CostPrice))), 0)
