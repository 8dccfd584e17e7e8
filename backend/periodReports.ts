import dayjs, { type Dayjs } from 'dayjs'
import { money, ratio } from './amounts'
import { branchesIn, takingsOf, type Total } from './figures'
import { goodsOf } from './goods'
import { inOrder, salesIn, sumOf } from './sales'
import { categoryOn, groupBy } from './salesReports'
import { ok, type Area, type Ask } from './server'

interface PeriodAsk {
  BeginDate: string
  EndDate: string
  BranchId: number
  /** How many of the best goods are wanted. */
  TopCount?: number
  /** Tells the change against the month before, in percent. */
  MonthProportion?: boolean
}

const sumsOf = (total: Total, days: number) => ({
  SaleAmount: total('sales'),
  DaySaleAmount: money(ratio(total('sales'), days)),
  SaleCostAmount: total('cost'),
  SaleGrossProfitAmount: money(ratio(total('sales') - total('cost'), total('sales')) * 100),
  SaleCount: total('bills'),
  DaySaleCount: money(ratio(total('bills'), days)),
  CustomerAveragePrice: money(ratio(total('sales'), total('bills'))),
  MemberAveragePrice: money(ratio(total('memberSales'), total('memberVisits'))),
  MemberConsumptionAmount: total('memberSales'),
  MemberConsumptionPercentDesc: money(ratio(total('memberSales'), total('sales')) * 100),
  MemberConsumptionCount: total('memberVisits'),
})

const savingsOf = (total: Total) => ({
  MemberNewSavingAmount: total('savings'),
  MemberNewCount: total('newMembers'),
  MemberSavingAmount: money(total('savings') * 0.35),
})

type Figures = Record<string, number>

/** The figures, each with its change. */
const besides = (now: Figures, before: Figures) =>
  Object.fromEntries(
    Object.entries(now).flatMap(([name, value]) => {
      const last = before[name] ?? 0
      return [
        [name, value],
        [`${name}MonthProportion`, money(ratio(value - last, last) * 100)],
      ]
    }),
  )

function tellPeriod({ tenant, params }: Ask<PeriodAsk>, unit: 'day' | 'month') {
  const { BeginDate, EndDate, BranchId, TopCount, MonthProportion } = params
  const branches = branchesIn(tenant, BranchId)
  const begin = dayjs(BeginDate)
  const today = dayjs().startOf('day')
  const end = today.isBefore(EndDate) ? today : dayjs(EndDate)
  const daysFrom = (first: Dayjs, last: Dayjs) => Math.max(last.diff(first, 'day') + 1, 0)
  const days = daysFrom(begin, end)
  const total = takingsOf(branches, begin, days)
  const last = begin.subtract(1, 'month')
  const lastDays = last.daysInMonth()
  const lastTotal = takingsOf(branches, last, lastDays)
  const tell = (figures: (total: Total, days: number) => Figures) =>
    MonthProportion
      ? besides(figures(total, days), figures(lastTotal, lastDays))
      : figures(total, days)

  const { categories } = goodsOf(tenant)
  const sales = salesIn(tenant, { BranchId, StartDate: BeginDate, EndDate: end.format() })
  const goods = groupBy(sales, (sale) => sale.goods).map(([{ Name: ItemName }, sold]) => ({
    ItemName,
    ...sumOf(sold),
  }))
  const steps = days && end.diff(begin, unit) + 1
  return ok({
    SumData: tell(sumsOf),
    MemberData: tell(savingsOf),
    MonthDatas: Array.from({ length: steps }, (_, index) => {
      const first = begin.add(index, unit)
      const stepEnd = first.endOf(unit)
      const own = takingsOf(branches, first, daysFrom(first, end.isBefore(stepEnd) ? end : stepEnd))
      return { Date: first.format(unit === 'day' ? 'YYYY-MM-DD' : 'YYYY-MM'), ...sumsOf(own, 1) }
    }),
    TopDatas: ['SaleAmount', 'SaleQty'].map((OrderField) => ({
      OrderField,
      DescOrderByDataList: inOrder(goods, { Column: OrderField, direction: 1 }).slice(0, TopCount),
    })),
    CategoryDatas: groupBy(sales, (sale) => categoryOn(categories, sale.goods.CategoryId, 0)).map(
      ([category, sold]) => ({ Name: category?.Name, SaleAmount: sumOf(sold).SaleAmount }),
    ),
    BranchDatas: branches.map((branch) => {
      const own = takingsOf([branch], begin, days)
      return { BranchName: branch.Name, SaleAmount: own('sales'), SaleCount: own('bills') }
    }),
  })
}

export const periodReports: Area = {
  calls: {
    'api/v1/itemreport/monthreport': (ask: Ask<PeriodAsk>) => tellPeriod(ask, 'day'),
    'api/v1/itemreport/yearreport': (ask: Ask<PeriodAsk>) => tellPeriod(ask, 'month'),
  },
}
