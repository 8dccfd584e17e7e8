import dayjs, { type Dayjs } from 'dayjs'
import { money, ratio, sum } from './amounts'
import { branchesIn, chance, takingsOn } from './figures'
import { goodsOf, type Goods } from './goods'
import type { Branch, Tenant } from './world'

/** What a branch sold of one goods within an hour. */
export interface Sale {
  goods: Goods
  billNo: string
  /** Such as "2026-12-30". */
  day: string
  hour: number
  /** The customers who paid then; of each hour, the first sale has them all. */
  bills: number
  qty: number
  amount: number
  cost: number
}

export type Trade = 'sales' | 'wholesale'

export interface SalesAsk {
  /** 0 for all. */
  BranchId?: number | string
  StartDate: string
  EndDate: string
}

const SALES_A_DAY = 45
const [FIRST_HOUR, LAST_HOUR] = [7, 21]
const WHOLESALE_COST = 0.88

/** Shares a total out by weights. Nothing is lost by rounding: the last one takes what is left. */
export function shareOut(total: number, weights: number[], round = money): number[] {
  const whole = weights.reduce((all, weight) => all + weight, 0)
  let left = total
  return weights.map((weight, index) => {
    const share = index === weights.length - 1 ? round(left) : round((total * weight) / whole)
    left -= share
    return share
  })
}

/** Of some goods more comes back than is sold, and some are sold at a loss. */
function salesOn(tenant: Tenant, branch: Branch, day: Dayjs, trade: Trade): Sale[] {
  const takings = takingsOn(branch, day)
  if (!takings[trade]) return []
  const { goods } = goodsOf(tenant)
  const lastHour = day.isSame(dayjs(), 'day') ? Math.min(dayjs().hour(), LAST_HOUR) : LAST_HOUR
  const firstHour = Math.min(FIRST_HOUR, lastHour)
  const seed = trade === 'sales' ? 100 : 1000
  const some = (index: number, thing: number) => chance(branch, day, seed + index * 7 + thing)

  const indices = Array.from({ length: SALES_A_DAY }, (_, index) => index)
  const weights = indices.map((index) => (index % 20 === 19 ? -0.2 : 0.2 + some(index, 2) ** 3 * 3))
  const costs = indices.map((index) => (index % 11 === 10 ? 1.2 : 0.6 + some(index, 3) * 0.3))
  const amounts = shareOut(takings[trade], weights)
  const cost = trade === 'sales' ? takings.cost : takings.wholesale * WHOLESALE_COST
  const costShares = shareOut(
    cost,
    amounts.map((amount, index) => amount * (costs[index] ?? 0)),
  )
  const customers = trade === 'sales' ? takings.bills : takings.wholesaleBills
  const busyHours = Math.min(lastHour - firstHour + 1, customers)
  const hours = indices.map((index) => firstHour + Math.floor(some(index, 1) * busyHours))
  const isFirst = hours.map((hour, index) => hours.indexOf(hour) === index)
  const furtherBills = shareOut(
    customers - isFirst.filter(Boolean).length,
    isFirst.map((is, index) => (is ? 1 + some(index, 4) : 0)),
    Math.floor,
  )
  const date = day.format('YYYY-MM-DD')
  return indices.map((index) => {
    const sold = goods[Math.floor(some(index, 0) * goods.length)] as Goods
    const amount = amounts[index] ?? 0
    const pieces = Math.max(1, Math.round(Math.abs(amount) / sold.SalePrice))
    return {
      goods: sold,
      billNo: `${branch.Code}${date.replaceAll('-', '')}${String(index + 1).padStart(6, '0')}`,
      day: date,
      hour: hours[index] ?? firstHour,
      bills: Number(isFirst[index]) + (furtherBills[index] ?? 0),
      qty: Math.sign(amount) * pieces,
      amount,
      cost: costShares[index] ?? 0,
    }
  })
}

/** What there was on each of these days in each branch that is asked for. */
export function onEachDay<Thing>(
  tenant: Tenant,
  { BranchId = 0, StartDate, EndDate }: SalesAsk,
  find: (branch: Branch, day: Dayjs) => Thing[],
): Thing[] {
  const first = dayjs(StartDate).startOf('day')
  const days = dayjs(EndDate).diff(first, 'day') + 1
  return branchesIn(tenant, Number(BranchId)).flatMap((branch) =>
    Array.from({ length: days }, (_, index) => find(branch, first.add(index, 'day'))).flat(),
  )
}

/** What was sold in these days. It adds up to the takings that the home figures tell. */
export const salesIn = (tenant: Tenant, ask: SalesAsk, trade: Trade = 'sales'): Sale[] =>
  onEachDay(tenant, ask, (branch, day) => salesOn(tenant, branch, day, trade))

/** What these sales make together, by the names that most reports use. */
export function sumOf(sales: Sale[]) {
  const total = (of: 'qty' | 'amount' | 'cost' | 'bills') => sum(sales.map((sale) => sale[of]))
  const SaleAmount = total('amount')
  const CostAmount = total('cost')
  const GrossProfit = money(SaleAmount - CostAmount)
  return {
    SaleQty: total('qty'),
    SaleAmount,
    CostAmount,
    GrossProfit,
    GrossProfitPercent: money(ratio(GrossProfit, Math.abs(SaleAmount)) * 100),
    Bills: total('bills'),
  }
}

/** Rows in the order of a field. */
export const inOrder = <Row extends object>(
  rows: Row[],
  { Column, direction }: { Column: string; direction: number },
) =>
  rows.toSorted((a, b) => {
    const [one, other] = [a, b].map((row) => row[Column as keyof Row] as number | string)
    const order = one === other ? 0 : (one ?? '') < (other ?? '') ? -1 : 1
    return direction ? -order : order
  })
