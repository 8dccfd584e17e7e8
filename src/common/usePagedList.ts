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
  let query = {} as Query
  let pages = 0
  let latest = 0

  async function loadPage(index: number) {
    const own = ++latest
    isLoading.value = true
    hasFailed.value = false
    const page = await load({ ...query, PageIndex: index, PageSize: pageSize }).catch(
      // The request layer has told the operator.
      () => undefined,
    )
    if (own !== latest) return
    isLoading.value = false
    if (!succeeded(page)) {
      hasFailed.value = true
      return
    }
    rows.value = index === 0 ? page.rows : [...rows.value, ...page.rows]
    pages = index + 1
    isFinished.value = page.rows.length < pageSize
  }

  return {
    rows,
    isLoading,
    isFinished,
    hasFailed,
    /** Loads page one, with new conditions or the same ones again. */
    async reload(conditions: Query = query) {
      query = { ...conditions }
      await loadPage(0)
    },
    async loadMore() {
      if (!isLoading.value && !isFinished.value) await loadPage(pages)
    },
  }
}
