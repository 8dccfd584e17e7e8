import { computed, shallowRef } from 'vue'
import { handleNoneItemsByType } from '@/bll/noneItems'
import type { DocumentLine } from '@/bll/product'
import { pick } from '@/common/pick'
import { showMessage, showModal } from '@/common/wxp'
import type { PageQuery } from '@/common/usePagedList'
import { allGoods, useFoundGoods, type GoodsConditions } from '@/kit/goods/useFoundGoods'
import { mayAddGoods } from '@/pagebm/modules'
import type { GoodsReply, SheetHeader } from '@/services/sheetCalls'
import type { SheetSearch } from '../family'
import { cartLine, isOther } from './line'

export type GoodsSearch = ReturnType<typeof useGoodsSearch>

/**
 * The goods that may go into a document, as they were found: by text, by category and brand, or by a
 * scanned code. The rows only show. What was scanned or typed is looked up for whoever books it.
 */
export function useGoodsSearch<Header extends SheetHeader>(
  source: SheetSearch<Header> | undefined,
  header: Header,
  lent: DocumentLine[] = [],
) {
  const { words } = source ?? {}
  const found = useFoundGoods(load, { keyOf: ({ ItemId }) => ItemId, pageSize: source?.pageSize })
  const { text, filter } = found
  /** Shown in place of what was found. */
  const given = shallowRef<DocumentLine[] | undefined>([])
  const rows = computed(
    () => given.value ?? found.rows.value.filter((goods) => !source?.refusal?.(goods)),
  )

  async function load({ text: Query, IsPreciseQuery, ...query }: GoodsConditions & PageQuery) {
    const isPrecise = IsPreciseQuery || undefined
    const reply = await source?.find({ ...query, Query, isPrecise }, header)
    if (reply?.Code !== 0) return reply
    return { ...reply, rows: reply.rows.map((goods) => cartLine(asAsked(goods))) }
  }

  /** What was asked for costs what its line says, wherever else its goods are found. */
  function asAsked(goods: DocumentLine): DocumentLine {
    const line = lent.find((one) => !isOther(one) && one.ItemId === goods.ItemId)
    if (!line) return goods
    const { Qty, OtherQty, PackageCode, PackageUnit, PackageFactor } = goods
    return { ...goods, ...line, Qty, OtherQty, PackageCode, PackageUnit, PackageFactor }
  }

  function find() {
    given.value = undefined
    return found.find()
  }

  /** Resolves with the goods if it was found alone. Otherwise the operator has been told, or chooses. */
  async function lookUp(asked: string, isTyped?: true): Promise<DocumentLine | undefined> {
    if (source?.searchesAll) filter.value = allGoods()
    if (isTyped && !asked.trim()) {
      await (words?.nothingTyped ? showMessage(words.nothingTyped) : find())
      return undefined
    }
    const reply = await found.lookUp(asked, isTyped)
    if (!reply) return undefined
    const [goods, another] = reply.rows
    const refusal = goods && !another && source?.refusal?.(goods)
    if (refusal) {
      await showMessage(refusal)
      return undefined
    }
    given.value = undefined
    if (!goods) return explainNone(reply, asked, isTyped) ? fileGoods(asked) : undefined
    if (another) return undefined
    if (text.value === asked) text.value = ''
    return goods
  }

  /** Tells why nothing was found, and whether the goods could be filed. */
  function explainNone(reply: GoodsReply, asked: string, isTyped?: true): boolean {
    const isElsewhere = !isTyped && !handleNoneItemsByType(reply, asked, false)
    if (!isElsewhere || !words?.elsewhere) return handleNoneItemsByType(reply, asked)
    void showMessage(words.elsewhere)
    return false
  }

  /** The goods that has just been filed goes on into the document. */
  async function fileGoods(search: string) {
    if (!source?.filesGoods || !mayAddGoods()) return undefined
    if (!(await showModal({ content: '该商品未建档，是否立即建档？' }))) return undefined
    const filed = await pick('newGoods', { search: search.trim() })
    return filed && lookUp(filed.ItemCode)
  }

  return {
    text,
    filter,
    rows,
    state: computed(() => {
      const isGiven = given.value !== undefined
      const { isFinished, hasFailed, ...state } = found.state.value
      return {
        ...state,
        isFinished: isFinished || isGiven,
        hasFailed: hasFailed && !isGiven,
        rowCount: rows.value.length,
      }
    }),
    show(goods: DocumentLine[]) {
      given.value = goods
      text.value = ''
    },
    find,
    narrow(chosen: typeof filter.value) {
      given.value = undefined
      return found.narrow(chosen)
    },
    lookUp,
    loadMore: async () => void (given.value ?? (await found.loadMore())),
    retry: found.retry,
  }
}
