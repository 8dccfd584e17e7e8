import { computed, onScopeDispose, ref } from 'vue'
import { handleNoneItemsByType } from '@/bll/noneItems'
import type { DocumentLine } from '@/bll/product'
import { pick } from '@/common/pick'
import { session } from '@/common/session'
import { usePagedList } from '@/common/usePagedList'
import { showMessage, showModal } from '@/common/wxp'
import { allGoods } from '@/kit/goods/useFoundGoods'
import type { GoodsReply, SheetGoodsQuery, SheetHeader } from '@/services/sheetCalls'
import type { SheetSearch } from '../family'
import { cartLine } from './line'
import type { SheetCart } from './useSheetCart'

type Conditions = Omit<SheetGoodsQuery, 'PageIndex' | 'PageSize'>

export type GoodsSearch = ReturnType<typeof useGoodsSearch>

/**
 * The goods that may go into a document: found by text, by category and brand, or by a scanned
 * code. A goods found alone goes to `take` with the number of pieces that were found, more than one
 * by the code of a package, and the search has ended when that has settled. `isLine` tells that the
 * code was that of a line in the cart.
 */
export function useGoodsSearch<Header extends SheetHeader>(
  { cart, list }: Pick<SheetCart, 'cart' | 'list'>,
  source: SheetSearch<Header> | undefined,
  header: Header,
  take: (row: DocumentLine, pieces: number, isLine: boolean) => unknown,
) {
  const text = ref('')
  const filter = ref(allGoods())
  /** The rows are what the last search found, not lines of the cart. */
  const isFound = ref(false)
  let answer: GoodsReply | undefined
  const pages = usePagedList<DocumentLine, Conditions>(
    async (query) => (answer = await source?.find(query, header)),
  )
  let latest = 0
  // An answer that comes after the screen has closed asks nothing any more.
  onScopeDispose(() => latest++, true)

  const fits = (goods: DocumentLine) => !source?.refusal?.(goods)

  /** Shows these rows with what the cart holds of them, in place of any answer under way. */
  function show(rows: DocumentLine[]) {
    latest++
    isFound.value = false
    list.searchGoods = rows.map((row) => cartLine(row))
    list.fillCount(cart.carts)
  }

  async function find(isPrecise?: true) {
    const own = ++latest
    isFound.value = false
    await pages.reload({ Query: text.value, ...filter.value, isPrecise })
    if (own !== latest || pages.hasFailed.value) return
    const [goods, another] = pages.rows.value
    const refusal = goods && !another && source?.refusal?.(goods)
    if (refusal) return showMessage(refusal)
    show(pages.rows.value.filter(fits))
    isFound.value = true
    const isUnknown = answer?.rows.length === 0 && explainNone(answer, isPrecise)
    if (isUnknown) await offerFiling()
    else await takeSingle(list.searchGoods[0]?.PackageFactor)
  }

  /** Tells why nothing was found, and whether the goods could be filed. */
  function explainNone(reply: GoodsReply, isPrecise = false): boolean {
    const isElsewhere = isPrecise && !handleNoneItemsByType(reply, text.value, false)
    if (!isElsewhere || !source?.elsewhere) return handleNoneItemsByType(reply, text.value)
    void showMessage(source.elsewhere)
    return false
  }

  /** The goods that has just been filed goes on into the document. */
  async function offerFiling() {
    const search = text.value.trim()
    if (!source?.filesGoods || !session.goodAddUse || !search) return
    if (!(await showModal({ content: '该商品未建档，是否立即建档？' }))) return
    const filed = await pick('newGoods', { search })
    if (!filed) return
    text.value = filed.ItemCode
    filter.value = allGoods()
    await find(true)
  }

  function findTyped() {
    if (source?.codeIn) return text.value.trim() ? scan(text.value.trim()) : undefined
    if (source?.nothingTyped && !text.value.trim()) return showMessage(source.nothingTyped)
    if (source?.searchesAll) filter.value = allGoods()
    return find()
  }

  function narrow(chosen: typeof filter.value) {
    filter.value = chosen
    return find()
  }

  /** The code of a goods in the cart needs no search. Packages have codes of their own. */
  async function scan(scanned: string) {
    text.value = scanned
    filter.value = allGoods()
    const code = source?.codeIn ? await source.codeIn(scanned, cart.carts) : scanned
    if (!code) return
    const line = cart.carts.find(({ ItemCode }) => ItemCode === code)
    if (!line) return find(true)
    show([line])
    await takeSingle(1, true)
  }

  async function takeSingle(pieces = 1, isLine = false) {
    const [row, another] = list.searchGoods
    if (!row || another) return
    text.value = ''
    await take(row, pieces, isLine)
  }

  async function loadMore() {
    if (!isFound.value) return
    const own = latest
    const known = pages.rows.value.length
    await pages.loadMore()
    if (own !== latest) return
    // Goods that were added meanwhile push others onto the next page a second time.
    const shown = new Set(list.searchGoods.map(({ ItemId }) => ItemId))
    const further = pages.rows.value
      .slice(known)
      .filter((row) => !shown.has(row.ItemId) && fits(row))
      .map((row) => cartLine(row))
    list.fillCount(cart.carts, further)
    list.searchGoods.push(...further)
  }

  const retry = () => (isFound.value ? loadMore() : find())

  const state = computed(() => {
    const isLoading = pages.isLoading.value
    const isFinished = !isLoading && (pages.isFinished.value || !isFound.value)
    const rowCount = list.searchGoods.length
    return { isLoading, hasFailed: pages.hasFailed.value, isFinished, rowCount }
  })

  return { text, filter, list, state, show, find, findTyped, narrow, scan, loadMore, retry }
}
