/** Fields that make sense only together, such as a quantity and its package. */
export type Together<T> = readonly (readonly (keyof T)[])[]

/** The fields of a record that were changed `here` since it was `opened`. */
export function changedFields<T extends object>(here: T, opened: T): (keyof T)[] {
  const fields = Object.keys({ ...opened, ...here }) as (keyof T)[]
  return fields.filter((field) => textOf(here[field]) !== textOf(opened[field]))
}

/** These fields, and all that stands `together` with one of them. */
export const withTogether = <T>(fields: (keyof T)[], together: Together<T>) => [
  ...fields,
  ...together.filter((group) => group.some((field) => fields.includes(field))).flat(),
]

/**
 * A record as it is stored `now`, with what was changed `here` since it was `opened`. Whatever both
 * have changed is as it was entered here, and so is all that stands `together` with it.
 */
export function changedOnto<T extends object>(
  now: T,
  here: T,
  opened: T,
  together: Together<T> = [],
): T {
  const fields = withTogether(changedFields(here, opened), together)
  return { ...now, ...Object.fromEntries(fields.map((field) => [field, here[field]])) }
}

/**
 * Like `changedOnto`, for groups whose first field ties the others: where it is the same in both records,
 * each of them stands for itself.
 */
export const tiedOnto =
  <T extends object>(groups: Together<T>) =>
  (now: T, here: T, opened: T): T => {
    const isTied = ([tie]: readonly (keyof T)[]) =>
      tie !== undefined && textOf(now[tie]) !== textOf(here[tie])
    return changedOnto(now, here, opened, groups.filter(isTied))
  }

/** Alike for a number and what was typed, and for an absent field and an empty one. */
const textOf = (value: unknown) =>
  value && typeof value === 'object' ? JSON.stringify(value) : String(value ?? '')
