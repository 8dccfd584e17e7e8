/*
 * Opens five member reports against a simulated back end and checks what they draw or ask for.
 * Each test logs in, relaunches a route with the days and branch as its options, and waits for a
 * text or element before reading cells, because those depend on answers that come later.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { runScreens, shown } from '@/kit/testing'
import Member from './member/member.vue'
import MemberStored from './memberStored/memberStored.vue'
import ProjectRechargeDetail from './projectRechargeDetail/projectRechargeDetail.vue'
import RptMemberConsumptionDetail from './rptMemberConsumptionDetail/rptMemberConsumptionDetail.vue'
import RptMemberScoreDetail from './rptMemberScoreDetail/rptMemberScoreDetail.vue'

const analysis = 'pages/pageReports/member/member'
const savings = 'pages/pageReports/memberStored/memberStored'
const projects = 'pages/pageReports/projectRechargeDetail/projectRechargeDetail'
const visits = 'pages/pageReports/rptMemberConsumptionDetail/rptMemberConsumptionDetail'
const points = 'pages/pageReports/rptMemberScoreDetail/rptMemberScoreDetail'
runScreens({
  [analysis]: Member,
  [savings]: MemberStored,
  [projects]: ProjectRechargeDetail,
  [visits]: RptMemberConsumptionDetail,
  [points]: RptMemberScoreDetail,
})

const days = { startDate: '2026-12-01', endDate: '2026-12-07', rangeName: '2026-12-01~2026-12-07' }
const branch = { Id: 800011, Name: '文三路店' }

test.each<[keyof typeof tenants, string, boolean]>([
  ['varsen', '会员积分合计', true],
  ['quaden', '会员赠送余额', true],
  ['dalvo', '会员储值余额', true],
  // The older back end tells it as a total alone.
  ['rt', '会员储值余额', false],
])('%s knows %s', async (edition, last, hasDays) => {
  await loggedInBackend(edition)
  relaunch(analysis, { days, branch })
  await vi.waitUntil(() => document.querySelector('.figure-rows'))
  await tap(last)
  // Points are a bare number such as 1,234, while balances start with ￥ and a digit, so the wrong
  // kind of format fails here.
  expect(textsOf('.chart-card strong')[0]).toMatch(last.includes('积分') ? /^[\d,]+$/ : /^￥\d/)
  expect(Boolean(document.querySelector('.curve-chart'))).toBe(hasDays)
})

test('payments from savings have a number that is no "all"', async () => {
  const backend = await loggedInBackend()
  relaunch(savings, { days, branch, kind: { Id: 0, Name: '销售付款' } })
  // Id 0 is falsy: a report that tested the choice for truth would drop it, and payments of other
  // kinds would come too.
  await shown('余额：')
  expect(backend.received[0]?.params).toMatchObject({ TransType: 0, MemberQuery: '' })
  // However many rows there are, a set of their labels has one entry, so a single row of another
  // kind fails.
  expect(new Set(textsOf('.row [role=cell]:nth-child(2) > span'))).toEqual(new Set(['销售付款']))
})

test('whoever has paid for a project is named, members or not', async () => {
  await loggedInBackend()
  relaunch(projects, { days, branch })
  await shown('上门保洁')
  const payers = textsOf('.row [role=cell]:first-child > span')
  // No payer's cell may be blank, whereas the code starting with K has to turn up only once.
  expect(payers).not.toContain('')
  expect(payers.some((code) => code.startsWith('K'))).toBe(true)
})

test('a gift for points is told, and so is the receipt behind a visit', async () => {
  await loggedInBackend()
  relaunch(points, { days, branch })
  await shown('积分兑换')
  await tap('积分兑换 -50')
  await shown('兑换礼品名称')

  // The login and its back end serve both halves; only the screen is replaced.
  relaunch(visits, { days, branch })
  await shown('消费单号')
  await tap('.report-cards button')
  await shown('谢谢惠顾')
})
