import type { DocumentLine, LineField } from '@/bll/product'
import { setAmount, updateAmounts } from '@/bll/product/arithmetic'
import { withTogether } from '@/common/changedOnto'

/** What is entered in a line. */
const ENTERED: LineField[] = [
  'Qty',
  // As much as was asked for may have been counted too.
  'isUncounted',
  'PackFactor',
  'PackageFactor',
  'Price',
  'Amount',
  'OtherQty',
  'ProductionDate',
  'ValidityDays',
  'Memo',
]

const packages: LineField[] = [
  'PackFactor',
  'BoxesCount',
  'PackageFactor',
  'PackageQty',
  'PackageCode',
  'PackageUnit',
]
// What was counted is compared with the stock of that moment.
const quantity: LineField[] = ['Qty', 'isUncounted', 'StockQty', ...packages]
const price: LineField[] = ['Price', 'Discount']
const freshness: LineField[] = ['ProductionDate', 'ValidityDays', 'ValidityDate']

/** A line in each of the states that its document may have been in, or nothing where it was missing. */
type Before = readonly (DocumentLine | undefined)[]

const textOf = (line: DocumentLine | undefined, name: LineField) => String(line?.[name] || '')

/** What differs from a state before. To leave nothing where there was none is no change. */
export const enteredIn = (here: DocumentLine, before: Before) =>
  ENTERED.filter((name) => before.some((line) => textOf(line, name) !== textOf(here, name)))

/** A line as it is `now`, with what was entered `here`, and what that comes to. */
export function lineOnto(now: DocumentLine, here: DocumentLine, before: Before): DocumentLine {
  const entered = enteredIn(here, before)
  // Not every document stores the package that goods were counted in: that alone is no count.
  const isCounted = entered.includes('Qty') || entered.includes('isUncounted')
  const fields = withTogether(
    entered,
    // An amount was agreed for this quantity at this price.
    here.Amount
      ? [[...quantity, ...price, 'Amount'], freshness]
      : [isCounted ? quantity : packages, price, freshness],
  )
  const line = { ...now, ...Object.fromEntries(fields.map((name) => [name, here[name]])) }
  if (here.Amount) setAmount(line, here.Amount)
  else if (line.Qty !== now.Qty || line.Price !== now.Price) updateAmounts(line)
  return line
}
