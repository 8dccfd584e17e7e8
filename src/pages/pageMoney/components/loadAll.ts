import { isLastPage } from '@/common/usePagedList'
import type { ResponseEnvelope } from '@/common/records'

const PAGE = 20

type Page<Row> = (ResponseEnvelope & { rows: Row[] }) | undefined

/** All pages of a list as one, so that a search finds everything. */
export async function loadAll<Row>(load: (page: number) => Promise<Page<Row>>): Promise<Page<Row>> {
  const rows: Row[] = []
  for (let page = 0; ; page++) {
    const reply = await load(page)
    if (reply?.Code !== 0) return reply
    rows.push(...reply.rows)
    if (isLastPage(reply, PAGE)) return { ...reply, rows }
  }
}
