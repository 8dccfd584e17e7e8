import { isRecord } from '@/platform/plainCopy'

/** What a record has at all events. The one row of a list stands for all of them. */
export type Whole<Value> = Value extends readonly (infer Row)[]
  ? readonly [] | readonly [Whole<Row>]
  : Value extends object
    ? { [Name in keyof Value]?: Whole<Value[Name]> }
    : Value

/** Fills in what the record lacks, on all levels. */
export function makeWhole<Told extends object>(record: Told, has: object): Told {
  const fields = record as Record<string, unknown>
  for (const [name, none] of Object.entries(has)) {
    if (Array.isArray(none)) {
      const rows = (fields[name] ??= []) as unknown[]
      if (none[0]) for (const row of rows) makeWhole(row as object, none[0] as object)
    } else if (isRecord(none)) makeWhole((fields[name] ??= {}), none)
    else fields[name] ??= none
  }
  return record
}
