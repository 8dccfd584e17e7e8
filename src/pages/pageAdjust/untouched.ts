import type { PriceSheet } from '@/kit/pricing/family'
import { isChanged, retailKinds } from '@/kit/pricing/prices'

type Prices = Pick<PriceSheet, 'AdjustType' | 'lines'>

/** Also those that the operator may not see. */
const tickedIn = (AdjustType: number) =>
  retailKinds.flatMap((kind, place) =>
    AdjustType & (2 ** place) ? [{ kind, bit: 2 ** place }] : [],
  )

/** The ticked kinds that some line changes. */
const enteredKinds = ({ AdjustType, lines }: Prices): number =>
  tickedIn(AdjustType)
    .filter(({ kind }) => lines.some((line) => isChanged(line, kind)))
    .reduce((bits, { bit }) => bits | bit, 0)

/**
 * What a sheet for several branches is about: the kinds that it changes. The others would bring the
 * prices of one branch to all. Where nothing is changed, just that is meant.
 */
export const changedKinds = (sheet: Prices) => enteredKinds(sheet) || sheet.AdjustType

/** What a stored sheet offers whoever had `ticked` kinds that it was saved without. */
export function offeredKinds({ AdjustType, lines }: Prices, ticked: number): number {
  const left = ticked & ~AdjustType
  return enteredKinds({ AdjustType: left, lines }) ? AdjustType : AdjustType | left
}

/** The kinds that others change for some goods, and that go to all branches with each. */
export const sharedKinds = (sheet: Prices) => tickedIn(changedKinds(sheet)).map(({ kind }) => kind)
