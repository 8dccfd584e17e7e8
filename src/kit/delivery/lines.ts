import { toNumber } from '@/bll/product/sheetFormat'

/** What a line comes to, rounded like the quantity and the price that travel with it. */
export const amountOf = ({ Qty, Price }: { Qty?: unknown; Price?: unknown }) =>
  (toNumber(Qty) * toNumber(Price)).toFixed(2)
