export interface StoredLine {
  Id?: number
  ItemId: number
}

type Lists = readonly (readonly StoredLine[])[]

/** One line, with a place for each list, which is empty where that list lacks it. */
type Row<From extends Lists = Lists> = {
  -readonly [Place in keyof From]: From[Place][number] | undefined
}

const goodsOf = (row: Row) => row.find(Boolean)?.ItemId
const lineOf = (row: Row) => `${goodsOf(row)} ${row.find(Boolean)?.Id}`

/**
 * Puts the same line of several lists into one row. It is the same where its `Id` and its goods both
 * match: goods found by a search carry their own id in `Id`. What is left over goes by its goods alone,
 * the first with the first. The rows stand as in the first list, and then come those that only later
 * lists have.
 */
export function sideBySide<From extends Lists>(...lists: From) {
  const rows = lists.flatMap((list, place) =>
    list.map((line): Row => lists.map((_, own) => (own === place ? line : undefined))),
  )
  return joined(joined(rows, lineOf), goodsOf) as Row<From>[]
}

/** Each row goes into the first one that is the same and has no line from the same list. */
function joined(rows: Row[], keyOf: (row: Row) => unknown): Row[] {
  const known = new Map<unknown, Row[]>()
  return rows.filter((row) => {
    const same = known.get(keyOf(row)) ?? []
    const free = same.find((other) => other.every((line, place) => !line || !row[place]))
    if (free) row.forEach((line, place) => (free[place] ??= line))
    else known.set(keyOf(row), [...same, row])
    return !free
  })
}
