import { reactive, ref } from 'vue'
import { Cart, cartTotals, GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { findLine } from '@/bll/product/list'
import { deepClone } from '@/common/copy'
import { sum } from '@/common/numberFormat'
import { succeeded } from '@/common/succeeded'
import { back, redirect, screenBelow, showMessage, useScreen } from '@/common/wxp'
import type { SavedSheet } from '@/services/sheetCalls'
import type { SheetFamily } from '../family'
import { saveRecord } from '../save'
import { cartLine, withQty } from './line'
import type { OpenedSheet } from './useOpenedSheet'

const LONGEST_MEMO = 64

const totalsOf = (carts: DocumentLine[]) =>
  cartTotals({ carts }, { amountName: 'subTotalPrice', amountName2: 'subTotalSalePrice' })

/** Number of pieces, and what they come to at the document's and at the sale prices. */
export type Totals = ReturnType<typeof totalsOf>

/** The lines of a document, and its saving. */
export function useSheetCart(family: SheetFamily, sheet: OpenedSheet) {
  const screen = useScreen()
  const cart = reactive(new Cart(family.code))
  cart.setValue(deepClone(sheet.lines))
  const totals = reactive(totalsOf(cart.carts))

  /**
   * Brings a changed line into the cart: its quantity and amounts, or with `isWhole` all of it. The
   * totals follow by the difference, since adding up some hundred lines takes a phone too long.
   */
  function put(line: DocumentLine, isWhole = false) {
    const ofGoods = () => totalsOf(cart.carts.filter(({ ItemId }) => ItemId === line.ItemId))
    const before = ofGoods()
    cart.updateCartItem(line, isWhole)
    const after = ofGoods()
    for (const name of ['totalCount', 'totalPrice', 'totalPrice2'] as const) {
      totals[name] = sum(totals[name], after[name] - before[name])
    }
  }

  function clear() {
    cart.clearCart()
    Object.assign(totals, totalsOf([]))
  }

  /** Adds recognised goods to what the cart holds of them. */
  function merge(lines: DocumentLine[]) {
    for (const line of lines) {
      const held = findLine(cart.carts, line)
      const qty = sum(held?.Qty, line.Qty, GetDecimalPrecision('QtyFormat'))
      put(held ? withQty(held, qty) : cartLine(line))
    }
  }

  const written = (lines: readonly DocumentLine[]) => JSON.stringify(lines.map(family.saving.line))
  /** Saving would change something. */
  const hasChanges = () => written(cart.carts) !== written(sheet.loaded)

  const isMemoTooLong = ref(false)

  async function submit() {
    if (cart.carts.length === 0) return showMessage('暂无商品，请先添加！')
    const send = sheet.Id ? family.calls.edit : family.calls.add
    const draft = { ...sheet, lines: cart.carts, Amount: totals.totalPrice }
    const stay = () => true
    // The answer has to find this screen open.
    screen.hooks.back.add(stay)
    try {
      // The request layer has told of an exception.
      const reply = await send(saveRecord(draft, family.saving)).catch(() => undefined)
      if (succeeded(reply)) showSaved(reply.Data)
      else isMemoTooLong.value = sheet.Memo.length > LONGEST_MEMO
    } finally {
      screen.hooks.back.delete(stay)
    }
  }

  function showSaved({ SheetId, SheetNo }: SavedSheet) {
    if (screenBelow(screen)?.route === family.routes.detail) back()
    else redirect(family.routes.detail, { sheetId: SheetId, orderCode: SheetNo })
  }

  let saving: Promise<void> | undefined
  /** A second tap joins the saving that is under way. */
  const save = () => (saving ??= submit().finally(() => (saving = undefined)))

  /** Nobody has to give the lines up to get back to the form with the memo. */
  function saveWithMemo(memo: string) {
    sheet.Memo = memo
    isMemoTooLong.value = false
    return save()
  }

  return { cart, totals, put, clear, merge, hasChanges, save, isMemoTooLong, saveWithMemo }
}
