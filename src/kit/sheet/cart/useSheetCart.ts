import { computed, onScopeDispose, reactive } from 'vue'
import {
  AllowNagativeCart,
  AllowNagativeList,
  Cart,
  cartTotals,
  List,
  sumQty,
  type DocumentLine,
} from '@/bll/product'
import { byGoods, findLine } from '@/bll/product/list'
import { deepClone } from '@/common/copy'
import { sum } from '@/common/numberFormat'
import { showMessage } from '@/common/wxp'
import { hasRoom } from '@/kit/goods/lineLimit'
import type { SheetHeader } from '@/services/sheetCalls'
import type { CartFamily } from '../family'
import { keyOf, packageOf, withQty } from './line'
import { useLineDialog } from './useLineDialog'
import type { OpenedSheet } from './useOpenedSheet'

/** Number of pieces, and what they come to at the document's and at the sale prices. */
export const totalsOf = (carts: DocumentLine[]) =>
  cartTotals({ carts }, { amountName: 'subTotalPrice', amountName2: 'subTotalSalePrice' })

export type SheetCart = ReturnType<typeof useSheetCart>

/**
 * The lines of a document on their way: changed by plus and minus, edited in the quantity dialog,
 * removed and cleared. They alone know what was counted and entered: the rows of found goods read it
 * here, and stay as they were found.
 */
export function useSheetCart<Header extends SheetHeader>(
  { code, lines: trade }: Pick<CartFamily<Header>, 'code' | 'lines'>,
  sheet: Pick<OpenedSheet<Header>, 'header' | 'lines' | 'entered'>,
) {
  const { header, lines: begun, entered = begun } = sheet
  const { staysWith } = trade
  const takesAnything = staysWith === 'anything'
  const cart = reactive(takesAnything ? new AllowNagativeCart(code) : new Cart(code))
  const list = takesAnything ? new AllowNagativeList() : new List()
  // Goods that come with the document are all taken in, however many.
  if (!trade.search) cart.limit = Infinity
  setLines(entered)
  const totals = reactive(totalsOf(cart.carts))
  /** What each line began as: the goods as they were found, or the line as it is stored. */
  const goods = new Map<string, DocumentLine>()
  /** Those among them that came with a price of their own, by voice or from a paper. */
  const recognised = new WeakSet<DocumentLine>()
  const noteStored = () => sheet.lines.forEach((line) => goods.set(keyOf(line), line))
  noteStored()
  const linesOf = computed(() => byGoods(cart.carts))
  const lineOf = (row: DocumentLine) => findLine(linesOf.value.get(String(row.ItemId)) ?? [], row)
  const dialog = useLineDialog(
    remove,
    takesAnything,
    (line) => fits(line) && (trade.check?.(line) ?? true),
  )
  let isOver = false
  const end = () => void (isOver = true)
  onScopeDispose(end)
  function setLines(lines: DocumentLine[]) {
    cart.setValue(deepClone(lines))
    if (takesAnything) for (const line of cart.carts) line.isInCart = true
  }
  const fitsIn = (line: DocumentLine) =>
    Boolean(findLine(cart.carts, line)) || hasRoom(cart.carts.length + 1, cart.limit)
  const admits = (line: DocumentLine) => !isOver && (trade.admits ?? fitsIn)(line, cart)

  /**
   * Changes the lines of one goods. The totals follow by the difference, since adding up some
   * hundred lines takes a phone too long.
   */
  function changing({ ItemId }: DocumentLine, change: () => void) {
    const ofGoods = () => totalsOf(cart.carts.filter((line) => line.ItemId === ItemId))
    const before = ofGoods()
    change()
    const after = ofGoods()
    totals.totalCount = sumQty(totals.totalCount, after.totalCount - before.totalCount)
    for (const name of ['totalPrice', 'totalPrice2'] as const) {
      totals[name] = sum(totals[name], after[name] - before[name])
    }
  }

  function fits(line: DocumentLine, isPlus = false): boolean {
    const objection =
      line.Qty > (trade.most ?? Infinity)
        ? `商品数量不能高于${trade.most}`
        : trade.objection?.(line, header, isPlus)
    if (objection) void showMessage(objection)
    return !objection
  }

  /**
   * Brings a changed line into the cart: its quantity and amounts, or what was `edited` with all that
   * was entered.
   */
  function put(line: DocumentLine, edited?: DocumentLine) {
    if (!lineOf(line)) goods.set(keyOf(line), edited ?? line)
    const counted = { ...line, isUncounted: false }
    changing(line, () =>
      cart.updateCartItem(
        counted,
        edited !== undefined,
        staysWith === 'gifts',
        staysWith === 'zero',
      ),
    )
  }

  function remove(line: DocumentLine) {
    if (!fits({ ...line, Qty: 0 })) return
    changing(line, () => cart.deleteCartItem(line))
  }

  function countedQty(row: DocumentLine): number {
    const line = lineOf(row)
    return line && !line.isUncounted ? line.Qty : 0
  }

  return {
    cart,
    totals,
    dialog,
    remove,
    /** The lines have been saved, or their screen has closed: nothing changes them any more. */
    isOver: () => isOver,
    end,

    /** Takes a line with a new quantity, unless the document is full or the family objects. */
    change(changed: DocumentLine): boolean {
      const held = lineOf(changed)
      const line = withQty({ ...changed, ...held }, changed.Qty)
      const isTaken = admits(line) && fits(line, changed.Qty > (held?.Qty ?? 0))
      if (isTaken) put(line)
      return isTaken
    },

    lineOf,
    /** To which scans add. */
    countedQty,
    /** A goods with what the cart holds of it: with nothing, if there is no `line`. */
    rowOf(found: DocumentLine, line = lineOf(found)): DocumentLine {
      const row = { ...found }
      if (line) list.fillCount([line], [row])
      else list.resetListItem(row, [row])
      return row
    },
    goodsOf: (line: DocumentLine) => goods.get(keyOf(line)) ?? line,
    /**
     * The line without what was entered here. Where nobody knows how its goods was found, price and day
     * count as entered.
     */
    foundAs(line: DocumentLine): DocumentLine {
      const found = goods.get(keyOf(line))
      return found && !recognised.has(found) ? found : { ...line, Price: 0, ProductionDate: '' }
    },

    /** Tells, when the operator has closed the dialog, whether they changed the line. */
    async edit(row: DocumentLine, isFound = false): Promise<boolean> {
      if (!trade.inputs || !admits(row)) return false
      const held = lineOf(row)
      // Whoever finds goods by the code of a package counts them in it.
      const inPackages = isFound ? packageOf(row, held) : packageOf(held, row)
      const opened = { ...row, ...held, ...inPackages }
      const editing = dialog.edit(opened)
      // What is typed is the quantity, unless there is one that it could be added to.
      if (isFound && opened.isUncounted) dialog.count.hadQty = false
      const line = await editing
      if (!line) return false
      trade.entered?.(line, opened)
      put(line, opened)
      return true
    },

    canClear: () => cart.carts.some((line) => !trade.isCompulsory?.(line, header)),

    clear() {
      const compulsory = cart.carts.filter((line) => trade.isCompulsory?.(line, header))
      const kept = compulsory.map(({ ItemId }) => ItemId)
      cart.clearCart(kept)
      Object.assign(totals, totalsOf(cart.carts))
    },

    /** Takes these lines in place of those that there are. */
    replace(lines: DocumentLine[]) {
      noteStored()
      setLines(lines)
      Object.assign(totals, totalsOf(cart.carts))
    },

    /** Adds recognised goods to what was counted of them. Answers with those that may not go in. */
    merge(lines: DocumentLine[]): DocumentLine[] {
      const refused: DocumentLine[] = []
      for (const told of lines) {
        recognised.add(told)
        const held = lineOf(told)
        const line = held ? withQty(held, sumQty(countedQty(told), told.Qty)) : told
        // That there is no room is said once.
        const isHopeless = !held && refused.length > 0 && cart.carts.length >= cart.limit
        const mayGoIn = !isHopeless && !trade.search?.refusal?.(line) && admits(line)
        if (mayGoIn && fits(line, true)) put(line)
        else refused.push(line)
      }
      return refused
    },
  }
}
