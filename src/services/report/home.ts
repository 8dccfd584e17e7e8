import { call, listCall, type PageAsk } from '@/bll/call'
import { isDalvo, isRt } from '@/common/edition'
import { RootType } from '@/common/enums'
import type { Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'
import type { ReportQuery } from './query'

type HomeQuery = Required<Pick<ReportQuery, 'BranchId' | 'StartDate' | 'EndDate'>>

/** The home figures as the older back end reckons them. */
export interface HomeReport {
  /** The figures are complete up to here. */
  OperDate: string
  Amt: Numeric
  GMV: Numeric
  BillCount: Numeric
  PerCustomerTransaction: Numeric
  TotalReturn: Numeric
  GrossAmount: Numeric
  /** A fraction. */
  GrossRate: Numeric
  // Of the dalvo edition alone:
  DalvoAmount?: Numeric
  DalvoGMV?: Numeric
  ProfitAmount?: Numeric
  OrderMoney?: Numeric
  ReturnMoney?: Numeric
  WholesaleSales?: Numeric
  WholesaleReturn?: Numeric
}

export const getReportHome = call<HomeQuery, HomeReport>({
  name: '获取报表数据',
  key: 'getReportHome',
  newer: 'api/Report/SalePosReport/Home',
  older: 'qvtool/ClientQVTool/QVHome',
  isNewer: () => !isRt(),
  hostType: RootType.report,
  cacheTime: 180,
  getLastData: true,
  ask: (params) => ({
    ...params,
    IsQuerySpecialReserve: false,
    ...(isDalvo() && { IsQueryDalvo: true }),
  }),
  answer: (reply, isNewer) => ({
    ...reply,
    Data: isNewer
      ? reply.Data && withReturns(reply.Data)
      : withGrossRate(reply as object as FlatReport),
  }),
  has: { Data: {} },
})

function withReturns(report: HomeReport & { GMVDetails?: { SaleReturnAmount?: Numeric } }) {
  return { ...report, TotalReturn: report.GMVDetails?.SaleReturnAmount ?? 0 }
}

type FlatReport = HomeReport & { GrossSaleAmount: Numeric }

function withGrossRate(report: FlatReport): HomeReport {
  const sales = Number(report.GrossSaleAmount)
  return { ...report, GrossRate: sales ? Number(report.GrossAmount ?? 0) / sales : 0 }
}

/** The home figures as the newer back end reckons them. */
export interface HomeStatistics {
  OperDate: string
  BusinessDatas: {
    Name: string
    Value: Numeric
    /** Against the period before, in percent. */
    DailyProportion?: Numeric
  }[]
}

interface StatisticsQuery {
  BranchId: number
  /** Without one there is nothing to compare with. */
  DateType: string
  BeginDate: string
  EndDate: string
}

export const getReportHomeAndSet = call<StatisticsQuery, HomeStatistics>({
  name: '获取工作台报表显示字段设置和报表数据',
  key: 'getReportHomeAndSet',
  newer: 'api/v1/Home/QueryHomeStatisticsInfo',
  cacheTime: 180,
  getLastData: true,
  ask: (params) => ({ ...params, Type: 1, DataTypes: ['BusinessDatas'] }),
})

/** Goods that sell well in other shops of the city. */
export interface HotSaleItem {
  Name: string
  ItemImage?: string
  /** Its rating, in stars. */
  Start?: Numeric
  RecommendedSalePrice: Numeric
  RecommendedPurcPrice: Numeric
  UnitName?: string
  /** By the unit. */
  GrossProfit: Numeric
  /** Absent when the shop doesn't keep the goods. */
  Stock?: number
  /** The shops nearby that sell it. */
  TenantCount: number
  SaleQtyAge?: Numeric
  SaleAmtAge?: Numeric
  MonthGrossProfit?: Numeric
  WeekSaleQty?: Numeric
}

export const getTopSaleItem = listCall<PageAsk, HotSaleItem>({
  name: '获取同城热销数据',
  key: 'getTopSaleItem',
  older: 'qvtool/ClientTopSaleItem/TopSaleItem',
  rowsField: 'list',
  ask: ({ PageSize }) => ({ TenantId: session.tenantId, PageSize }),
})
