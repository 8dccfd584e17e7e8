import { entryOf } from '@/common/entryOf'

/** In grams, millilitres and metres. */
const MEASURES: Record<string, number>[] = [
  {
    吨: 1_000_000,
    公斤: 1000,
    千克: 1000,
    kg: 1000,
    斤: 500,
    市斤: 500,
    两: 50,
    克: 1,
    g: 1,
    毫克: 0.001,
  },
  { 升: 1000, l: 1000, 毫升: 1, ml: 1 },
  { 米: 1 },
]

export const measureUnits = MEASURES.flatMap((units) => Object.keys(units))

/** Nothing for what is counted. */
const measureOf = (unit: string) => MEASURES.find((units) => entryOf(units, unit.toLowerCase()))

export const isMeasure = (unit: string) => measureOf(unit) !== undefined

/** How many of the other such a one is; nothing unless both measure the same. */
export function ratioOf(unit: string, other: string): number | undefined {
  const units = measureOf(unit)
  const [own, others] = [unit, other].map((name) => units && entryOf(units, name.toLowerCase()))
  return own && others && own / others
}
