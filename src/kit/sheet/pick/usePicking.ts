import { reactive, shallowRef } from 'vue'
import { sumQty, type DocumentLine } from '@/bll/product'
import type { SheetHeader } from '@/services/sheetCalls'
import { isOther, keyOf, packageOf, withQty, withRowsOf } from '../cart/line'
import type { CartState, OpenedSheet } from '../cart/useOpenedSheet'
import { useSheetCart, type SheetCart } from '../cart/useSheetCart'
import type { PickingFamily } from '../family'
import { sideBySide } from '../sideBySide'

/** The lines of a document on their way: counted, and checked off one by one. */
export function usePicking<Header extends SheetHeader>(
  family: PickingFamily<Header>,
  given: OpenedSheet<Header>,
) {
  const { picking } = family
  const { staysWith } = family.lines
  const { countingChecks } = picking
  const staysAtZero = staysWith === 'zero' || staysWith === 'anything'

  /** The lines as they are gone through: with what was asked for, or from 0. */
  function toCheck({ header, lines: stored }: CartState<Header>): DocumentLine[] {
    const asked = stored.map((line) => ({ ...line, AskedQty: line.Qty }))
    const begun = picking.beginsFull?.(header)
      ? asked
      : asked.map((line) => withQty({ ...line, OtherQty: 0 }, 0))
    // Lines that nobody has counted before say what was asked for.
    const counted = new Set(picking.counted?.(begun, header).map(keyOf))
    return begun.map((line) => ({ ...line, isUncounted: !counted.has(keyOf(line)) }))
  }

  const begins = (stored: CartState<Header>) =>
    staysAtZero || picking.beginsFull?.(stored.header) ? toCheck(stored) : []
  const sheet = {
    ...given,
    header: reactive(given.header) as Header,
    lines: begins(given),
    begins,
  }
  const own = useSheetCart(family, sheet)
  /** The drawer counts and checks off like the rows. */
  const entry: SheetCart = { ...own, change: put, edit }
  const { cart, lineOf, countedQty } = own
  /** All that there is to check off, as it came. What has become of it, the cart knows. */
  const lines = shallowRef(toCheck(given))
  /** Only guides the operator, and is never saved. */
  const checked = reactive(new Set<string>())
  /** Lines that were taken out wait to be counted again. */
  const isChecked = (line: DocumentLine) =>
    checked.has(keyOf(line)) && (staysWith !== 'anything' || lineOf(line) !== undefined)
  const lacking = (line: DocumentLine) => Math.max(0, sumQty(line.AskedQty, -countedQty(line)))

  /** Somebody else has changed the document, and what it says now was asked for. */
  function showStored(merged: DocumentLine[]) {
    const rows = withRowsOf(merged, toCheck({ header: sheet.header, lines: [...sheet.stored] }))
    // Lines may have come back under new ids.
    const ticked = sideBySide(rows, lines.value).filter(([, before]) => before && isChecked(before))
    for (const [row] of ticked) if (row) checked.add(keyOf(row))
    lines.value = rows
    own.replace(merged)
  }

  function put(line: DocumentLine): boolean {
    const isTaken = own.change(line)
    if (isTaken && countingChecks) checked.add(keyOf(line))
    return isTaken
  }

  async function edit(line: DocumentLine, isFound = false): Promise<boolean> {
    const isEdited = await own.edit(line, isFound)
    if (isEdited) checked.add(keyOf(line))
    return isEdited
  }

  function check(line: DocumentLine) {
    if (!isChecked(line)) void edit(line)
    else if (!countingChecks) checked.delete(keyOf(line))
  }

  /** Where the same goods stand on several lines, the first that lacks some, or else the last. */
  function find(isSame: (line: DocumentLine) => boolean) {
    const same = lines.value.filter(isSame)
    return same.find(lacking) ?? same.at(-1)
  }

  /** Rows with the pieces that each gets: what is more than a line lacks goes on to others of its goods. */
  function spread(line: DocumentLine, pieces: number): [row: DocumentLine, pieces: number][] {
    const others = lines.value.filter(
      (row) => row.ItemId === line.ItemId && keyOf(row) !== keyOf(line) && lacking(row),
    )
    let rest = pieces
    return [line, ...others].flatMap((one, place) => {
      const part = place < others.length ? Math.min(rest, lacking(one)) : rest
      rest = sumQty(rest, -part)
      return part > 0 ? [[{ ...own.rowOf(one), ...packageOf(line) }, part]] : []
    })
  }

  /** Taken out there, and found again as goods, it still is the line that was asked for. */
  function asAsked(line: DocumentLine): DocumentLine {
    const row = isOther(line) && lines.value.find(({ ItemId }) => ItemId === line.ItemId)
    return row ? { ...row, ...line, Id: row.Id, CategoryId: row.CategoryId } : line
  }

  return {
    sheet,
    entry,
    lines,
    isChecked,
    hasChecked: () => checked.size > 0,
    check,
    find,
    spread,
    showStored,
    /** For another cart, which may add goods. */
    lend: () =>
      (staysWith === 'anything' ? cart.carts : lines.value.map((row) => own.rowOf(row))).map(
        (line) => ({
          ...line,
          Amount: line.subTotalPrice,
          isUncounted: lineOf(line)?.isUncounted,
        }),
      ),
    /** What that one has made of them. Tells whether any have joined. */
    takeBack(lent: DocumentLine[]): boolean {
      const back = lent.map(asAsked)
      const isChanged = (line: DocumentLine) => lineOf(line)?.Qty !== line.Qty
      if (countingChecks) for (const line of back.filter(isChanged)) checked.add(keyOf(line))
      const before = lines.value.length
      lines.value = withRowsOf(back, lines.value)
      own.replace(back)
      return lines.value.length > before
    },
  }
}
