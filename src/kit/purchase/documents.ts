/*
 * Holds what documents with a supplier have in common: the settings of their list and the wording
 * of their tickets. The ticket starts from `ticketOf` at cost prices, and the supplier's fields
 * are laid over it.
 */
import { isQuaden, isSolvane } from '@/common/edition'
import type { OrderType } from '@/common/enums'
import { session } from '@/common/session'
import { ticketOf } from '@/kit/sheet/detail/ticket'
import type { SheetFamily } from '@/kit/sheet/family'
import { costPrices } from '@/kit/sheet/prices'
import type { SupplierHeader } from '@/services/poSheet'
import type { StoredSheet } from '@/services/sheetCalls'

/** How documents with a supplier are listed and found. */
export const purchaseList = {
  // A function, so the edition is asked at each call and not once at import.
  query: () => ({
    showSupplier: isSolvane(),
    showBranch: true,
    showOperator: true,
    showApprover: true,
  }),
  // The amounts show purchase prices, hence the same grant.
  showsAmounts: () => session.hasInPriceGrant,
  tabs: [
    { id: -1, name: '全部' },
    { id: 0, name: '未审核' },
    { id: 1, name: '已审核' },
  ],
} satisfies Partial<SheetFamily['list']>

/** What their tickets say. */
export const purchaseTicket = (code: OrderType, sheet: StoredSheet<SupplierHeader>) => ({
  ...ticketOf(code, sheet, costPrices()),
  vendorType: '供应商: ',
  vendorName: sheet.header.VendorName,
  vendorNo: sheet.header.VendorCode,
  ...(isQuaden() && { workerName: `经手人: ${sheet.header.WorkerName ?? ''}` }),
})
