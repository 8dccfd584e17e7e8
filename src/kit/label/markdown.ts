import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloatOfNum, times } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { showToast } from '@/common/wxp'

export const DISCOUNT = 1
export const SPECIAL_PRICE = 2

export const discount: Choice = { Id: DISCOUNT, Name: '折扣' }
export const specialPrice: Choice = { Id: SPECIAL_PRICE, Name: '特价' }

/** Goods that are to sell for less. Until that has been entered, `Price` is the one before. */
export interface MarkedLine extends DocumentLine {
  DisCountType?: number
  /** In percent: at 85, that much of the price is left. */
  DisCount?: number | ''
  OriginalPrice: number
  /** Of a weighed pack, as its scale has printed them. */
  OriginalWeight?: number
  OriginalAmount?: number
  Weight?: number
  /** What is left to pay, and the barcode that says so. */
  ReducedAmount?: number
  ItemDisCountCode?: string
}

/** How the goods of a cart are marked down. */
export interface Markdown {
  /** The ways that the tenant has switched on. */
  kinds(): Choice[]
  /** What is left to pay. */
  amountOf(line: MarkedLine): number
  codeOf(line: MarkedLine): string
  /** What speaks against the values of a line, besides its discount and the number of labels. */
  fault(line: MarkedLine): string | undefined
  /** The line's price, as it is saved. */
  priceOf(line: MarkedLine): number
  isWeighed?: true
}

export const isDiscounted = ({ DisCountType }: DocumentLine) => DisCountType === DISCOUNT

/** What is left of an amount. */
export const discounted = (amount: number, { DisCount }: MarkedLine) =>
  formatFloatOfNum(times(amount, toNumber(DisCount) || 100) / 100)

/** Prices have cents, whatever was typed. */
export const specialPriceOf = ({ Price }: DocumentLine) => formatFloatOfNum(toNumber(Price))

const isWithin = (value: unknown, min: number, max: number) =>
  toNumber(value) >= min && toNumber(value) <= max

/** Tells the operator why a line can't be marked down like this. */
export function isMarkable(markdown: Markdown, line: MarkedLine): boolean {
  const isSound = !isDiscounted(line) || isWithin(line.DisCount, 1, 99.99)
  const fault = isSound ? markdown.fault(line) : '请输入1-99.99的折扣'
  const reason = fault ?? (isWithin(line.Qty, 1, 99) ? '' : '请输入1-99的数量')
  if (reason) showToast(reason, 3000)
  return !reason
}

/** Lays down what the dialog has shown. */
export function markDown(markdown: Markdown, line: MarkedLine) {
  Object.assign(line, {
    ReducedAmount: markdown.amountOf(line),
    ItemDisCountCode: markdown.codeOf(line),
    Price: markdown.priceOf(line),
  })
}
