/*
 * Declares the calls that fetch goods rankings, gross profit and the sales of categories, brands
 * and hours. Each is built by `reportCall` from a record that names its paths, the list field of
 * the reply and, for some, a cache time. Where a call needs it, `ask` reshapes the query on its
 * way out and `answer` the reply on its way back. Differences in field names are settled here, so
 * that screens can read the row types declared beside the calls.
 */
import type { PageAsk } from '@/bll/call'
import { renamed, reportCall, sortedBy, type ReportQuery } from './query'

/** A goods or a style in a ranking. */
export interface RankedGoods {
  Id: number
  Code: string
  Name: string
  Amount: number
  Qty: number
  /** Its share, in percent. */
  Percent: number
  StockQty?: number
  ImagePath?: string
  AveragePrice?: number
  DiscountAmount?: number
}

// These calls write the page's fields in lower case.
const pages = { pageField: 'pageIndex', rowsField: 'GoodsSalesInfoList' }
/**
 * Takes `PageSize` out and puts its value back as `pageSize`, leaving the rest alone: { PageSize:
 * 20, BranchId: 3 } goes out as { BranchId: 3, pageSize: 20 }.
 */
const ask = ({ PageSize: pageSize, ...query }: ReportQuery & PageAsk) => ({ ...query, pageSize })

/**
 * Older replies may carry the quantity as `Count`, which `answer` copies over `Qty`: Count 5 with
 * Qty 2 gives Qty 5. A Count of 0 is kept, since `??` falls back to Qty on null or undefined
 * alone.
 */
export const getItemRanking = reportCall<RankedGoods & { Count?: number }>({
  name: '获取商品排行数据',
  key: 'getItemRanking',
  newer: 'api/Report/ItemReport/ItemRanking',
  older: 'qvtool/ClientQVTool/QVGoodsList',
  ...pages,
  // `ItemQuery` is sent as empty text when the caller leaves it out. The default covers undefined
  // but not null.
  ask: ({ ItemQuery = '', ...query }) => ask({ ...query, ItemQuery }),
  answer: (reply, isNewer) => ({
    ...reply,
    rows: isNewer ? reply.rows : reply.rows.map((row) => ({ ...row, Qty: row.Count ?? row.Qty })),
  }),
})

export const getStyleRanking = reportCall<RankedGoods>({
  name: '获取款式排行数据',
  key: 'getStyleRanking',
  newer: 'api/Report/ItemReport/ItemStyleRanking',
  ...pages,
  ask,
})

export const getPfItemRanking = reportCall<RankedGoods>({
  name: '获取批发商品排行数据',
  key: 'getPfItemRanking',
  newer: 'api/Report/ItemReport/WhsleItemRanking',
  ...pages,
  ask,
})

export interface SoldGoods {
  ItemCode: string
  ItemName: string
  SaleQty: number
  SaleAmount: number
  GrossProfit: number
  GrossProfitPercent: number
}

export const getItemGrossProfit = reportCall<SoldGoods>({
  name: '获取商品毛利数据',
  key: 'getItemGrossProfit',
  newer: 'api/Report/ExtraReport/QueryItemProfit',
  cacheTime: 10,
  rowsField: 'ProfitList',
  ask: sortedBy('ItemCode'),
})

/** What a category or a brand sold. */
export interface PartOfSales {
  Name: string
  SaleQty: number
  SaleAmount: number
  ProfitAmount: number
  /** Percent. */
  ProfitRate: number
}

export interface CategorySales extends PartOfSales {
  CategoryId: number
  Code: string
  /** "N" where there are categories below it. */
  IsLeaf: 'Y' | 'N'
}

/**
 * These stand in the reply's `Data`, beside the rows.
 */
export interface CategoryTotals {
  TotalSaleAmount: number
  TotalProfitAmount: number
}

const categories = { cacheTime: 180, rowsField: 'CategorieChart' }

export const getCategorieChart = reportCall<CategorySales, CategoryTotals>({
  name: '获取类别销售数据',
  key: 'CategorieChart',
  newer: 'api/Report/ItemReport/CategorieChart',
  older: 'qvtool/ClientQVtool/CategorieChart',
  ...categories,
})

export const getCategorieChart2 = reportCall<CategorySales, CategoryTotals>({
  name: '获取类别销售数据2',
  key: 'CategorieChart',
  newer: 'api/Report/ItemReport/CategorieChartV2',
  ...categories,
})

export const getPfCategorieChart = reportCall<CategorySales, CategoryTotals>({
  name: '获取批发类别销售数据',
  key: 'getPfCategorieChart',
  newer: 'api/Report/ItemReport/WhsleCategorieChart',
  ...categories,
})

export interface BrandSales extends PartOfSales {
  BrandId: number
}

/**
 * The key is the field of `BrandSales`, the value the field of the reply that fills it. A field
 * missing here keeps the name it came with.
 */
const brandNames = {
  Name: 'BrandName',
  ProfitAmount: 'GrossProfit',
  ProfitRate: 'GrossProfitPercent',
}

export const getBrandSalesChart = reportCall<BrandSales>({
  name: '获取品牌销售数据',
  key: 'BrandSalesChart',
  newer: 'api/Report/ExtraReport/RptSaleGrossAnaltsisByBrand',
  cacheTime: 180,
  pageField: 'pageIndex',
  rowsField: 'Details',
  // `SortOptions` leaves under the spelling `Sortoptions`. It is taken out first, so that `ask`
  // gets the rest and the old spelling isn't sent as well.
  ask: ({ SortOptions: Sortoptions, ...query }) => ({ ...ask(query), Sortoptions }),
  answer: (reply) => ({ ...reply, rows: reply.rows.map((row) => renamed(row, brandNames)) }),
})

/** The takings of an hour, or what one category had of them. */
export interface Timeslot {
  /** Such as "09:00-10:00". */
  OperDate: string
  CustomerBillQty: number
  Amount: number
  AverageBillAmount: number
}

interface TimeslotSums {
  TotalAmount?: number
  /** The hours of the range before. */
  LastTimeslotSummaryList: Timeslot[]
}

export const getTimeSale = reportCall<Timeslot, TimeslotSums>({
  name: '时段销售查询',
  key: 'getTimeSale',
  newer: 'api/Report/ExtraReport/QueryTimeslotSummary',
  rowsField: 'TimeslotSummaryList',
  has: { Data: { LastTimeslotSummaryList: [] } },
})

export const getTimeSaleOfCategory = reportCall<Timeslot & { CategoryName: string }, TimeslotSums>({
  name: '类别时段销售查询',
  key: 'getTimeSaleOfCategory',
  newer: 'api/Report/ExtraReport/QueryCategoryTimeslotSummary',
  rowsField: 'TimeslotSummaryList',
})
