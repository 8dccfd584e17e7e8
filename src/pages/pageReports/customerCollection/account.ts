/*
 * Holds what the collection screens share: their routes, the rows and columns of their document
 * tables, and the link for customers. Open and settled documents pass through the same `rowOf` and
 * differ only in what counts as settled.
 */
import type { Edition } from '@/common/edition'
import { sum } from '@/common/numberFormat'
import type { ShareContent } from '@/common/wxp'
import type { Column } from '@/kit/report/report'
import chatPicture from '@/kit/sheet/share.png'
import type { CustomerAccount, OpenSheet, ShareKeys } from '@/services/customerCollection'
import { dayOf } from '@/utils/date'

const area = 'pages/pageReports/customerCollection'
export const routes = {
  list: `${area}/collectionList/collectionList`,
  detail: `${area}/collectionDetail/collectionDetail`,
  success: `${area}/collectionSuccess/collectionSuccess`,
}

/** A document as the tables of the collection screens show it. */
export interface SheetRow {
  SheetId: number
  OperDate: string
  SheetNo: string
  TotalAmount: number
  SettledAmount: number
  NotyetAmount: number
}

/**
 * The settled amount is handed in because the two callers below reckon it differently.
 */
const rowOf = (sheet: OpenSheet, SettledAmount: number): SheetRow => ({
  SheetId: sheet.SheetId,
  OperDate: dayOf(sheet.SheetDate),
  SheetNo: sheet.SheetNo,
  TotalAmount: sheet.SheetAmount,
  SettledAmount,
  NotyetAmount: sheet.NoPayAmount,
})

/**
 * What was let off counts as settled here: 221.44 paid and 5 let off give 226.44, where
 * `settledRow` gives 221.44.
 */
export const openRow = (sheet: OpenSheet) =>
  rowOf(sheet, sum(sheet.RealAmount, sheet.RealDiscountAmount))

export const settledRow = (sheet: OpenSheet) => rowOf(sheet, sheet.RealAmount)

/**
 * `isLink` makes the document number the active column.
 */
export const sheetColumns = (isLink = false): Column<SheetRow>[] => [
  { name: '日期', field: 'OperDate' },
  { name: '业务单号', field: 'SheetNo', isActive: isLink },
  { name: '金额', field: 'TotalAmount', kind: 'amount' },
  { name: '已结', field: 'SettledAmount', kind: 'amount' },
  { name: '尚欠', field: 'NotyetAmount', kind: 'amount', isDue: true },
]

/** What the success screen tells. */
export type Collected = {
  /** "pay" is a customer's own payment. */
  type: 'collection' | 'pay'
  settlement: { sheetNo: string; sheetId: number; amount: number; list: SheetRow[] }
}

/** The link by which customers see their account, and pay it. What signs it must arrive as it is. */
export function linkTo(
  { CustomerName }: Pick<CustomerAccount, 'CustomerName'>,
  { TempToken, Parma }: ShareKeys,
  edition: Edition | undefined,
): ShareContent {
  // Encodes each value up to the next "&" and leaves the names alone, so `sign=a+b==` becomes
  // `sign=a%2Bb%3D%3D`. Unencoded, a plus could arrive as a space and the signature would no
  // longer match. Values that are already encoded would be encoded twice.
  const signed = Parma.replace(/=([^&]*)/g, (_, value: string) => `=${encodeURIComponent(value)}`)
  const token = encodeURIComponent(TempToken)
  return {
    title: `Velmo管家  收款订单 ${CustomerName ? `【${CustomerName}】` : ''}`,
    path: `/${routes.detail}?TenantType=${edition}&TempToken=${token}&${signed}`,
    imageUrl: chatPicture,
  }
}
