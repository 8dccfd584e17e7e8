import type { StyleTrait } from '@/services/itemStyle'

/** Whether one of this name is among them: names tell colours and sizes apart. */
export const has = (list: StyleTrait[], name: string) => list.some(({ Name }) => Name === name)

/** The chosen ones without these, if all of them were chosen, and otherwise with those missing. */
export function toggled(chosen: StyleTrait[], entries: StyleTrait[]): StyleTrait[] {
  const missing = entries.filter(
    ({ Name }, index) => !has(chosen, Name) && !has(entries.slice(0, index), Name),
  )
  if (missing.length > 0) return [...chosen, ...missing]
  return chosen.filter(({ Name }) => !has(entries, Name))
}
