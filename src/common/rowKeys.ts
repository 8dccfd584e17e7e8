/** Tells rows apart that have no id of their own, such as lines that aren't stored yet. */
export function rowKeys<Row extends object>() {
  const keys = new WeakMap<Row, string>()
  let last = 0
  return (row: Row): string => {
    const key = keys.get(row) ?? String(++last)
    keys.set(row, key)
    return key
  }
}
