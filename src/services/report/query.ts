import {
  call,
  listCall,
  unusable,
  type CallRow,
  type ListRow,
  type PageAsk,
  type Rows,
} from '@/bll/call'
import { isRt } from '@/common/edition'
import { RootType } from '@/common/enums'
import type { Numeric } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import type { ResponseEnvelope } from '@/common/records'

/** What reports are asked for. Each call takes the fields that concern it. */
export interface ReportQuery {
  StartDate?: string
  /** The last moment of the range. */
  EndDate?: string
  /** The name of the range, such as "today", for those that compare it with the one before. */
  DateType?: string
  /** The beginning of an hour, such as "09:00". */
  TimeStr?: string
  /** 0 for all branches. */
  BranchId?: Choice['Id']
  CategoryId?: Choice['Id']
  /** "" for all. */
  CategoryCode?: string
  /** The category whose own ones are asked for, and the level that these stand on. */
  ParentId?: Choice['Id']
  ParentCode?: string
  Level?: number
  /** The tenant's categories have more than two levels. */
  SupportMultilevel?: boolean
  BrandId?: Choice['Id']
  MemberId?: Choice['Id']
  MemberCategoryId?: Choice['Id']
  /** Members by their card, phone or name. */
  MemberQuery?: string
  /** The same for tickets. */
  MemberCode?: string
  /** How a member's savings moved; -1 for all ways. */
  TransType?: Choice['Id']
  /** The number of a receipt. */
  BillNo?: string
  CustomerId?: Choice['Id']
  /** A cashier, by the name that each call has for it. */
  OperatorId?: Choice['Id']
  OperId?: Choice['Id']
  /** What a cashier did, in words. */
  OperType?: string
  /** -1 for all tickets, 0 for those of the online shop, 1 for those of the tills. */
  OrderMold?: Choice['Id']
  /** A way of payment. */
  PaymentId?: Choice['Id']
  /** Who served the customers: a salesman of the wholesale, or one of the shops. */
  WorkId?: Choice['Id']
  SalesmanId?: Choice['Id']
  /** A kind of documents. */
  TransNo?: string
  /** A document's number, or a part of it. */
  SheetNo?: string
  /** "0" for what came into stock, "1" for what left it, "" for both. */
  IO?: Choice['Id']
  /** Why stock was adjusted; 0 for any reason. */
  Reason?: Choice['Id']
  /** 1 for goods above their upper limit, 2 for those below the lower one. */
  StockType?: 1 | 2
  /** A tenant that has joined this one. */
  TenantId?: number
  VendorId?: Choice['Id']
  /** A kind of promotions. */
  ModelType?: Choice['Id']
  /** How a supplier's goods are bought in; -1 for all ways. */
  BusinessWay?: Choice['Id']
  /** How far accounts are settled. Each state has a call of its own. */
  Settlement?: Settlement
  ItemId?: number
  /** Goods by their code or name. */
  ItemQuery?: string
  /** What stands in the search field. */
  Query?: string
  SortOptions?: SortOptions
  /** In rankings: 1 for amounts, 2 for quantities. */
  sort?: 1 | 2
  /** In rankings: 1 for categories, 2 for goods. */
  Category?: 1 | 2
  /** Amounts between which tickets are counted. */
  start?: number
  end?: number
}

/** Not reconciled yet, waiting to be settled, or done. */
export type Settlement = 'Account' | 'Expire' | 'Real'

export interface SortOptions {
  Column: string
  /** 1 with the largest first, 0 with the smallest. */
  direction: 0 | 1
}

/** What all pages of a report come to. */
export interface Subtotal {
  TotalAmount: Numeric
  /** Of pieces or documents. */
  Count: Numeric
}

type Ask = ReportQuery & PageAsk
type Reply<Row, Sums> = ResponseEnvelope & Rows<Row> & { Data: Sums }

/** The function behind a report's row. Its sums stand in `Data`, however the back end answers. */
export function reportCall<Row, Sums = unknown>({
  answer = (reply) => reply,
  ...row
}: ListRow<Ask, Reply<Row, Sums>>) {
  return listCall<Ask, Row, { Data: Sums }>({
    hostType: RootType.report,
    isNewer: () => !isRt(),
    ...row,
    answer: (reply, ...how) =>
      answer({ ...reply, Data: reply.Data ?? (reply as unknown as Sums) }, ...how),
  })
}

/** For calls that are always sorted: by this field, unless the operator chooses. */
export const sortedBy =
  (Column: string) =>
  ({ SortOptions = { Column, direction: 1 }, ...query }: Ask) => ({
    ...query,
    Sortoptions: SortOptions,
  })

interface RecordRow<Data> extends Omit<CallRow<Ask, ResponseEnvelope<Data>>, 'ask' | 'answer'> {
  answer?: (record: Data) => Data
}

/** The function behind an analysis, which comes as one record in `Data`, and has no rows. */
export function recordCall<Data extends object>({
  answer = (record) => record,
  ...row
}: RecordRow<Data>) {
  return call<Ask, Data, Rows<never>>({
    hostType: RootType.report,
    isNewer: () => !isRt(),
    ...row,
    ask: ({ PageIndex: _page, PageSize: _size, ...query }) => query,
    answer(reply, isNewer) {
      const record = isNewer ? reply.Data : (reply as unknown as Data)
      return { ...reply, rows: [], ...(record ? { Data: answer(record) } : unusable) }
    },
  })
}

/** Rates come as fractions in some answers. */
export const percentage = (fraction: Numeric | undefined) => Number(fraction ?? 0) * 100

/** What a record calls its fields. */
export type Names<Row> = Partial<Record<keyof Row, string>>

/** The record with the fields that it calls otherwise. */
export function renamed<Row extends object>(record: Row, names: Names<Row>): Row {
  const known = Object.entries(names).map(([name, own]) => [name, record[own as keyof Row]])
  return { ...record, ...Object.fromEntries(known) }
}
