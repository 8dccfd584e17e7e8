/*
 * Makes up business figures for branches and answers the statistics and report calls with them. No
 * takings are stored: those of a day are computed from the branch, the date and the time, so that
 * the same question about a past day gets the same answer. Single days are summed over branches
 * and days into a lookup by field, which is then put under the field names that the calls use. The
 * list of hot sellers stands apart and is derived from the ids of the goods.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { money, ratio, sum } from './amounts'
import { goodsOf } from './goods'
import { olderPage, type Paging } from './paging'
import { ok, type Area, type Ask } from './server'
import type { Branch, Tenant } from './world'

/** What a branch took in some days, or what of that there is by now. */
export interface Takings {
  bills: number
  sales: number
  cost: number
  returns: number
  returnBills: number
  online: number
  newMembers: number
  memberVisits: number
  memberSales: number
  paidFromSavings: number
  savings: number
  timesCards: number
  projects: number
  wholesaleBills: number
  wholesale: number
  wholesaleReturnBills: number
  wholesaleReturns: number
}

/** Days since the year 2000. A year's report asks for them so often that no date may be parsed. */
const numberOf = (day: Dayjs) =>
  Math.floor((day.valueOf() / 60_000 + day.utcOffset()) / 1440) - 10_957

/** Between 0 and 1, always the same for one thing of a branch on one day. */
export function chance(branch: Branch, day: Dayjs, thing: number): number {
  // `numberOf` adds the UTC offset before it divides, so that a day begins at local midnight; at
  // +08:00 that is 16:00 UTC of the day before and would otherwise count as that day. `Math.floor`
  // rounds down below zero too, so a wave of -3.25 gives 0.75.
  const wave = Math.sin(branch.Id * 12.99 + numberOf(day) * 78.23 + thing) * 43_758
  return wave - Math.floor(wave)
}

/** It has just opened, and sells below cost. */
const isAtLoss = ({ Code }: Branch) => Code === '002'

/** A day's takings rise from midnight to midnight, faster at weekends. Franchises rest once a month. */
export function takingsOn(branch: Branch, day: Dayjs, now = dayjs()): Takings {
  const isOpen = branch.Type !== 'J' || day.date() !== 15
  // The share of the day that is over: 0 for days to come, 0.5 at noon, 1 for past days. `day` has
  // to be a midnight for this to hold.
  const done = isOpen ? Math.min(Math.max(now.diff(day, 'day', true), 0), 1) : 0
  // Sunday is 0 and Saturday 6, so both leave no remainder.
  const isWeekend = day.day() % 6 === 0
  // Each figure has a `thing` number of its own; with a shared one, two figures would rise and
  // fall together.
  const some = (thing: number, least: number, most: number) =>
    least + chance(branch, day, thing) * (most - least)
  // With a chance of 0.5 a weekday ends at 300 bills and stands at 150 by noon; a weekend day ends
  // at 405. Amounts based on `bills` or `sales` are thereby scaled already, whereas counts drawn
  // separately need `done` themselves.
  const bills = Math.round(some(1, 220, 380) * (isWeekend ? 1.35 : 1) * done)
  const sales = money(bills * some(2, 28, 46))
  // Two of five tickets are theirs.
  const memberVisits = Math.floor((bills + 3) / 5) + Math.floor(bills / 5)
  const memberSales = money(sales * some(3, 0.35, 0.55))
  const wholesaleBills = Math.round(some(4, 2, 9) * done)
  const wholesaleReturnBills = Math.round(some(5, 0, 1.2) * done)
  // Visits of members and returned tickets are counted off from `bills`, not drawn, so they never
  // shrink during the day: 7 bills hold 3 visits and the first return. The branch at a loss has a
  // cost of 1.01 to 1.12 times its sales.
  return {
    bills,
    sales,
    cost: money(sales * (some(6, 0.71, 0.82) + (isAtLoss(branch) ? 0.3 : 0))),
    returns: money(sales * some(7, 0, 0.02)),
    // One ticket of forty.
    returnBills: Math.floor((bills + 33) / 40),
    online: money(sales * some(8, 0.12, 0.3)),
    newMembers: Math.round(some(9, 2, 14) * done),
    memberVisits,
    memberSales,
    paidFromSavings: money(memberSales * some(10, 0.2, 0.4)),
    savings: Math.round(some(11, 0, 12) * done) * 100,
    timesCards: Math.round(some(14, 0, 3) * done) * 198,
    projects: Math.round(some(15, 0, 2) * done) * 300,
    wholesaleBills,
    wholesale: money(wholesaleBills * some(12, 300, 900)),
    wholesaleReturnBills,
    wholesaleReturns: money(wholesaleReturnBills * some(13, 60, 200)),
  }
}

export type Total = (of: keyof Takings) => number

/** What these branches took together, from the first day on. */
export function takingsOf(branches: Branch[], first: Dayjs, days: number, now = dayjs()): Total {
  // Worked out once here; the function returned only sums up, so asking it for many fields doesn't
  // compute the days again.
  const all = branches.flatMap((branch) =>
    Array.from({ length: days }, (_, index) => takingsOn(branch, first.add(index, 'day'), now)),
  )
  return (of) => sum(all.map((takings) => takings[of]))
}

interface Days {
  BranchId: number
  EndDate: string
}

/** The branch, or with 0 all of them. */
export const branchesIn = ({ branches }: Tenant, id: number) =>
  id ? branches.filter(({ Id }) => Id === id) : branches

/**
 * Both ends count: from the 1st to the 3rd of a month is 3 days, and a single day is 1.
 */
export const countDays = (first: string, last: string) => dayjs(last).diff(first, 'day') + 1

const timeNow = () => dayjs().format('YYYY-MM-DD HH:mm')

/** By the names of the newer back end. */
export function namedFigures(total: Total) {
  const sales = total('sales')
  const profit = money(sales - total('cost'))
  const paidAhead = total('savings') + total('timesCards') + total('projects')
  // Money paid ahead counts when it comes in, so what members later pay from savings is taken off
  // again. Sales of 1000 with 10 returned, 300 paid ahead and 200 paid from savings make a
  // `RealAmount` of 1090.
  const moved = paidAhead - total('paidFromSavings')
  return {
    TotalSale: sales,
    RealAmount: money(sales - total('returns') + moved),
    TotalReturn: total('returns'),
    CustoromNum: total('bills'),
    CustoromPrice: money(ratio(sales, total('bills'))),
    GrossAmount: profit,
    GrossRate: ratio(profit, sales),
    OnlineAmount: total('online'),
    OfflineAmount: money(sales - total('online')),
    CreateMember: total('newMembers'),
    MemberConsume: total('memberSales'),
    MemberNewSavingAmount: total('savings'),
    MemberTraffic: total('memberVisits'),
    MemberCardConsume: total('paidFromSavings'),
    SheetAmountSW: total('wholesale'),
    SheetAmountSR: total('wholesaleReturns'),
    SheetCountSW: total('wholesaleBills'),
    SheetCountSR: total('wholesaleReturnBills'),
  }
}

/** Compares with as many days before, up to the same hour. */
function tellStatistics({ tenant, params }: Ask<Days & { BeginDate: string }>) {
  const branches = branchesIn(tenant, params.BranchId)
  const days = countDays(params.BeginDate, params.EndDate)
  const figuresOf = (daysAgo: number) => {
    const first = dayjs(params.BeginDate).subtract(daysAgo, 'day')
    // `now` moves back along with the first day. For today at noon, the figures before are those
    // of yesterday until noon, not of the whole day.
    return namedFigures(takingsOf(branches, first, days, dayjs().subtract(daysAgo, 'day')))
  }
  const before = figuresOf(days)
  const BusinessDatas = Object.entries(figuresOf(0)).map(([Name, Value]) => {
    const Before = before[Name as keyof typeof before]
    // In per cent: 120 after 100 gives 20.
    return { Name, Value, DailyProportion: money(ratio(Value - Before, Before) * 100) }
  })
  return ok({ BusinessDatas, ReportSetting: [], OperDate: timeNow() })
}

interface ReportAsk extends Days {
  StartDate: string
  IsQueryDalvo?: true
}

/**
 * Builds what both reports share. Without `IsQueryDalvo` the spread of `undefined` adds no fields.
 */
function reportOf(tenant: Tenant, { BranchId, StartDate, EndDate, IsQueryDalvo }: ReportAsk) {
  const days = countDays(StartDate, EndDate)
  const total = takingsOf(branchesIn(tenant, BranchId), dayjs(StartDate), days, dayjs())
  const figures = namedFigures(total)
  return {
    OperDate: timeNow(),
    Amt: figures.TotalSale,
    GMV: figures.RealAmount,
    GMVDetails: { SaleReturnAmount: figures.TotalReturn },
    BillCount: figures.CustoromNum,
    PerCustomerTransaction: figures.CustoromPrice,
    GrossAmount: figures.GrossAmount,
    GrossSaleAmount: figures.TotalSale,
    GrossCostAmount: total('cost'),
    ...(IsQueryDalvo && {
      DalvoAmount: money(total('sales') + total('wholesale')),
      DalvoGMV: money(figures.RealAmount + total('wholesale')),
      ProfitAmount: money(figures.GrossAmount + total('wholesale') * 0.12),
      OrderMoney: total('online'),
      ReturnMoney: money(total('returns') * 0.4),
      WholesaleSales: total('wholesale'),
      WholesaleReturn: total('wholesaleReturns'),
    }),
  }
}

/** The back end of the rt edition leaves the rate to the app, and others the returns. */
function tellReport({ tenant, params }: Ask<ReportAsk>) {
  const report = reportOf(tenant, params)
  return ok({ ...report, GrossRate: ratio(report.GrossAmount, report.GrossSaleAmount) })
}

function tellFlatReport({ tenant, params }: Ask<ReportAsk>) {
  const report = reportOf(tenant, params)
  return ok(null, { ...report, TotalReturn: report.GMVDetails.SaleReturnAmount })
}

/** Goods that the shop lacks, has sold out, or is about to. */
function listHotSellers({ tenant, params }: Ask<Paging>) {
  const sellers = goodsOf(tenant).goods.filter(({ Id }) => Id % 7 === 0)
  const list = olderPage(sellers, params).map((goods) => {
    const profit = goods.SalePrice - goods.PurcPrice
    // Goods 14 sells 26 a week, so 104 in the four weeks behind the `Age` figures, and has a stock
    // of 2. Odd ids get no `Stock` at all, which marks goods that the shop lacks.
    const weekly = 12 + (goods.Id % 40)
    return {
      Name: goods.Name,
      ItemImage: goods.ImagePath,
      Start: 3 + (goods.Id % 3),
      RecommendedSalePrice: goods.SalePrice,
      RecommendedPurcPrice: goods.PurcPrice,
      UnitName: goods.UnitName,
      GrossProfit: money(profit),
      TenantCount: 5 + (goods.Id % 30),
      Stock: goods.Id % 2 ? undefined : goods.Id % 4,
      WeekSaleQty: weekly,
      SaleQtyAge: weekly * 4,
      SaleAmtAge: money(weekly * 4 * goods.SalePrice),
      MonthGrossProfit: money(weekly * 4 * profit),
    }
  })
  return ok({ list })
}

export const figures: Area = {
  calls: {
    'api/v1/Home/QueryHomeStatisticsInfo': tellStatistics,
    'api/Report/SalePosReport/Home': tellReport,
    'qvtool/ClientQVTool/QVHome': tellFlatReport,
    'qvtool/ClientTopSaleItem/TopSaleItem': listHotSellers,
  },
}
