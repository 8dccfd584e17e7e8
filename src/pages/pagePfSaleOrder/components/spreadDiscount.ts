import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloatOfNum, sum } from '@/common/numberFormat'

/**
 * Takes an amount off a whole document: off each line by what it makes up of the total, and off the
 * last one that costs enough what is left by rounding. What costs nothing stays as it is.
 */
export function spreadDiscount(lines: DocumentLine[], discount: number): DocumentLine[] {
  const decimals = GetDecimalPrecision('PriceFormat')
  const amountOf = ({ subTotalPrice }: DocumentLine) => formatFloatOfNum(toNumber(subTotalPrice))
  const sold = lines.filter((line) => toNumber(line.Qty) !== 0 && amountOf(line) !== 0)
  const total = sold.reduce((all, line) => sum(all, amountOf(line)), 0)
  if (total === 0) return lines

  const shareOf = (line: DocumentLine) => formatFloatOfNum((amountOf(line) / total) * discount)
  const left = sold.reduce((rest, line) => sum(rest, -shareOf(line)), discount)
  const last = sold.findLast((line) => sum(amountOf(line), -shareOf(line)) >= left) ?? sold.at(-1)
  return lines.map((line) => {
    if (!sold.includes(line)) return line
    const share = shareOf(line) + (line === last ? left : 0)
    const subTotalPrice = sum(amountOf(line), -share)
    const Price = formatFloatOfNum(subTotalPrice / toNumber(line.Qty), decimals)
    return { ...line, Price, Amount: subTotalPrice, subTotalPrice }
  })
}
