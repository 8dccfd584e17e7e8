import type { DocumentLine } from '@/bll/product'
import type { ResponseEnvelope } from '@/common/records'
import type { PageQuery } from '@/common/usePagedList'
import { open, type Options } from '@/common/wxp'
import type { SheetHeader, SheetRow, StoredSheet } from '@/services/sheetCalls'

/** Documents of one family that those of another may quote. */
export interface SheetSource<Header extends SheetHeader = SheetHeader> {
  point?: string
  /** Said when there are none: "暂无订货单~". */
  emptyText: string
  load(
    query: { SheetNo: string } & PageQuery,
  ): Promise<(ResponseEnvelope & { rows: SheetRow[] }) | undefined>
  open(row: SheetRow): Promise<(ResponseEnvelope & StoredSheet<Header>) | undefined>
}

/**
 * Opens a screen on which the operator takes a document to quote; nothing when they left it. Its lines
 * keep their ids, which tell two lines of one goods apart: a cart that is opened with them adds them
 * all the same.
 */
export async function quoteSheet<Header extends SheetHeader>(route: string, options?: Options) {
  return (await open(route, options).closed) as StoredSheet<Header> | undefined
}

/** What the quoted document says, nobody has counted yet: scans begin anew, and don't add to it. */
export const asUncounted = (line: DocumentLine): DocumentLine => ({ ...line, isUncounted: true })
