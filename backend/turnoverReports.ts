/*
 * Answers the reports on sales, profit, branches and ticket sizes. They read their numbers through
 * takingsOf, which gives a function that totals a named kind of takings for some branches and
 * days, and namedFigures derives margins and averages from it. For sales and profit, figuresIn
 * runs one reader over the whole range and over its days. branchFigures serves both branch
 * comparisons, which then name the same amounts differently.
 */
import dayjs from 'dayjs'
import { money, ratio } from './amounts'
import { branchesIn, countDays, namedFigures, takingsOf, type Total } from './figures'
import type { SalesAsk } from './sales'
import { ok, type Area, type Ask } from './server'
import type { Branch } from './world'

/** The figures of the whole range, and those of each day. */
export function figuresIn<Figures extends object>(
  { tenant, params }: Ask<SalesAsk>,
  read: (total: Total) => Figures,
) {
  const branches = branchesIn(tenant, Number(params.BranchId ?? 0))
  const first = dayjs(params.StartDate).startOf('day')
  const count = countDays(params.StartDate, params.EndDate)
  const days = Array.from({ length: count }, (_, index) => {
    const day = first.add(index, 'day')
    return { Date: day.format('YYYY-MM-DD'), ...read(takingsOf(branches, day, 1)) }
  })
  // The range is read afresh instead of adding up the days, since rates can't be added: margins of
  // 10% and 30% on two days don't make 40%.
  return { all: read(takingsOf(branches, first, count)), days }
}

/** What came back was sold before. */
const readSales = (total: Total) => ({
  ReceiveAmount: namedFigures(total).RealAmount,
  Amount: total('sales'),
  PayAmt: money(total('sales') + total('returns')),
  ReturnPayAmt: total('returns'),
  RechargeAmount: total('savings'),
  SubcardAmount: total('timesCards'),
  MemberServiceMatterAmt: total('projects'),
  PaidOtherwise: total('paidFromSavings'),
})

function analyseSales(ask: Ask<SalesAsk>) {
  const { all, days } = figuresIn(ask, readSales)
  const { Amount: TotalAmount, PaidOtherwise, ...totals } = all
  const listOf = (field: keyof typeof all) =>
    days.map((day) => ({ Date: day.Date, [field]: day[field] }))
  // The sales total is already net of returns, so 900 with 100 returned gives a PayAmt of 1000. If
  // 200 of the 900 was paid from savings, SaleAmount is 700. PaidOtherwise serves that sum and is
  // kept out of the answer.
  return {
    ...totals,
    TotalAmount,
    ReceivesList: listOf('ReceiveAmount'),
    SalesList: listOf('Amount'),
    PayAmtList: listOf('PayAmt'),
    ReturnPayAmtList: listOf('ReturnPayAmt'),
    RechargeList: listOf('RechargeAmount'),
    SubcardList: listOf('SubcardAmount'),
    MemberServiceMatterList: listOf('MemberServiceMatterAmt'),
    ReceiveAmountDetails: {
      SaleAmount: money(TotalAmount - PaidOtherwise),
      SaleReturnAmount: all.ReturnPayAmt,
      SavingAmount: all.RechargeAmount,
      SavingReturnAmount: 0,
      SavingTotalAmount: all.RechargeAmount,
      TimesCardTotalAmount: all.SubcardAmount,
      MemberServiceAmount: all.MemberServiceMatterAmt,
      MemberServiceReturnAmount: 0,
      MemberServiceTotalAmount: all.MemberServiceMatterAmt,
      ODDAmount: 0,
    },
  }
}

function analyseProfit(ask: Ask<SalesAsk>) {
  const { all, days } = figuresIn(ask, (total) => {
    const { GrossAmount: Profit, GrossRate: Rate } = namedFigures(total)
    return { Profit, Rate, sales: total('sales'), cost: total('cost') }
  })
  return {
    TotalProfit: all.Profit,
    TotalRate: all.Rate,
    TotalSaleAmount: all.sales,
    TotalSaleCostAmount: all.cost,
    GrossList: days.map(({ Date, Profit, Rate }) => ({ Date, Profit, Rate })),
  }
}

function branchFigures(branches: Branch[], { StartDate, EndDate }: SalesAsk) {
  const total = takingsOf(branches, dayjs(StartDate), countDays(StartDate, EndDate))
  const figures = namedFigures(total)
  return {
    net: total('sales'),
    sold: money(total('sales') + total('returns')),
    returned: total('returns'),
    BillCount: total('bills'),
    ReturnCount: total('returnBills'),
    PerCustomerTransaction: figures.CustoromPrice,
    GrossProfit: figures.GrossAmount,
    GrossRate: figures.GrossRate,
  }
}

/** One of the branches has given up. */
function listBranches(branches: Branch[], ask: SalesAsk) {
  // This row joins the list alone: the callers work their totals out from the branches, so it
  // doesn't change them. Rows find their takings by Id, and where no branch has Id 1, takingsOf
  // gets an empty list and must cope with it.
  const closed = { Id: 1, Name: '河坊街店', Status: '已停业' }
  return [...branches.map((branch) => ({ ...branch, Status: '营业中' })), closed].map(
    ({ Id: BranchId, Name, Status }) => ({
      BranchId,
      Name,
      Status,
      ...branchFigures(
        branches.filter(({ Id }) => Id === BranchId),
        ask,
      ),
    }),
  )
}

/** Tells the operators of a store of their own alone. */
function compareBranches({ tenant, operator, params }: Ask<SalesAsk>) {
  // params.BranchId plays no part here; the operator's own branch decides.
  const branches =
    operator.branch.Type === 'Z' ? tenant.branches : branchesIn(tenant, operator.branch.Id)
  const all = branchFigures(branches, params)
  return ok({
    TotalPayAmt: all.net,
    TotalBillCount: all.BillCount,
    PerCustomerTransaction: all.PerCustomerTransaction,
    TotalGrossProfit: all.GrossProfit,
    BranchInfoList: listBranches(branches, params).map(
      ({ net: PayAmt, sold: SaleAmount, returned: ReturnAmount, ...row }) => ({
        ...row,
        PayAmt,
        SaleAmount,
        ReturnAmount,
      }),
    ),
  })
}

/**
 * Here PayAmt is the amount before returns and SaleAmount the one after them, the reverse of
 * compareBranches: with 900 net and 100 returned, PayAmt is 1000 here and 900 there.
 */
function compareAllBranches({ tenant, params }: Ask<SalesAsk>) {
  const all = branchFigures(tenant.branches, params)
  return ok(null, {
    PayAmts: all.sold,
    TotalSaleAmount: all.net,
    SaleBillCount: all.BillCount,
    TotalPerCustomerTransaction: all.PerCustomerTransaction,
    TotalGrossProfit: all.GrossProfit,
    BranchInfoList: listBranches(tenant.branches, params).map(
      ({ net: SaleAmount, sold: PayAmt, returned: TotalReturn, ...row }) => ({
        ...row,
        PayAmt,
        SaleAmount,
        TotalReturn,
        GrossSaleAmount: SaleAmount,
      }),
    ),
  })
}

const BANDS = 10

/** Small tickets are many: of those that remain, each further yuan loses the same share. */
function countTickets({ tenant, params }: Ask<SalesAsk & { start: number; end: number }>) {
  const { StartDate, EndDate, BranchId, start, end } = params
  const branches = branchesIn(tenant, Number(BranchId ?? 0))
  const total = takingsOf(branches, dayjs(StartDate), countDays(StartDate, EndDate))
  // An average of 0 would make the division below 0 / 0 for an amount of 0; falling back to 1
  // avoids the NaN.
  const average = ratio(total('sales'), total('bills')) || 1
  // How many tickets exceed an amount: with 100 bills averaging 50, all 100 exceed 0, about 37
  // exceed 50 and about 14 exceed 100.
  const above = (amount: number) => total('bills') * Math.exp(-amount / average)
  const bounds = Array.from({ length: BANDS + 1 }, (_, index) =>
    money(start + ((end - start) * index) / BANDS),
  )
  // slice(1) leaves the upper bounds, so the same index in bounds gives the lower one. With 100
  // bills averaging 50 and a range from 0 to 100, the first band is 0-10 and counts 100 - 81.9,
  // rounded to 18. Tickets outside the range are in no band.
  return bounds.slice(1).map((to, index) => {
    const from = bounds[index] ?? 0
    return { Id: index + 1, Name: `${from}-${to}`, Value: Math.round(above(from) - above(to)) }
  })
}

export const turnoverReports: Area = {
  calls: {
    'api/Report/SalePosReport/SalesAnaysis': (ask) => ok(analyseSales(ask)),
    'qvtool/ClientQVTool/QVSalesAnaysis': (ask) => ok(null, analyseSales(ask)),
    'api/Report/SalePosReport/Gross': (ask) => ok(analyseProfit(ask)),
    'qvtool/ClientQVTool/QvGross': (ask) => ok(null, analyseProfit(ask)),
    'api/Report/BranchReport/BranchAnalysis': compareBranches,
    'qvtool/ClientQVTool/QVBranchAnalysis': compareAllBranches,
    'api/Report/ItemReport/UnitPriceInfo': (ask) => ok(countTickets(ask)),
    'qvtool/ClientQVtool/UnitPriceInfo': (ask) => ok(countTickets(ask)),
  },
}
