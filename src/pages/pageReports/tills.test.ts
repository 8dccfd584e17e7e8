/*
 * Compares figures that reach the app by different ways, so that reports on the same period agree
 * with each other rather than with fixed amounts. Some tests call the report services directly,
 * others open the screens on takings, cashiers and oddities and follow them by taps. The period of
 * yesterday is worked out once on loading and shared by several tests; the rest take their own.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { isVarsen } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { isOn, runScreens, shown } from '@/kit/testing'
import {
  getOperatorExceptionLogList,
  getMemberAnaysis,
  getPaymentOper,
  getPaymentRanking,
  getPurchaseItemCollection,
  getReportHome,
  getReportHomeAndSet,
  getTransactionDetails,
  rptMemberConsumptionDetail,
} from '@/services/report'
import { approvePOSheet, getPOSheetList } from '@/services/poSheet'
import { END_OF_DAY, getPeriods, periodNames } from '@/utils/periods'
import CashierOddities from './abnormalOperationOfCashier/components/CashierOddities.vue'
import OperDetails from './operDetails/operDetails.vue'
import Salesdz from './salesdz/salesdz.vue'
import { ticketConditions } from './transactionDetails/conditions'

const takings = 'pages/pageReports/salesdz/salesdz'
const cashier = 'pages/pageReports/operDetails/operDetails'
const oddities = 'pages/pageReports/abnormalOperationOfCashier/abnormalOperationOfCashier'
runScreens({
  [takings]: Salesdz,
  [cashier]: OperDetails,
  [oddities]: CashierOddities,
})

const days = { ...getPeriods().yesterday, rangeName: periodNames.yesterday }
const branch = { Id: 0, Name: '全部门店' }
/**
 * The same day as above in the form that the services ask for, with the end stretched by
 * END_OF_DAY.
 */
const query = { StartDate: days.startDate, EndDate: days.endDate + END_OF_DAY, BranchId: 0 }

test.each(['varsen', 'rt'] satisfies (keyof typeof tenants)[])(
  '%s: ways of payment, cashiers, tickets and members add up to the takings of the home screen',
  async (edition) => {
    await loggedInBackend(edition)
    const { startDate, endDate } = getPeriods().lastWeek
    const week = { StartDate: startDate, EndDate: endDate + END_OF_DAY, BranchId: 0, PageIndex: 0 }
    // The two home reports get the bare end date, the others the one with END_OF_DAY. Payments by
    // cashier are asked for in one edition only; elsewhere undefined takes their place in the
    // result.
    const [home, figures, ways, sold, members, visits, cashiers] = await Promise.all([
      getReportHome({ ...week, EndDate: endDate }),
      getReportHomeAndSet({ BranchId: 0, BeginDate: startDate, EndDate: endDate, DateType: '' }),
      getPaymentRanking(week),
      getTransactionDetails(week),
      getMemberAnaysis(week),
      rptMemberConsumptionDetail({ ...week, OperatorId: 0 }),
      isVarsen() ? getPaymentOper(week) : undefined,
    ])
    const total = Number(home?.Data.Amt)
    // Without this, reports that are all empty would agree at 0 and the test would prove nothing.
    expect(total).toBeGreaterThan(0)
    expect(ways?.Data.TotalAmount).toBe(total)
    expect(sold?.Data.TotalAmount).toBe(total)
    expect(sold?.Data.OrderCount).toBe(home?.Data.BillCount)
    const perCashier = cashiers?.rows.reduce((all, { Amount }) => all + Number(Amount), 0)
    // Adding up fractions can leave tiny differences, so the sum only has to come close.
    if (cashiers) expect(perCashier).toBeCloseTo(total)
    // A way of payment that was not used counts as 0.
    const paidBy = (way: string) =>
      ways?.Data.PaymentList?.find(({ Name }) => Name === way)?.Amount ?? 0
    expect(members?.Data.ConsumptionAmount).toBe(paidBy('储值卡'))
    // Refunds are negative among the payments but positive on the home screen: -50 there is 50
    // here.
    expect(home?.Data.TotalReturn).toBe(-Number(paidBy('退款')))
    const spent = figures?.Data.BusinessDatas.find(({ Name }) => Name === 'MemberConsume')
    expect(visits?.Data.TotalAmount).toBe(spent?.Value)
  },
)

test('a cashier leads to what they took, also when the cashiers came only at the second try', async () => {
  const backend = await loggedInBackend()
  // Fails the cashiers alone, so the rest of the screen can be checked while they are missing.
  backend.trouble = { status: 400, path: 'PaymentOper' }
  relaunch(takings, { days, branch })
  await shown('重新加载')
  // What was paid is told all the same, and what is below 0 too.
  expect(textsOf('.bar-list li').some((text) => /^退款￥-\d/.test(text))).toBe(true)
  // Has to be lifted before the tap, or the second try would fail too.
  backend.trouble = {}
  await tap('重新加载')
  await vi.waitUntil(() => textsOf('.row[tabindex]').length > 1)
  await tap('.row[tabindex]')
  await isOn(cashier)
  expect(topScreen()?.options).toMatchObject({ days, branch })
  await shown('门店销售')
  // The figures start folded away, and one tap on the heading opens exactly one block of them.
  expect(textsOf('.figure-rows')).toEqual([])
  await tap('.fold-head')
  expect(textsOf('.figure-rows')).toHaveLength(1)
})

test('tickets come in pages, of which the first has the number 0', async () => {
  const backend = await loggedInBackend()
  const pages = await Promise.all(
    [0, 1].map((PageIndex) => getTransactionDetails({ ...query, PageIndex })),
  )
  // The request carries the branch under the name BranId, and page 0 goes out as 0 instead of
  // being raised to 1.
  expect(backend.received[0]?.params).toMatchObject({ BranId: 0, PageIndex: 0 })
  const ids = pages.flatMap((page) => page?.rows.map(({ SaleMasterId }) => SaleMasterId))
  // Twenty tickets from each page, none of them twice. If 0 and 1 meant the same page, only 20
  // would be left.
  expect(new Set(ids).size).toBe(40)
})

test.each([
  ['varsen', '1001', '全部门店 总部 文三路店', '全部 林晓梅 陈志强 王小燕'],
  ['rt', '1001', '全部门店 总部 文三路店', '全部 林晓梅 陈志强 王小燕'],
  ['rt', '1002', '文三路店', '全部 陈志强 王小燕 孙丽'],
] as const)(
  '%s: operator %s finds the tickets of %s, and there those of %s',
  async (edition, operator, branches, cashiers) => {
    await loggedInBackend(edition, operator)
    await refreshBranches()
    const { branch: branchRow, cashier: cashierRow } = ticketConditions()
    const offered = await branchRow.list({})
    // The cashiers depend on the branch, so the first one offered is passed on as if it had been
    // chosen.
    const staff = await cashierRow.list({ branch: offered[0] })
    const namesOf = (list: readonly Choice[]) => list.map(({ Name }) => Name).join(' ')
    // Matching a string looks for it within the names, so more may follow, but these have to stand
    // together in this order.
    expect(namesOf(offered)).toMatch(branches)
    expect(namesOf(staff)).toMatch(cashiers)
  },
)

test('cashiers of one name have a slice each', async () => {
  await loggedInBackend()
  const reply = await getOperatorExceptionLogList({ ...query, PageIndex: 0 })
  // Counts the cashiers by OperId, as counting by name would merge two of them.
  const cashiers = new Set(reply?.rows.map(({ OperId }) => OperId))
  relaunch(oddities, { days, branch })
  await vi.waitUntil(() => textsOf('.pie-chart li').length > 0)
  expect(textsOf('.pie-chart li')).toHaveLength(cashiers.size)
  // Two people bear this name, and the chart has to list both.
  expect(textsOf('.pie-chart li span').filter((name) => name === '王小燕')).toHaveLength(2)
})

test('what is approved in the app counts among the orders', async () => {
  await loggedInBackend()
  const { startDate, endDate } = getPeriods().today
  const ordered = async () => {
    const today = { StartDate: startDate, EndDate: endDate + END_OF_DAY, BranchId: 0 }
    const reply = await getPurchaseItemCollection({ ...today, PageIndex: 0 })
    return Number(reply?.Data.TotalAmount)
  }
  // Taken before the approval, since only the difference shows that the sheet was added.
  const before = await ordered()
  // The casts to never merely get past the type check; at run time the objects go out as written.
  const list = await getPOSheetList({ Status: 0, PageIndex: 0 } as never)
  const [sheet] = list?.rows ?? []
  await approvePOSheet(sheet as never)
  expect(await ordered()).toBeCloseTo(before + Number(sheet?.Amount))
})
