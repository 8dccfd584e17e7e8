import { deepClone } from '@/common/copy'
import type { DocumentLine, LineField } from './line'
import { sumQty } from './sheetFormat'

/** What a change of quantity carries from one copy of a line to another. */
export const CHANGED_BY_QTY: LineField[] = [
  'Qty',
  'Amount',
  'subTotalPrice',
  'subTotalSalePrice',
  'isUncounted',
]

const NOTHING = { Qty: 0, OtherQty: 0, subTotalPrice: 0, subTotalSalePrice: 0 }

/**
 * The line of the list that is meant: the one of the same goods. A stored document may hold them
 * on several lines, and then the line's own id decides.
 */
export function findLine(list: DocumentLine[], line: DocumentLine, key: LineField = 'ItemId') {
  const same = list.filter((other) => String(other[key]) === String(line[key]))
  return (
    same.find(({ Id }) => Id === line.Id) ??
    same.find((other) => !isStored(other) || !isStored(line))
  )
}

/** Goods that a search found carry their own id in `Id`. */
const isStored = ({ Id, ItemId }: DocumentLine) => Boolean(Id) && String(Id) !== String(ItemId)

const copyFields = (to: DocumentLine, from: DocumentLine, fields: LineField[]) =>
  Object.assign(to, Object.fromEntries(fields.map((field) => [field, from[field]])))

/** Copies the fields into the list's own copy of the line, or with `deep` the whole line. */
export function updateArrayItem(
  list: DocumentLine[],
  key: LineField,
  line: DocumentLine,
  deep = false,
  fields: LineField | LineField[] = 'Qty',
) {
  const known = findLine(list, line, key)
  if (!known) return
  if (deep) list[list.indexOf(known)] = deepClone(line)
  else copyFields(known, line, [fields].flat())
}

/** The goods that the last search or scan found. */
export class List {
  searchGoods: DocumentLine[] = []

  updateListItem(line: DocumentLine, deep = false, list = this.searchGoods) {
    updateArrayItem(list, 'ItemId', line, deep, [...identity(line), ...CHANGED_BY_QTY])
  }

  /** Shows on the rows what the cart holds of their goods. */
  fillCount(lines: DocumentLine[], rows = this.searchGoods) {
    fillRows(rows, lines, ({ subTotalPrice, subTotalSalePrice, OtherQty = 0 }) => ({
      subTotalPrice,
      subTotalSalePrice,
      OtherQty,
    }))
  }

  addQty() {
    const [first] = this.searchGoods
    if (first) first.Qty = sumQty(first.Qty, 1)
  }

  /** The row shows that nothing of its goods is in the cart any more. */
  resetListItem(line: DocumentLine, list = this.searchGoods) {
    const row = findLine(list, line)
    if (row) Object.assign(row, NOTHING)
  }

  clearList(keptItemIds: number[] = []) {
    for (const row of this.searchGoods) {
      if (!keptItemIds.includes(row.ItemId)) Object.assign(row, NOTHING)
    }
  }
}

/** Beside an `AllowNagativeCart`. */
export class AllowNagativeList extends List {
  override updateListItem(line: DocumentLine, deep = false, list = this.searchGoods) {
    line.isInCart = true
    updateArrayItem(list, 'ItemId', line, deep, [...identity(line), ...CHANGED_BY_QTY, 'isInCart'])
  }

  override resetListItem(line: DocumentLine, list = this.searchGoods) {
    const row = findLine(list, line)
    if (row) Object.assign(row, NOTHING, { isInCart: false })
  }

  override fillCount(lines: DocumentLine[], rows = this.searchGoods) {
    fillRows(rows, lines, ({ subTotalPrice, subTotalSalePrice, ...line }) => ({
      subTotalPrice,
      subTotalSalePrice,
      isInCart: true,
      // What was counted is compared with the stock of that moment.
      ...('StockQty' in line && { StockQty: line.StockQty }),
    }))
  }

  override clearList() {
    for (const row of this.searchGoods) Object.assign(row, NOTHING, { isInCart: false })
  }
}

/**
 * A row takes over the id of the line that it shows, so that the next change reaches that line
 * where several hold the same goods.
 */
const identity = ({ Id }: DocumentLine): LineField[] => (Id === undefined ? [] : ['Id'])

/** To go through some hundred lines for each of a thousand rows would take a phone seconds. */
export function byGoods(lines: DocumentLine[]): Map<string, DocumentLine[]> {
  const groups = new Map<string, DocumentLine[]>()
  for (const line of lines) {
    const key = String(line.ItemId)
    groups.set(key, [...(groups.get(key) ?? []), line])
  }
  return groups
}

function fillRows(
  rows: DocumentLine[],
  lines: DocumentLine[],
  furtherFields: (line: DocumentLine) => Partial<DocumentLine>,
) {
  const ofGoods = byGoods(lines)
  for (const row of rows) {
    const line = findLine(ofGoods.get(String(row.ItemId)) ?? [], row)
    if (!line) continue
    const optional = (['IsMustItem', 'LeastQty'] as const).filter((field) => field in line)
    copyFields(row, line, [...identity(line), 'Qty', 'Price', 'ProductionDate', ...optional])
    Object.assign(row, { Memo: line.Memo || undefined }, furtherFields(line))
  }
}
