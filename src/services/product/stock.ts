/*
 * Asks the back end for stock reports, stock per branch and warehouse, goods warnings and past
 * purchase prices, and saves label sheets. Each call is a description handed to `call` or
 * `listCall`: `ask` shapes the parameters, `newer` and `older` are the paths for the two back
 * ends, and `answer` evens out the reply so that screens see one form. Where a branch isn't passed
 * in, some calls read it from the shared `session` at the time of asking. The calls marked
 * `writes` change what the warning lists show or store a new sheet.
 */
import { call, listCall, ofTenant, type PageAsk } from '@/bll/call'
import { isRt } from '@/common/edition'
import { RootType } from '@/common/enums'
import { session } from '@/common/session'
import { formatImage, withImages } from './reshape'
import type { GoodsFilter } from './search'

export interface StockReportQuery {
  ItemCode?: string
  /** 0 for all. */
  categoryId?: number
  SortOptions?: { Column: string; direction: number }
  SelectBranchId?: number
  BranchId?: number
  WarehouseId?: number
  IsPreciseQuery?: boolean
  IsQueryZero?: true
}

export interface StockReportLine {
  ItemId: number
  ItemCode: string
  ItemName: string
  Specification: string
  UnitName: string
  PackFactor: number
  TotalQty: number
  /** At cost. */
  TotalPrice: number
}

export interface StockReport {
  StockList: StockReportLine[]
  /** Of the whole query, not of the page. */
  TotalCostAmount: number
  /**
   * Holds what the older back end sends as `TotalCostAmount`, since `reportIn` exchanges the two.
   */
  TotalPrice?: number
}

export const getQVStock = listCall<
  StockReportQuery & PageAsk,
  StockReportLine,
  { Data: StockReport }
>({
  name: '获取商品库存数据',
  key: 'getQVStock',
  newer: 'api/Report/ItemReport/ItemStock',
  older: 'qvtool/ClientQVTool/QVStock',
  // Decides both the path and the branch taken in `answer`: rt gets the flat reply, every other
  // edition the one with `Data`.
  isNewer: () => !isRt(),
  hostType: RootType.report,
  cacheTime: 10,
  pageField: 'pageIndex',
  rowsField: 'StockList',
  // This report spells its paging in lower case. The size is renamed here, the index through
  // `pageField`.
  ask: ({ PageSize: pageSize, ...params }) => ({ ...params, pageSize }),
  // `Data` is a new object in both cases. Using the flat reply itself as its own `Data` would make
  // it circular, and `JSON.stringify` would throw.
  answer: (reply, isNewer) => ({
    ...reply,
    Data: isNewer ? { ...reply.Data } : reportIn(reply),
  }),
  has: { rows: [{ TotalQty: 0, TotalPrice: 0 }], Data: { TotalCostAmount: 0 } },
})

/** The flat reply has the report's fields, with the names of the two totals exchanged. */
function reportIn(reply: object): StockReport {
  // The cast checks nothing: a total that the reply lacks stays undefined.
  const flat = reply as Required<StockReport>
  // A flat reply with `TotalPrice` 120 and `TotalCostAmount` 200 becomes a report with a cost of
  // 120 and a `TotalPrice` of 200. The two fields must follow the spread, or the exchanged names
  // would win.
  return { ...flat, TotalCostAmount: flat.TotalPrice, TotalPrice: flat.TotalCostAmount }
}

/**
 * What a stock row tells wherever it is counted: over a query, in one branch or in one warehouse.
 */
interface Stock {
  ItemName: string
  ItemCode: string
  ImagePath: string
  SalePrice: number
  StockQty: number
  CostAmount: number
}

export interface StockLine extends Stock {
  ItemId: number
  Specification: string
  PackFactor: number
  CostPrice: number
  SaleAmount: number
  VendorCode?: string
  VendorName?: string
}

export const getQuerystockList = listCall<GoodsFilter & { Search?: string }, StockLine>({
  name: '用于获取库存汇总查询数据',
  key: 'getQuerystockList',
  newer: 'qvtool/stock/querystock',
  older: 'qvtool/ClientQVToolStock/querystock',
  cacheTime: 5,
  // On the newer back end the branch chosen for reports goes before the branch of the login, and
  // either replaces a `BranchId` in `params`, because it is spread last. On the older one the
  // parameters go out unchanged, as spreading `false` adds nothing.
  ask: (params, isNewer) => ({
    ...params,
    ...(isNewer && { BranchId: session.reportselectBranchId ?? session.branchId }),
  }),
  answer: withImages,
  has: { rows: [{ StockQty: 0 }] },
})

/** The stock of one goods in a branch. */
export interface BranchStock extends Stock {
  BranchCode: string
  BranchName: string
  CostPrice: number
}

/**
 * Takes no branch: the rows are the branches, each with its own sale price and cost.
 */
export const getQueryStockDetail = listCall<PageAsk & { ItemId: number }, BranchStock>({
  name: '用于获取库存汇总查询-明细数据',
  key: 'getQueryStockDetail',
  newer: 'qvtool/stock/QueryStockDetail',
  older: 'qvtool/ClientQVToolStock/QueryStockDetail',
  cacheTime: 5,
  answer: withImages,
  has: { rows: [{ StockQty: 0 }] },
})

interface WarehouseStock extends Stock {
  WarehouseName: string
}

/**
 * The rows come as a plain array in `Data`, not as `rows`, which is why this is a `call` and
 * formats its images itself.
 */
export const queryStoreStockDetail = call<{ ItemId: number; BranchId: number }, WarehouseStock[]>({
  name: '用于获取总部仓库的库存汇总查询-明细数据',
  key: 'getQuerySqueryStoreStockDetailtockDetail',
  older: 'qvtool/stock/QueryWarehouseStockDetail',
  cacheTime: 5,
  ask: ofTenant,
  answer(reply) {
    // Changes the rows in place; the result isn't used, so the same reply can be returned.
    formatImage(reply.Data)
    return reply
  },
  has: { Data: [{ StockQty: 0 }] },
})

/** A goods in one branch, with its sales day by day. */
export interface ItemReport {
  Id: number
  Code: string
  SelfCode: string
  Name: string
  ImagePath: string
  Status: number
  MeasureFlag: string
  ItemType: string
  BusinessWay: number
  SalePrice: number
  TradePrice: number
  VipPrice: number
  PurcPrice: number
  MinPrice: number
  StockQty: number
  /**
   * A number here, whereas `BrowsedGoods` has its margins as text such as "28.00%".
   */
  GrossRate: number
  CategoryName: string
  BrandName: string
  UnitName: string
  VendorName: string
  Details: { OperDate: string; SaleQty: number; SaleAmount: number }[]
}

export const queryItemReportDetail = call<
  { Id: number; BranchId: number; StartDate: string; EndDate: string },
  ItemReport
>({
  name: '获取商品档案详情-报表-商品查询详情',
  key: 'QueryItemReportDetail',
  older: 'qvtool/clientqvtoolreport/QueryItemReportDetail',
  cacheTime: 3,
  answer(reply) {
    // `formatImage` takes a list, so the single goods is wrapped in one and changed in place. The
    // empty object stands in when there is no `Data`.
    formatImage([reply.Data ?? {}])
    return reply
  },
  has: { Data: { Details: [{ SaleQty: 0, SaleAmount: 0 }] } },
})

export interface ItemWarning {
  ItemId: number
  Code: string
  Name: string
  /**
   * May be null, since `getItemWarningList` has no `answer` that would reshape the images.
   */
  ImagePath: string | null
  CreateTime: string
  /** Since the goods was created. */
  CreateDays: number
  SalePrice: number
  StockQty: number
}

interface WarningQuery extends GoodsFilter {
  WarningType: number | string
  SelectBranchId: number
  /** 1 also asks for the ids of all goods that match. */
  isAll: 0 | 1
}

/**
 * With `isAll: 1` the reply also has `ItemIdList`, as long as `TotalCount` and not cut to the
 * page. It can be passed on to `ItemWarningEliminate` to deal with goods that were never shown.
 */
export const getItemWarningList = listCall<
  WarningQuery,
  ItemWarning,
  { ItemIdList?: number[]; TotalCount: number }
>({
  name: '获取商品预警数据',
  key: 'getItemWarningList',
  older: 'qvtool/ClientQVTool/GetItemWarningList',
  cacheTime: 200,
  rowsField: 'ItemWarningInfoList',
})

/**
 * Needs the same `WarningType` as the list that the ids came from.
 */
export const ItemWarningEliminate = call<{ WarningType: number | string; ItemIdList: number[] }>({
  name: '商品淘汰',
  key: 'ItemWarningEliminate',
  older: 'qvtool/ClientQVTool/ItemWarningEliminate',
  writes: true,
})

export interface ShelfLifeRow {
  Name: string
  Code: string
  ShelfLifeWarningInfos: {
    /**
     * Of the warning, not of the goods. `updateShelfLifeWarning` takes these, so dealing with a
     * whole row means sending the ids of all its warnings.
     */
    Id: number
    ExpirationTimeDesc: string
    /** "过期" or "临期". */
    ValidityStatusDesc: string
    RemainDays: number
  }[]
}

export const getShelfLifeList = listCall<GoodsFilter & { Query?: string }, ShelfLifeRow>({
  name: '获取保质期预警列表',
  key: 'getShelfLifeList',
  older: 'qvtool/clientqvtool/GetShelfLifeWarningList',
  // Unlike `getQuerystockList`, this doesn't fall back to the branch of the login: with no branch
  // chosen for reports, `BranchId` is undefined, even if `params` had one.
  ask: (params) => ({ ...params, BranchId: session.reportselectBranchId }),
  has: { rows: [{ ShelfLifeWarningInfos: [] }] },
})

/** Marks warnings as dealt with. */
export const updateShelfLifeWarning = call<{ Ids: number[] }>({
  name: '更新保质期预警',
  key: 'updateShelfLifeWarning',
  older: 'qvtool/clientqvtool/UpdateShelfLifeWarning',
  writes: true,
  showLoading: false,
})

export interface PurchasePrice {
  Price: number
  UnitName: string
  VendorCode: string
  VendorName: string
  ApproveDate: string
}

export const queryItemPurchasePrice = call<{ ItemId: number }, PurchasePrice[]>({
  name: '商品历史采购价查询',
  key: 'QueryItemPurchasePrice',
  older: 'qvtool/clientqvtool/QueryItemPurchasePrice',
  cacheTime: 120,
  has: { Data: [] },
})

/** Who shared a purchase order, and its number. */
export interface SharedOrder {
  /**
   * These six fields are the whole request. Nothing is added from the session, which may be empty
   * for whoever opens the link.
   */
  Openid: string
  BranchId: number
  Shopid: number
  TenantId: number
  OperatorId: number
  /** Without "-". */
  SheetNo: string
}

/**
 * The address of a shared purchase order's spreadsheet, for somebody who may not be logged in. The
 * caller has made sure that `host`, which comes with the link, is one of ours.
 */
export const getDownSheet = (order: SharedOrder, useCache: boolean, host: string) =>
  call<SharedOrder, string>({
    name: '用于采购-单据导出',
    key: 'getDownSheet',
    older: `${host}qvtool/purchase/DownSheet`,
    hostType: RootType.self,
    send: 'postWithoutCom',
    cacheTime: 5,
  })(order, useCache)

/**
 * The branch is given twice, at the top and in `Master`, and both should name the same one.
 */
export interface LabelSheet {
  BranchId: number
  Master: { BranchId: number; TenantId: number; Memo?: string }
  AddedItems: { ItemId: number; Qty: number; Price: number; DiscountCode?: string }[]
}

export const titleSaveSheet = call<LabelSheet, { SheetId: number; SheetNoFormat: string }>({
  name: '标签商品保存',
  key: 'titleSaveSheet',
  newer: 'qvtool/LabelPurchaseSheet/SaveSheet',
  older: 'qvtool/ClientQVToolLabelPurchaseSheet/SaveSheet',
  // Set by edition, as for `getQVStock`; the sheet has the same form on both paths.
  isNewer: () => !isRt(),
  writes: true,
})
