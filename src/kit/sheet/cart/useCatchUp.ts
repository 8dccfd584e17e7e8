import type { DocumentLine } from '@/bll/product'
import { deepClone } from '@/common/copy'
import { succeeded } from '@/common/succeeded'
import { toNothing } from '@/common/failures'
import { useKnown } from '@/common/useKnown'
import { showChoice } from '@/common/wxp'
import type { SheetHeader, StoredSheet } from '@/services/sheetCalls'
import { countedOnto, countedTwice, hasArrived, totalOf, type CountedTwice } from '../countedOnto'
import type { CartFamily } from '../family'
import { holds, withoutBundles } from './bundles'
import { cartLine } from './line'
import type { CartState, OpenedSheet } from './useOpenedSheet'
import type { SheetCart } from './useSheetCart'

/** Back ends may leave out a 0. */
const changesOf = ({ header }: CartState) => Number(header.ModifiedCount ?? 0)

/**
 * Others change documents too, whose back ends then refuse what was entered in a cart. It goes on with
 * the document as it is now, and what both have counted is asked about.
 */
export function useCatchUp<Header extends SheetHeader>(
  { saving, lines: trade }: Pick<CartFamily<Header>, 'saving' | 'lines'>,
  sheet: OpenedSheet<Header>,
  { cart, replace, change, foundAs }: Pick<SheetCart, 'cart' | 'replace' | 'change' | 'foundAs'>,
) {
  const { begins = ({ lines }) => lines } = sheet
  const here = (): CartState<Header> => ({
    header: { ...sheet.header },
    lines: deepClone(cart.carts),
  })
  const known = useKnown<CartState<Header>>(
    sheet.known ?? [{ header: { ...sheet.header }, lines: sheet.lines }],
  )
  /** Goods whose counts add up, until the document is saved. */
  const added = new Set<number>()

  const load = async () => saving.load?.({ SheetId: Number(sheet.header.Id) }).catch(toNothing)

  /** Resolves with false when the operator has to do something first. */
  async function takeOver({ header, lines }: StoredSheet<Header>): Promise<boolean> {
    const stored = lines.map((line) => cartLine(line, trade.keepsAmounts))
    const now = { header, lines: begins({ header, lines: stored }) }
    const told = { states: known.states, entered: here(), parts: [] }
    const unpacked = saving.unpacksBundles ? await withoutBundles(now, told) : told
    if (!unpacked) return false
    const { states, entered, parts } = unpacked
    // Nobody else has counted these.
    for (const { ItemId } of parts) added.add(ItemId)
    const before = inOrder(now, states).map((state) => state.lines)
    const twice = countedTwice(now.lines, entered.lines, before)
    const open = twice.filter(({ line }) => !added.has(line.ItemId) || states.length > 1)
    const isSum = open.length > 0 && (await askForSum(open))
    if (isSum === undefined) return false
    for (const { line } of open) added[isSum ? 'add' : 'delete'](line.ItemId)
    const { Memo } = entered.header
    const isMemoOurs = states.some((state) => state.header.Memo !== Memo)
    Object.assign(sheet.header, now.header, isMemoOurs && { Memo })
    Object.assign(sheet, { stored, lines: now.lines })
    replace(countedOnto(now.lines, entered.lines, withFound(before, entered.lines, now)))
    const sums = twice.filter(({ line }) => added.has(line.ItemId))
    // The family may object to a sum, and then says why.
    const isTaken = sums.map((one) => change({ ...one.line, Qty: totalOf(one) })).every(Boolean)
    // A draft is kept at this moment, and has to hold what goes with it.
    known.settle(now)
    return isTaken
  }

  /**
   * Where others have added the same goods: nobody has entered what it was found with here, such as its
   * price. To have counted it is another matter.
   */
  function withFound(before: DocumentLine[][], entered: DocumentLine[], now: CartState) {
    const found = entered
      .filter((line) => holds(now, line))
      .map((line) => ({ ...foundAs(line), Qty: 0, OtherQty: 0, Memo: '' }))
    return before.map((lines) => [...lines, ...found.filter((line) => !holds({ lines }, line))])
  }

  return {
    known,
    here,
    /** Resolves with false when nothing may be sent, and the operator knows why. */
    async catchUp(): Promise<boolean> {
      if (!sheet.header.Id) return true
      const reply = await load()
      return succeeded(reply, '请求订单数据失败') && takeOver(reply)
    },
    /**
     * After a refusal. Resolves with nothing when nobody else has changed the document, and else like
     * `catchUp`.
     */
    async catchUpIfStale(): Promise<boolean | undefined> {
      const reply = sheet.header.Id && (await load())
      if (!reply || reply.Code !== 0) return undefined
      const isStale = reply.header.ModifiedCount !== sheet.header.ModifiedCount
      return isStale ? takeOver(reply) : undefined
    },
  }
}

/**
 * The first one is that from which a colleague has gone on: what was sent without an answer, if that
 * came to be stored. The lines tell, or else how often the document was.
 */
function inOrder<State extends CartState>(now: State, states: State[]): State[] {
  const [read, sent] = states
  if (!read || !sent) return states
  const wasStored =
    changesOf(now) > changesOf(read) + 1 && (hasArrived(sent.lines, read.lines, now.lines) ?? true)
  return wasStored ? states.toReversed() : states
}

/** "Back" decides nothing, and the next save asks again. */
const askForSum = (twice: CountedTwice[]) =>
  showChoice({
    title: '其他人也录入了这些商品',
    content: twice
      .map((one) => {
        const { line, was, stored, here } = one
        const counts = [`原 ${was}`, `已存 ${stored}`, `本机 ${here}`, `合计 ${totalOf(one)}`]
        // Lines break between them alone.
        return `${line.ItemName}：${counts.join('，').replaceAll(' ', '\u00A0')}`
      })
      .join('\n'),
    confirmText: '合计',
    cancelText: '按本机',
  })
