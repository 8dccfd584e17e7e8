import { call, type CallRow } from '@/bll/call'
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

const period = {
  cacheTime: 10,
  has: {
    Data: {
      SumData: {},
      MemberData: {},
      MonthDatas: [{ Date: '' }],
      TopDatas: [{ DescOrderByDataList: [] }],
      CategoryDatas: [],
      BranchDatas: [],
    },
  },
} satisfies Partial<CallRow<PeriodQuery, ResponseEnvelope<PeriodReport>>>

export const getReportOfMonth = call<PeriodQuery, PeriodReport>({
  name: '获取月报',
  key: 'getReportOfMonth',
  newer: 'api/v1/itemreport/monthreport',
  ...period,
  ask: (query) => ({ ...query, TopCount: 50, MonthProportion: true }),
})

export const getReportOfYear = call<PeriodQuery, PeriodReport>({
  name: '获取年报',
  key: 'getYearReport',
  newer: 'api/v1/itemreport/yearreport',
  ...period,
})
