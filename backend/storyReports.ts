/*
 * Tells the story of a month or a whole year from the takings and sales of the branches that the
 * operator may see. The month handlers go through monthsOf, which turns the asked month into
 * figures for it and for the month before. tellYear gathers a year into a flat list of keys and
 * texts. storyReports registers the handlers under two families of paths, which share the figures
 * but differ in the shape of some answers.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { money, ratio } from './amounts'
import { takingsOf } from './figures'
import { goodsOf } from './goods'
import { partnersOf } from './partners'
import { inOrder, salesIn, shareOut, sumOf } from './sales'
import { categoryOn, groupBy } from './salesReports'
import { ok, type Area, type Ask } from './server'

/** The first month that has a report. */
const FIRST_MONTH = dayjs('2025-03-01')
const REGISTERED = dayjs('2019-05-20')

/**
 * Month is written as YYYYMM, the form that listMonths hands out and monthsOf cuts apart.
 */
type MonthAsk = Ask<{ Month: string }>

/** A head office is told of all branches. */
const branchesOf = ({ tenant, operator }: Ask<object>) =>
  operator.branch.Type === 'Z' ? tenant.branches : [operator.branch]

/** Months are over before they are told. */
function listMonths({ params }: Ask<{ Year: string }>): string[] {
  // Builds the twelve month starts and keeps those from FIRST_MONTH on whose last moment has
  // passed. For 2025 the list begins with 202503, the running month is left out, and a future year
  // gives an empty list.
  return Array.from({ length: 12 }, (_, month) => dayjs(`${params.Year}-01-01`).add(month, 'month'))
    .filter((month) => !month.isBefore(FIRST_MONTH) && month.endOf('month').isBefore(dayjs()))
    .map((month) => month.format('YYYYMM'))
}

/** What a month brought, and the one before it. */
function monthsOf(ask: MonthAsk) {
  // The text 202503 becomes 2025-03-01, a form that dayjs parses as the first day of the month.
  const month = dayjs(`${ask.params.Month.slice(0, 4)}-${ask.params.Month.slice(4)}-01`)
  // takingsOf returns a function that looks up a total by its name. It is handed on as total, so
  // that a handler can ask for further figures of the same month.
  const figuresOf = (first: Dayjs) => {
    const total = takingsOf(branchesOf(ask), first, first.daysInMonth())
    return { total, sales: total('sales'), profit: money(total('sales') - total('cost')) }
  }
  // Subtracting a month also crosses the year, so January is compared with the December before it.
  return { month, now: figuresOf(month), last: figuresOf(month.subtract(1, 'month')) }
}

/**
 * DiffAmount is negative when the month sold less than the one before.
 */
function compareSales(ask: MonthAsk) {
  const { now, last } = monthsOf(ask)
  return ok({
    Amount: now.sales,
    LastAmount: last.sales,
    DiffAmount: money(now.sales - last.sales),
  })
}

/**
 * The percentage is what ratio returns, not multiplied by 100, unlike the Percent of payments in
 * the tills.
 */
function tellProfit(ask: MonthAsk) {
  const { now, last } = monthsOf(ask)
  return ok({
    SaleProfit: now.profit,
    LastSaleProfit: last.profit,
    SaleProfitPercent: ratio(now.profit, now.sales),
  })
}

/**
 * Each bill counts as one customer.
 */
function countCustomers(ask: MonthAsk) {
  const { now, last } = monthsOf(ask)
  return ok({ SaleCount: now.total('bills'), LastSaleCount: last.total('bills') })
}

/**
 * The average ticket is sales divided by bills: 9000 from 300 bills gives 30.
 */
function tellPrice(ask: MonthAsk) {
  const { now } = monthsOf(ask)
  return ok({ SalePrice: money(ratio(now.sales, now.total('bills'))) })
}

function tellMembers(ask: MonthAsk) {
  const { sales, total } = monthsOf(ask).now
  return ok({
    SaleAmount: sales,
    MemberAmount: total('memberSales'),
    MemberPercent: ratio(total('memberSales'), sales),
  })
}

/**
 * These are weights for shareOut and not percentages; they add up to 88, so WeChat gets 52 parts
 * of 88.
 */
const payments = { 微信支付: 52, 支付宝: 21, 现金: 9, 银行卡: 6 }

function sumUp(ask: MonthAsk) {
  const { sales, profit, total } = monthsOf(ask).now
  const saved = total('paidFromSavings')
  // What was paid from savings is taken out first and gets a line of its own below. The amounts
  // follow the order of payments, which is why the index of a name finds its amount.
  const amounts = shareOut(sales - saved, Object.values(payments))
  return ok({
    SaleAmount: sales,
    SavingAmount: total('savings'),
    SaleCount: total('bills'),
    SaleProfit: profit,
    SalePrice: money(ratio(sales, total('bills'))),
    PayItems: [
      ...Object.keys(payments).map((Name, index) => ({ Name, Value: amounts[index] })),
      { Name: '储值卡', Value: saved },
    ],
  })
}

/** The ten goods of the month that brought the most. */
function bestGoods(ask: MonthAsk, Column: 'SaleAmount' | 'GrossProfit') {
  // Only the month's start is needed here, as the ranking is made from single sales and not from
  // the takings.
  const { month } = monthsOf(ask)
  const range = { StartDate: month.format(), EndDate: month.endOf('month').format() }
  // salesIn is asked for one branch at a time. The joined list is then grouped by goods object, so
  // the same goods sold in two branches make one row.
  const sales = branchesOf(ask).flatMap(({ Id }) => salesIn(ask.tenant, { ...range, BranchId: Id }))
  const goods = groupBy(sales, (sale) => sale.goods).map(([{ Name: ItemName }, sold]) => {
    const { SaleAmount, GrossProfit } = sumOf(sold)
    return { ItemName, SaleAmount, GrossProfit, Profit: GrossProfit }
  })
  // Sorting must come before the cut to ten. Id is the rank from 1 to 10 and not the Id of the
  // goods.
  return inOrder(goods, { Column, direction: 1 })
    .slice(0, 10)
    .map((row, index) => ({ Id: index + 1, ...row }))
}

/** A whole year as keys with texts, lists among them. */
function tellYear(ask: Ask<{ Year: string }>) {
  const { tenant, params } = ask
  const first = dayjs(`${params.Year}-01-01`)
  const last = first.endOf('year')
  // The last moment of the year is 364 whole days after its first, or 365 in a leap year, so one
  // is added to count both ends.
  const days = last.diff(first, 'day') + 1
  const branches = branchesOf(ask)
  const total = takingsOf(branches, first, days)
  const { categories, goods } = goodsOf(tenant)
  const { suppliers, customers } = partnersOf(tenant)
  // Takings are worked out day by day to find the best one. The strict comparison keeps the
  // earlier of two equal days, and a year has days enough for reduce to need no starting value.
  const best = Array.from({ length: days }, (_, index) => {
    const day = first.add(index, 'day')
    return { day, amount: takingsOf(branches, day, 1)('sales') }
  }).reduce((a, b) => (b.amount > a.amount ? b : a))

  // Inside this function the name hides the module's months, which holds the handlers.
  const months = Array.from({ length: 12 }, (_, index) => first.add(index, 'month'))
  // The number stands under SaleAmount whatever is asked for, even for a count of bills.
  const monthly = (of: 'sales' | 'bills' | 'memberSales') =>
    months.map((month) => ({
      SaleMonth: month.format('YYYYMM'),
      SaleAmount: takingsOf(branches, month, month.daysInMonth())(of),
    }))
  const sales = branches.flatMap(({ Id }) =>
    salesIn(tenant, { BranchId: Id, StartDate: first.format(), EndDate: last.format() }),
  )
  // Counts different goods, however often each was sold.
  const sold = new Set(sales.map((sale) => sale.goods)).size
  // If no category is found, CategoryName is undefined and JSON.stringify leaves the key out.
  const categorySales = groupBy(sales, ({ goods: { CategoryId } }) =>
    categoryOn(categories, CategoryId, 0),
  ).map(([category, own]) => ({
    CategoryName: category?.Name,
    SaleAmount: sumOf(own).SaleAmount,
  }))
  const profit = money(total('sales') - total('cost'))
  // Wraps rows in two keys and returns text: MonthIncomes and Income give
  // {"MonthIncomes":{"Income":[...]}}. A reader has to parse this text apart from the answer
  // around it.
  const list = (outer: string, inner: string, rows: unknown) =>
    JSON.stringify({ [outer]: { [inner]: rows } })

  // The property names are the keys that get sent, so renaming one changes the answer. The normal
  // and abnormal stock counts add up to the number of goods, and the three types of income to
  // AnnualSales.
  const figures = {
    TenantName: tenant.name,
    RegisterTime: REGISTERED.format('YYYY-MM-DD'),
    UseDay: dayjs().diff(REGISTERED, 'day'),
    MaximumTurnoverDate: best.day.format('YYYY-MM-DD'),
    MaximumTurnover: best.amount,
    RegisterGoodNum: goods.length,
    MovingGoodNum: sold,
    NewStoreNum: 1,
    // Some tenants have closed a store.
    ClosedStoreNum: tenant.id % 2,
    CheckBatchNoes: 24,
    stockAmount: money(total('cost') / 11),
    NormalStockQty: goods.length - 17,
    AbnormalStockQty: 17,
    FirstRegisterMemberDate: REGISTERED.add(9, 'day').format('YYYY-MM-DD'),
    FirstRegisterMemberName: '王小明',
    TotalMembership: total('newMembers') * 2,
    MemberSavingQty: Math.round(total('newMembers') / 5),
    AccruingSavingAmount: total('savings'),
    AccruingSavingKeepAmount: money(total('savings') * 0.35),
    RegisterSupplier: suppliers.length,
    OccurPurchaseQty: 6,
    SupplierPurchaseAmount: total('cost'),
    RegisterSupplierQty: customers.length,
    OccurWholesaleQty: 1,
    OccurWholesaleAmount: total('wholesale'),
    AccruingDealQty: total('bills'),
    AccruingAmount: total('sales'),
    AnnualSales: money(total('sales') + total('wholesale')),
    Profit: profit,
    GrossProfitRate: ratio(profit, total('sales')),
    MostFrequentCooperation: list(
      'MostFrequentCooperations',
      'Cooperation',
      shareOut(total('cost'), [9, 7, 4, 3, 2, 1]).map((Amount, index) => ({
        CooperationName: suppliers[index]?.Name,
        Amount,
      })),
    ),
    // A list of one comes as its record alone.
    MostCooperateWholesale: list('MostCooperateWholesales', 'Wholesale', {
      WholesaleName: customers[0]?.Name,
      Amount: total('wholesale'),
    }),
    IncomeComposition: list('IncomeTypes', 'Income', [
      { Type: '门店零售', Amount: money(total('sales') - total('online')) },
      { Type: '线上商城', Amount: total('online') },
      { Type: '批发', Amount: total('wholesale') },
    ]),
    CategorySales: list(
      'CategorySales',
      'Sale',
      inOrder(categorySales, { Column: 'SaleAmount', direction: 1 }),
    ),
    MonthIncome: list('MonthIncomes', 'Income', monthly('sales')),
    MonthDealNum: list('MonthDealNums', 'DealNum', monthly('bills')),
    MemberDealAmount: list('MemberDealAmounts', 'DealAmount', monthly('memberSales')),
    // One list is damaged, and that of the average tickets is missing.
    MemberSavingAmount: '{"MemberSavingAmount":{"SavingAmount":[{"SaleMonth":"',
    MonthGuest: '',
  }
  // Every value leaves as text, so 24 arrives as "24". The lists are text already and pass through
  // unchanged.
  return ok(Object.entries(figures).map(([Key, Value]) => ({ Key, Value: String(Value) })))
}

/**
 * Each key is the last part of a path, which storyReports completes with both prefixes.
 */
const months = {
  SaleMonthToMonth: compareSales,
  SaleMonthProfit: tellProfit,
  SaleCount: countCustomers,
  SalePrice: tellPrice,
  MemberSale: tellMembers,
  SaleSummary: sumUp,
}

/**
 * The two families wrap lists in opposite ways: for QueryMonth the api path puts them under Month
 * and the qvtool path sends them bare, while for the goods the api path sends them bare and the
 * qvtool path puts them under Items.
 */
export const storyReports: Area = {
  calls: {
    ...Object.fromEntries(
      Object.entries(months).flatMap(([path, tell]) => [
        [`api/Report/MonthReport/${path}`, tell],
        [`qvtool/ClientQVTMonthReport/${path}`, tell],
      ]),
    ),
    'api/Report/MonthReport/QueryMonth': (ask) => ok({ Month: listMonths(ask) }),
    'qvtool/ClientQVTMonthReport/QueryMonth': (ask) => ok(listMonths(ask)),
    'api/Report/MonthReport/SaleAmountItemSort': (ask) => ok(bestGoods(ask, 'SaleAmount')),
    'api/Report/MonthReport/SaleProfitItemSort': (ask) => ok(bestGoods(ask, 'GrossProfit')),
    'qvtool/ClientQVTMonthReport/SaleAmountItemSort': (ask) =>
      ok({ Items: bestGoods(ask, 'SaleAmount') }),
    'qvtool/ClientQVTMonthReport/SaleProfitItemSort': (ask) =>
      ok({ Items: bestGoods(ask, 'GrossProfit') }),
    'api/Report/YearReport/GetData': tellYear,
    'qvtool/ClientQVTYearReport/GetData': tellYear,
  },
}
