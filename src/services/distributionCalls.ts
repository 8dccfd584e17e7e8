import { call, listCall, type PageAsk } from '@/bll/call'
import { timeOf } from '@/utils/date'
import {
  newerSheet,
  newestFirst,
  sheetCalls,
  withoutDashes,
  type Names,
  type SheetHeader,
  type SheetListQuery,
  type SheetRow,
  type StoredSheet,
} from './sheetCalls'

/** What a document says by which goods travel between two branches of a chain. */
export interface DistributionHeader extends SheetHeader {
  // `BranchId` ships the goods to `DBranchId`.
  DBranchId: number
  DBranchName?: string
  /** The warehouse that ships the goods, or the one that takes them in; 0 without one. */
  WarehouseId: number
  WarehouseName?: string
  /** The number of the document that it quotes. */
  VoucherNo?: string
}

export interface DistributionRow extends SheetRow {
  /** The branch that gets the goods. */
  DBranchName?: string
  DBranchType?: string
  /** What a requisition began with. */
  TemplateName?: string | null
  /** 2 is paid. */
  PayStatus?: number
}

/** Without days, documents of all days; without branches, those of all. */
type DistributionQuery = Omit<SheetListQuery, 'begin' | 'end'> & {
  begin?: string
  end?: string
  DBranchId?: number
  TransStatus?: -1
}

/** The approved documents that a new one may quote. */
interface QuotableQuery extends PageAsk {
  Query?: string
  IsFilterVoucher: 0 | 1
  // 0 for any.
  BranchId?: number
  DBranchId?: number
  TransNo?: 'YH'
  BeginDate?: string
  EndDate?: string
}

export type QuotedRow = Pick<SheetRow, 'Id' | 'SheetNoFormat'>

interface DistributionNames extends Record<
  'list' | 'detail' | 'approve' | 'add' | 'edit' | 'remove' | 'quotable' | 'quoted',
  Names
> {
  code: 'DO' | 'DI'
  newer: string
}

/** The calls that both families have. Only the newer back end knows them. */
export function distributionCalls({ quotable, quoted, ...names }: DistributionNames) {
  const row = ([name, key]: Names, path: string) => ({
    name,
    key,
    newer: `${names.newer}${path}`,
    cacheTime: 180,
  })
  const { list: _, ...calls } = sheetCalls<DistributionHeader>({
    ...names,
    idField: 'Id',
    linesField: 'SheetDetails',
  })

  return {
    ...calls,

    list: listCall<DistributionQuery, DistributionRow>({
      ...row(names.list, 'index'),
      ask: ({ begin: BeginDate, end: EndDate, BranchId = 0, DBranchId = 0, ...query }) => ({
        ...query,
        BranchId,
        DBranchId,
        BeginDate,
        EndDate,
        Sort: newestFirst,
      }),
      answer: asDistributions,
    }),

    quotable: listCall<QuotableQuery, DistributionRow>({
      ...row(quotable, 'queryrefsheet'),
      ask: (query) => ({ ...query, Sort: newestFirst }),
      answer: asDistributions,
    }),

    quoted: call<QuotedRow, unknown, StoredSheet<DistributionHeader>>({
      ...row(quoted, 'queryrefsheetdetail'),
      ask: ({ Id, SheetNoFormat }) => ({
        PullInMasterId: Id,
        SheetNo: withoutDashes(SheetNoFormat),
      }),
      answer: (reply) => newerSheet(reply, 'SheetDetails'),
    }),
  }
}

const asDistributions = <Reply extends { rows: DistributionRow[] }>(reply: Reply): Reply => ({
  ...reply,
  rows: reply.rows.map((row) => {
    const told = row as DistributionRow & { DbranchName?: string }
    return {
      ...row,
      OperDate: timeOf(row.OperDate),
      SheetNoFormat: row.SheetNoFormat || row.SheetNo,
      DBranchName: told.DbranchName || told.DBranchName,
    }
  }),
})
