import { computed, ref, shallowRef, type Ref } from 'vue'
import { toNothing } from './failures'
import { behindScreen } from './http'
import type { ResponseEnvelope } from './records'
import { succeeded } from './succeeded'
import { noteLoaded, useScrollToTop, useStillness } from './wxp'

export interface PageQuery {
  /** Counted from 0, whichever back end answers. */
  PageIndex: number
  PageSize: number
}

type Page<Row> = ResponseEnvelope & { rows: Row[] }

/** For `ListEnd`. */
export interface ListState {
  isLoading: boolean
  hasFailed: boolean
  /** There is nothing further to load. */
  isFinished: boolean
  rowCount: number
}

interface ListOptions<Row> {
  /** What tells rows apart, where that isn't their `Id`. */
  keyOf?: (row: Row) => unknown
  pageSize?: number
  /** The list ends with so many rows. */
  most?: number
}

export const isLastPage = ({ rows, hasGaps }: Page<unknown>, pageSize: number) =>
  rows.length < (hasGaps ? 1 : pageSize)

/** So many pages are asked for at a time. */
const AT_A_TIME = 4

/** The replies to so many requests, in their order. None follows one that has failed. */
async function sideBySide<Reply extends ResponseEnvelope>(
  count: number,
  ask: (index: number) => Promise<Reply | undefined>,
) {
  const replies: (Reply | undefined)[] = []
  let next = 0
  async function goOn() {
    while (next < count) {
      const index = next++
      const reply = await ask(index).catch(toNothing)
      replies[index] = reply
      if (reply?.Code !== 0) next = count
    }
  }
  await Promise.all(Array.from({ length: AT_A_TIME }, goOn))
  return replies
}

/** A row without an `Id` is like no other. */
const idOf = (row: object) => ('Id' in row && row.Id) || row

/**
 * The rows of a list that comes in pages. Page one always replaces what is shown; the next pages
 * repeat its conditions, and only a page that has come counts. An answer that was overtaken by a
 * newer `reload` is dropped. Other conditions begin new results: the screen shows none of the
 * former rows, and the new ones from their top.
 */
export function usePagedList<Row extends object, Query extends object = object, Further = unknown>(
  load: (query: Query & PageQuery) => Promise<(Page<Row> & Further) | undefined>,
  { keyOf = idOf, pageSize = 20, most = Infinity }: ListOptions<Row> = {},
) {
  const rows = ref([]) as Ref<Row[]>
  /** What page one came with, such as the sums of all pages. Later pages may not tell them. */
  const answer = shallowRef<Page<Row> & Further>()
  const isLoading = ref(false)
  /** There is nothing further to load. */
  const isFinished = ref(false)
  const hasFailed = ref(false)
  /** Before, nobody knows how many rows there are, not even that there are none. */
  const hasLoaded = computed(() => isFinished.value || rows.value.length > 0)
  const scrollToTop = useScrollToTop()
  const stillness = useStillness()
  const firstPage = (conditions: Query) => ({ ...conditions, PageIndex: 0, PageSize: pageSize })
  let asked = firstPage({} as Query)
  /** How many pages were asked for, from that one on. */
  let askedPages = 1
  /** The page that the rows end with. */
  let last = asked
  let latest = 0

  /** Several pages follow one another, and are shown at once when all of them have come. */
  async function loadPages(first: Query & PageQuery, count = 1, loadPage = load) {
    const own = ++latest
    asked = first
    askedPages = count
    isLoading.value = true
    hasFailed.value = false
    const queryOf = (index: number) => ({ ...first, PageIndex: first.PageIndex + index })
    const pages = await sideBySide(count, async (index) =>
      own === latest ? loadPage(queryOf(index)) : undefined,
    )
    // An overtaken answer doesn't hold up taps either.
    if (own !== latest) return
    const isNew = first.PageIndex === 0 && pages.every((page) => page?.Code === 0)
    if (isNew && hasMoved(pages.flatMap((page) => page?.rows ?? []))) await stillness()
    if (own !== latest) return
    isLoading.value = false
    noteLoaded()
    if (pages.every((page) => succeeded(page))) {
      for (const [index, page] of pages.entries()) show(page, queryOf(index))
    } else hasFailed.value = true
  }

  function show(page: Page<Row> & Further, query: Query & PageQuery) {
    const isFirst = query.PageIndex === 0
    if (isFirst && rows.value.length === 0) scrollToTop()
    rows.value = (isFirst ? page.rows : [...rows.value, ...unknownOf(page.rows)]).slice(0, most)
    if (isFirst) answer.value = page
    if (isFirst || page.rows.length > 0) last = query
    isFinished.value = isLastPage(page, query.PageSize) || rows.value.length === most
  }

  const isAsked = (conditions: Query) =>
    JSON.stringify(firstPage(conditions)) === JSON.stringify(firstPage(asked))

  /** Loads page one, with new conditions or the same ones again. */
  async function reload(conditions: Query = asked) {
    if (!isAsked(conditions)) clear()
    await loadPages(firstPage(conditions))
  }

  /**
   * Resolves with page one, for whoever acts on it. The list shows it too, unless it has turned to
   * something newer meanwhile; a failure leaves the list as it is.
   */
  async function ask(conditions: Query) {
    const own = ++latest
    const query = firstPage(conditions)
    isLoading.value = true
    const page = await load(query).catch(toNothing)
    if (own !== latest) return page
    isLoading.value = false
    if (page?.Code === 0) {
      asked = query
      hasFailed.value = false
      clear()
      show(page, query)
    } else hasFailed.value = !hasLoaded.value
    return page
  }

  /** Asks for as many pages as there are, since the operator may be anywhere among them. */
  async function loadAgain(conditions: Query, canBeUsed: boolean) {
    if (rows.value.length === 0 || !isAsked(conditions)) return reload(conditions)
    await loadPages(firstPage(conditions), last.PageIndex + 1, (query) =>
      behindScreen(() => load(query), canBeUsed),
    )
  }

  function clear() {
    rows.value = []
    answer.value = undefined
    isFinished.value = false
  }

  /** What others add between two pages pushes rows onto the next one a second time. */
  function unknownOf(next: Row[]) {
    const known = new Set(rows.value.map(keyOf))
    return next.filter((row) => !known.has(keyOf(row)))
  }

  /** Some row won't stand any more where the operator sees it now. */
  const hasMoved = (next: Row[]) =>
    rows.value.some((row, index) => !next[index] || keyOf(next[index]) !== keyOf(row))

  const state = computed<ListState>(() => ({
    isLoading: isLoading.value,
    hasFailed: hasFailed.value,
    isFinished: isFinished.value,
    rowCount: rows.value.length,
  }))

  return {
    rows,
    answer,
    isLoading,
    isFinished,
    hasFailed,
    hasLoaded,
    state,
    /** Shows nothing until the next page one has come. */
    clear,
    reload,
    ask,
    /** As `reload`, for whoever comes back to the list: the rows that stand can be used meanwhile. */
    refresh: (conditions: Query = asked) => loadAgain(conditions, true),
    /** Likewise, but the screen is held: a tap would act on what a row said before a change. */
    renew: (conditions: Query = asked) => loadAgain(conditions, false),
    async loadMore() {
      if (isLoading.value || isFinished.value || rows.value.length === 0) return
      await behindScreen(() => loadPages({ ...last, PageIndex: last.PageIndex + 1 }))
    },
    /** Asks once more for what has failed. */
    retry: () => loadPages(asked, askedPages),
  }
}
