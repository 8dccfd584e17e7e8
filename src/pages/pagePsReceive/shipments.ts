import { quoteSheet, type SheetSource } from '@/kit/sheet/quoting'
import type { BrandHeader } from '@/services/deliveryCalls'
import {
  getQueryWPSheetDetail,
  getRequireWPSheetList,
  type ReceiptHeader,
} from '@/services/psReceiveSheet'
import type { StoredSheet } from '@/services/sheetCalls'
import { dateStrAddDays, getDate } from '@/utils/date'

interface ShipmentHeader extends BrandHeader {
  /** Its number as the back end stores it; `SheetNo` is the one that is shown. */
  VoucherNo: string
}

export type Shipment = StoredSheet<ShipmentHeader>

const APPROVED = 1
const DAYS = 14

/** What the brand tenant has shipped lately. */
export const shipments: SheetSource<ShipmentHeader> = {
  point: '配送收货单引用配送单',
  emptyText: '暂无配送单~',
  load: (query) =>
    getRequireWPSheetList({
      ...query,
      Status: APPROVED,
      begin: dateStrAddDays(1 - DAYS),
      end: getDate(),
    }),
  async open({ Id, SheetNoFormat, SheetNo = SheetNoFormat }) {
    const reply = await getQueryWPSheetDetail({ SheetId: Id })
    const numbers = { Id, SheetNo: SheetNoFormat, VoucherNo: SheetNo }
    return reply && { ...reply, header: { ...reply.header, ...numbers } }
  },
}

export const quoteShipment = () => quoteSheet<ShipmentHeader>('pages/pagePsReceive/shOrder/shOrder')

/** The receipt of a shipment: who shipped is now the other side. */
export const receiptOf = ({ header }: Shipment, Memo: string): ReceiptHeader => ({
  BranchId: Number(header.ToBranchId),
  TenantId: Number(header.ToTenantId),
  ToTenantId: header.TenantId,
  ToBranchId: header.BranchId,
  VoucherNo: header.VoucherNo,
  VoucherNoId: header.Id,
  Memo,
})
