/** Fields that make sense only together, such as a quantity and its package. */
export type Together<T> = readonly (readonly (keyof T)[])[]

/**
 * A record as it is stored `now`, with what was changed `here` since it was `opened`. Whatever both
 * have changed is as it was entered here, and so is all that stands `together` with it.
 */
export function changedOnto<T>(now: T, here: T, opened: T, together: Together<T> = []): T {
  const isChanged = (field: keyof T) => textOf(here[field]) !== textOf(opened[field])
  const fields = Object.keys({ ...opened, ...here } as object) as (keyof T)[]
  const changed = [
    ...fields.filter(isChanged),
    ...together.filter((group) => group.some(isChanged)).flat(),
  ]
  return { ...now, ...Object.fromEntries(changed.map((field) => [field, here[field]])) }
}

/** Alike for a number and what was typed, and for an absent field and an empty one. */
const textOf = (value: unknown) =>
  value && typeof value === 'object' ? JSON.stringify(value) : String(value ?? '')
