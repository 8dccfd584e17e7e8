/*
 * Sets up returns to suppliers, which take stock out of the branch. A return can quote a receipt
 * in `VoucherNo`; listing and fetching those receipts is left to purchaseReceipts, while the goods
 * search and the names are shared with purchase orders.
 */
import { warehousesOf } from './branch'
import { newerSearch } from './goodsSearch'
import { fromSupplier, purchaseNames } from './purchaseOrders'
import { findReceipt, listReceipts } from './purchaseReceipts'
import type { Area } from './server'
import { createSheets, isShort } from './sheets'

export const returns = createSheets({
  code: 'RO',
  newer: 'api/v1/purchase/sheet/ro/',
  older: {
    list: 'qvtool/ClientQVTool/QueryAllSheetROSheet',
    rowsField: 'Sheets',
    detail: 'qvtool/ClientQVTool/GetROSheetDetails',
    save: 'qvtool/ClientQVTool/SaveROSheet',
    approve: 'qvtool/ClientQVTool/ROSheetApprove',
    remove: 'qvtool/ClientQVTool/ROSheetDelete',
  },
  fields: ['VendorId', 'WarehouseId', 'WorkerId', 'Memo', 'VoucherNo'],
  names: purchaseNames,
  stock: ({ branch }) => ({ from: branch.Id }),
  // Short stock gives a warning here, not a refusal as for an order that was already received.
  // Undefined means there is nothing to warn of.
  warning: (sheet, tenant) => (isShort(sheet, tenant) ? '退货商品库存不足，' : undefined),
  warningCode: 4,
  price: 'PurcPrice',
  // Shifted by one against orders and receipts: n = 0 gives supplier 2, and n = 4 gives supplier
  // 1.
  example: (n, maker) => ({
    VendorId: 1 + ((n + 1) % 5),
    WarehouseId: warehousesOf(maker.branch.Id)[0]?.Id,
    WorkerId: maker.id,
    Memo: n % 4 ? '' : '临期商品，供应商同意退回',
  }),
})

export const purchaseReturns: Area = {
  calls: {
    'api/v1/purchase/sheet/ro/queryselectitem': fromSupplier(newerSearch('PurcPrice')),
    'api/v1/purchase/sheet/ro/queryrefsheet': listReceipts,
    'api/v1/purchase/sheet/ro/queryrefsheetdetail': findReceipt,
    ...returns.calls,
  },
}
