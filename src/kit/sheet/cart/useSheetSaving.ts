import { ref } from 'vue'
import type { DocumentLine } from '@/bll/product'
import { toNothing } from '@/common/failures'
import { useAnswer } from '@/common/pick'
import { succeeded } from '@/common/succeeded'
import { tellUnknownResult } from '@/common/unknownResult'
import {
  closeScreen,
  redirect,
  screenBelow,
  showMessage,
  useOptions,
  useScreen,
  useUndisturbed,
} from '@/common/wxp'
import type { SavedSheet, SheetHeader } from '@/services/sheetCalls'
import type { CartFamily, CartOptions } from '../family'
import { countedOnto } from '../save'
import { cartLine } from './line'
import type { OpenedSheet } from './useOpenedSheet'
import { totalsOf, type SheetCart } from './useSheetCart'

const LONGEST_MEMO = 64

/** Where a saved document leads to. */
type GoOn = (saved: SavedSheet) => unknown

export type SheetSaver = ReturnType<typeof useSheetSaving>

/** How the lines of a cart become a document, or go to whoever has borrowed the cart. */
export function useSheetSaving<Header extends SheetHeader>(
  { routes, saving, lines: trade }: CartFamily<Header>,
  sheet: OpenedSheet<Header>,
  { cart, replace, isOver, end }: SheetCart,
) {
  const screen = useScreen()
  const undisturbed = useUndisturbed()
  const answer = useAnswer<DocumentLine[]>()
  const { isLent = false, inputType } = useOptions<CartOptions>()
  /** Speaking or photographing the goods once more is no effort, where the cart offers it. */
  const isRecognised =
    (inputType === 'voice' || inputType === 'photo') && trade.search?.entries?.includes(inputType)

  const record = (lines: DocumentLine[]) =>
    saving.record({ ...sheet, lines, amount: totalsOf(lines).totalPrice })
  const textOf = (lines: DocumentLine[]) => JSON.stringify(record(lines))
  /** What left a cart that stays open, as it was sent, with what it was saved as. */
  const gone = new Map<string, SavedSheet | undefined>()
  const isMemoTooLong = ref(false)
  /** What stays when the cart is left. Whoever lent it lines keeps them. */
  const kept = isLent || saving.forgetsQuotes ? sheet.lines : [...sheet.stored]

  /** As it was loaded. */
  let { Memo } = sheet.header

  /**
   * Somebody else may have changed the document, and then each further try would be refused. What was
   * entered goes on with the document as it is now.
   */
  async function refresh({ Id, ModifiedCount }: typeof sheet.header) {
    const reply = Id && (await saving.load?.({ SheetId: Id }).catch(toNothing))
    if (!reply || reply.Code !== 0 || reply.header.ModifiedCount === ModifiedCount) return
    const stored = reply.lines.map((line) => cartLine(line, trade.keepsAmounts))
    const entered = sheet.header.Memo !== Memo && { Memo: sheet.header.Memo }
    Object.assign(sheet.header, reply.header, entered)
    Memo = reply.header.Memo
    const { lines: begun } = sheet
    const lines = countedOnto(stored, { ...sheet, lines: cart.carts }, begun)
    sheet.lines = countedOnto(stored, sheet, begun)
    sheet.stored = stored
    replace(lines)
  }

  function isEmpty(): boolean {
    if (cart.carts.length > 0) return false
    void showMessage(saving.words?.empty ?? '暂无商品，请先添加！')
    return true
  }

  async function submit(goOn: GoOn) {
    if (isEmpty()) return
    const known = gone.get(textOf(cart.carts))
    if (known) return saving.staysOpen?.(known)
    if (saving.check && !(await saving.check(cart.carts, isLent))) return
    if (isLent) return answer(cart.carts)
    const send = sheet.header.Id ? saving.edit : saving.add
    const sent = record(cart.carts)
    const reply = await send?.(sent).catch(toNothing)
    if (!succeeded(reply)) {
      isMemoTooLong.value = sheet.header.Memo.length > LONGEST_MEMO
      await refresh(sheet.header)
    } else if (saving.isNameless) {
      end()
      closeScreen(screen)
    } else if (reply.Data?.SheetId && saving.staysOpen) {
      gone.set(JSON.stringify(sent), reply.Data)
      saving.staysOpen(reply.Data)
    } else if (reply.Data?.SheetId) {
      end()
      await goOn(reply.Data)
    } else await tellUnknownResult()
  }

  function showSaved({ SheetId: sheetId, SheetNo: orderCode }: SavedSheet) {
    const below = screenBelow(screen)
    // Its detail may be where a stored document was opened from.
    const isBelow = below && routes.detail?.startsWith(below.route)
    if (sheet.header.Id && isBelow) return closeScreen(screen)
    // Its form, found again on the way back, would quote the same document a second time.
    below?.operations.initData?.()
    redirect(routes.detail ?? '', { sheetId, orderCode }, screen)
  }

  let running: Promise<void> | undefined
  /** A second tap joins the saving that is under way. Unless told, the document shows next. */
  const save = async (goOn: GoOn = showSaved) => {
    if (!isOver())
      await (running ??= undisturbed(() => submit(goOn)).finally(() => (running = undefined)))
  }

  return {
    isLent,
    isReadOnly: saving.isReadOnly,
    save,
    insteadText: saving.instead?.text,
    async goInstead() {
      if (running || isEmpty()) return
      const sent = textOf(cart.carts)
      if (await saving.instead?.run(cart.carts)) gone.set(sent, gone.get(sent))
    },
    /** Resolves when no saving is under way. */
    settled: async () => void (await running),
    /** Leaving would lose something that was entered. */
    hasChanges() {
      const text = textOf(cart.carts)
      return !isRecognised && text !== textOf(kept) && !gone.has(text)
    },
    leavingText: saving.words?.leaving,
    saveText: isLent ? '下一步' : saving.words?.save,
    isMemoTooLong,
    /** Nobody has to give the lines up to get back to the form with the memo. */
    saveWithMemo(memo: string) {
      sheet.header.Memo = memo
      isMemoTooLong.value = false
      return save()
    },
  }
}
