import { computed, ref, shallowReactive, watch } from 'vue'
import { addPoint } from '@/bll/usagePoint'
import { appName } from '@/common/config'
import type { Choice } from '@/common/pickers'
import { usePagedList, type PageQuery } from '@/common/usePagedList'
import { onPullDownRefresh, onReachBottom, onShare, useOptions } from '@/common/wxp'
import { noFilters, type FilterValues } from '@/components2/qv-report-query-select/filterRows'
import type { ReportQuery } from '@/services/report'
import { onAnotherDay } from '@/utils/anotherDay'
import { getDate } from '@/utils/date'
import { asOfNow, END_OF_DAY, periodNow } from '@/utils/periods'
import type { Report, ReportState, Where } from './report'
import type { ReportRows } from './rows'

/** More rows than any report has that comes in one piece. */
const ALL_ROWS = 999_999

/** As large as pages are. */
const ROUND = /^([25]0|[125]00+)$/

/**
 * The rows of a report that comes in one piece. Some back ends keep to pages of their own all the
 * same, so a round number of rows may be the first of several pages. Others bring all rows each time.
 */
async function loadWhole<Row extends object, Reply extends { Code: number; rows: Row[] }>(
  load: (page: PageQuery) => Promise<Reply | undefined>,
  keyOf: (row: Row) => unknown = textsOf,
): Promise<Reply | undefined> {
  // Sales go on: the same rows may say something else by now, in another order.
  const identity = (rows: Row[] = []) =>
    rows
      .map((row) => String(keyOf(row)))
      .toSorted()
      .join('\n')
  const reply = await load({ PageIndex: 0, PageSize: ALL_ROWS })
  if (reply?.Code !== 0) return reply
  const PageSize = reply.rows.length
  if (!ROUND.test(`${PageSize}`)) return reply
  const pages = [reply.rows]
  while (pages.at(-1)?.length === PageSize) {
    const next = await load({ PageIndex: pages.length, PageSize })
    if (next?.Code !== 0) return next
    if (identity(next.rows) === identity(pages.at(-1))) break
    pages.push(next.rows)
  }
  return { ...reply, rows: pages.flat() }
}

/** Names, codes and days, but no figures. */
const textsOf = (row: object) =>
  Object.values(row)
    .filter((value) => typeof value === 'string')
    .join()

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

  // Pages of different ages would repeat rows or lack some.
  let mayBeStored = isWhole ?? false
  const list = usePagedList<Row, ReportQuery, { Data: Sums }>(
    (page) => {
      const loadPage = (part: PageQuery) => record.load({ ...page, ...part }, mayBeStored)
      return isWhole ? loadWhole(loadPage, record.keyOf) : loadPage(page)
    },
    {
      keyOf: record.keyOf,
      pageSize: isWhole ? ALL_ROWS : record.pageSize,
      most: record.most,
    },
  )

  const rows = computed(() => {
    const { type, sort } = state
    const field = record.rankedBy ?? (isRanking && type.field)
    if (!field) return list.rows.value
    const valueOf = (row: Row) => Number(row[field as keyof Row])
    const sign = sort.direction ? -1 : 1
    return list.rows.value.toSorted((a, b) => sign * (valueOf(a) - valueOf(b)))
  })

  /** What stands in the search field. It counts from the next load on. */
  const text = ref('')

  let asked = ''
  let askedOn = ''
  function load() {
    asked = JSON.stringify(query.value)
    askedOn = getDate()
    return list.reload({ ...query.value, ...(record.search && { Query: text.value.trim() }) })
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
