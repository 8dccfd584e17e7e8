/*
 * Sets up purchase orders as a family of sheets and narrows the goods search to the brands of a
 * supplier. `fromSupplier` wraps a search: it finds the brands, rewrites `BrandIds` and passes the
 * rest of the question on. Supplier and brand are linked by nothing but their names, so renaming
 * either changes what is found. Receipts and returns use the same wrapper and `purchaseNames`.
 */
import { warehousesOf } from './branch'
import { goodsOf } from './goods'
import { newerSearch, olderSearch, type GoodsQuery } from './goodsSearch'
import { partnersOf } from './partners'
import type { Answer, Area, Ask } from './server'
import { createSheets, type Sheet } from './sheets'
import type { Tenant } from './world'

type Search = (ask: Ask<GoodsQuery>) => Answer

/**
 * Marks a choice of brands that leaves nothing over. An empty list would not do, as `fromSupplier`
 * itself reads that as no choice at all.
 */
const NO_BRAND = -1

/** Only what the supplier of the document sells. */
export const fromSupplier =
  (search: Search) =>
  (ask: Ask<GoodsQuery & { VendorId?: number }>): Answer => {
    const { VendorId, BrandIds = [] } = ask.params
    const sold = brandsFrom(ask.tenant, VendorId)
    if (sold.length === 0) return search(ask)
    // With `sold` as [3], asking for [3, 5] searches [3], asking for nothing also searches [3],
    // and asking for [5] searches [-1].
    const asked = BrandIds.length > 0 ? sold.filter((id) => BrandIds.includes(id)) : sold
    return search({
      ...ask,
      params: { ...ask.params, BrandIds: asked.length > 0 ? asked : [NO_BRAND] },
    })
  }

/** Suppliers that are named after a brand sell nothing else. The others sell all brands. */
function brandsFrom(tenant: Tenant, vendorId?: number): number[] {
  const supplier = partnersOf(tenant).suppliers.find(({ Id }) => Id === vendorId)
  // Without a supplier the test is undefined for each brand, so the list is empty and the search
  // stays unrestricted, just as for a supplier who sells all brands.
  const brands = goodsOf(tenant).brands.filter(({ Name }) => supplier?.Name.includes(Name))
  return brands.map(({ Id }) => Id)
}

/** The names behind what documents with a supplier say. */
export function purchaseNames({ branch, header }: Sheet, tenant: Tenant) {
  // Looked up at each call, so a renamed supplier shows on old documents too. Whatever is not
  // found stays undefined. Warehouses are searched only in the document's own branch.
  const supplier = partnersOf(tenant).suppliers.find(({ Id }) => Id === header.VendorId)
  return {
    VendorCode: supplier?.Code,
    VendorName: supplier?.Name,
    WarehouseName: warehousesOf(branch.Id).find(({ Id }) => Id === header.WarehouseId)?.Name,
    WorkerName: tenant.operators.find(({ id }) => id === header.WorkerId)?.name,
  }
}

export const orders = createSheets({
  code: 'PO',
  newer: 'api/v1/purchase/sheet/po/',
  linesField: 'StockSheetDetails',
  older: {
    list: 'qvtool/ClientQVTool/GetPOSheetList',
    rowsField: 'POSheetList',
    detail: 'qvtool/ClientQVTool/GetPOSheetDetails',
    save: 'qvtool/ClientQVTool/POSheetSubmit',
    approve: 'qvtool/ClientQVTool/POSheetApprove',
    remove: 'qvtool/ClientQVTool/SheetDelete',
  },
  fields: ['VendorId', 'WarehouseId', 'WorkerId', 'Memo'],
  names: purchaseNames,
  price: 'PurcPrice',
  // The supplier ids run from 1 to 5 and start again; the memo appears for n = 2, 5, 8 and so on.
  example: (n, maker) => ({
    // These sell all brands, and one has a long name.
    VendorId: 1 + (n % 5),
    WarehouseId: warehousesOf(maker.branch.Id)[0]?.Id,
    WorkerId: maker.id,
    Memo: n % 3 === 2 ? '请在上午十点前送到，冷藏商品单独装箱' : '',
  }),
})

export const purchaseOrders: Area = {
  calls: {
    'api/v1/purchase/sheet/po/queryselectitem': fromSupplier(newerSearch('PurcPrice')),
    'qvtool/ClientQVTool/QueryePurchaseItem': fromSupplier(olderSearch('PurcPrice')),
    ...orders.calls,
  },
}
