/*
 * Fetches a single receipt by its number, with its lines, payments and totals, from the older back
 * end. `ofTenant` shapes the request. The receipt is typed as the reply's own fields, not as a
 * record in `Data`, so readers find `list` directly on the reply.
 */
import { call, ofTenant } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'

export interface ReceiptLine {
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
})
