/*
 * Gives a stock movement its signed quantity, and holds a search prompt.
 */
import { quantity } from '@/common/numberFormat'
import type { StockMove } from '@/services/report'

/**
 * Only the plus is added here; a minus has to come with Qty.
 */
export const quantityMoved = ({ isIncoming, Qty }: StockMove) =>
  `${isIncoming ? '+' : ''}${quantity(Qty)}`

export const search = '请输入商品编码、品名查询'
