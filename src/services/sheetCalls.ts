import { call, listCall, ofTenant, withLines, type PageAsk, type Rows } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { withoutGaps } from '@/common/copy'
import { hasMultiPackagesGrant, isRt } from '@/common/edition'
import type { OrderType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { dayOf } from '@/utils/date'
import { formatImage, formatItem, nameGoods } from './product/reshape'

/** A document as the lists show it. */
export interface SheetRow {
  Id: number
  /** 0 unapproved, 1 approved, 3 stopped. */
  Status: number
  /** In place of the usual words for its status. */
  stateName?: string
  SheetNoFormat: string
  /** The number as the back end stores it, where it tells. */
  SheetNo?: string
  OperName: string
  OperDate?: string
  Amount?: number
  VendorName?: string
  CustomerName?: string
  BranchId?: number
  BranchName?: string
}

export interface SheetListQuery extends PageAsk {
  SheetNo: string
  /** -1 for all. */
  Status: number
  /** Both as yyyy-mm-dd. */
  begin: string
  end: string
  // Whatever the family's documents can be searched by besides.
  VendorId?: number
  CustomerId?: number
  BranchId?: number
  /** Who made the document. */
  OperId?: number
  ApproverId?: number
  /** "+" or "-", where one kind of document goes both ways. */
  IO?: string
}

/** What every document says besides its lines. Each family adds its own. */
export interface SheetHeader {
  BranchId: number
  Memo: string
}

/** What the back end adds once a document is stored. */
export interface StoredFields {
  Id: number
  /** As the operator knows it. */
  SheetNo: string
  BranchName?: string
  /** 0 unapproved, 1 approved. */
  Status: number
  ApproveDate?: string
  /** Counts the changes; the back end refuses a change made to an older state. */
  ModifiedCount: number
}

export interface StoredSheet<Header extends SheetHeader = SheetHeader> {
  header: Header & StoredFields
  lines: DocumentLine[]
}

export interface SavedSheet {
  SheetId: number
  SheetNo: string
}

interface SheetAsk {
  SheetId: number
  /** Tells what the customer owes, too. */
  IsSumNoPayAmount?: true
}

export interface SheetApproveParams {
  Id: number
  ModifiedCount: number
  BranchId?: number
  // Some families name the document and the one that it quotes.
  SheetNo?: string
  VoucherNo?: string
  /** 0 once the operator has accepted a warning. */
  isCheck?: 0 | 1
}

export interface SheetGoodsQuery extends PageAsk {
  Query: string
  CategoryIds: number[]
  BrandIds: number[]
  /** After a scan: `Query` is a whole code. */
  isPrecise?: boolean
}

/** The goods found, and why there are none. */
export type GoodsReply = ResponseEnvelope & Rows<DocumentLine> & { ResultType?: number }

/** One call of a family: its name in the logs, its key, and its path on the older back end. */
export type Names = [name: string, key: string, older?: string]

interface SheetNames {
  /** As the older deletion calls the family. */
  code: OrderType
  /** What the newer paths begin with. */
  newer: string
  list: Names
  remove: Names
  add: Names
  edit: Names
  detail: Names
  approve: Names
  /** The field with the older list's rows. */
  rowsField?: string
  /** How the older list calls the first and the last day. */
  olderDates?: [begin: string, end: string]
  /** The end of the newer list's path, where that isn't "index". */
  index?: string
  /** What the newer detail is asked for, where that isn't `SheetId`. */
  idField?: 'Id' | 'id'
  /** The newer field with a document's lines, where that isn't `StockSheetDetails`. */
  linesField?: string
  /** Its list tells the day of a document on all editions, and never the time. */
  tellsDay?: true
  /** Conditions that the list names even when nobody chose them. */
  always?: Partial<SheetListQuery> & { Query?: string }
}

export const newestFirst = [{ Name: 'OperDate', Direction: false }]
const byCode = [{ Name: 'Code', Direction: true }]

export const olderPath = (verb?: string) => verb && `qvtool/ClientQVTool/${verb}`

export type SheetCalls<Header extends SheetHeader> = ReturnType<typeof sheetCalls<Header>>

/** The calls that families of documents have, in the generations that know them. */
export function sheetCalls<Header extends SheetHeader>(names: SheetNames) {
  const row = ([name, key, older]: Names, newer: string) => ({
    name,
    key,
    newer: `${names.newer}${newer}`,
    older: olderPath(older),
  })
  const [beginDate, endDate] = names.olderDates ?? ['OperStartDate', 'OperEndDate']
  const { idField = 'SheetId' } = names

  return {
    list: listCall<SheetListQuery, SheetRow>({
      ...row(names.list, names.index ?? 'index'),
      rowsField: names.rowsField,
      cacheTime: 180,
      ask({ begin, end, BranchId, ...given }, isNewer) {
        const query = { ...names.always, ...withoutGaps(given) }
        return isNewer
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
              [beginDate]: begin,
              [endDate]: endOf(end),
            }
      },
      answer: (reply) => (names.tellsDay ? withoutTimes(asRows(reply)) : asRows(reply)),
    }),

    remove: call<{ Id: number }>({
      ...row(names.remove, 'delete'),
      writes: true,
      ask: ({ Id }, isNewer) =>
        ofTenant(isNewer ? { Ids: [Id] } : { SheetIds: [Id], SheetType: names.code }),
    }),

    add: saveCall(row(names.add, 'create')),
    edit: saveCall(row(names.edit, 'edit')),

    detail: call<SheetAsk, unknown, StoredSheet<Header>>({
      ...row(names.detail, `{+${idField}}`),
      newerSend: 'get',
      cacheTime: 180,
      ask: ({ SheetId, ...more }, isNewer) => ({
        [isNewer ? idField : 'SheetId']: SheetId,
        ...more,
      }),
      answer: (reply, isNewer) =>
        isNewer ? newerSheet(reply, names.linesField) : olderSheet(reply),
    }),

    approve: approveCall(row(names.approve, 'approve')),
  }
}

function approveCall(row: PathRow) {
  const send = call<SheetApproveParams>({ ...row, writes: true })
  return async (params: SheetApproveParams) => inPlainWords(await send(params))
}

/** The search for the goods of a family that has one of its own. */
export const goodsCall = <Own extends object>([name, key, older]: Names, newer: string) =>
  listCall<SheetGoodsQuery & Own, DocumentLine, { ResultType?: number }>({
    name,
    key,
    newer: `${newer}queryselectitem`,
    older: olderPath(older),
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
  })

type PathRow = Pick<
  Parameters<typeof call>[0],
  'name' | 'key' | 'newer' | 'older' | 'isNewer' | 'timeout'
>

/** As records of both generations tell by which id a document is stored. */
interface Identified {
  Id?: unknown
  Master?: unknown
}

const idOf = ({ Id, Master }: Identified) =>
  Number(Id || (Master as Identified | undefined)?.Id || 0)

export const isNew = (record: Identified) => idOf(record) === 0

/**
 * Stores a document, and answers with its id and number under the same names everywhere. That of a new
 * one is 0 where the back end doesn't tell.
 */
export function saveCall(row: PathRow) {
  const send = call<Identified, SavedSheet & { Id?: number; SheetNoFormat?: string }>({
    ...row,
    writes: true,
    adds: isNew,
    answer: ({ Data, ...reply }, _isNewer, record) => ({
      ...reply,
      Data: {
        ...Data,
        SheetId: Data?.SheetId ?? Data?.Id ?? idOf(record),
        SheetNo: Data?.SheetNo ?? Data?.SheetNoFormat,
      },
    }),
  })
  return async (record: object) => inPlainWords(await send(record))
}

const TOO_LONG = '将截断字符串或二进制数据'

/** Clerks can do nothing with the database's own words, nor with a template's unfilled places. */
function inPlainWords<Reply extends ResponseEnvelope | undefined>(reply: Reply): Reply {
  if (!reply?.Message) return reply
  const Message = reply.Message.includes(TOO_LONG)
    ? '备注文字不能超过64个字符，请重新编辑后保存'
    : reply.Message.replace('[{0}]', '').replace('<br/>', '')
  return { ...reply, Message }
}

/** Number of a document as it travels: lists show it with dashes. */
export const withoutDashes = (sheetNo: string) => sheetNo.replaceAll('-', '')

/** The last moment of a day, as the older back end wants to hear it. */
export const endOf = (day: string) => `${day} 23:59:59.997`

/** Some lists have one name for the number, some the other. On the older back end they tell no time. */
export function asRows<Reply extends Rows<SheetRow>>(reply: Reply): Reply {
  const rows = reply.rows.map((row) => ({
    ...row,
    SheetNoFormat: row.SheetNoFormat ?? (row as { SheetNo?: string }).SheetNo,
  }))
  return isRt() ? withoutTimes({ ...reply, rows }) : { ...reply, rows }
}

/** Each document with its day alone, if it has one. */
export const withoutTimes = <Reply extends Rows<SheetRow>>(reply: Reply): Reply => ({
  ...reply,
  rows: reply.rows.map((row) => ({ ...row, OperDate: dayOf(row.OperDate) })),
})

type AnyFields = Record<string, unknown>

/** The newer back end answers one flat record, whose goods have short names. */
export function newerSheet<Header extends SheetHeader>(
  reply: ResponseEnvelope,
  linesField = 'StockSheetDetails',
) {
  const { [linesField]: told, ...header } = (reply.Data ?? {}) as AnyFields
  const lines = ((told ?? []) as DocumentLine[]).map((line) => ({ ...line }))
  nameGoods(lines)
  return storedSheet<Header>(reply, { ...header, ...asOlder(header) }, lines)
}

/** The older back end names a quoted document without dashes, and an arrival without its time. */
const asOlder = ({ VoucherNo, ArrivalDate }: AnyFields) => ({
  ...(VoucherNo ? { VoucherNo: withoutDashes(String(VoucherNo)) } : {}),
  ...(ArrivalDate ? { ArrivalDate: dayOf(String(ArrivalDate)) } : {}),
})

export function olderSheet<Header extends SheetHeader>(
  reply: ResponseEnvelope,
  headerField = 'QvToolStockSheetModel',
  linesField = 'StockSheetDetailList',
) {
  const { [headerField]: header, [linesField]: lines } = reply as unknown as AnyFields
  return storedSheet<Header>(
    reply,
    header as AnyFields | undefined,
    (lines ?? []) as DocumentLine[],
  )
}

function storedSheet<Header extends SheetHeader>(
  reply: ResponseEnvelope,
  header: AnyFields | undefined,
  lines: DocumentLine[],
) {
  formatImage(lines)
  const { SheetNoFormat, SheetNo, BranchName, BranchId, Memo, Status } = header ?? {}
  const common = {
    SheetNo: SheetNoFormat || SheetNo || '',
    BranchName: BranchName ?? session.Branchs.find(({ Id }) => Id === BranchId)?.Name,
    Memo: Memo ?? '',
    Status: Number(Status ?? 0),
  }
  const sheet = { header: { ...header, ...common }, lines } as unknown as StoredSheet<Header>
  return withLines({ ...reply, ...sheet }, header && lines)
}

/** What scanning a paper, or a voice, has recognised. */
export interface RecognisedGoods {
  Id: number
  Code: string
  Qty: number
  Price?: number
}

/** Turns recognised goods into lines of a document. */
export const importCall = <Own extends object>(
  [name, key]: Names,
  newer: string,
  asLine = (line: DocumentLine) => line,
) =>
  call<Own & { Items: RecognisedGoods[] }, DocumentLine[] | null>({
    name,
    key,
    newer,
    answer(reply) {
      nameGoods(reply.Data)
      return { ...reply, Data: reply.Data && reply.Data.map(asLine) }
    },
  })
