import type { DocumentLine, LineField } from '@/bll/product'
import { setAmount, updateAmounts } from '@/bll/product/arithmetic'
import { changedOnto } from '@/common/changedOnto'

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

const packages = [
  'PackFactor',
  'BoxesCount',
  'PackageFactor',
  'PackageQty',
  'PackageCode',
  'PackageUnit',
]
// What was counted is compared with the stock of that moment.
const quantity = ['Qty', 'isUncounted', 'StockQty', ...packages]
const price = ['Price', 'Discount']
const freshness = ['ProductionDate', 'ValidityDays', 'ValidityDate']

/** What was entered in a line since it was `opened`. To leave nothing where there was none is no change. */
export const enteredIn = (here: DocumentLine, opened: Partial<DocumentLine>) =>
  ENTERED.filter((name) => (here[name] || '') !== (opened[name] || ''))

/**
 * A line as it is `now`, with what was entered `here`, and what that comes to. One that is new on both
 * sides was `opened` with nothing.
 */
export function lineOnto(
  now: DocumentLine,
  here: DocumentLine,
  opened: Partial<DocumentLine> = {},
) {
  const entered = enteredIn(here, opened)
  const before = entered.map((name) => [name, opened[name]])
  // Not every document stores the package that goods were counted in: that alone is no count.
  const isCounted = entered.includes('Qty') || entered.includes('isUncounted')
  const line = changedOnto(
    now,
    here,
    { ...here, ...Object.fromEntries(before) },
    // An amount was agreed for this quantity at this price.
    here.Amount
      ? [[...quantity, ...price, 'Amount'], freshness]
      : [isCounted ? quantity : packages, price, freshness],
  )
  if (here.Amount) setAmount(line, here.Amount)
  else if (line.Qty !== now.Qty || line.Price !== now.Price) updateAmounts(line)
  return line
}
