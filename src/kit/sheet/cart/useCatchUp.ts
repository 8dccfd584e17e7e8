import { sumQty, type DocumentLine } from '@/bll/product'
import { deepClone } from '@/common/copy'
import { succeeded } from '@/common/succeeded'
import { toNothing } from '@/common/failures'
import { useKnown } from '@/common/useKnown'
import { showChoice } from '@/common/wxp'
import type { SheetHeader, StoredSheet } from '@/services/sheetCalls'
import { countedOnto, countedTwice, hasArrived, totalOf, type CountedTwice } from '../countedOnto'
import type { CartFamily } from '../family'
import { cartLine, withQty } from './line'
import type { CartState, OpenedSheet } from './useOpenedSheet'
import type { SheetCart } from './useSheetCart'

const onto = <Header extends SheetHeader>(
  now: CartState<Header>,
  here: CartState<Header>,
  was: CartState<Header>,
): CartState<Header> => ({
  header: {
    ...now.header,
    ...(here.header.Memo !== was.header.Memo && { Memo: here.header.Memo }),
  },
  lines: countedOnto(now.lines, here.lines, was.lines),
})

/** The `ItemType` of goods that aren't made of others. */
const PLAIN = 'G'

const changesOf = ({ header }: CartState) => Number(header.ModifiedCount)

/**
 * Others change documents too, whose back ends then refuse what was entered in a cart. It goes on with
 * the document as it is now, and what both have counted is asked about.
 */
export function useCatchUp<Header extends SheetHeader>(
  { saving, lines: trade }: Pick<CartFamily<Header>, 'saving' | 'lines'>,
  sheet: OpenedSheet<Header>,
  { cart, replace, change }: Pick<SheetCart, 'cart' | 'replace' | 'change'>,
) {
  const { begins = ({ lines }) => lines } = sheet
  const here = (): CartState<Header> => ({
    header: { ...sheet.header },
    lines: deepClone(cart.carts),
  })
  const known = useKnown<CartState<Header>>(
    onto,
    sheet.known ?? [{ header: { ...sheet.header }, lines: sheet.lines }],
  )
  /** Goods whose counts add up, until the document is saved. */
  const added = new Set<number>()

  const load = async () => saving.load?.({ SheetId: Number(sheet.header.Id) }).catch(toNothing)

  /** Resolves with false when the operator has to do something first. */
  async function takeOver({ header, lines }: StoredSheet<Header>): Promise<boolean> {
    const stored = lines.map((line) => cartLine(line, trade.keepsAmounts))
    const now = { header, lines: begins({ header, lines: stored }) }
    const unpacked = await withoutBundles(now)
    if (!unpacked) return false
    const { states, entered } = unpacked
    const merged = known.merge(now, entered, states)
    const twice = countedTwice(
      merged.lines,
      now.lines,
      entered.lines,
      inOrder(now, states).map((state) => state.lines),
    )
    const open = twice.filter(({ line }) => !added.has(line.ItemId) || states.length > 1)
    const isSum = open.length > 0 && (await askForSum(open))
    if (isSum === undefined) return false
    for (const { line } of open) added[isSum ? 'add' : 'delete'](line.ItemId)
    known.settle(now)
    Object.assign(sheet.header, merged.header)
    Object.assign(sheet, { stored, lines: now.lines })
    replace(merged.lines)
    const sums = twice.filter(({ line }) => added.has(line.ItemId))
    // The family may object to a sum, and then says why.
    return sums.map((one) => change({ ...one.line, Qty: totalOf(one) })).every(Boolean)
  }

  /**
   * Some back ends store the components of a bundle in its place. Where nobody heard that, they look
   * like a colleague's.
   */
  async function withoutBundles(now: CartState<Header>) {
    const { states } = known
    const [read, sent] = states
    const entered = here()
    if (!saving.unpacksBundles || !read || !sent) return { states, entered }
    const holds = (state: Pick<CartState, 'lines'>, { ItemId }: DocumentLine) =>
      state.lines.some((line) => line.ItemId === ItemId)
    const gone = sent.lines.filter(
      (line) => line.ItemType !== PLAIN && !holds(read, line) && !holds(now, line),
    )
    const isKnown = (line: DocumentLine) =>
      states.some(({ lines }) =>
        lines.some(({ ItemId, Qty }) => ItemId === line.ItemId && Qty === line.Qty),
      )
    const others = now.lines.filter((line) => !isKnown(line))
    if (gone.length === 0 || others.length === 0) return { states, entered }

    const bundles = gone.map(({ ItemName }) => `“${ItemName}”`).join('、')
    const found = others.map(({ ItemName, Qty }) => `${ItemName} ${Qty}`).join('、')
    const isUnpacked = await showChoice({
      content: `已存单据中没有${bundles}，但有${found}。是否由${bundles}转换而来？`,
      confirmText: '是',
      cancelText: '否',
    })
    if (isUnpacked === undefined) return undefined
    if (!isUnpacked) return { states, entered }
    // Nobody else has counted these.
    for (const { ItemId } of others) added.add(ItemId)
    const without = (state: CartState<Header>) => ({
      ...state,
      lines: [
        ...state.lines.filter((line) => !holds({ lines: gone }, line)),
        // What has been taken out since is less than was sent.
        ...gone.flatMap((bundle) => {
          const line = state.lines.find(({ ItemId }) => ItemId === bundle.ItemId)
          const more = sumQty(line?.Qty, -bundle.Qty)
          return more === 0 ? [] : withQty(line ?? bundle, more)
        }),
      ],
    })
    return { states: [without(sent)], entered: without(entered) }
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
 * The last one is that from which a colleague has gone on: what was sent without an answer, if that
 * came to be stored. The lines tell, or else how often the document was.
 */
function inOrder<State extends CartState>(now: State, states: State[]): State[] {
  const [read, sent] = states
  if (!read || !sent) return states
  const wasStored =
    changesOf(now) > changesOf(read) + 1 && (hasArrived(sent.lines, read.lines, now.lines) ?? true)
  return wasStored ? states : states.toReversed()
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
