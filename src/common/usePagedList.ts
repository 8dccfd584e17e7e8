import { computed, ref, shallowRef, type Ref } from 'vue'
import { toNothing } from './failures'
import { behindScreen, holding } from './http'
import { idOf, markOf, withPage, type KeyOf, type Page, type PageQuery, type Pages } from './pages'
import type { ResponseEnvelope } from './records'
import { succeeded } from './succeeded'
import { anyScreen, noteLoaded, useScrollToTop, useStillness } from './wxp'

export type { PageQuery }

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
  keyOf?: KeyOf<Row>
  /** Unless the conditions name one of their own. Infinite for a list that comes in one piece. */
  pageSize?: number
  /** The list ends with so many rows. */
  most?: number
}

/** So many pages are asked for at a time. */
const AT_A_TIME = 4

/** The replies to so many requests, in their order. None follows one that has failed. */
async function sideBySide<Query, Reply extends ResponseEnvelope>(
  queries: Query[],
  ask: (query: Query) => Promise<Reply | undefined>,
) {
  const replies: (Reply | undefined)[] = []
  const waiting = queries.entries()
  let hasFailed = false
  async function goOn() {
    for (const [index, query] of waiting) {
      const reply = await ask(query).catch(toNothing)
      replies[index] = reply
      hasFailed ||= reply?.Code !== 0
      if (hasFailed) return
    }
  }
  await Promise.all(Array.from({ length: AT_A_TIME }, goOn))
  return replies
}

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
  const screen = anyScreen()
  const scrollToTop = useScrollToTop()
  const stillness = useStillness()
  const firstPage = (conditions: Query) => ({ PageSize: pageSize, ...conditions, PageIndex: 0 })
  let asked: Query & PageQuery = firstPage({} as Query)
  /** What was asked for last, to be tried again. */
  let pending = [asked]
  /** The pages that have come. Screens change the rows themselves, so those in `rows` count. */
  let pages: Pages<Row> | undefined
  let latest = 0

  /** Several pages follow one another, and are shown at once when all of them have come. */
  async function loadPages(queries: (Query & PageQuery)[], loadPage = load) {
    const own = ++latest
    pending = queries
    isLoading.value = true
    hasFailed.value = false
    const replies = await sideBySide(queries, async (query) =>
      own === latest ? loadPage(query) : undefined,
    )
    // An overtaken answer doesn't hold up taps either.
    if (own !== latest) return
    const isNew = queries[0]?.PageIndex === 0 && replies.every((page) => page?.Code === 0)
    if (isNew && hasMoved(replies.flatMap((page) => page?.rows ?? []))) await stillness()
    if (own !== latest) return
    isLoading.value = false
    noteLoaded()
    if (replies.every((page) => succeeded(page))) {
      for (const [index, query] of queries.entries()) {
        const page = replies[index]
        if (page) show(page, query)
      }
      // What the back end has cut is shown as large as it was meant to be.
      if (rows.value.length < asked.PageSize) await loadMore()
    } else hasFailed.value = true
  }

  function show(page: Page<Row> & Further, query: Query & PageQuery) {
    const isFirst = query.PageIndex === 0
    if (isFirst && rows.value.length === 0) scrollToTop()
    if (isFirst) answer.value = page
    pages = withPage(pages && { ...pages, rows: rows.value }, page, query, keyOf)
    rows.value = pages.rows.slice(0, most)
    isFinished.value = !pages.next || rows.value.length === most
  }

  /** How many rows come at a time makes no other list of it. */
  const questionIn = (query: Query) => JSON.stringify({ ...firstPage(query), PageSize: undefined })
  const isAsked = (conditions: Query) => questionIn(conditions) === questionIn(asked)

  /** Loads page one, with new conditions or the same ones again. */
  async function reload(conditions: Query = asked) {
    if (!isAsked(conditions)) clear()
    asked = firstPage(conditions)
    await loadPages([asked])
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
    if (!pages || rows.value.length === 0 || !isAsked(conditions)) return reload(conditions)
    asked = firstPage(conditions)
    const { PageIndex: end, PageSize } = pages.last
    const queries = Array.from({ length: end + 1 }, (_, PageIndex) => ({
      ...asked,
      PageIndex,
      PageSize,
    }))
    await loadPages(queries, (query) =>
      canBeUsed ? behindScreen(() => load(query)) : holding(screen, () => load(query)),
    )
  }

  async function loadMore() {
    if (isLoading.value || isFinished.value || !pages?.next) return
    const next = { ...asked, ...pages.next }
    await behindScreen(() => loadPages([next]))
  }

  function clear() {
    rows.value = []
    pages = undefined
    answer.value = undefined
    isFinished.value = false
  }

  /** Some row won't stand any more where the operator sees it now. */
  const hasMoved = (next: Row[]) =>
    rows.value.some((row, index) => {
      const other = next[index]
      return !other || markOf(other, keyOf) !== markOf(row, keyOf)
    })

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
    loadMore,
    /** Asks once more for what has failed. */
    retry: () => loadPages(pending),
  }
}
