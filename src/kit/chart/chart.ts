/** A part of a whole. */
export interface Slice {
  name: string
  value: number
}

/** A curve over the places of a chart, such as days. */
export interface Curve {
  name: string
  values: number[]
  /** How a value reads. */
  text?: (value: number) => string
  /** Measured by a scale of its own, where it would lie flat beside the others. */
  hasOwnScale?: boolean
}

export const colours = [
  '#7646ea',
  '#f07a7a',
  '#3fa7f5',
  '#f5a623',
  '#2fb98a',
  '#e667b4',
  '#8398d5',
  '#a8c64a',
  '#c58a5c',
  '#b5b1c4',
  '#3f8f8c',
  '#d9534f',
]

export const colourOf = (index: number) => colours[index % colours.length]

const MOST_SLICES = 9

/** The largest parts, and all others as one. What is no more than 0 has no part. */
export function largestOf(slices: Slice[]): Slice[] {
  const parts = slices.toSorted((a, b) => b.value - a.value)
  const others = parts.splice(MOST_SLICES)
  if (others.length > 0) {
    parts.push({ name: '其他', value: others.reduce((sum, { value }) => sum + value, 0) })
  }
  return parts.filter(({ value }) => value > 0).toSorted((a, b) => b.value - a.value)
}

/** Round bounds around the values, 0 among them. */
export function boundsOf(values: number[]): [low: number, high: number] {
  const [low, high] = [Math.min(0, ...values), Math.max(0, ...values)]
  const span = high - low || 1
  const step = 10 ** Math.floor(Math.log10(span)) / 2
  return [Math.floor(low / step) * step, Math.ceil(high / step) * step || step]
}
