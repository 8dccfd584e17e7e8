import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloat } from '@/common/numberFormat'

/** The line's price in percent of what the customer usually pays. */
export function rateOf({ Price, OriginalPrice }: DocumentLine): string | number {
  const usual = toNumber(OriginalPrice)
  return usual === 0 ? 100 : formatFloat((100 * toNumber(Price)) / usual)
}
