/*
 * Supplies the markdown rules for goods by the piece, from the kinds on offer to the finished
 * barcode. Most methods first ask `isDiscounted` and then work from the discount or from the
 * special price.
 */
import { fiveDigits, withCheckDigit } from '@/kit/label/codes'
import {
  discount,
  discounted,
  isDiscounted,
  specialPrice,
  specialPriceOf,
  type Markdown,
} from '@/kit/label/markdown'
import type { PlanSettings } from '@/kit/label/usePlanSettings'

/**
 * In hundredths this is 99999, the most that five digits of a barcode can hold.
 */
const MOST = 999.99

export const kindsUnder = ({ DiscountCodeLabel, AmountCodeLabel }: PlanSettings) => [
  ...(DiscountCodeLabel === 'Y' ? [discount] : []),
  ...(AmountCodeLabel === 'Y' ? [specialPrice] : []),
]

/** Goods by the piece: the barcode holds the discount, or else the price itself. */
export const priceMarkdown = (settings: PlanSettings): Markdown => ({
  kinds: () => kindsUnder(settings),
  amountOf: (line) =>
    isDiscounted(line) ? discounted(line.OriginalPrice, line) : specialPriceOf(line),
  codeOf(line) {
    const { DiscountCodeLabelNumber = '32', AmountCodeLabelNumber = '33' } = settings
    // A discount of 85 on item 10023 gives `32`, `08500` and `10023`, to which the check digit is
    // added.
    const begun = isDiscounted(line)
      ? `${DiscountCodeLabelNumber}${fiveDigits(line.DisCount || 0)}`
      : `${AmountCodeLabelNumber}${fiveDigits(specialPriceOf(line))}`
    return withCheckDigit(`${begun}${line.ItemCode}`)
  },
  fault(line) {
    const price = specialPriceOf(line)
    const isSound = isDiscounted(line) || (price > 0 && price <= MOST)
    return isSound ? undefined : `请输入大于0小于等于${MOST}的价格`
  },
  priceOf: (line) => (isDiscounted(line) ? line.OriginalPrice : specialPriceOf(line)),
})
