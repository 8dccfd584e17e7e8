/*
 * Declares the calls about goods in stock: categories, limits, losses, slow sellers, adjustments,
 * movements and single sales. Those that need no reshaping are plain records for `reportCall`.
 * Adjustments and movements come with fields of their own for direction and time, and their
 * `answer` turns these into the `isIncoming` and `Time` of `StockMove`. The last two calls mend a
 * total and the ids of a picker's choices.
 */
import { call, listCall, withRows, type PageAsk, type Rows } from '@/bll/call'
import { isRt } from '@/common/edition'
import { RootType } from '@/common/enums'
import type { Choice } from '@/common/pickers'
import { timeOf } from '@/utils/date'
import type { Category } from '../product'
import { reportCall } from './query'

/** The categories by which the stock is told. */
export const getItemCategory = call<void, unknown, Rows<Category>>({
  name: '获取商品类别数据',
  key: 'getItemCategory',
  newer: 'api/Report/ItemReport/ItemCategory',
  older: 'qvtool/ClientQVTool/QvGoodsCategory',
  // The rt edition goes to the older path, the others to the newer one.
  isNewer: () => !isRt(),
  hostType: RootType.report,
  cacheTime: 10,
  answer: withRows('CategoryList'),
})

/** Goods as these reports name them. */
interface ReportedGoods {
  ItemCode: string
  ItemName: string
}

export interface LimitedStock extends ReportedGoods {
  StockQty: number
  StockAmount: number
  /** The one that was asked for. */
  UpperStock?: number
  LowerStock?: number
}

export const getStockReport = reportCall<LimitedStock>({
  name: '高、低库存查询',
  key: 'getStockReport',
  newer: 'api/Report/ExtraReport/WarningStockQuery',
  cacheTime: 10,
  has: { rows: [{ StockQty: 0 }] },
})

interface LossMaker extends ReportedGoods {
  StockQty: number
  PurcPrice: number
  SalePrice: number
  /** Percent. */
  GrossProfitRate: number
}

export const getGrossProfitDev = reportCall<LossMaker>({
  name: '负毛利查询',
  key: 'getGrossProfitDev',
  newer: 'api/Report/ExtraReport/NegativeGrossItemsQuery',
  cacheTime: 10,
  rowsField: 'RptFrmlossList',
})

interface SlowSeller extends ReportedGoods {
  StockQty: number
  SaleQty: number
  SalePrice: number
}

export const getNoSaleQuery = reportCall<SlowSeller>({
  name: '滞销查询',
  key: 'getNoSaleQuery',
  older: 'qvtool/clientqvtoolreport/DullItemQuery',
  hostType: undefined,
  cacheTime: 10,
})

interface LostGoods extends ReportedGoods {
  Qty: number
  /** On average. */
  Price: number
  Amount: number
}

export const getBSQuery = reportCall<LostGoods>({
  name: '报损查询',
  key: 'getBSQuery',
  newer: 'api/Report/ExtraReport/RptFrmlossQuery',
  cacheTime: 10,
})

/** A line of a document that brought goods into stock, or took them out. */
export interface StockMove extends ReportedGoods {
  SheetNo: string
  UnitName: string
  /**
   * Not a field of the replies: each `answer` works it out, from `IOType` for adjustments and from
   * `IO` for movements.
   */
  isIncoming: boolean
  Time: string
  Qty: number
  Price: number
  Amount: number
}

export interface Adjustment extends StockMove {
  BranchName: string
  OperName: string
  ReasonName: string
  Specification: string | null
  /** Which way the goods went, in words. */
  IOType: string
  SheetMemo: string | null
}

/**
 * Compared as a whole with the back end's word for the direction. Anything else, a missing word
 * included, counts as outgoing.
 */
const INCOMING = '入库'

export const stockAdjustmentQuery = reportCall<Adjustment>({
  name: '库存调整查询',
  key: 'stockAdjustmentQuery',
  newer: 'api/Report/ItemReport/StockAdjustment',
  cacheTime: 10,
  rowsField: 'DataList',
  // `OperDate` is taken out of each row and comes back as `Time`. The cast is needed because
  // `Adjustment` doesn't declare that field. `Qty` keeps the sign it came with, whereas `asMove`
  // sets it.
  answer: (reply) => ({
    ...reply,
    rows: (reply.rows as (Adjustment & { OperDate: string })[]).map(({ OperDate, ...row }) => ({
      ...row,
      isIncoming: row.IOType === INCOMING,
      Time: timeOf(OperDate),
    })),
  }),
})

export interface Movement extends StockMove {
  CategoryName: string
  TransNoName: string
  Memo: string | null
}

/** What came in and what left stand in fields of their own. */
interface Booking extends Movement {
  IO: string
  SheetDate: string
  /**
   * `IO` decides which pair is read, this one or the Subtract pair below. The other pair is
   * dropped.
   */
  AddQty: number
  AddAmount: number
  SubtractQty: number
  SubtractAmount: number
}

export const rptStmIODetail = reportCall<Movement>({
  name: '出入库明细查询',
  key: 'rptStmIODetail',
  newer: 'api/Report/ItemReport/ItemStmIODetail',
  cacheTime: 10,
  rowsField: 'DataList',
  answer: (reply) => ({ ...reply, rows: (reply.rows as Booking[]).map(asMove) }),
})

/**
 * Folds the two pairs of fields into one `Qty` and `Amount`. An incoming booking with AddQty 5
 * gives Qty 5. An outgoing one gives Qty -3 whether SubtractQty is 3 or -3, because the sign is
 * taken off before the minus is set. `Amount` is passed on with the sign it has.
 */
function asMove(booking: Booking): Movement {
  // The fields named here are kept out of `row`, so they don't reach the screen beside the ones
  // made from them. A missing SubtractQty counts as zero, where `Math.abs` would make NaN of
  // undefined.
  const { IO, SheetDate, AddQty, AddAmount, SubtractQty = 0, SubtractAmount, ...row } = booking
  const known = { ...row, Time: timeOf(SheetDate) }
  return IO === INCOMING
    ? { ...known, isIncoming: true, Qty: AddQty, Amount: AddAmount }
    : { ...known, isIncoming: false, Qty: -Math.abs(SubtractQty), Amount: SubtractAmount }
}

/** One sale of a goods. */
interface ItemSale {
  BillNo: string
  OperDate: string
  Price: number
  Qty: number
  Amount: number
}

interface ItemSaleSums {
  TotalQty?: number
  TotalAmount?: number
}

export const queryItemSaleDetail = reportCall<ItemSale, ItemSaleSums>({
  name: '获取报表-商品交易明细',
  key: 'queryItemSaleDetail',
  newer: 'api/Report/ItemReport/ItemSaleDetail',
  cacheTime: 3,
  pageField: 'pageIndex',
  rowsField: 'GoodsSalesInfoList',
  ask: ({ PageSize: pageSize, ...query }) => ({ ...query, pageSize }),
  answer({ Data, ...reply }) {
    // The total may come as `Amount`. It stands in only where `TotalAmount` is undefined: {
    // Amount: 12.5 } gives TotalAmount 12.5, while { Amount: 12.5, TotalAmount: 10 } keeps 10.
    const { Amount, TotalAmount = Amount } = Data as typeof Data & { Amount?: number }
    return { ...reply, Data: { ...Data, TotalAmount } }
  },
})

/** The kinds of documents, which have a code in place of an id. */
export const transNoTypeQuery = listCall<PageAsk & { Query: string; Type?: string }, Choice>({
  name: '业务类型查询',
  key: 'transNoTypeQuery',
  newer: 'api/v1/SheetNo/query',
  // `Id` is set after the spread, so the code replaces any id that the row came with. A kind
  // without a code gets empty text.
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((type) => ({ ...type, Id: type.Code ?? '' })),
  }),
})
