import { call, listCall, type PageAsk } from '@/bll/call'
import {
  asRows,
  endOf,
  newerSheet,
  newestFirst,
  olderPath,
  olderSheet,
  withoutDashes,
  withoutTimes,
  type Names,
  type SheetHeader,
  type SheetRow,
  type StoredSheet,
} from './sheetCalls'

const APPROVED = 1

export interface QuoteQuery extends PageAsk {
  SheetNo: string
  /** The branch of the new document. */
  BranchId: number
  // Both as yyyy-mm-dd; without them, documents of all days.
  begin?: string
  end?: string
}

interface QuotedRow extends Pick<SheetRow, 'Id' | 'SheetNoFormat'> {
  BranchId?: number
}

interface QuoteNames {
  /** What the newer paths of the quoting family begin with. */
  newer: string
  list: Names
  detail: Names
  /** The field with the older list's rows. */
  rowsField?: string
  /** What the older back end wants to hear besides. */
  olderList?: () => object
  olderDetail?: object
}

/** The calls by which a family finds the approved documents that its own may quote. */
export function quoteCalls<Header extends SheetHeader>(names: QuoteNames) {
  const row = ([name, key, older]: Names, newer: string) => ({
    name,
    key,
    newer: `${names.newer}${newer}`,
    older: olderPath(older),
    cacheTime: 180,
  })

  return {
    list: listCall<QuoteQuery, SheetRow>({
      ...row(names.list, 'queryrefsheet'),
      rowsField: names.rowsField,
      ask({ SheetNo, begin = '', end = '', ...query }, isNewer) {
        const own = { ...query, Status: APPROVED }
        if (!isNewer) {
          const OperEndDate = end && endOf(end)
          return { ...own, ...names.olderList?.(), SheetNo, OperStartDate: begin, OperEndDate }
        }
        const Query = withoutDashes(SheetNo)
        return { ...own, Query, BeginDate: begin, EndDate: end, Sort: newestFirst }
      },
      answer: (reply) => withoutTimes(asRows(reply)),
    }),

    detail: call<QuotedRow, unknown, StoredSheet<Header>>({
      ...row(names.detail, 'queryrefsheetdetail'),
      ask: ({ Id, SheetNoFormat, BranchId }, isNewer) =>
        isNewer
          ? { SheetNo: withoutDashes(SheetNoFormat), BranchId }
          : { SheetId: Id, ...names.olderDetail },
      answer: (reply, isNewer) => (isNewer ? newerSheet(reply) : olderSheet(reply)),
    }),
  }
}
