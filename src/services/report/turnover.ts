import type { Numeric } from '@/common/numberFormat'
import { percentage, recordCall, reportCall } from './query'

/** A value of each day, by the name of its field. */
type Days<Field extends string> = ({ Date: string } & Record<Field, Numeric>)[]

export interface SalesAnalysis {
  ReceiveAmount: Numeric
  /** What was sold, less what came back. */
  TotalAmount: Numeric
  PayAmt: Numeric
  ReturnPayAmt: Numeric
  RechargeAmount: Numeric
  SubcardAmount: Numeric
  MemberServiceMatterAmt?: Numeric
  ReceivesList?: Days<'ReceiveAmount'>
  SalesList?: Days<'Amount'>
  PayAmtList?: Days<'PayAmt'>
  ReturnPayAmtList?: Days<'ReturnPayAmt'>
  RechargeList?: Days<'RechargeAmount'>
  SubcardList?: Days<'SubcardAmount'>
  MemberServiceMatterList?: Days<'MemberServiceMatterAmt'>
  /** What the takings are made of. */
  ReceiveAmountDetails?: Record<string, Numeric>
}

export const getSalesAnaysis = recordCall<SalesAnalysis>({
  name: '获取销售分析数据',
  key: 'getSalesAnaysis',
  newer: 'api/Report/SalePosReport/SalesAnaysis',
  older: 'qvtool/ClientQVTool/QVSalesAnaysis',
  cacheTime: 180,
})

export interface ProfitAnalysis {
  TotalProfit: Numeric
  /** Percent, as the rates of the days are. */
  TotalRate: Numeric
  TotalSaleAmount: Numeric
  TotalSaleCostAmount: Numeric
  GrossList?: Days<'Profit' | 'Rate'>
}

export const getGrossAnaysis = recordCall<ProfitAnalysis>({
  name: '获取毛利分析数据',
  key: 'getGrossAnaysis',
  newer: 'api/Report/SalePosReport/Gross',
  older: 'qvtool/ClientQVTool/QvGross',
  cacheTime: 180,
  answer: (record) => ({
    ...record,
    TotalRate: percentage(record.TotalRate),
    GrossList: record.GrossList?.map((day) => ({ ...day, Rate: percentage(day.Rate) })),
  }),
})

/** How many tickets came to an amount within a band. */
interface TicketBand {
  Id: number
  /** Such as "0-10". */
  Name: string
  Value: Numeric
}

export const getUnitPriceInfo = reportCall<TicketBand>({
  name: '获取笔单信息',
  key: 'UnitPriceInfo',
  newer: 'api/Report/ItemReport/UnitPriceInfo',
  older: 'qvtool/ClientQVtool/UnitPriceInfo',
  cacheTime: 10,
  // The amounts are parted into as many bands each time.
  answer: (reply) => ({ ...reply, isUncut: true }),
  has: { rows: [{ Value: 0 }] },
})
