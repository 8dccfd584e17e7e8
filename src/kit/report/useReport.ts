import { computed, ref, shallowReactive, shallowRef, watch } from 'vue'
import { addPoint } from '@/bll/usagePoint'
import { appName } from '@/common/config'
import { behindScreen } from '@/common/http'
import type { Choice } from '@/common/pickers'
import { loadWhole } from '@/common/loadWhole'
import { usePagedList, type PageQuery } from '@/common/usePagedList'
import { onPullDownRefresh, onReachBottom, onShare, useOptions } from '@/common/wxp'
import { noFilters, type FilterValues } from '@/components2/qv-report-query-select/filterRows'
import type { ReportQuery, SortOptions } from '@/services/report'
import { onAnotherDay } from '@/utils/anotherDay'
import { getDate } from '@/utils/date'
import { asOfNow, END_OF_DAY, periodNow } from '@/utils/periods'
import type { Report, ReportState, Where } from './report'
import type { ReportRows } from './rows'

/** What is sent of a report: a card of the app, without any figures. */
export const appCard = () => ({ title: appName, path: '/pages/workplace/workplace' })

/**
 * A report, what the operator has chosen there, and the rows that this brings. Whatever changes
 * what is asked for loads it anew, and keeps its days while somebody looks into them, even after
 * midnight. A search, a confirmed drawer and a pull-down always load it, as of today.
 */
export function useReport<Rows extends ReportRows, Row extends object, Sums>(
  record: Report<Rows, Row, Sums>,
  /** The days and filters that it begins with. */
  given: Partial<Where & FilterValues> = useOptions<Where & FilterValues>(),
) {
  const { filters: filterRows, types = [], sortedBy = '', isRanking, canTurn } = record
  const isWhole = record.isWhole ?? record.isRecord
  const none = noFilters(filterRows)
  /** What "重置" leads back to. */
  const begin = Object.fromEntries(
    Object.entries(none).map(([name, value]) => [name, given[name] ?? value]),
  ) as FilterValues<Rows>

  const state: ReportState<Rows> = shallowReactive({
    days: given.days ?? periodNow('today'),
    filters: begin,
    type: types.find(({ field }) => field === given.type) ?? types[0] ?? { name: '', field: '' },
    sort: { Column: sortedBy, direction: 1 },
  })

  const query = computed((): ReportQuery => {
    const { days, filters, type, sort } = state
    const own = Object.entries(filterRows).map(([name, row]) => row.ask?.(filters[name]))
    return {
      ...(!record.isUndated && { StartDate: days.startDate, EndDate: days.endDate + END_OF_DAY }),
      ...((sortedBy || canTurn) && {
        SortOptions: { ...sort, ...(canTurn && { Column: type.field }) },
      }),
      ...record.ask?.(state),
      ...Object.assign({}, ...own),
    }
  })

  /** Stands until the rows come in another order, so that further taps find the headings. */
  const former = shallowRef<{ rows: Row[]; answer?: { Data: Sums } }>()

  // Pages of different ages would repeat rows or lack some, so only whole reports may be stored.
  let mayBeStored = isWhole ?? false
  const list = usePagedList<Row, ReportQuery, { Data: Sums }>(
    (page) => {
      const useCache = mayBeStored
      const loadPage = (part: PageQuery) =>
        behindScreen(() => record.load({ ...page, ...part }, useCache), Boolean(former.value))
      return isWhole ? loadWhole(loadPage, { keyOf: record.keyOf }) : loadPage(page)
    },
    {
      keyOf: record.keyOf,
      pageSize: isWhole ? Infinity : record.pageSize,
      most: record.most,
    },
  )

  const isSorting = computed(
    () => former.value !== undefined && list.isLoading.value && list.rows.value.length === 0,
  )
  const shown = computed(
    () => (isSorting.value && former.value) || { rows: list.rows.value, answer: list.answer.value },
  )

  const rows = computed(() => {
    const { type, sort } = state
    const field = record.rankedBy ?? (isRanking && type.field)
    if (!field) return shown.value.rows
    const valueOf = (row: Row) => Number(row[field as keyof Row])
    const sign = sort.direction ? -1 : 1
    return shown.value.rows.toSorted((a, b) => sign * (valueOf(a) - valueOf(b)))
  })

  /** What stands in the search field. It counts from the next load on. */
  const text = ref('')

  let asked = ''
  /** The day on which the rows that show were asked for. */
  let askedOn = getDate()
  async function load(before?: typeof former.value) {
    const today = getDate()
    asked = JSON.stringify(query.value)
    former.value = before
    await list.reload({ ...query.value, ...(record.search && { Query: text.value.trim() }) })
    if (!list.hasFailed.value) askedOn = today
  }

  function reorder(order: SortOptions) {
    state.sort = order
    void load(shown.value)
  }

  function reload() {
    state.days = asOfNow(state.days)
    return load()
  }

  function refresh() {
    mayBeStored = false
    const loading = reload()
    mayBeStored = isWhole ?? false
    return loading
  }

  /** Takes over what a drawer has confirmed. */
  function choose(chosen: Partial<Pick<ReportState<Rows>, 'days' | 'filters'>>) {
    Object.assign(state, chosen)
    return reload()
  }

  void load()
  watch(
    () => JSON.stringify(query.value),
    (wanted) => wanted !== asked && load(),
  )
  onAnotherDay(() => ({ days: state.days, askedOn }), reload)
  onPullDownRefresh(refresh)
  onReachBottom(list.loadMore)
  if (record.isShared) onShare(appCard)
  addPoint(record.point ?? `报表-${record.name}`)

  const where = computed((): Where => {
    const { days, filters } = state
    return { days, branch: filters.branch as Choice }
  })

  return {
    record,
    state,
    query,
    list,
    rows,
    /** What the first page came with. */
    answer: computed(() => shown.value.answer),
    isSorting,
    reorder,
    text,
    /** Asks anew, also for the text in the search field. */
    reload,
    /** What goes along to the next report. */
    where,
    choose,
    /** Back to what the report began with. */
    reset: () => choose({ filters: begin }),
    tap: (row: Row) => record.tap?.(row, where.value),
  }
}
