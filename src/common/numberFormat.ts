/** A number as fields and records hold it: perhaps as text, and 0 when empty. */
export type Numeric = number | string | null

/** The masks a tenant chooses from; "#,###,###,###" never stands without decimals. */
const MASK = /^(#########0|#,###,###,##0|#,###,###,###(?=\.))(\.0{2,4})?$/
const DEFAULT_MASK = '#########0.000'

/** The value with exactly so many decimals, halves rounded away from zero. */
export function formatFloat(value: Numeric, decimals = 2): string {
  return grouped(value, decimals).replaceAll(',', '')
}

export function formatFloatOfNum(value: Numeric, decimals = 2): number {
  const scale = 10 ** decimals
  const scaled = Number(value) * scale
  const rounded = Math.round(scaled)
  // Binary numbers mislead near a half: 1.005 × 100 is less than 100.5. Elsewhere the nearest one is
  // right, as long as so many digits are exact, and comes many times as fast.
  const isClear = Math.abs(scaled) < 1e12 && Math.abs(Math.abs(scaled - rounded) - 0.5) > 0.001
  // With 0 added it is never -0.
  return isClear ? rounded / scale + 0 : Number(formatFloat(value, decimals))
}

/**
 * Money as every screen writes it: ￥14,085.30. A price may have up to four decimals. What isn't a
 * number, such as the "**" of a hidden price, stands behind the sign as it is.
 */
export function money(value: Numeric | undefined): string {
  return `￥${amount(value)}`
}

/** Money in a table, which has no room for the sign in each cell. */
export const amount = (value: Numeric | undefined) => written(value, 2, 4)

/** How many there are: 1,234.5, without idle zeros. */
export const quantity = (value: Numeric | undefined) => written(value, 0, 4)

export const percent = (value: Numeric | undefined) => `${written(value, 2, 2)}%`

function written(value: Numeric | undefined, decimals: number, mostDecimals: number): string {
  return isNumeric(value ?? 0) ? grouped(value ?? 0, decimals, mostDecimals) : String(value)
}

/** Adds two values, each rounded first; what isn't a number counts as 0. */
export function sum(a: Numeric | undefined, b: Numeric | undefined, decimals = 2): number {
  const rounded = (value: Numeric | undefined) =>
    isNumeric(value) ? formatFloatOfNum(value, decimals) : 0
  return formatFloatOfNum(rounded(a) + rounded(b), decimals)
}

/** The product as on paper. Binary numbers would make 0.8049999999999999 of 1.15 × 0.7. */
export const times = (a: number, b: number) => Number((a * b).toPrecision(15))

/** The value as the mask writes it. What isn't a number comes back as it is. */
export function handleFormat(value: Numeric | undefined, mask = ''): Numeric | undefined {
  if (value === null || !isNumeric(value)) return value
  const known = MASK.test(mask) ? mask : DEFAULT_MASK
  const decimals = getDecimalPrecision(known)
  if (!known.startsWith('#,')) return formatFloat(value, decimals)
  const text = grouped(value, decimals)
  return known.includes('#.') ? text.replace(/^(-?)0\./, '$1.') : text
}

export function getDecimalPrecision(mask = ''): number {
  return MASK.test(mask) ? (mask.split('.')[1] ?? '').length : 4
}

/** Cuts the decimals off. */
export const round = Math.trunc

export const checkNum = consistsOf(/^[0-9]*$/)
export const checkNumOrLetter = consistsOf(/^[0-9A-Za-z]*$/)

function consistsOf(characters: RegExp) {
  return (value: unknown) =>
    (typeof value === 'string' || typeof value === 'number') && characters.test(String(value))
}

function isNumeric(value: Numeric | undefined): value is Numeric {
  return Number.isFinite(Number(value))
}

const formats: Record<string, Intl.NumberFormat> = {}

/** With "," between thousands. */
function grouped(value: Numeric, decimals: number, mostDecimals = decimals): string {
  if (!isNumeric(value)) throw new Error('this param is invalid Number')
  const format = (formats[`${decimals} ${mostDecimals}`] ??= new Intl.NumberFormat('en-US', {
    minimumFractionDigits: decimals,
    maximumFractionDigits: mostDecimals,
  }))
  // Given as text, 1.005 becomes 1.01; the number itself is a little less than that.
  const text = format.format(`${Number(value)}`)
  const isZero = !/[1-9]/.test(text)
  return isZero ? text.replace('-', '') : text
}
