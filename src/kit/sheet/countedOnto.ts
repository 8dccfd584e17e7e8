import { sumQty, type DocumentLine } from '@/bll/product'
import { keyOf } from './cart/line'
import { enteredIn, lineOnto } from './lineOnto'
import { diffLines } from './save'

type Lines = readonly DocumentLine[]

/** Finds that of the lines which stands for one of these `others`. */
const standingFor = (others: Lines, lines: Lines) => finder(diffLines(others, lines).modified)

/** Finds the same line again. Several hundred lines would take a phone too long otherwise. */
function finder(lines: Lines) {
  const known = new Map(lines.map((line) => [keyOf(line), line]))
  return (line: DocumentLine) => known.get(keyOf(line))
}

/** Where others put goods before them, some back ends store lines under new ids. */
function followIds(now: Lines, before: Lines) {
  const [isLeft, isKnown] = [finder(now), finder(before)]
  const gone = before.filter((line) => !isLeft(line))
  const { modified } = diffLines(
    now.filter((line) => !isKnown(line)),
    gone.map((line) => ({ ...line, key: keyOf(line) })),
  )
  const ids = new Map(modified.map(({ key, Id }) => [key, Id]))
  return (lines: Lines) =>
    lines.map((line) => (ids.has(keyOf(line)) ? { ...line, Id: ids.get(keyOf(line)) } : line))
}

/**
 * The lines of a document as they are `now`, with what has been entered `here` since they `were`
 * otherwise. A line that was removed here stays if it has been counted anew. Lines that hold values go
 * by `enteredOnto`.
 */
export function countedOnto(now: Lines, here: Lines, were: Lines): DocumentLine[] {
  const follow = followIds(now, were)
  const before = follow(were)
  const { added, modified, deleted } = diffLines(before, follow(here))
  const [isLeft, was] = [finder(now), finder(before)]
  const isTouched = (line: DocumentLine) => enteredIn(line, was(line) ?? line).length > 0
  const homeless = modified.filter((line) => !isLeft(line) && isTouched(line))
  // Lines that are new on both sides have only their goods in common.
  const others = diffLines(
    now.filter((line) => !was(line)),
    [...homeless, ...added],
  )
  const [own, removed, joined] = [finder(modified), finder(deleted), finder(others.modified)]

  const takeOver = (line: DocumentLine) => {
    const [opened, entered] = [was(line), own(line) ?? joined(line)]
    if (entered) return lineOnto(line, entered, opened)
    return removed(line) && opened?.Qty === line.Qty ? [] : line
  }
  return [...now.flatMap(takeOver), ...others.added]
}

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
 * Those of the `merged` lines whose quantity is that from here, while the one that is stored `now` is
 * none that is `known` here. The last of these states is the one that both have gone on from.
 */
export function countedTwice(
  merged: Lines,
  now: Lines,
  here: Lines,
  known: readonly Lines[],
): CountedTwice[] {
  const within = (lines: Lines) => standingFor(merged, lines)
  const [inNow, isHere, states] = [within(now), within(here), known.map(within)]
  return merged.flatMap((line) => {
    const [theirs, ours] = [inNow(line), isHere(line)]
    if (!theirs || !ours) return []
    const counted = countOf(ours)
    const before = states.map((state) => state(line))
    // An agreed amount takes its quantity along, and so does a 0 that was counted.
    const isOurs = line.Qty !== theirs.Qty || before.some((one) => countOf(one) !== counted)
    // Stored, a count of just what was asked for may look like none.
    const isKnown = before.some(
      (one) => countOf(one) === countOf(theirs) || (theirs.isUncounted && one?.Qty === theirs.Qty),
    )
    if (!isOurs || isKnown) return []
    const twice = { line, was: countOf(before.at(-1)), stored: theirs.Qty, here: counted }
    return isSum(twice, ours.AskedQty) ? twice : []
  })
}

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
  const [before, stored] = [standingFor(sent, were), standingFor(sent, now)]
  const ours = sent.filter((line) => before(line)?.Qty !== line.Qty)
  if (ours.some((line) => stored(line)?.Qty === line.Qty)) return true
  return ours.some((line) => stored(line)?.Qty === before(line)?.Qty) ? false : undefined
}

/** What both have counted together. */
export const totalOf = ({ was, stored, here }: CountedTwice) => sumQty(sumQty(stored, here), -was)
