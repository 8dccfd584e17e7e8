/**
 * A length for a style: a number counts in rpx, a text stands as written, in any unit. Nothing
 * for 0 and the empty text, so that the widget's own length holds.
 */
export function toLength(value: number | string | undefined): string | undefined {
  if (!value) return undefined
  if (typeof value === 'number') return rem(value)
  return value.replaceAll(/(-?[\d.]+)rpx/g, (_, length: string) => rem(Number(length)))
}

/** See `src/styles.css`: 100rpx are 1rem. */
function rem(rpx: number): string {
  return `${rpx / 100}rem`
}
