/**
 * Lines that somebody else has changed since, with what was entered here put onto them: those that
 * nobody touched here are as they are `now`.
 */
export function enteredOnto<Line>(
  now: Line[],
  entered: Line[],
  before: Line[],
  keyOf: (line: Line) => unknown,
): Line[] {
  const sameIn = (lines: Line[], line: Line) => lines.find((one) => keyOf(one) === keyOf(line))
  const isUntouched = (line: Line) => JSON.stringify(line) === JSON.stringify(sameIn(before, line))
  return [
    ...entered.flatMap((line) => (isUntouched(line) ? (sameIn(now, line) ?? []) : line)),
    ...now.filter((line) => !sameIn(before, line) && !sameIn(entered, line)),
  ]
}
