import { call, ofTenant, withRows, type Rows } from '@/bll/call'
import { RootType } from '@/common/enums'
import type { Numeric } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { timeOf } from '@/utils/date'
import { recordCall, reportCall, type ReportQuery } from './query'

/** What came in by one way of payment. */
export interface PaidWay {
  Name: string
  Amount: Numeric
}

interface PaidWays {
  /** At the tills. */
  PaymentList: PaidWay[]
  TotalAmount: Numeric
  /** Into the accounts of members. */
  RechargeList: PaidWay[]
  RechargeTotalAmount: Numeric
  /** Both together. */
  TotalList: PaidWay[]
}

export const getPaymentRanking = recordCall<PaidWays>({
  name: '获取支付方式排行数据',
  key: 'getPaymentRanking',
  newer: 'api/Report/SalePosReport/Payment',
  older: 'qvtool/ClientQVTool/QVPayment',
  cacheTime: 180,
  has: {
    Data: {
      PaymentList: [{ Amount: 0 }],
      TotalAmount: 0,
      RechargeList: [{ Amount: 0 }],
      RechargeTotalAmount: 0,
      TotalList: [{ Amount: 0 }],
    },
  },
})

export interface CashierTakings {
  Id: number
  Code: string
  Name: string
  Amount: Numeric
}

/** The older back end doesn't tell the cashiers apart. */
export const getPaymentOper = call<ReportQuery, unknown, Rows<CashierTakings>>({
  name: '获取收银对账收银员',
  key: 'getPaymentOper',
  newer: 'api/Report/SalePosReport/PaymentOper',
  hostType: RootType.report,
  answer: withRows('List'),
})

/** A part of what one cashier took. */
export interface TakingsPart {
  CategoryName: string
  Name: string
  Amount: Numeric
}

export const getPaymentOperDetail = reportCall<TakingsPart>({
  name: '获取收银员详情',
  key: 'getPaymentOperDetail',
  newer: 'api/Report/SalePosReport/PaymentOperDetile',
  rowsField: 'List',
})

/** A sale or a return at the till or in the online shop. */
export interface Ticket {
  SaleMasterId: number | string
  OrderNo: string
  BranchName: string
  OperName?: string
  PayTime: string
  /** The ways of payment. */
  PaymentNameList?: string[] | null
  Amount: Numeric
  SaleWay: string
  /** 0 online, 1 at the till; the older back end doesn't say. */
  OrderMold?: number
  MemberId?: number
  MemberCode?: string
  MemberName?: string
}

interface TicketSums {
  TotalAmount: Numeric
  OrderCount: Numeric
}

export const getTransactionDetails = reportCall<Ticket, TicketSums>({
  name: '获取交易明细',
  key: 'getTransactionDetails',
  newer: 'api/Report/CashierReport/GetCashierDetail',
  older: 'qvtool/ClientQVTool/CashierDetail',
  rowsField: 'Detail',
  firstPage: 0,
  ask: ({ BranchId: BranId, StartDate, ...query }, isNewer) =>
    ofTenant({
      ...query,
      BranId,
      StartDate: `${StartDate} 00:00`,
      ...(!isNewer && { PayCode: '' }),
    }),
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((ticket) => ({
      ...ticket,
      PayTime: timeOf(ticket.PayTime),
    })),
  }),
})

export const getPaymentList = call<void, unknown, Rows<Choice>>({
  name: '获取付款方式列表',
  key: 'getPaymentList',
  older: 'qvtool/ClientQVTool/GetPaymentList',
  cacheTime: 180,
  useCache: true,
  answer: withRows(),
})

/** How often a cashier did one kind of thing that a manager should look at. */
export interface CashierOddities {
  OperId: number
  OperName: string
  OperType: string
  BillNum: Numeric
  Amount: Numeric
}

export const getOperatorExceptionLogList = reportCall<CashierOddities, { AmountSum: Numeric }>({
  name: '获取异常操作员数据',
  key: 'GetOperatorExceptionLogList',
  older: 'qvtool/ClientQVTool/GetOperatorExceptionLogList',
  hostType: undefined,
  cacheTime: 10,
  rowsField: 'OpearatorExceptionLogList',
})

/** One such thing. */
interface Oddity {
  BranchName: string
  OperType: string
  Amount: Numeric
  ItemName: string
  OperDate: string
  OperName: string
  Memo?: string | null
}

export const getOperatorExceptionDetail = reportCall<Oddity>({
  name: '获取异常操作员数据详情',
  key: 'GetOperatorExceptionDetail',
  older: 'qvtool/ClientQVTool/GetOperatorExceptionDetail',
  hostType: undefined,
  cacheTime: 10,
})

interface ReceiptLine {
  ItemName: string
  ItemCode?: string
  Price: Numeric
  /** Before any discount. */
  OrignalPrice: Numeric
  Qty: Numeric
  Amount: Numeric
}

/** A receipt of the till. */
export interface Receipt {
  /** Of the branch. */
  Name: string
  operName: string
  OperDate: string
  list: ReceiptLine[]
  PaymentList: { PaymentName: string; PayAmt: Numeric }[]
  TotalQty: Numeric
  TotalOriginalAmount: Numeric
  /** The first is the discount. */
  Concessionalrate?: Numeric[]
  MemberCode?: string
  MemberName?: string
  Memo?: string
}

export const getSmallTicketInfo = call<{ BillNo: string | number }, unknown, Receipt>({
  name: '获取小票信息',
  key: 'getSmallTicketInfo',
  older: 'qvtool/ClientQVTool/GetSmallticketInformation',
  useCache: true,
  ask: ofTenant,
  has: { list: [], PaymentList: [] },
})
