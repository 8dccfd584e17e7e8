import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloatOfNum, sum } from '@/common/numberFormat'

/**
 * Takes an amount off a whole document: off each line by what it makes up of the total, and off the
 * last one what is left by rounding. What costs nothing stays as it is.
 */
export function spreadDiscount(lines: DocumentLine[], discount: number): DocumentLine[] {
  const decimals = GetDecimalPrecision('PriceFormat')
  const amountOf = ({ subTotalPrice }: DocumentLine) => formatFloatOfNum(toNumber(subTotalPrice))
  const sold = lines.filter((line) => toNumber(line.Qty) !== 0 && amountOf(line) !== 0)
  const total = sold.reduce((all, line) => sum(all, amountOf(line)), 0)
  if (total === 0) return lines

  const last = sold.at(-1)
  let left = discount
  return lines.map((line) => {
    if (!sold.includes(line)) return line
    const amount = amountOf(line)
    const share = line === last ? left : formatFloatOfNum((amount / total) * discount)
    left = sum(left, -share)
    const subTotalPrice = sum(amount, -share)
    const Price = formatFloatOfNum(subTotalPrice / toNumber(line.Qty), decimals)
    return { ...line, Price, subTotalPrice }
  })
}
