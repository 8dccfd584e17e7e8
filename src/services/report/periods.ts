import { call, unusable } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'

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

/** Whatever the report lacks is empty. */
function complete(reply: ResponseEnvelope<PeriodReport>): ResponseEnvelope<PeriodReport> {
  const report = reply.Data as Partial<PeriodReport> | null
  if (!report) return { ...reply, ...unusable }
  const Data = {
    SumData: report.SumData ?? {},
    MemberData: report.MemberData ?? {},
    MonthDatas: report.MonthDatas ?? [],
    TopDatas: report.TopDatas ?? [],
    CategoryDatas: report.CategoryDatas ?? [],
    BranchDatas: report.BranchDatas ?? [],
  }
  return { ...reply, Data }
}

export const getReportOfMonth = call<PeriodQuery, PeriodReport>({
  name: '获取月报',
  key: 'getReportOfMonth',
  newer: 'api/v1/itemreport/monthreport',
  cacheTime: 10,
  ask: (query) => ({ ...query, TopCount: 50, MonthProportion: true }),
  answer: complete,
})

export const getReportOfYear = call<PeriodQuery, PeriodReport>({
  name: '获取年报',
  key: 'getYearReport',
  newer: 'api/v1/itemreport/yearreport',
  cacheTime: 10,
  answer: complete,
})
