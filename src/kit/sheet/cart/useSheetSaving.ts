import { ref } from 'vue'
import type { DocumentLine } from '@/bll/product'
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
import { useCatchUp } from './useCatchUp'
import type { CartState, OpenedSheet } from './useOpenedSheet'
import { totalsOf, type SheetCart } from './useSheetCart'

const LONGEST_MEMO = 64

/** Where a saved document leads to. */
type GoOn = (saved: SavedSheet) => unknown

export type SheetSaver = ReturnType<typeof useSheetSaving>

/** How the lines of a cart become a document, or go to whoever has borrowed the cart. */
export function useSheetSaving<Header extends SheetHeader>(
  { routes, saving, lines: trade }: CartFamily<Header>,
  sheet: OpenedSheet<Header>,
  entry: SheetCart,
) {
  const { cart, isOver, end } = entry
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
  const { known, here, catchUp, catchUpIfStale } = useCatchUp(
    { saving, lines: trade },
    sheet,
    entry,
  )
  /**
   * What a new document begins with gets lost with it, even if nobody has touched it. Whoever lent the
   * cart its lines keeps them.
   */
  const losesQuotes = !sheet.header.Id && !isLent && !saving.forgetsQuotes

  function isEmpty(): boolean {
    if (cart.carts.length > 0) return false
    void showMessage(saving.words?.empty ?? '暂无商品，请先添加！')
    return true
  }

  async function submit(goOn: GoOn): Promise<unknown> {
    if (known.isUnsure() && !(await catchUp())) return undefined
    if (isEmpty()) return undefined
    const done = gone.get(textOf(cart.carts))
    if (done) return saving.staysOpen?.(done)
    if (saving.check && !(await saving.check(cart.carts, isLent))) return undefined
    if (isLent) return answer(cart.carts)
    const send = sheet.header.Id ? saving.edit : saving.add
    const sent = record(cart.carts)
    const reply = await known.send(here(), async () => send?.(sent))
    if (reply && reply.Code !== 0) {
      const isCaughtUp = await catchUpIfStale()
      if (isCaughtUp !== undefined) return isCaughtUp && submit(goOn)
    }
    if (!succeeded(reply)) isMemoTooLong.value = sheet.header.Memo.length > LONGEST_MEMO
    else if (saving.isNameless) {
      end()
      closeScreen(screen)
    } else if (reply.Data?.SheetId && saving.staysOpen) {
      gone.set(JSON.stringify(sent), reply.Data)
      saving.staysOpen(reply.Data)
    } else if (reply.Data?.SheetId) {
      end()
      await goOn(reply.Data)
    } else await tellUnknownResult()
    return undefined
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

  let running: Promise<unknown> | undefined
  /** A second tap joins what is under way. */
  const once = async (run: () => Promise<unknown>) => {
    if (!isOver()) await (running ??= undisturbed(run).finally(() => (running = undefined)))
  }
  /** Unless told, the document shows next. */
  const save = (goOn: GoOn = showSaved) => once(() => submit(goOn))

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
      const kept = losesQuotes ? [[]] : known.states.map(({ lines }) => lines)
      return (
        known.states.some(({ header }) => header.Memo !== sheet.header.Memo) ||
        (!isRecognised && !gone.has(text) && kept.some((lines) => textOf(lines) !== text))
      )
    },
    /** What the back end may hold of the document. */
    states: (): CartState[] => known.states,
    /** Goes on with the document as it is now. */
    catchUp: () => once(catchUp),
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
