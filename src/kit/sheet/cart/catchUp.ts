import type { DocumentLine } from '@/bll/product'
import { pairLines } from '../save'

const ENTERED = ['Qty', 'OtherQty', 'Price', 'subTotalPrice', 'ProductionDate', 'Memo']
const textOf = (line: DocumentLine) => JSON.stringify(ENTERED.map((name) => line[name] || ''))

/**
 * The lines of a document that somebody else has changed while it was open in a cart: those of `now`,
 * with what has been entered in the cart since it `began`.
 */
export function catchUp(
  now: DocumentLine[],
  began: readonly DocumentLine[],
  cart: DocumentLine[],
): DocumentLine[] {
  const firstOf = pairLines(began, cart)
  const isEntered = (line: DocumentLine) => {
    const first = firstOf.get(line)
    return !first || textOf(first) !== textOf(line)
  }
  const heldBy = new Map([...pairLines(now, cart)].map(([line, stored]) => [stored, line]))
  const known = new Set(pairLines(began, now).keys())

  const lines = now.flatMap((stored) => {
    const held = heldBy.get(stored)
    if (!held) return known.has(stored) ? [] : stored
    return isEntered(held) ? { ...held, Id: stored.Id } : stored
  })
  const held = new Set(heldBy.values())
  return [...lines, ...cart.filter((line) => !held.has(line) && isEntered(line))]
}
