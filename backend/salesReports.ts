/*
 * Answers the calls for sales reports by goods, category, brand and hour, and stores nothing. A
 * handler gets its sales from `salesIn`, narrows them where the call names goods, and sums them by
 * group with `sumOf`. The paged lists are sorted first and cut by `olderPage` last, and the
 * ranking's total is taken before the cut, so that it doesn't change from page to page. The map at
 * the end ties paths to handlers.
 */
import dayjs from 'dayjs'
import { money, ratio, sum } from './amounts'
import { branchesIn } from './figures'
import { goodsOf, type Category, type Goods } from './goods'
import { olderPage, type Paging } from './paging'
import { inOrder, salesIn, sumOf, type Sale, type SalesAsk, type Trade } from './sales'
import { ok, refuse, type Area, type Answer, type Ask } from './server'
import type { Tenant } from './world'

interface Sort {
  Column: string
  direction: number
}

/** Which goods a report is about. */
export interface GoodsFilter {
  CategoryId?: number | string
  CategoryCode?: string
  BrandId?: number | string
  VendorId?: number | string
  ItemQuery?: string
  Query?: string
}

interface GoodsAsk extends SalesAsk, Paging, GoodsFilter {
  /**
   * `rank` reads this spelling, while `listBrands` and `listProfits` read the one below, so the
   * two can't be merged here alone.
   */
  SortOptions?: Sort
  Sortoptions?: Sort
  /** 1 ranks the largest categories, 2 goods. */
  Category?: 1 | 2
}

/** The category at the top of the one with this id, or the one itself on a level further down. */
export function categoryOn(
  categories: Category[],
  id: number,
  level: number,
): Category | undefined {
  const path: Category[] = []
  // Climbs from the category to its parents and puts each in front, so that `path` runs from the
  // top down. A parent id of 0 or an unknown id ends the climb.
  for (let at = id; at; at = path[0]?.ParentId ?? 0) {
    const found = categories.find(({ Id }) => Id === at)
    if (!found) break
    path.unshift(found)
  }
  // With a path of two, level 0 gives the top and level 5 is cut to 1, the category itself. An
  // empty path gives index -1, hence undefined.
  return path[Math.min(level, path.length - 1)]
}

/**
 * Resolves the category once and returns a test to run on each of the goods. A `CategoryCode` wins
 * over a `CategoryId`. Codes are compared by their beginning, so "01" also takes in goods under
 * "0102". Ids may come as texts, and 0 or an absent one sets no condition.
 */
export function goodsFilter(tenant: Tenant, ask: GoodsFilter): (goods: Goods) => boolean {
  const { categories } = goodsOf(tenant)
  const code = ask.CategoryCode || categories.find(({ Id }) => Id === Number(ask.CategoryId))?.Code
  const text = (ask.ItemQuery ?? ask.Query ?? '').trim()
  return (goods) => {
    const own = categories.find(({ Id }) => Id === goods.CategoryId)?.Code ?? ''
    return (
      (!code || own.startsWith(code)) &&
      (!Number(ask.BrandId) || goods.BrandId === Number(ask.BrandId)) &&
      (!Number(ask.VendorId) || goods.VendorId === Number(ask.VendorId)) &&
      [goods.Name, goods.Code, goods.SelfCode].some((field) => field.includes(text))
    )
  }
}

function soldGoods(tenant: Tenant, ask: GoodsAsk, trade?: Trade): Sale[] {
  const isAskedFor = goodsFilter(tenant, ask)
  return salesIn(tenant, ask, trade).filter(({ goods }) => isAskedFor(goods))
}

/**
 * Groups come in the order in which their keys first appear, and none is empty. A Map compares
 * objects by identity, so goods or categories work as keys only while equal ones are the same
 * object.
 */
export function groupBy<Key, Thing>(things: Thing[], keyOf: (thing: Thing) => Key) {
  const groups = new Map<Key, Thing[]>()
  for (const thing of things) {
    const key = keyOf(thing)
    const group = groups.get(key)
    if (group) group.push(thing)
    else groups.set(key, [thing])
  }
  return [...groups]
}

function rank({ tenant, params }: Ask<GoodsAsk>, trade?: Trade) {
  const { categories } = goodsOf(tenant)
  const sales = soldGoods(tenant, params, trade)
  // The total covers all sales that match, so a row's percentage is its share of these and not of
  // its page.
  const total = sumOf(sales).SaleAmount
  const branches = branchesIn(tenant, Number(params.BranchId ?? 0))
  // The key is the top category or the goods themselves. It is undefined for goods whose category
  // isn't found, which is why the fields below use `thing?.`.
  const rows = groupBy(sales, ({ goods }) =>
    params.Category === 1 ? categoryOn(categories, goods.CategoryId, 0) : goods,
  ).map(([thing, sold]) => {
    // The discount is put at 3% of the amount and never below 0: 200 gives 6, and returns worth
    // -50 give 0. Only goods have `Stock`, so category rows go without stock and picture.
    const { SaleAmount, SaleQty } = sumOf(sold)
    return {
      Id: thing?.Id,
      Code: thing?.Code,
      Name: thing?.Name,
      Amount: SaleAmount,
      Qty: SaleQty,
      Percent: money(ratio(SaleAmount, total) * 100),
      AveragePrice: money(ratio(SaleAmount, SaleQty)),
      DiscountAmount: money(Math.max(SaleAmount, 0) * 0.03),
      ...(thing &&
        'Stock' in thing && {
          StockQty: branches.reduce((all, { Id }) => all + (thing.Stock[Id] ?? 0), 0),
          ImagePath: thing.ImagePath,
        }),
    }
  })
  const sorted = inOrder(rows, params.SortOptions ?? { Column: 'Amount', direction: 1 })
  return { GoodsSalesInfoList: olderPage(sorted, params), TotalAmount: total }
}

function listCategories(
  { tenant, params }: Ask<SalesAsk & { ParentId?: number; ParentCode?: string }>,
  trade?: Trade,
) {
  const { categories } = goodsOf(tenant)
  // An absent `ParentId` becomes NaN, which equals no id, so the code alone decides then. If
  // neither finds a parent, the rows are the categories at the top, whose `ParentId` is 0.
  const parent = categories.find(
    ({ Id, Code }) =>
      Id === Number(params.ParentId) || (params.ParentCode && Code === params.ParentCode),
  )
  const sales = salesIn(tenant, params, trade)
  const rows = categories
    .filter(({ ParentId }) => ParentId === (parent?.Id ?? 0))
    .map((category) => {
      // A category also counts what its descendants sold, which relies on their codes beginning
      // with its own.
      const sold = sales.filter(({ goods }) =>
        categories.find(({ Id }) => Id === goods.CategoryId)?.Code.startsWith(category.Code),
      )
      const { SaleQty, SaleAmount, GrossProfit, GrossProfitPercent } = sumOf(sold)
      // Looks at all categories, so one whose children sold nothing still isn't a leaf.
      const isParent = categories.some(({ ParentId }) => ParentId === category.Id)
      return {
        CategoryId: category.Id,
        Code: category.Code,
        Name: category.Name,
        SaleQty,
        SaleAmount,
        ProfitAmount: GrossProfit,
        ProfitRate: GrossProfitPercent,
        IsLeaf: isParent ? 'N' : 'Y',
      }
    })
    .filter(({ SaleQty, SaleAmount }) => SaleQty || SaleAmount)
  // Adds up the rows that are left, so under a parent the totals leave out sales elsewhere.
  const total = (of: 'SaleAmount' | 'ProfitAmount') => sum(rows.map((row) => row[of]))
  return {
    CategorieChart: rows,
    TotalSaleAmount: total('SaleAmount'),
    TotalProfitAmount: total('ProfitAmount'),
    TotalProfitRate: ratio(total('ProfitAmount'), total('SaleAmount')),
  }
}

function listBrands({ tenant, params }: Ask<GoodsAsk>) {
  const { brands } = goodsOf(tenant)
  const rows = groupBy(soldGoods(tenant, params), ({ goods }) => goods.BrandId).map(
    ([BrandId, sold]) => ({
      BrandId,
      BrandName: brands.find(({ Id }) => Id === BrandId)?.Name,
      ...sumOf(sold),
    }),
  )
  const sorted = inOrder(rows, params.Sortoptions ?? { Column: 'SaleQty', direction: 1 })
  return ok({ Details: olderPage(sorted, params) })
}

function listProfits({ tenant, params }: Ask<GoodsAsk>) {
  // Grouping by the goods object rather than its id keeps code and name at hand for the row.
  const rows = groupBy(soldGoods(tenant, params), ({ goods }) => goods).map(([goods, sold]) => ({
    ItemId: goods.Id,
    ItemCode: goods.Code,
    ItemName: goods.Name,
    ...sumOf(sold),
  }))
  const sorted = inOrder(rows, params.Sortoptions ?? { Column: 'ItemCode', direction: 1 })
  return ok({ ProfitList: olderPage(sorted, params) })
}

/**
 * 9 becomes "09:00-10:00", and 23 becomes "23:00-24:00".
 */
const slotOf = (hour: number) =>
  [hour, hour + 1].map((time) => `${String(time).padStart(2, '0')}:00`).join('-')

function sumSlot(sales: Sale[]) {
  const { Bills, SaleAmount } = sumOf(sales)
  return {
    CustomerBillQty: Bills,
    Amount: SaleAmount,
    AverageBillAmount: money(ratio(SaleAmount, Bills)),
  }
}

/**
 * Groups arrive in the order of the sales, so they are sorted by hour here. An hour without sales
 * has no row.
 */
const slotsOf = (sales: Sale[]) =>
  groupBy(sales, ({ hour }) => hour)
    .toSorted(([one], [other]) => one - other)
    .map(([hour, sold]) => ({ OperDate: slotOf(hour), ...sumSlot(sold) }))

interface SlotAsk extends SalesAsk {
  DateType?: string
  TimeStr?: string
}

/**
 * How far back the compared period lies. Any other `DateType` finds no step, and `listSlots` then
 * leaves the comparison empty.
 */
const steps: Record<string, 'day' | 'week' | 'month'> = {
  today: 'day',
  week: 'week',
  month: 'month',
}

function listSlots({ tenant, params }: Ask<SlotAsk>): Answer {
  const { StartDate, EndDate, BranchId, DateType = '' } = params
  // Counts whole days between the dates: January 1 to February 1 is 31 and passes, February 2 is
  // refused.
  if (dayjs(EndDate).diff(StartDate, 'day') > 31) return refuse('请设定查询时间范围在1个月之内！')
  const sales = salesIn(tenant, params)
  const step = steps[DateType]
  // Both ends move back by one step. Day.js keeps to the end of a shorter month, so March 31
  // becomes February 28 in 2027.
  const before = (day: string) => dayjs(day).subtract(1, step).format('YYYY-MM-DD')
  return ok({
    TimeslotSummaryList: slotsOf(sales),
    LastTimeslotSummaryList: step
      ? slotsOf(
          salesIn(tenant, { BranchId, StartDate: before(StartDate), EndDate: before(EndDate) }),
        )
      : [],
    TotalAmount: sumOf(sales).SaleAmount,
  })
}

function listSlotCategories({ tenant, params }: Ask<SlotAsk>) {
  const { categories } = goodsOf(tenant)
  // `TimeStr` may be a whole slot or its beginning, such as "09". Without it every hour passes,
  // and a row then bears the slot of its first sale.
  const sales = salesIn(tenant, params).filter(({ hour }) =>
    slotOf(hour).startsWith(params.TimeStr ?? ''),
  )
  const rows = groupBy(sales, ({ goods }) => categoryOn(categories, goods.CategoryId, 0)).map(
    ([category, sold]) => ({
      CategoryName: category?.Name,
      OperDate: slotOf(sold[0]?.hour ?? 0),
      ...sumSlot(sold),
    }),
  )
  return ok({ TimeslotSummaryList: rows, TotalAmount: sumOf(sales).SaleAmount })
}

export const salesReports: Area = {
  calls: {
    'api/Report/ItemReport/ItemRanking': (ask) => ok(rank(ask)),
    'api/Report/ItemReport/ItemStyleRanking': (ask) => ok(rank(ask)),
    'api/Report/ItemReport/WhsleItemRanking': (ask) => ok(rank(ask, 'wholesale')),
    'qvtool/ClientQVTool/QVGoodsList'(ask) {
      // This call expects `Count` instead of `Qty`, and its fields beside `Data` rather than
      // inside it.
      const { GoodsSalesInfoList, ...sums } = rank(ask)
      const rows = GoodsSalesInfoList?.map(({ Qty: Count, ...row }) => ({ ...row, Count }))
      return ok(null, { ...sums, GoodsSalesInfoList: rows })
    },
    'api/Report/ItemReport/CategorieChart': (ask) => ok(listCategories(ask)),
    'api/Report/ItemReport/CategorieChartV2': (ask) => ok(listCategories(ask)),
    'api/Report/ItemReport/WhsleCategorieChart': (ask) => ok(listCategories(ask, 'wholesale')),
    'qvtool/ClientQVtool/CategorieChart': (ask) => ok(null, listCategories(ask)),
    'api/Report/ExtraReport/RptSaleGrossAnaltsisByBrand': listBrands,
    'api/Report/ExtraReport/QueryItemProfit': listProfits,
    'api/Report/ExtraReport/QueryTimeslotSummary': listSlots,
    'api/Report/ExtraReport/QueryCategoryTimeslotSummary': listSlotCategories,
  },
}
