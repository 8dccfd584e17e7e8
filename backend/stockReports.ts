/*
 * Computes stock and sales reports from a tenant's goods, sales and sheet movements. Current stock
 * is checked against limits, recent sales are grouped by goods in soldLately, and findMoves
 * supplies the adjustment, movement and loss reports. Handlers filter first and page last, so the
 * totals they return refer to the whole result and not to the page shown. No state is kept here
 * between calls.
 */
import dayjs from 'dayjs'
import { money, ratio, sum } from './amounts'
import { goodsById, goodsOf, type Goods } from './goods'
import { tell } from './goodsSearch'
import { stockOf } from './goodsStock'
import { documentTypes } from './members'
import { olderPage, type Paging } from './paging'
import { isNewer } from './requisitions'
import { inOrder, salesIn, sumOf, type SalesAsk } from './sales'
import { goodsFilter, groupBy, type GoodsFilter } from './salesReports'
import { ok, type Area, type Ask } from './server'
import { movesOf, withoutDashes, type Move } from './sheets'
import type { Tenant } from './world'

interface GoodsAsk extends Paging, GoodsFilter {
  BranchId: number
}

const named = ({ Code: ItemCode, Name: ItemName }: Goods) => ({ ItemCode, ItemName })

/** Of some goods there may not be any. */
const limitsOf = ({ Id }: Goods) => ({
  UpperStock: Id % 6 ? 40 + (Id % 3) * 10 : 0,
  LowerStock: 5 + (Id % 10),
})

function listLimits({ tenant, params }: Ask<GoodsAsk & { StockType: 1 | 2 }>) {
  const { BranchId, StockType } = params
  // Stock exactly at a limit is not listed. Goods with Id 7 have limits of 50 and 12, so they
  // appear above 50 for StockType 1 and below 12 for 2; with Id 6 the upper limit is 0 and any
  // positive stock is too much.
  const rows = goodsOf(tenant)
    .goods.filter(goodsFilter(tenant, params))
    .map((goods) => {
      const StockQty = stockOf(goods, BranchId)
      const StockAmount = money(StockQty * goods.SalePrice)
      return { ...named(goods), StockQty, StockAmount, ...limitsOf(goods) }
    })
    .filter(({ StockQty, UpperStock, LowerStock }) =>
      StockType === 1 ? StockQty > UpperStock : StockQty < LowerStock,
    )
  return ok(olderPage(rows, params))
}

/** What each goods has sold of late. */
function soldLately(tenant: Tenant, { BranchId, ...ask }: GoodsAsk, days: number) {
  // The range runs from the given number of days ago up to today. The cast is needed because map
  // yields string[] and not a pair.
  const [StartDate, EndDate] = [days, 0].map((ago) =>
    dayjs().subtract(ago, 'day').format('YYYY-MM-DD'),
  ) as [string, string]
  // Groups are matched below by object identity, so this relies on salesIn and goodsOf handing out
  // the same goods objects.
  const sales = groupBy(salesIn(tenant, { BranchId, StartDate, EndDate }), ({ goods }) => goods)
  // Starting from the goods instead of the sales keeps those that sold nothing, with the totals of
  // an empty list; listSlowSellers depends on them.
  return goodsOf(tenant)
    .goods.filter(goodsFilter(tenant, ask))
    .map((goods) => ({
      goods,
      StockQty: stockOf(goods, BranchId),
      ...sumOf(sales.find(([sold]) => sold === goods)?.[1] ?? []),
    }))
}

/** At the prices that were paid on average. */
function listLossMakers({ tenant, params }: Ask<GoodsAsk>) {
  // Requiring a positive SaleQty also keeps the averages from dividing by zero. If 10 were sold
  // for 40 and had cost 50, the row shows a purchase price of 5 and a sale price of 4.
  const rows = soldLately(tenant, params, 30)
    .filter(({ SaleQty, GrossProfit }) => SaleQty > 0 && GrossProfit < 0)
    .map(({ goods, StockQty, ...sold }) => ({
      ...named(goods),
      StockQty,
      PurcPrice: money(sold.CostAmount / sold.SaleQty),
      SalePrice: money(sold.SaleAmount / sold.SaleQty),
      GrossProfitRate: sold.GrossProfitPercent,
    }))
  return ok({ RptFrmlossList: olderPage(rows, params) })
}

function listSlowSellers({ tenant, params }: Ask<GoodsAsk>) {
  // The price shown is the one set on the goods, since there may be no sale to take an average
  // from.
  const rows = soldLately(tenant, params, 7)
    .filter(({ StockQty, SaleQty }) => StockQty > 0 && SaleQty <= 1)
    .map(({ goods, StockQty, SaleQty }) => {
      return { ...named(goods), StockQty, SaleQty, SalePrice: goods.SalePrice }
    })
  return ok(olderPage(rows, params))
}

interface MoveAsk extends GoodsAsk {
  StartDate: string
  EndDate: string
  SheetNo?: string
  Reason?: number
  TransNo?: string
  /** "0" in, "1" out. */
  IO?: string
}

/** The one kind of document for adjustments on the newer back end, and the two on the older one. */
const adjustmentsOf = (tenant: Tenant) => (isNewer(tenant) ? ['SA'] : ['IO', 'OO'])

function findMoves({ tenant, params }: Ask<MoveAsk>) {
  const { BranchId, StartDate, EndDate, SheetNo, Reason, TransNo, IO } = params
  const isAskedFor = goodsFilter(tenant, params)
  // Adjustment codes of the other back end are dropped, so of the adjustments only those named by
  // adjustmentsOf remain.
  const foreign = isNewer(tenant) ? ['IO', 'OO'] : ['SA']
  // BranchId, Reason, TransNo and IO narrow the result only when given, and a Reason of 0 counts
  // as not given. The IO test compares two booleans: "0" keeps quantities above zero, another
  // value keeps the rest.
  return movesOf(tenant)
    .filter(({ code, sheet, branchId, qty }) => {
      // Days compare correctly as text because year, month and day stand in that order. A sheet
      // without ApproveDate gets an empty day, which sorts before a given StartDate and drops out.
      const day = (sheet.ApproveDate ?? '').slice(0, 10)
      return (
        !foreign.includes(code) &&
        StartDate <= day &&
        day <= EndDate.slice(0, 10) &&
        (!BranchId || branchId === BranchId) &&
        withoutDashes(sheet.number).includes(withoutDashes(SheetNo)) &&
        (!Reason || sheet.header.Reason === Reason) &&
        (!TransNo || code === TransNo) &&
        (!IO || (IO === '0') === qty > 0)
      )
    })
    .flatMap((move) => {
      // Joins the goods to the move and drops lines whose goods are unknown or not asked for, so
      // the reports can use goods without a check.
      const goods = goodsById(tenant, move.line.ItemId)
      return goods && isAskedFor(goods) ? [{ ...move, goods }] : []
    })
}

type FoundMove = Move & { goods: Goods }

/**
 * A quantity of 0 reads as leaving, in line with the IO filter in findMoves.
 */
const wayOf = ({ qty }: Move) => (qty > 0 ? '入库' : '出库')

function describeMove(tenant: Tenant, { sheet, line, goods }: FoundMove) {
  const { CategoryName } = tell(goodsOf(tenant), goods)
  const { UnitName, Specification } = goods
  const { number: SheetNo } = sheet
  // A line price of 0 stands; only a missing one falls back to the purchase price of the goods.
  const Price = Number(line.Price ?? goods.PurcPrice)
  return { ...named(goods), CategoryName, UnitName, Specification, SheetNo, Price }
}

function listAdjustments(ask: Ask<MoveAsk>) {
  const { tenant, params } = ask
  const moves = findMoves(ask).filter(({ code }) => adjustmentsOf(tenant).includes(code))
  // Paging comes before describing, so goods details are looked up just for the rows shown.
  const DataList = olderPage(moves, params).map((move) => ({
    ...describeMove(tenant, move),
    BranchName: move.sheet.branch.Name,
    OperName: move.sheet.maker.name,
    ReasonName: reasons[Number(move.sheet.header.Reason ?? 0)],
    IOType: wayOf(move),
    Qty: move.qty,
    Amount: move.line.Amount,
    SheetMemo: move.sheet.header.Memo,
    OperDate: move.sheet.ApproveDate,
  }))
  // TotalQty is the number of movements found on all pages, not a sum of their quantities.
  return ok({ DataList, TotalQty: moves.length })
}

/**
 * The position is the Reason in the sheet header: 2 reads as 报损 and a missing one as 无. Reordering
 * the entries would relabel existing sheets.
 */
const reasons = ['无', '拆分', '报损', '损失', '丢失', '赠送', '借用', '退送品', '领用']

function listMovements(ask: Ask<MoveAsk>) {
  const { tenant, params } = ask
  const moves = findMoves(ask)
  const DataList = olderPage(moves, params).map((move) => {
    const { qty, line, code, sheet } = move
    // Splits the signed quantity into two columns: -3 becomes 0 in and 3 out. The amounts below
    // follow it, so the unused side shows 0.
    const [coming, leaving] = qty > 0 ? [qty, 0] : [0, -qty]
    return {
      ...describeMove(tenant, move),
      SheetDate: sheet.ApproveDate,
      IO: wayOf(move),
      AddQty: coming,
      AddAmount: coming && line.Amount,
      SubtractQty: leaving,
      SubtractAmount: leaving && line.Amount,
      TransNoName: documentTypes.find(({ Code }) => Code === code)?.Name,
      Memo: sheet.header.Memo,
    }
  })
  return ok({ DataList, TotalQty: moves.length })
}

function listLosses(ask: Ask<MoveAsk>) {
  const losses = findMoves(ask).filter(({ code }) => code === 'BS')
  const rows = groupBy(losses, ({ goods }) => goods).map(([goods, lost]) => {
    // Quantities leaving the stock are negative, so they are negated to show a loss as positive.
    // Losses of 2 for 10 and 3 for 20 give 5, an amount of 30 and a weighted price of 6.
    const Qty = sum(lost.map(({ qty }) => -qty))
    const Amount = sum(lost.map(({ line }) => line.Amount))
    return { ...named(goods), Qty, Price: money(ratio(Amount, Qty)), Amount }
  })
  return ok(olderPage(rows, ask.params))
}

interface SaleAsk extends SalesAsk, Paging {
  ItemId: number
  SortOptions: { Column: string; direction: number }
}

function listSales({ tenant, params }: Ask<SaleAsk>) {
  const sales = salesIn(tenant, params).filter(({ goods }) => goods.Id === params.ItemId)
  // The last two characters of the bill number serve as minutes: hour 9 and a number ending in 07
  // give 09:07:00.
  const rows = sales.map(({ billNo: BillNo, day, hour, qty: Qty, amount: Amount }) => ({
    BillNo,
    OperDate: `${day} ${String(hour).padStart(2, '0')}:${BillNo.slice(-2)}:00`,
    Price: money(Amount / Qty),
    Qty,
    Amount,
  }))
  const { SaleQty: TotalQty, SaleAmount: TotalAmount } = sumOf(sales)
  // Sorting precedes paging, so the pages follow the requested order. At the default of 20 a page,
  // 41 rows make 3 pages.
  return ok({
    GoodsSalesInfoList: olderPage(inOrder(rows, params.SortOptions), params),
    TotalPages: Math.ceil(rows.length / (params.pageSize ?? 20)),
    TotalQty,
    TotalAmount,
  })
}

export const stockReports: Area = {
  calls: {
    'api/Report/ExtraReport/WarningStockQuery': listLimits,
    'api/Report/ExtraReport/NegativeGrossItemsQuery': listLossMakers,
    'qvtool/clientqvtoolreport/DullItemQuery': listSlowSellers,
    'api/Report/ExtraReport/RptFrmlossQuery': listLosses,
    'api/Report/ItemReport/StockAdjustment': listAdjustments,
    'api/Report/ItemReport/ItemStmIODetail': listMovements,
    'api/Report/ItemReport/ItemSaleDetail': listSales,
  },
}
