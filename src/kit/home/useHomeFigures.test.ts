/*
 * Checks the home figures across changes of day, branch, range and rights. showHome logs in for
 * one edition, turns on price rights and trends, and loads today's figures for all branches; the
 * tests then move the clock, the branch or the rights and read again. Turnover is read as the text
 * of `Amt`, so masking and the "--" of missing data show up in it too.
 */
import { markRaw, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { session } from '@/common/session'
import { platform } from '@/common/wxp'
import { showWidget, tap, textsOf } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import type { HomeReport } from '@/services/report'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import { readFigure } from './figures'
import TurnoverCard from './TurnoverCard.vue'
import { useHomeFigures } from './useHomeFigures'

// Just Date is faked: the delay of a slow answer and waitUntil still run on real timers. The start
// at 23:50 gives nearly a full day of business and lies ten minutes from the next day.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime('2026-10-24 23:50')
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** Today's figures of all branches, with everything that the edition shows. */
async function showHome(edition: 'varsen' | 'rt' = 'varsen') {
  const backend = await loggedInBackend(edition)
  session.hasInPriceGrant = true
  const branchId = ref(0)
  const figures = useHomeFigures(() => branchId.value)
  figures.showTrend.value = true
  await figures.getReportData()
  return { backend, branchId, figures, turnover: () => figures.figure('Amt').text }
}

test('after midnight, today is another day', async () => {
  const { backend, figures, turnover } = await showHome()
  const before = turnover()
  vi.setSystemTime('2026-10-25 00:10')
  await figures.getReportData()
  expect(backend.received.at(-1)?.params).toMatchObject({
    DateType: 'today',
    BeginDate: '2026-10-25',
    EndDate: '2026-10-25 23:59:59.997',
  })
  expect(Number(turnover())).toBeLessThan(Number(before) / 10)
})

test('an answer that was overtaken is dropped', async () => {
  const { backend, branchId, figures, turnover } = await showHome()
  const ofAll = turnover()
  backend.trouble = { delay: 50 }
  branchId.value = session.branchId
  const overtaken = figures.getReportData()
  // The slow request must have been received before the trouble is lifted, or it would no longer
  // be the slow one.
  await vi.waitUntil(() => backend.received.length === 2)
  backend.trouble = {}
  branchId.value = 0
  await figures.getReportData()
  // Waiting for it proves the drop: it began as load 2, and load 3 has been counted since.
  await overtaken
  expect(turnover()).toBe(ofAll)
})

test('after a failure the figures stay, unless they are of another branch', async () => {
  const { branchId, figures, turnover } = await showHome()
  const ofAll = turnover()
  vi.spyOn(platform.network, 'type').mockReturnValue('none')
  // Branch and period are the same as before, so the failed load leaves the data in place.
  await figures.getReportData(false)
  expect(turnover()).toBe(ofAll)
  vi.setSystemTime('2026-10-25 08:00')
  branchId.value = session.branchId
  await figures.getReportData()
  expect(turnover()).toBe('--')
  // They are asked for again when the operator comes back.
  expect(figures.period().askedOn).toBe('2026-10-24')
})

test.each([
  ['varsen', '今天', true],
  ['varsen', '2026-10-01~2026-10-24', false],
  ['rt', '今天', false],
] as const)('on %s, %s is compared with the days before: %s', async (edition, rangeName, has) => {
  const { figures } = await showHome(edition)
  await figures.dateChange({ startDate: '2026-10-01', endDate: '2026-10-24', rangeName })
  expect(figures.figure('Amt').change !== undefined).toBe(has)
})

test('a margin is rounded once, and is 0 without sales or profit', async () => {
  const { figures, turnover } = await showHome('rt')
  const margin = (Number(figures.figure('GrossAmount').text) / Number(turnover())) * 100
  expect(figures.figure('GrossRate').text).toBe(`${margin.toFixed(2)}%`)
  // As a percentage this is a little less than 0.035.
  expect(readFigure('GrossRate', { GrossRate: 0.00035 } as HomeReport).text).toBe('0.04%')
  // At midnight sharp there are no sales, and a division by zero must not show as NaN.
  vi.setSystemTime('2026-10-25 00:00')
  await figures.getReportData()
  expect(figures.figure('GrossRate').text).toBe('0.00%')

  alterAnswers('QVHome', (reply: Partial<HomeReport>) => delete reply.GrossAmount)
  vi.setSystemTime('2026-10-25 12:00')
  // This asks for the same branch and day as the request at midnight, so the cache is passed over
  // to get the altered answer.
  await figures.getReportData(false)
  expect(Number(turnover())).toBeGreaterThan(0)
  expect(figures.figure('GrossRate').text).toBe('0.00%')
})

test('figures that the operator may not see are masked, and explain nothing', async () => {
  const { figures, turnover } = await showHome()
  // In a reactive proxy Vue would unwrap the refs within `figures`; markRaw keeps them as the
  // composable returns them.
  showWidget(TurnoverCard, { figures: markRaw(figures) })
  session.hasInPriceGrant = false
  expect(figures.figure('GrossAmount')).toEqual({ text: '***', change: undefined })
  expect(figures.figure('Amt')).toEqual({ text: expect.any(String), change: expect.any(Number) })
  await tap('毛利额')
  expect(dialogState.toast).toBe('暂无进价权限')

  figures.toggleEye()
  // A second instance reads the eye from the cache, which shows that the toggle was stored.
  expect([turnover(), useHomeFigures(() => 0).eyeOpen.value]).toEqual(['***', false])
  await tap('.figures button')
  expect(textsOf('[role=dialog] h2')).not.toContain('实收金额')
  figures.toggleEye()
  await tap('.figures button')
  expect(textsOf('[role=dialog] h2')).toContain('实收金额')
})
