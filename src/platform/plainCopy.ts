/**
 * A copy of the records and lists in a value, all the way down, that shares nothing of them with
 * the original. Whatever is neither (a date, a file, a function) is shared.
 */
export function plainCopy<T>(value: T): T
export function plainCopy(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(plainCopy)
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, plainCopy(part)]))
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  const prototype: unknown = Object.getPrototypeOf(value)
  // Not by the name of `Object`, of which each window has its own.
  return prototype === null || Object.getPrototypeOf(prototype) === null
}
