import { call, listCall, ofTenant, type PageAsk } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { hasMultiPackagesGrant, isRt } from '@/common/edition'
import type { OrderType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { formatImage, formatItem, nameGoods } from './product/reshape'

/** A document as the lists show it. */
export interface SheetRow {
  Id: number
  /** 0 unapproved, 1 approved, 3 stopped. */
  Status: number
  SheetNoFormat: string
  OperName: string
  OperDate?: string
  Amount?: number
  VendorName?: string
  CustomerName?: string
  BranchName?: string
}

export interface SheetListQuery extends PageAsk {
  SheetNo: string
  /** -1 for all. */
  Status: number
  /** Both as yyyy-mm-dd. */
  begin: string
  end: string
  VendorId: number
  BranchId?: number
  /** Who made the document. */
  OperId?: number
  ApproverId?: number
}

/** The header of a stored document, under the same names in both generations. */
export interface SheetHeader {
  Id: number
  BranchId: number
  BranchName: string
  BranchAddress?: string
  BranchPhone?: string
  TenantPhone?: string
  VendorId: number
  VendorCode: string
  VendorName: string
  WarehouseId?: number
  WarehouseName?: string
  WorkerId?: number
  WorkerName?: string
  OperName?: string
  Memo?: string
  Status: number
  ApproveDate?: string
  /** Counts the changes; the back end refuses a change made to an older state. */
  ModifiedCount: number
}

export interface SheetDetail {
  QvToolStockSheetModel: SheetHeader
  StockSheetDetailList: DocumentLine[]
}

export interface SavedSheet {
  SheetId: number
  SheetNo: string
}

export interface SheetApproveParams {
  Id: number
  ModifiedCount: number
  BranchId: number
}

export interface SheetGoodsQuery extends PageAsk {
  Query: string
  CategoryIds: number[]
  BrandIds: number[]
  VendorId: number
  WarehouseId: number
  /** After a scan: `Query` is a whole code. */
  isPrecise?: boolean
}

/** One call of a family: its name in the logs, its key, and its path on the older back end. */
type Names = [name: string, key: string, older: string]

interface SheetNames {
  code: OrderType
  /** What the newer paths begin with. */
  newer: string
  list: Names
  remove: Names
  goods: Names
  add: Names
  edit: Names
  detail: Names
  approve: Names
  /** The field with the older list's rows. */
  rowsField: string
}

const newestFirst = [{ Name: 'OperDate', Direction: false }]
const byCode = [{ Name: 'Code', Direction: true }]

const withoutTime = (row: SheetRow) => ({ ...row, OperDate: row.OperDate?.slice(0, 10) })

/** What the database says of a text that is too long means nothing to a clerk. */
const inPlainWords = <Reply extends ResponseEnvelope | undefined>(reply: Reply): Reply =>
  reply?.Message?.includes('将截断字符串或二进制数据')
    ? { ...reply, Message: '备注文字不能超过64个字符，请重新编辑后保存' }
    : reply

/** The calls that every family of documents has, in both generations. */
export function sheetCalls(names: SheetNames) {
  const row = ([name, key, older]: Names, newer: string) => ({
    name,
    key,
    newer: `${names.newer}${newer}`,
    older: `qvtool/ClientQVTool/${older}`,
  })

  const save = (own: Names, path: string) => {
    const send = call<object, SavedSheet & { Id?: number }>({
      ...row(own, path),
      writes: true,
      answer: ({ Data, ...reply }) => ({
        ...reply,
        Data: { ...Data, SheetId: Data.SheetId ?? Data.Id },
      }),
    })
    return async (record: object) => inPlainWords(await send(record))
  }

  return {
    list: listCall<SheetListQuery, SheetRow>({
      ...row(names.list, 'index'),
      rowsField: names.rowsField,
      cacheTime: 180,
      ask: ({ begin, end, BranchId, ...query }, isNewer) =>
        isNewer
          ? {
              ...query,
              BranchId: BranchId ?? session.reportselectBranchId,
              BeginDate: begin,
              EndDate: end,
              Sort: newestFirst,
            }
          : {
              ...query,
              BranchId: BranchId ?? session.branchId,
              OperStartDate: begin,
              OperEndDate: `${end} 23:59:59.997`,
            },
      answer: (reply) => ({ ...reply, rows: isRt() ? reply.rows.map(withoutTime) : reply.rows }),
    }),

    remove: call<{ Id: number }>({
      ...row(names.remove, 'delete'),
      writes: true,
      ask: ({ Id }, isNewer) =>
        ofTenant(isNewer ? { Ids: [Id] } : { SheetIds: [Id], SheetType: names.code }),
    }),

    goods: listCall<SheetGoodsQuery, DocumentLine, { ResultType?: number }>({
      ...row(names.goods, 'queryselectitem'),
      cacheTime: 5,
      ask({ isPrecise, ...query }, isNewer) {
        const own = ofTenant({ ...query, Sort: byCode })
        return isNewer
          ? { ...own, Precise: isPrecise, IsAllowPackageCodeQuery: hasMultiPackagesGrant() }
          : { ...own, IsPreciseQuery: isPrecise }
      },
      answer(reply, isNewer) {
        if (isNewer) formatItem(reply.rows)
        formatImage(reply.rows)
        return reply
      },
    }),

    add: save(names.add, 'create'),
    edit: save(names.edit, 'edit'),

    detail: call<{ SheetId: number }, unknown, SheetDetail>({
      ...row(names.detail, '{SheetId}'),
      newerSend: 'get',
      cacheTime: 180,
      answer(reply, isNewer) {
        const detail = isNewer ? asOlderDetail(reply) : reply
        formatImage(detail.StockSheetDetailList)
        return detail
      },
    }),

    approve: call<SheetApproveParams>({ ...row(names.approve, 'approve'), writes: true }),
  }
}

/** The newer back end answers one flat record, whose goods have short names. */
function asOlderDetail<Reply extends ResponseEnvelope>(reply: Reply): Reply & SheetDetail {
  const { StockSheetDetails, ...header } = reply.Data as SheetHeader & {
    StockSheetDetails?: DocumentLine[]
  }
  const lines = (StockSheetDetails ?? []).map((line) => ({ ...line }))
  nameGoods(lines)
  return { ...reply, QvToolStockSheetModel: header, StockSheetDetailList: lines }
}
