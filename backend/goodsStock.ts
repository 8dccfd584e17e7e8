/*
 * Turns a tenant's goods into stock figures: totals, lists, rows per branch or warehouse, and
 * sales day by day. Searches go through `findGoods`, which picks the goods, and `tell`, which adds
 * the prices of a branch. `stockOf` then gives the quantity and `inWarehouses` divides it, so no
 * warehouse has a stored figure of its own. Nothing here changes the goods; each reply is worked
 * out afresh from the tenant's data.
 */
import dayjs from 'dayjs'
import { money, sum } from './amounts'
import { warehousesOf } from './branch'
import { forGoods, goodsById, goodsOf, type Goods, type OneGoods } from './goods'
import { findGoods, tell, type GoodsQuery } from './goodsSearch'
import { olderPage, type Paging } from './paging'
import { salesIn, sumOf } from './sales'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Tenant } from './world'

/** In one branch, or with 0 in all of them. */
export const stockOf = ({ Stock }: Goods, branchId = 0) =>
  branchId ? (Stock[branchId] ?? 0) : sum(Object.values(Stock))

/** A fifth lies in the cold store. */
function inWarehouses(qty: number): [main: number, cold: number] {
  // Rounding down here and subtracting below keep the sum exact: 23 gives 4 cold and 19 main, and
  // anything from 0 to 4 lies wholly in the main store.
  const cold = Math.floor(qty / 5)
  return [qty - cold, cold]
}

/**
 * Fields left out widen the report: no category means all of them, and no `SelectBranchId` means
 * the stock of all branches together.
 */
interface ReportQuery extends Paging {
  ItemCode?: string
  categoryId?: number
  SortOptions?: { Column: string; direction: number }
  SelectBranchId?: number
  /** 0 for all of the branch. */
  WarehouseId?: number
  IsPreciseQuery?: boolean
}

/** The stock report, with its totals at purchase and at sale prices. */
function reportStock(tenant: Tenant, params: ReportQuery) {
  const {
    ItemCode: Query,
    categoryId,
    SelectBranchId,
    WarehouseId,
    SortOptions,
    IsPreciseQuery,
  } = params
  const CategoryIds = categoryId ? [categoryId] : []
  // `LimitStatus` isn't passed on, so the default of `findGoods` applies and eliminated goods are
  // missing from both the list and the totals.
  const { hits } = findGoods(goodsOf(tenant), { Query, CategoryIds, IsPreciseQuery })
  // Worked out for every hit and not just for the page, because the two totals below cover the
  // whole search.
  const stocks = hits.map(({ goods }) => {
    const { CostPrice, SalePrice } = tell(goodsOf(tenant), goods, SelectBranchId)
    const [main, cold] = inWarehouses(stockOf(goods, SelectBranchId))
    // The position in `warehousesOf` decides the share, so its order must match that of
    // `inWarehouses`: main first, then cold.
    const place = warehousesOf(SelectBranchId ?? 0).findIndex(({ Id }) => Id === WarehouseId)
    // No match gives -1, which picks nothing and falls back to both shares. With 23 in the branch,
    // the second warehouse shows 4 and `WarehouseId` 0 shows 23. A share of 0 stays 0, since `??`
    // passes over only a missing one.
    const qty = [main, cold][place] ?? main + cold
    return { goods, qty, cost: money(qty * CostPrice), price: money(qty * SalePrice) }
  })
  // Sorting in place is harmless to the tenant's goods, as `stocks` is a new array. It must come
  // before paging, or each page would be sorted by itself.
  if (SortOptions?.Column === 'TotalQty') stocks.sort((a, b) => a.qty - b.qty)
  // Quantities were sorted upwards, so direction 1 puts the largest first. For other columns it
  // turns the order of the search round.
  if (SortOptions?.direction === 1) stocks.reverse()
  return {
    StockList: olderPage(stocks, params).map(({ goods, qty, cost }) => ({
      ItemId: goods.Id,
      ItemCode: goods.Code,
      ItemName: goods.Name,
      Specification: goods.Specification,
      UnitName: goods.UnitName,
      PackFactor: goods.PackFactor,
      TotalQty: qty,
      TotalPrice: cost,
    })),
    atCost: sum(stocks.map(({ cost }) => cost)),
    atRetail: sum(stocks.map(({ price }) => price)),
  }
}

/** One goods with its stock in a branch, by the names that stock lists use. */
function stockLine(tenant: Tenant, goods: Goods, branchId?: number) {
  // `tell` looks up a single branch and finds nothing for 0, while this sums all branches. That is
  // why `StockQty` stands after the spread below and replaces the one in `told`.
  const StockQty = stockOf(goods, branchId)
  const told = tell(goodsOf(tenant), goods, branchId)
  return {
    ...told,
    ItemId: goods.Id,
    ItemCode: goods.Code,
    ItemName: goods.Name,
    StockQty,
    SaleAmount: money(StockQty * told.SalePrice),
    CostAmount: money(StockQty * told.CostPrice),
    VendorCode: '000',
    VendorName: '自采供应商',
  }
}

/**
 * `Search` takes the place of `Query` even when it is missing; the empty text that results is part
 * of every name, so a search that isn't precise then lists all goods in range.
 */
function listStock({ tenant, params }: Ask<GoodsQuery & { Search?: string }>) {
  const { hits } = findGoods(goodsOf(tenant), { ...params, Query: params.Search })
  const lines = olderPage(hits, params)
  return ok(lines.map(({ goods }) => stockLine(tenant, goods, params.BranchId)))
}

const listBranchStock = forGoods<OneGoods & Paging>((goods, { tenant, params }) => {
  const rowOf = ({ Id, Code: BranchCode, Name: BranchName }: Branch) => ({
    ...stockLine(tenant, goods, Id),
    BranchCode,
    BranchName,
  })
  // The pages here are of branches, not goods. Each row passes its own branch's id on, so prices
  // that differ by branch show in it.
  return ok(olderPage(tenant.branches, params).map(rowOf))
})

const listWarehouseStock = forGoods<OneGoods & { BranchId: number }>((goods, ask) => {
  const line = stockLine(ask.tenant, goods, ask.params.BranchId)
  // The quantity and its cost come after the spread so that they replace those of the whole
  // branch.
  const rowOf = (WarehouseName: string, StockQty: number) => ({
    ...line,
    WarehouseName,
    StockQty,
    CostAmount: money(StockQty * line.CostPrice),
  })
  const [main, cold] = inWarehouses(line.StockQty)
  return ok([rowOf('冷藏仓库', cold), rowOf('主仓库', main)])
})

interface Days {
  Id: number
  BranchId?: number
  StartDate: string
  EndDate: string
}

function reportGoods({ tenant, params }: Ask<Days>) {
  const goods = goodsById(tenant, params.Id)
  if (!goods) return refuse('商品不存在')
  const line = stockLine(tenant, goods, params.BranchId)
  // Compares the objects themselves, so `goodsById` and the sales must share the same goods; a
  // copy would match no sale.
  const sales = salesIn(tenant, params).filter((sale) => sale.goods === goods)
  // Both ends count: from the 1st to the 3rd differs by 2 and makes 3 days. An end before the
  // start gives 0 or less, and so no details.
  const count = dayjs(params.EndDate).diff(params.StartDate, 'day') + 1
  const Details = Array.from({ length: Math.max(count, 0) }, (_, index) => {
    // Must be written just as the `day` of a sale is, since the two are compared as text. Days
    // without a sale still get a row.
    const OperDate = dayjs(params.StartDate).add(index, 'day').format('YYYY-MM-DD')
    const { SaleQty, SaleAmount } = sumOf(sales.filter(({ day }) => day === OperDate))
    return { OperDate, SaleQty, SaleAmount }
  })
  return ok({
    ...line,
    GrossRate: money(((line.SalePrice - line.PurcPrice) / line.SalePrice) * 100),
    Details,
  })
}

export const goodsStock: Area = {
  calls: {
    'api/Report/ItemReport/ItemStock': ({ tenant, params }: Ask<ReportQuery>) => {
      const { StockList, atCost } = reportStock(tenant, params)
      return ok({ StockList, TotalCostAmount: atCost })
    },
    // The older back end has the two totals the other way round.
    'qvtool/ClientQVTool/QVStock': ({ tenant, params }: Ask<ReportQuery>) => {
      const { StockList, atCost, atRetail } = reportStock(tenant, params)
      return ok(null, { StockList, TotalCostAmount: atRetail, TotalPrice: atCost })
    },
    'qvtool/stock/querystock': listStock,
    'qvtool/ClientQVToolStock/querystock': listStock,
    'qvtool/stock/QueryStockDetail': listBranchStock,
    'qvtool/ClientQVToolStock/QueryStockDetail': listBranchStock,
    'qvtool/stock/QueryWarehouseStockDetail': listWarehouseStock,
    'qvtool/clientqvtoolreport/QueryItemReportDetail': reportGoods,
  },
}
