import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloatOfNum, times } from '@/common/numberFormat'
import { fiveDigits, withCheckDigit } from '@/kit/label/codes'
import {
  discount,
  discounted,
  isDiscounted,
  specialPrice,
  specialPriceOf,
  type Markdown,
  type MarkedLine,
} from '@/kit/label/markdown'
import type { PlanSettings } from '@/kit/label/usePlanSettings'

const MOST_PRICE = 999.99
const MOST_WEIGHT = 99.999
const MOST_AMOUNT = 999.99

const amountOf = (line: MarkedLine) =>
  isDiscounted(line)
    ? discounted(toNumber(line.OriginalAmount), line)
    : formatFloatOfNum(times(specialPriceOf(line), toNumber(line.Weight)))

/** How much of the scale's price is left, in percent. */
const rateOf = (line: MarkedLine) =>
  isDiscounted(line)
    ? toNumber(line.DisCount)
    : line.OriginalPrice && (specialPriceOf(line) / line.OriginalPrice) * 100

const isWithin = (value: number, most: number) => value > 0 && value <= most

/** A pack from the scales: its new barcode holds the rate, what is left to pay, and the weight. */
export const packMarkdown = (settings: PlanSettings): Markdown => ({
  isWeighed: true,
  kinds: () => [discount, specialPrice],
  amountOf,
  codeOf(line) {
    const { FreshCodeLabelNumber = '34' } = settings
    const grams = Math.round(toNumber(line.Weight) * 1000)
    return withCheckDigit(
      [
        FreshCodeLabelNumber,
        fiveDigits(rateOf(line)),
        fiveDigits(amountOf(line)),
        String(grams).padStart(5, '0'),
        line.ItemCode,
      ].join(''),
    )
  },
  fault(line) {
    const most = line.OriginalPrice || MOST_PRICE
    if (!isDiscounted(line) && !isWithin(specialPriceOf(line), most)) {
      return `请输入大于0小于等于${most}的价格`
    }
    if (!isWithin(toNumber(line.Weight), MOST_WEIGHT)) return `重量必须大于0小于等于${MOST_WEIGHT}`
    if (!isWithin(amountOf(line), MOST_AMOUNT)) return `金额必须大于0小于等于${MOST_AMOUNT}`
    return undefined
  },
  // What is left to pay has been rounded: of a light pack, it tells another price than was entered.
  priceOf: (line) =>
    isDiscounted(line)
      ? formatFloatOfNum(amountOf(line) / toNumber(line.Weight))
      : specialPriceOf(line),
})
