import { changedOnto } from '@/common/changedOnto'

/**
 * Lines that somebody else has changed since, with what was entered here put onto them as they are
 * `now`. Where both have changed a line, `merge` makes one of it.
 */
export function enteredOnto<Line extends object>(
  now: Line[],
  entered: Line[],
  before: Line[],
  keyOf: (line: Line) => unknown,
  merge: (now: Line, here: Line, opened: Line) => Line = changedOnto,
): Line[] {
  const sameIn = (lines: Line[], line: Line) => lines.find((one) => keyOf(one) === keyOf(line))
  const put = (line: Line) => {
    const [is, was] = [sameIn(now, line), sameIn(before, line)]
    if (JSON.stringify(line) === JSON.stringify(was)) return is ?? []
    return is && was ? merge(is, line, was) : line
  }
  return [
    ...entered.flatMap(put),
    ...now.filter((line) => !sameIn(before, line) && !sameIn(entered, line)),
  ]
}
