import { computed, onScopeDispose, ref, shallowRef, type Ref } from 'vue'
import { takeReason } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { usePagedList, type ListState, type PageQuery } from '@/common/usePagedList'
import { showMessage } from '@/common/wxp'

export const allGoods = () => ({ CategoryIds: [] as number[], BrandIds: [] as number[] })

type GoodsFilter = ReturnType<typeof allGoods>

/** How `GoodsFinder` looks for goods. */
export interface GoodsSearch {
  text: Ref<string>
  filter: Ref<GoodsFilter>
  findTyped(): unknown
  narrow(chosen: GoodsFilter): unknown
}

export interface GoodsConditions extends GoodsFilter {
  text: string
  /** The text is a whole code. */
  IsPreciseQuery: boolean
}

export type GoodsPage<Row> = ResponseEnvelope & { rows: Row[] }

export type FoundGoods<Row extends object> = ReturnType<typeof useFoundGoods<Row>>

/**
 * Whoever scans doesn't look: what couldn't be looked up is named by a dialog, for which the next scans
 * wait.
 */
export const tellMissed = (asked: string, reason?: string) =>
  showMessage(`“${asked}”未能录入：${reason || takeReason() || '查询失败，请重试！'}`)

/** A list about goods, found by text, by category and brand, or by a scanned code. */
export function useFoundGoods<Row extends object>(
  load: (query: GoodsConditions & PageQuery) => Promise<GoodsPage<Row> | undefined>,
  options?: { keyOf(row: Row): unknown; pageSize?: number },
) {
  const text = ref('')
  const filter = shallowRef(allGoods())
  let scanned = ''
  let isClosed = false
  onScopeDispose(() => (isClosed = true), true)
  const list = usePagedList<Row, GoodsConditions>(load, options)
  const find = (IsPreciseQuery = false) =>
    list.reload({ text: text.value, ...filter.value, IsPreciseQuery })

  /** For `ListEnd`. Before the first search there is nothing to wait for. */
  const state = computed((): ListState => {
    const { isLoading, isFinished, rowCount } = list.state.value
    return { ...list.state.value, isFinished: isFinished || (rowCount === 0 && !isLoading) }
  })

  /** A code is looked for among all goods. */
  function takeCode(code: string) {
    scanned = code
    text.value = code
    filter.value = allGoods()
  }

  return {
    ...list,
    state,
    text,
    filter,
    find,
    findTyped: () => find(),
    narrow(chosen: GoodsFilter) {
      filter.value = chosen
      // Which is that of one goods, if any.
      if (text.value === scanned) text.value = ''
      return find()
    },
    takeCode,
    findCode(code: string) {
      takeCode(code)
      return find(true)
    },
    /**
     * Resolves with the goods that were found by what was scanned or typed, whatever the list turns to
     * meanwhile.
     */
    async lookUp(asked: string, isTyped?: true): Promise<GoodsPage<Row> | undefined> {
      if (!isTyped) takeCode(asked)
      const page = await list.ask({ text: asked, ...filter.value, IsPreciseQuery: !isTyped })
      if (isClosed) return undefined
      if (page?.Code === 0) return page
      await tellMissed(asked, page?.Message)
      return undefined
    },
  }
}
