import type { Choice } from '@/common/pickers'

export interface PickerRow<Entry> {
  entry: Entry
  /** From 1 to 3. */
  level: number
  /** Others hang below it, though perhaps none that the search text finds. */
  isParent: boolean
}

/** The entries whose name contains the text, then those whose code does. */
export function findChoices<Entry extends Choice>(entries: Entry[], text: string): Entry[] {
  // The back end leaves some names and codes out.
  const isNamed = ({ Name }: Entry) => (Name ?? '').includes(text)
  const isCoded = ({ Code }: Entry) => (Code ?? '').includes(text)
  return [
    ...entries.filter(isNamed),
    ...entries.filter((entry) => isCoded(entry) && !isNamed(entry)),
  ]
}

export const listRows = <Entry extends Choice>(
  entries: Entry[],
  text: string,
): PickerRow<Entry>[] =>
  findChoices(entries, text).map((entry) => ({ entry, level: 1, isParent: false }))

const LEVELS = 3

/**
 * The entries whose name contains the text, below those that they belong to. What hangs below a
 * closed entry stays out, and so does what has no place on the three levels.
 */
export function treeRows<Entry extends Choice & { ParentId?: number | null }>(
  entries: Entry[],
  text: string,
  closed: Set<Entry>,
): PickerRow<Entry>[] {
  const children = new Map<string, Entry[]>()
  for (const entry of entries) {
    // Top entries have no parent, or 0.
    const parent = String(entry.ParentId || '')
    const siblings = children.get(parent) ?? []
    children.set(parent, siblings)
    siblings.push(entry)
  }

  function rowsBelow(parent: string, level: number): PickerRow<Entry>[] {
    if (level > LEVELS) return []
    return (children.get(parent) ?? []).flatMap((entry) => {
      const id = String(entry.Id)
      const below = rowsBelow(id, level + 1)
      if (below.length === 0 && !(entry.Name ?? '').includes(text)) return []
      const row = { entry, level, isParent: level < LEVELS && children.has(id) }
      return closed.has(entry) ? [row] : [row, ...below]
    })
  }
  return rowsBelow('', 1)
}
