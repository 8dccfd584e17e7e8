import { ref, type Ref } from 'vue'
import type { ResponseEnvelope } from './records'
import { succeeded } from './succeeded'

export interface PageQuery {
  /** Counted from 0, whichever back end answers. */
  PageIndex: number
  PageSize: number
}

type Page<Row> = ResponseEnvelope & { rows: Row[] }

/**
 * The rows of a list that comes in pages. Page one always replaces what is shown; the next pages
 * repeat its conditions, and only a page that has come counts. An answer that was overtaken by a
 * newer `reload` is dropped.
 */
export function usePagedList<Row, Query extends object = object>(
  load: (query: Query & PageQuery) => Promise<Page<Row> | undefined>,
  pageSize = 20,
) {
  const rows = ref([]) as Ref<Row[]>
  const isLoading = ref(false)
  /** There is nothing further to load. */
  const isFinished = ref(false)
  const hasFailed = ref(false)
  const firstPage = (conditions: Query) => ({ ...conditions, PageIndex: 0, PageSize: pageSize })
  let asked = firstPage({} as Query)
  /** The page that the rows end with. */
  let last = asked
  let latest = 0

  async function loadPage(query: Query & PageQuery) {
    const own = ++latest
    asked = query
    isLoading.value = true
    hasFailed.value = false
    // The request layer has told the operator of any exception.
    const page = await load(query).catch(() => undefined)
    if (own !== latest) return
    isLoading.value = false
    if (!succeeded(page)) {
      hasFailed.value = true
      return
    }
    rows.value = query.PageIndex === 0 ? page.rows : [...rows.value, ...page.rows]
    last = query
    isFinished.value = page.rows.length < pageSize
  }

  return {
    rows,
    isLoading,
    isFinished,
    hasFailed,
    /** Loads page one, with new conditions or the same ones again. */
    reload: (conditions: Query = asked) => loadPage(firstPage(conditions)),
    async loadMore() {
      if (isLoading.value || isFinished.value || rows.value.length === 0) return
      await loadPage({ ...last, PageIndex: last.PageIndex + 1 })
    },
    /** Asks once more for the page that has failed. */
    retry: () => loadPage(asked),
  }
}
