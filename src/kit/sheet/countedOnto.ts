import { sumQty, type DocumentLine } from '@/bll/product'
import { enteredIn, lineOnto } from './lineOnto'
import { sideBySide } from './sideBySide'

type Lines = readonly DocumentLine[]

/** Each line as it is stored `now`, as it stands `here`, and as it was in the states that are `known`. */
const rowsOf = (now: Lines, here: Lines, known: readonly Lines[]) =>
  // Stored lines may have new ids. Then they stand as in the first known state, whose ids the cart has.
  sideBySide(now, ...known, here).map((row) => ({
    now: row[0],
    here: row.at(-1),
    before: row.slice(1, -1),
  }))

/**
 * The lines of a document as they are stored, with what has been entered in the `cart` since any of the
 * states that are `known`. Lines that hold values go by `enteredOnto`.
 */
export const countedOnto = (stored: Lines, cart: Lines, known: readonly Lines[]): DocumentLine[] =>
  rowsOf(stored, cart, known).flatMap(({ now, here, before }) => {
    if (now && here) return lineOnto(now, here, before)
    // Removed by somebody else, it stays if something was entered here.
    if (here) return enteredIn(here, before).length > 0 ? here : []
    // Removed here, it stays if somebody else has counted it anew.
    if (now) return before.some((line) => line?.Qty === now.Qty) ? [] : now
    return []
  })

/** A line that was counted here and by somebody else. Only people know whether both counts add up. */
export interface CountedTwice {
  line: DocumentLine
  /** What both began with. */
  was: number
  stored: number
  here: number
}

const countOf = (line?: DocumentLine) => (!line || line.isUncounted ? 0 : line.Qty)

/**
 * Those lines whose quantity is that from the `cart`, while the one that is stored is none that is
 * `known` here. The first of these states is the one that both have gone on from.
 */
export const countedTwice = (stored: Lines, cart: Lines, known: readonly Lines[]): CountedTwice[] =>
  rowsOf(stored, cart, known).flatMap(({ now, here, before }) => {
    if (!now || !here) return []
    // Stored, a count of just what was asked for may look like none.
    const isKnown = before.some(
      (one) => countOf(one) === countOf(now) || (now.isUncounted && one?.Qty === now.Qty),
    )
    if (isKnown) return []
    const line = lineOnto(now, here, before)
    const counted = countOf(here)
    // An agreed amount takes its quantity along, and so does a 0 that was counted.
    const isOurs = line.Qty !== now.Qty || before.some((one) => countOf(one) !== counted)
    const twice = { line, was: countOf(before[0]), stored: now.Qty, here: counted }
    return isOurs && isSum(twice, here.AskedQty) ? twice : []
  })

/**
 * Where both have found all that was asked for, it has come once. What both have corrected to the same
 * lower count doesn't add up either, and never to less than nothing.
 */
function isSum(twice: CountedTwice, asked?: number): boolean {
  const { was, stored, here } = twice
  if (here === stored && (here === asked || here < was)) return false
  return totalOf(twice) >= 0 || Math.min(stored, here) < 0
}

/**
 * Whether what was `sent` since the lines `were` otherwise is part of what is stored `now`. Only lines
 * that nobody else has changed tell that. Without any, nobody knows.
 */
export function hasArrived(sent: Lines, were: Lines, now: Lines): boolean | undefined {
  const ours = sideBySide(now, were, sent).filter(
    ([, before, line]) => line && line.Qty !== before?.Qty,
  )
  if (ours.some(([stored, , line]) => stored?.Qty === line?.Qty)) return true
  return ours.some(([stored, before]) => stored?.Qty === before?.Qty) ? false : undefined
}

/** What both have counted together. */
export const totalOf = ({ was, stored, here }: CountedTwice) => sumQty(sumQty(stored, here), -was)
