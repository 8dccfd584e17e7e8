import type { Params } from '@/bll/parameter'
import { numberFault, plainNumber } from '@/common/numberEntry'

/** What happens to all the chosen goods at once: `Code` is its kind. */
interface BatchChange {
  Code: 'BaseInfo' | 'PriceInfo' | 'StatusInfo' | 'FlagInfo' | 'OtherInfo'
  Data: Params
}

/** A tab's change, or what it lacks. */
export type Submission = BatchChange | string

export const NOTHING_SET = '请先设定当前项再保存！'
export const MOST = 99_999_999

/** The number in an input; NaN where there is none, as in an empty one or a lone ".". */
export function numberIn(text: string): number {
  const plain = plainNumber(text)
  return numberFault(plain, '') ? Number.NaN : Number(plain)
}

/** What isn't a number lies outside. */
export const isWithin = (value: number, least: number, most: number) =>
  value >= least && value <= most

/** The goods that the opener means. Links name them as JSON or with commas between them. */
export function readIds(ids: unknown): number[] {
  if (Array.isArray(ids)) return ids
  const text = String(ids ?? '')
  try {
    const parsed: unknown = JSON.parse(text)
    return Array.isArray(parsed) ? parsed : []
  } catch {
    return text
      .split(',')
      .map(Number)
      .filter((id) => id > 0)
  }
}
