/*
 * Adds up approved order lines per goods for three reports, which differ in the sheets they hand
 * to sumOrders. Sheets are narrowed by day, branch and customer, flattened into lines that keep
 * their header, narrowed by supplier, and grouped by goods. The totals are taken before the page
 * is cut.
 */
import { sum } from './amounts'
import { goodsById } from './goods'
import { stockOf } from './goodsStock'
import { olderPage, type Paging } from './paging'
import { orders as purchaseOrders } from './purchaseOrders'
import { requisitions } from './requisitions'
import type { SalesAsk } from './sales'
import { goodsFilter, groupBy, type GoodsFilter } from './salesReports'
import { ok, type Area, type Ask } from './server'
import type { createSheets } from './sheets'
import { orders as wholesaleOrders } from './wholesale'

interface OrderAsk extends SalesAsk, Paging, GoodsFilter {
  CustomerId?: number
}

/** What approved orders come to, goods by goods. */
function sumOrders(
  { tenant, params }: Ask<OrderAsk>,
  { sheetsOf }: ReturnType<typeof createSheets>,
) {
  // VendorId is taken out of the conditions because it is matched against the order's supplier
  // first, not just against that of the goods.
  const { StartDate, EndDate, CustomerId, VendorId, ...conditions } = params
  const BranchId = Number(params.BranchId ?? 0)
  const isAskedFor = goodsFilter(tenant, conditions)
  const lines = sheetsOf(tenant)
    .filter(({ branch, header, ApproveDate }) => {
      // Days are compared as text. A sheet without ApproveDate gets '', which sorts before a real
      // StartDate and drops out.
      const day = ApproveDate?.slice(0, 10) ?? ''
      return (
        StartDate <= day &&
        day <= EndDate.slice(0, 10) &&
        // Requisitions concern the branch that asks and the one that ships.
        (!BranchId || [branch.Id, header.DBranchId].includes(BranchId)) &&
        (!CustomerId || header.CustomerId === CustomerId)
      )
    })
    .flatMap(({ header, lines: own }) => own.map((line) => ({ ...line, header })))
    .filter(({ header, ItemId }) => {
      // Where the order names no supplier, the goods do.
      const supplier = header.VendorId ?? goodsById(tenant, ItemId)?.VendorId
      return !VendorId || supplier === VendorId
    })
  const rows = groupBy(lines, ({ ItemId }) => goodsById(tenant, ItemId)).flatMap(([goods, own]) => {
    // Lines whose goods can't be found have no goods as their key and are dropped here, like goods
    // outside the filter.
    if (!goods || !isAskedFor(goods)) return []
    const total = (of: 'Qty' | 'Amount') => sum(own.map((line) => line[of]))
    return [
      {
        ItemName: goods.Name,
        ItemCode: goods.Code,
        Qty: total('Qty'),
        Amount: total('Amount'),
        StockQty: stockOf(goods, BranchId),
      },
    ]
  })
  return {
    Details: olderPage(rows, params),
    Count: sum(rows.map(({ Qty }) => Qty)),
    TotalAmount: sum(rows.map(({ Amount }) => Amount)),
  }
}

export const orderReports: Area = {
  calls: {
    'api/Report/ExtraReport/WholesaleItemCollection': (ask) => ok(sumOrders(ask, wholesaleOrders)),
    'api/Report/ExtraReport/PurchaseItemCollection': (ask) => ok(sumOrders(ask, purchaseOrders)),
    'api/Report/ExtraReport/ItemRequired'(ask) {
      // This report knows the two sums of a row as DeliverQty and DeliverAmount; Count and
      // TotalAmount pass through unchanged.
      const { Details, ...sums } = sumOrders(ask, requisitions)
      const rows = Details.map(({ Qty: DeliverQty, Amount: DeliverAmount, ...row }) => ({
        ...row,
        DeliverQty,
        DeliverAmount,
      }))
      return ok({ ...sums, Details: rows })
    },
  },
}
