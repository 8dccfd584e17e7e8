import type { Component } from 'vue'
import type { Choice, Pickers } from '@/common/pickers'

/** One of some entries. Which ones may depend on the other rows, and have to be asked for. */
export interface ListRow {
  /** "branches" unfolds within the drawer. */
  kind: 'list' | 'branches'
  label: string
  none: Choice
  list(values: FilterValues): readonly Choice[] | Promise<readonly Choice[]>
}

type PickerKind = {
  [Kind in keyof Pickers]: Pickers[Kind]['answer'] extends Choice ? Kind : never
}[keyof Pickers]

/** Chosen on a screen of its own. */
export interface PickerRow {
  kind: 'picker'
  label: string
  none: Choice
  picker: PickerKind
  /** How a choice reads, where that isn't by its name. */
  text?(choice: Choice): string
  /** What the picker is asked with besides. */
  pickerAsk?: object
}

export interface TextRow {
  kind: 'text'
  label: string
  none: string
  placeholder?: string
  inputType?: 'text' | 'number'
  /** Stands behind the field. */
  unit?: string
  /** Takes the codes of all scanners, which open the drawer. */
  scans?: boolean
}

/** Drawn by a component with `v-model`. */
export interface OwnRow<Value = unknown> {
  kind: 'own'
  none: Value
  component: Component
  /** Why the value can't be applied, if it can't. */
  fault?(value: Value): string | undefined
}

export type FilterRow = ListRow | PickerRow | TextRow | OwnRow

/** The rows of the drawer from the top, each by the name of its value. */
export type FilterRows = Record<string, FilterRow>

/** What stands in the rows. */
export type FilterValues<Rows extends FilterRows = FilterRows> = {
  [Name in keyof Rows]: Rows[Name]['none']
}

/** What stands in the rows until something is chosen. */
export function noFilters<Rows extends FilterRows>(rows: Rows): FilterValues<Rows> {
  const entries = Object.entries(rows).map(([name, { none }]) => [name, none])
  return Object.fromEntries(entries) as FilterValues<Rows>
}
