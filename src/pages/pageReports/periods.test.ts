/*
 * Tests the reports on months and years, and the stories told about them, with the clock held in
 * the middle of June 2026. Ranges and the latest month on offer follow from that date, so the
 * expected texts are fixed. Some tests make the back end fail for one path and then let it
 * recover, to see that a failure stays where it belongs and that loading again mends it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { tenants } from '../../../backend/testing'
import { loggedInBackend } from '../../../backend/testing'
import { relaunch, topScreen } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown, shows } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import Monreport from './monreport/monreport.vue'
import Report from './report/report.vue'
import ReportOfMonth from './reportOfMonth/reportOfMonth.vue'
import ReportOfYear from './reportOfYear/reportOfYear.vue'
import YearReport from './yearReport/yearReport.vue'

const month = 'pages/pageReports/reportOfMonth/reportOfMonth'
const year = 'pages/pageReports/reportOfYear/reportOfYear'
const months = 'pages/pageReports/monreport/monreport'
const monthStory = 'pages/pageReports/report/report'
const yearStory = 'pages/pageReports/yearReport/yearReport'
runScreens({
  [month]: ReportOfMonth,
  [year]: ReportOfYear,
  [months]: Monreport,
  [monthStory]: Report,
  [yearStory]: YearReport,
})

// Only `Date` is faked; timers stay real, or the waiting in these tests would never end. Months
// count from 0, so 5 is June.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 15) }))
afterEach(() => void vi.useRealTimers())

test('another month is asked for, and after a failure no old figures stand under it', async () => {
  const backend = await loggedInBackend()
  relaunch(month)
  await shown('2026-06-01 ~ 2026-06-30')
  await vi.waitUntil(() => textsOf('.figure-tiles strong').length > 0)
  await tap('客流量')

  backend.trouble = { path: 'monthreport', status: 400 }
  await tap('.period-button')
  await pickDay('2024', '02')
  await shown('加载失败')
  // The figures are hidden and not removed. The same element is kept here to see it come back
  // after the reload.
  const page = document.querySelector<HTMLElement>('.load-failed + div')
  expect(page?.style.display).toBe('none')

  backend.trouble = {}
  await tap('重新加载')
  await vi.waitUntil(() => page?.style.display === '')
  // February of a leap year: the end has to come from the calendar, as a fixed 28 would lose a
  // day.
  expect(backend.received.at(-1)?.params).toMatchObject({
    BeginDate: '2024-02-01',
    EndDate: '2024-02-29',
    TopCount: 50,
  })
})

// A year still running ends today, hence 2 January, while a past one ends on 31 December. A month
// is shown whole even when it has just begun.
test.each([
  [month, ['2027', '01'], '2027-01-01 ~ 2027-01-31', ['2026', '12'], '2026-12-01 ~ 2026-12-31'],
  [year, ['2027'], '2027-01-01 ~ 2027-01-02', ['2026'], '2026-01-01 ~ 2026-12-31'],
])('%s can be left open over New Year', async (route, next, nextDays, last, lastDays) => {
  vi.setSystemTime(new Date(2026, 11, 31))
  await loggedInBackend()
  await getOperatorGrant()
  relaunch(route)
  await shown(lastDays)
  // The clock moves on while the screen is open, so a today remembered from its start would give
  // the wrong range or refuse the new year.
  vi.setSystemTime(new Date(2027, 0, 2))
  await tap('.period-button')
  await pickDay(...next)
  await shown(nextDays)
  await tap('.period-button')
  await pickDay(...last)
  await shown(lastDays)
})

test.each(['varsen', 'rt'] satisfies (keyof typeof tenants)[])(
  '%s: each slide of a month waits for its own answer',
  async (edition) => {
    const backend = await loggedInBackend(edition)
    // Fails just the calls whose path matches, so the other slides can show their content next to
    // the one that failed.
    backend.trouble = { path: 'SaleCount', status: 400 }
    relaunch(months)
    // In mid-June the last month on offer is May, the latest one that is complete.
    await vi.waitUntil(() => textsOf('.monreport > button').at(-1) === '5月')
    await tap('5月')
    await isOn(monthStory)
    expect(topScreen()?.options).toEqual({ date: '202605' })
    await shown('5月会员消费')
    await vi.waitUntil(() => textsOf('ol li').length === 20)
    await shown('加载失败')
    expect(shows('5月来客数')).toBe(false)

    backend.trouble = {}
    await tap('重新加载')
    await shown('5月来客数')
  },
)

test.each([
  ['varsen', '晨光超市连锁', true],
  ['rt', '老街杂货店', false],
] satisfies [keyof typeof tenants, string, boolean][])(
  '%s: a year tells what it has, whatever is wrong with a list',
  async (edition, name, sellsWholesale) => {
    await loggedInBackend(edition)
    relaunch(yearStory)
    await shown(`${name}商户`)
    // A single customer comes without a list around it.
    expect(shows('最信赖你的都有：')).toBe(sellsWholesale)
    // Both editions must reach the same headings, with or without the wholesale part. Empty
    // headings are left out of the comparison.
    expect(textsOf('h2').filter(Boolean)).toEqual(['每月收入', '每月交易笔数', '会员消费'])
  },
)

test('stories leave out what was earned for who may not see it', async () => {
  await loggedInBackend('varsen', '1003')
  relaunch(monthStory, { date: '202605' })
  await shown('收入结构')
  // Means something only after the wait above: on a screen still empty, the text would be missing
  // for anybody.
  expect(shows('利润')).toBe(false)
  relaunch(yearStory)
  await shown('全年总收入')
  expect(['利润', '毛利率'].filter(shows)).toEqual([])
})
