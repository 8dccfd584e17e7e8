import { call } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'

interface PeriodQuery {
  BeginDate: string
  EndDate: string
  /** 0 for all branches. */
  BranchId: number | string
}

/** What sales came to, as far as the back end tells it. Rates are percentages. */
export type Figures = Partial<Record<string, Numeric>>

/** A month or a year of business. */
export interface PeriodReport {
  /** In the reports of a month, "MonthProportion" behind a name tells the change in percent. */
  SumData: Figures
  MemberData: Figures
  /** The days of the month, or the months of the year. */
  MonthDatas: (Figures & { Date: string })[]
  /** The best goods by a field, which differ from one field to the next. */
  TopDatas: { OrderField: string; DescOrderByDataList: (Figures & { ItemName: string })[] }[]
  CategoryDatas: (Figures & { Name: string })[]
  BranchDatas: (Figures & { BranchName: string })[]
}

type Period = Partial<PeriodReport> | null

/** Whatever the answer lacks is empty. */
const complete = (report: Period): PeriodReport => ({
  SumData: report?.SumData ?? {},
  MemberData: report?.MemberData ?? {},
  MonthDatas: report?.MonthDatas ?? [],
  TopDatas: report?.TopDatas ?? [],
  CategoryDatas: report?.CategoryDatas ?? [],
  BranchDatas: report?.BranchDatas ?? [],
})

export const getReportOfMonth = call<PeriodQuery, PeriodReport>({
  name: '获取月报',
  key: 'getReportOfMonth',
  newer: 'api/v1/itemreport/monthreport',
  cacheTime: 10,
  ask: (query) => ({ ...query, TopCount: 50, MonthProportion: true }),
  answer: (reply) => ({ ...reply, Data: complete(reply.Data) }),
})

export const getReportOfYear = call<PeriodQuery, PeriodReport>({
  name: '获取年报',
  key: 'getYearReport',
  newer: 'api/v1/itemreport/yearreport',
  cacheTime: 10,
  answer: (reply) => ({ ...reply, Data: complete(reply.Data) }),
})
