import { warehousesOf } from './branch'
import { newerPage, type Paging } from './paging'
import { purchaseNames } from './purchaseOrders'
import { ok, refuse, type Ask } from './server'
import { createSheets } from './sheets'

const receipts = createSheets({
  code: 'PI',
  fields: ['VendorId', 'WarehouseId', 'WorkerId', 'Memo'],
  names: purchaseNames,
  stock: ({ branch }) => ({ to: branch.Id }),
  price: 'PurcPrice',
  example: (n, maker) => ({
    VendorId: 1 + (n % 5),
    WarehouseId: warehousesOf(maker.branch.Id)[n % 2]?.Id,
    WorkerId: maker.id,
    Memo: n % 2 ? '' : '外箱有压痕，已清点',
  }),
})

interface Quotable extends Paging {
  /** A part of the number. */
  Query?: string
  Status: number
  BranchId: number
}

/** For the documents that quote a receipt. */
export function listReceipts({ tenant, params }: Ask<Quotable>) {
  const found = receipts.list({ tenant, params: { ...params, SheetNo: params.Query } })
  return ok(newerPage(found, params))
}

/** `SheetNo` is the whole number, without dashes. */
export function findReceipt({ tenant, params }: Ask<{ SheetNo: string; BranchId: number }>) {
  const [found] = receipts.list({ tenant, params: { ...params, Status: 1 } })
  if (!found) return refuse('收货单不存在')
  const { header, lines } = receipts.detail(tenant, found.Id)
  return ok({ ...header, StockSheetDetails: lines })
}
