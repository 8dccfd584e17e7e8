/*
 * Lets a scale price list quote the prices of another sheet. `quotePrices` names the selection
 * screen and passes the kind as its tag; `quotedSheets` lists the sheets of that kind and opens
 * the chosen one with its goods ticked.
 */
import { session } from '@/common/session'
import { quoteSheet, type SheetSource } from '@/kit/sheet/quoting'
import type { SheetHeader } from '@/services/sheetCalls'
import {
  QueryImportSheetDetail,
  QueryImportSheetList,
  type QuotedType,
} from '@/services/transferScale'
import { ticked } from './scaleSheet'

interface QuotedHeader extends SheetHeader {
  /** Its number as the back end stores it; `SheetNo` is the one that is shown. */
  VoucherNo: string
}

export const quotedNames = { 1: '调价单', 2: '促销单' } as const

/** The price adjustments or promotions whose prices the scales may get. */
export function quotedSheets(SheetType: QuotedType): SheetSource<QuotedHeader> {
  // Read once, so the list and the opened sheet belong to the same branch even if the selection
  // changes meanwhile.
  const BranchId = session.homeselectBranchId
  return {
    point: '传秤单选择促销单/调价单',
    emptyText: `暂无${quotedNames[SheetType]}~`,
    load: (query) => QueryImportSheetList({ ...query, SheetType, BranchId }),
    // The shown number moves into `SheetNo` and the stored one into `VoucherNo`; without a stored
    // one, both hold the shown number.
    async open({ Id, Status, SheetNoFormat, SheetNo = SheetNoFormat }) {
      const reply = await QueryImportSheetDetail({ SheetId: Id, SheetType, BranchId })
      const numbers = { Id, SheetNo: SheetNoFormat, VoucherNo: SheetNo }
      const header = { ...numbers, BranchId, Memo: '', Status, ModifiedCount: 0 }
      return reply && { ...reply, header, lines: ticked(reply.Data ?? []) }
    },
  }
}

export const quotePrices = (tag: QuotedType) =>
  quoteSheet<QuotedHeader>('pages/pageTransferScale/transferSelectOrder/transferSelectOrder', {
    tag,
  })
