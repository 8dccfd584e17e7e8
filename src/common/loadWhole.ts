import { anew } from './http'
import { withPage, type KeyOf, type Page, type PageQuery } from './pages'

/** More rows than any list has. */
const ALL_ROWS = 999_999

interface WholeOptions<Row> {
  /** What tells rows apart, where that isn't their `Id`. */
  keyOf?: KeyOf<Row>
  /** So many rows are asked for at a time. */
  pageSize?: number
  /** More aren't needed. */
  most?: number
}

/**
 * All rows of a list as one answer, whatever pages the back end keeps to: for totals, for what the
 * phone sorts or searches, and for choices. The rest of the answer is that of page one.
 *
 * All pages are equally old. A row that comes twice has sunk onto the next page meanwhile, and
 * another has risen and come on neither: then they are all asked for once more.
 */
export async function loadWhole<Reply extends Page<object>>(
  load: (page: PageQuery) => Promise<Reply | undefined>,
  options: WholeOptions<Reply['rows'][number]> = {},
  isSecondTry = false,
): Promise<Reply | undefined> {
  const { keyOf, pageSize = ALL_ROWS, most = Infinity } = options
  const loadAnew = (page: PageQuery) => anew(() => load(page))
  const first = { PageIndex: 0, PageSize: pageSize }
  const reply = await (isSecondTry ? loadAnew : load)(first)
  if (reply?.Code !== 0) return reply

  const loadNext = reply.isStored ? load : loadAnew
  let list = withPage(undefined, reply, first, keyOf)
  while (list.next && list.rows.length < most) {
    const asked = list.next
    const page = await loadNext(asked)
    if (page?.Code !== 0) return page
    const longer = withPage(list, page, asked, keyOf)
    const isOlder = page.isStored !== reply.isStored
    const isNewPage = longer.last === asked
    const hasMoved = isNewPage && longer.rows.length < list.rows.length + page.rows.length
    if ((isOlder || hasMoved) && !isSecondTry) return loadWhole(load, options, true)
    list = longer
  }
  return { ...reply, rows: list.rows.slice(0, most) }
}
