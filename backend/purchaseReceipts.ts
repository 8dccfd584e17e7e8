/*
 * Sets up receipts, which bring stock into a branch, and derives two things from the approved
 * ones: which orders have been delivered and what was paid for a goods. A receipt names its order
 * in `VoucherNo`, and nothing is written back to the order. The refusal and the lists of orders to
 * quote both ask `isReceived`, so they agree. `finder` builds the same lookup of a single document
 * for orders and for receipts.
 */
import { warehousesOf } from './branch'
import type { Goods } from './goods'
import { newerSearch } from './goodsSearch'
import { newerPage, olderPage, type Paging } from './paging'
import { fromSupplier, purchaseNames, orders } from './purchaseOrders'
import { ok, refuse, type Area, type Ask } from './server'
import { createSheets, withoutDashes, type Sheet } from './sheets'
import type { Tenant } from './world'

export const receipts = createSheets({
  code: 'PI',
  newer: 'api/v1/purchase/sheet/pi/',
  older: {
    list: 'qvtool/ClientQVTool/QueryPISheetList',
    rowsField: 'PISheetList',
    detail: 'qvtool/ClientQVTool/QueryPISheetDetail',
    save: 'qvtool/ClientQVTool/SavePISheets',
    approve: 'qvtool/ClientQVTool/ApprovePISheets',
    remove: 'qvtool/ClientQVTool/DeltetPISheets',
  },
  fields: ['VendorId', 'WarehouseId', 'WorkerId', 'Memo', 'VoucherNo', 'ArrivalDate'],
  names: purchaseNames,
  stock: ({ branch }) => ({ to: branch.Id }),
  // Only approved receipts count as a delivery, so a draft that names the same order does not
  // block this one. A receipt without `VoucherNo` is not refused.
  refusal: ({ header }, tenant) =>
    isReceived(tenant, header.VoucherNo)
      ? '按单收货引入的采购单号[{0}]已被处理或已被终止，请核实！'
      : undefined,
  price: 'PurcPrice',
  example: (n, maker) => ({
    VendorId: 1 + (n % 5),
    WarehouseId: warehousesOf(maker.branch.Id)[0]?.Id,
    WorkerId: maker.id,
    Memo: n % 4 ? '' : '外箱有压痕，已清点',
  }),
})

/**
 * A sheet is approved once it has an approver. The order of `sheetsOf` is kept, and
 * `receivedPrices` depends on it: reversing gives the last delivery first only if the sheets run
 * from old to new.
 */
const approved = (tenant: Tenant): Sheet[] =>
  receipts.sheetsOf(tenant).filter(({ approver }) => approver)

/** Whether the goods of this order have come already. */
const isReceived = (tenant: Tenant, order: unknown): boolean =>
  Boolean(order) &&
  approved(tenant).some(({ header }) => withoutDashes(header.VoucherNo) === withoutDashes(order))

/** What was paid for a goods, the last delivery first. */
export const receivedPrices = (tenant: Tenant, { Id, UnitName }: Goods) =>
  approved(tenant)
    .toReversed()
    .flatMap((sheet) =>
      sheet.lines
        .filter(({ ItemId }) => ItemId === Id)
        .map(({ Price }) => ({
          ...purchaseNames(sheet, tenant),
          Price,
          UnitName,
          ApproveDate: sheet.ApproveDate,
        })),
    )

/**
 * What both back ends send when they look for a document to quote, together with the page they
 * want.
 */
interface Quotable extends Paging {
  /** A part of the number; the older back end says `SheetNo`. */
  Query?: string
  SheetNo?: string
  Status: number
  BranchId: number
}

/**
 * `Query` wins over `SheetNo` even when it is an empty text. Delivered orders are removed here,
 * before the callers cut out a page; removing them afterwards would leave gaps in the pages.
 */
const listOrders = ({ tenant, params }: Ask<Quotable>) =>
  orders
    .list({ tenant, params: { ...params, SheetNo: params.Query ?? params.SheetNo } })
    .filter(({ SheetNo }) => !isReceived(tenant, SheetNo))

/** For the documents that quote a receipt. */
export function listReceipts({ tenant, params }: Ask<Quotable>) {
  // The number is taken from `Query` alone; a `SheetNo` among the parameters is overwritten, even
  // by undefined.
  const found = receipts.list({ tenant, params: { ...params, SheetNo: params.Query } })
  return ok(newerPage(found, params))
}

/** One document of a family that others quote. `SheetNo` is its whole number, without dashes. */
const finder =
  ({ list, detail }: typeof receipts) =>
  ({ tenant, params: { SheetNo } }: Ask<{ SheetNo: string }>) => {
    // The list also accepts parts of a number and only its first match is used, so a partial
    // number could pick another document.
    const [found] = list({ tenant, params: { SheetNo, Status: 1 } })
    if (!found) return refuse('单据不存在')
    // The list serves only to find the id; header and lines come from `detail`. The lines are
    // called `StockSheetDetails` for orders and receipts alike.
    const { header, lines } = detail(tenant, found.Id)
    return ok({ ...header, StockSheetDetails: lines })
  }

export const findReceipt = finder(receipts)

export const purchaseReceipts: Area = {
  calls: {
    'api/v1/purchase/sheet/pi/queryselectitem': fromSupplier(newerSearch('PurcPrice')),
    'api/v1/purchase/sheet/pi/queryrefsheet': (ask: Ask<Quotable>) =>
      ok(newerPage(listOrders(ask), ask.params)),
    'api/v1/purchase/sheet/pi/queryrefsheetdetail': finder(orders),
    'qvtool/ClientQVTool/getPOSheet': (ask: Ask<Quotable>) =>
      ok(null, { POSheetList: olderPage(listOrders(ask), ask.params) }),
    ...receipts.calls,
  },
}
