import { call, listCall, withRows, type PageAsk } from '@/bll/call'
import { getHostType } from '@/common/config'
import type { Edition } from '@/common/edition'
import { dayOf } from '@/utils/date'

const area = 'qvtool/WholesaleCustomer/'

/** An open document of a customer's. */
export interface OpenSheet {
  SheetId: number
  /** Begins with yyyy-mm-dd. */
  SheetDate: string
  SheetNo: string
  SheetAmount: number
  /** Still owed. */
  NoPayAmount: number
  DiscountAmount?: number
  /** Paid so far, and let off so far. */
  RealAmount: number
  RealDiscountAmount?: number
}

/** What a customer owes on some documents. */
export interface CustomerAccount {
  CustomerId: number
  CustomerName: string
  CustomerCode: string
  Contracts: string
  Phone: string
  NoPayAmount: number
  DiscountAmount?: number
  /** Names this account to the back end. */
  SheetNo: string
  details?: OpenSheet[]
  /** Of a settlement that waits for its money. */
  SettleDate?: string
  SettleSheetNo?: string
}

type Search = PageAsk & { Query: string }

const openAccounts = {
  name: '查询待结算/单据详情',
  key: 'queryNoPayAccountInfo',
  older: `${area}QueryNoPayAccountInfo`,
}

/** Who owes money. */
export const queryNoPayAccountInfo = listCall<Search, CustomerAccount>({
  ...openAccounts,
  rowsField: 'Customers',
})

interface AccountAsk {
  CustomerId: number | string
  /** For a single sale or settlement; else empty. */
  WholesaleSaleSheetNo: string
  SettleSheetNo: string
}

type Accounts = { rows: CustomerAccount[] }

/** The account of one customer, if anything is open. */
export const queryCustomerAccount = call<AccountAsk, unknown, Accounts>({
  ...openAccounts,
  ask: (params) => ({ Query: '', ...params, IsGetSheetNo: true }),
  answer: withRows('Customers'),
})

export const queryNoSettleAccountList = listCall<Search, CustomerAccount>({
  name: '查询待收款列表',
  key: 'queryNoSettleAccountList',
  older: `${area}QueryNoSettleAccountList`,
  rowsField: 'Customers',
})

export interface CollectedAsk {
  BranchId: number | string
  /** Days without a time. */
  StartDate: string
  EndDate: string
  /** Who has collected. */
  SettleOperId: number
}

/** What was collected for a document. */
export interface CollectedSheet {
  /** yyyy-mm-dd */
  SheetDate: string
  SheetNo: string
  SheetAmount: number
  PaymentName: string
  Amount: number
}

export const queryPayAccountInfo = listCall<CollectedAsk & PageAsk, CollectedSheet>({
  name: '查询已收款列表',
  key: 'queryPayAccountInfo',
  older: `${area}GetPaiedAccountList`,
  answer: (reply) => ({
    ...reply,
    rows: reply.rows.map((row) => ({ ...row, SheetDate: dayOf(row.SheetDate) })),
  }),
})

/** What was collected by one way of payment. */
export interface CollectedSum {
  Name: string
  Amount: number
}

export const queryPayAccountInfoReport = call<
  CollectedAsk,
  { Amount: number },
  { rows: CollectedSum[] }
>({
  name: '查询已收款统计',
  key: 'queryPayAccountInfoReport',
  older: `${area}GetPaiedAccountTotal`,
  answer: withRows('Details'),
})

export interface ShareKeys {
  TempToken: string
  /** Signs the customer's requests, as their query. */
  Parma: string
}

export const getShareAccountInfoToken = call<{ CustomerId: number; SheetNo: string }, ShareKeys>({
  name: '客户收款-获取分享Token',
  key: 'getShareAccountInfoToken',
  older: `${area}GetShareAccountInfoToken`,
})

export const LINK_EXPIRED = 103

/** Sent by a customer without a login, to the back end of the edition that the link names. */
const byLink = (edition: Edition | undefined) => ({
  hostType: getHostType(edition),
  exposeErrorCode: [LINK_EXPIRED],
})

export const getShareAccountInfoDetail = (signedQuery: string, edition: Edition | undefined) =>
  call<void, unknown, Accounts>({
    ...byLink(edition),
    name: '客户收款-获取分享的订单详情',
    key: 'getShareAccountInfoDetail',
    older: `${area}QueryNoPayAccountInfoByToken${signedQuery}`,
    send: 'getWithoutComAndHead',
    answer: withRows('Customers'),
  })()

/** How a scanned payment is asked about. */
interface PaymentReferences {
  trade_no: string
  out_trade_no: string
  flow_no: string
  MasterId: number
  MasterSheetNo: string
}

/** The settlement that a payment makes or pays. */
export interface PreOrder {
  SettleSheetNo: string
  SettleSheetId: number
  Amount: number
  HarlunePayDto?: PaymentReferences & { ReturnCode: string }
}

export interface CollectionPayRequest extends Omit<AccountAsk, 'CustomerId'> {
  SheetNo: string
  DiscountAmount: number
  Amount: number
  /** The code on the customer's phone. */
  PayCode?: string
  PosPayWay: string
  PayAccountInfo: { CustomerId: number; details: object[] }
}

export const customerRecievePre = call<CollectionPayRequest, PreOrder>({
  name: '商户收款-预下单',
  key: 'customerRecievePre',
  older: `${area}CustomerRecievePre`,
  writes: true,
})

const paymentStatus = {
  name: '查询HarlunePay付款状态',
  key: 'queryPayOrderStatus',
  older: `${area}WhsleSheetRecieveSettleCheck`,
  showLoading: false,
}

type PaymentStatus = { ReturnCode?: string } | null

export const queryPayOrderStatus = call<{ PayInfo: PaymentReferences }, PaymentStatus>(
  paymentStatus,
)

/** For those who ask again and again: what fails, fails in silence. */
export const watchPayOrderStatus = call<{ PayInfo: PaymentReferences }, PaymentStatus>({
  ...paymentStatus,
  isQuiet: true,
  timeout: 10_000,
})

/** What the platform's payment needs, and the documents as they will be once it is made. */
export interface CustomerPreOrder extends PreOrder {
  NewAccountInfos?: OpenSheet[] | null
  PayInfo: Record<'TimeStamp' | 'NonceStr' | 'Package' | 'SignType' | 'PaySign', string>
}

export const customerTokenRecievePre = (signedQuery: string, edition: Edition | undefined) =>
  call<void, CustomerPreOrder>({
    ...byLink(edition),
    name: '分享-客户付款-预下单',
    key: 'customerRecievePre',
    older: `${area}CustomerRecievePreShare${signedQuery}`,
    send: 'postWithoutComAndHead',
    writes: true,
  })()

/** The documents that a payment has settled. */
export const querySettlePayAccountList = call<
  { BranchId: number; SettleSheetNo: string },
  unknown,
  Accounts
>({
  name: '查询客户收款支付成功后订单信息',
  key: 'querySettlePayAccountList',
  older: `${area}GetSettlePayAccountList`,
  isQuiet: true,
  timeout: 10_000,
  answer: withRows('Customers'),
})

export interface PaymentWay {
  Code: string
  Name: string
}

/** The ways in which the tenant is paid. */
export const queryPaymentList = listCall<PageAsk, PaymentWay>({
  name: '获取支付方式信息列表',
  key: 'queryPaymentList',
  newer: 'api/v1/Payment/querypayment',
  showLoading: false,
  ask: (page) => ({ ...page, Type: 1 }),
})
