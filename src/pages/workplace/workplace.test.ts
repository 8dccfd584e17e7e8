/*
 * Runs the workplace screen against a test back end and reads the turnover from the page. The
 * tests cover repeated requests, the switch between branches, figures that are refused while the
 * rights are still on their way, and loading again after a failure. Each logs in before it shows
 * the screen, and sets any trouble of the back end in between, so that the first requests already
 * meet it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { session } from '@/common/session'
import { pause } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { showScreen } from '@/kit/home/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import Workplace from './workplace.vue'

const turnover = () => textsOf('.turnover .value')[0]
/**
 * The placeholder '--' has no digit, so it doesn't count as a figure, nor does a missing element.
 */
const hasFigures = () => vi.waitUntil(() => /\d/.test(turnover() ?? ''))

beforeEach(() => dialogState.modal?.answer(false))

test('nothing is asked twice, and whoever comes back sees the figures at once', async () => {
  const backend = await loggedInBackend()
  showScreen(Workplace)
  await hasFigures()
  await vi.waitUntil(() => backend.received.some(({ path }) => path.endsWith('AddAgreementLog')))
  // Whole requests are compared as texts: the same path may come twice if anything else in the
  // request differs.
  const asked = backend.received.map((request) => JSON.stringify(request))
  expect(new Set(asked).size).toBe(asked.length)

  // From here the back end gives no answers, so the second screen can show figures only from what
  // the first visit left behind.
  backend.trouble = { silent: true }
  showScreen(Workplace)
  await hasFigures()
})

// The picked branch must end up in reportselectBranchName, the one worked for in selectBranchName.
// They can differ: on varsen, 1001 picks 全部门店 but works for 总部.
test.each<[keyof typeof tenants, operator: string, picked: string, works: string]>([
  ['varsen', '1001', '文三路店', '文三路店'],
  ['varsen', '1001', '全部门店', '总部'],
  ['varsen', '1002', '总部', '文三路店'],
  ['rt', '1001', '文三路店', '总部'],
])('on %s, %s picks %s and works for %s', async (edition, operator, picked, works) => {
  await loggedInBackend(edition, operator)
  showScreen(Workplace)
  await hasFigures()
  const before = turnover()
  await tap('.branch-bar button')
  await tap(picked)
  // Nor does the old figure stand under the new name until the answer comes.
  expect(turnover()).toBe('--')
  await hasFigures()
  const after = turnover()
  expect(after).not.toBe(before)
  // Whoever comes back from another tab finds the branch that the reports are about.
  const { hooks } = showScreen(Workplace)
  // The refresh loads the figures anew, so an equal turnover means that the picked branch was
  // asked for again, not just kept on the page.
  for (const refresh of hooks.pullDownRefresh) await refresh()
  expect(turnover()).toBe(after)
  const { selectBranchName, reportselectBranchName } = session
  expect([selectBranchName, reportselectBranchName]).toEqual([works, picked])
})

test('the figures come beside the rights, and a refusal of that is told to nobody', async () => {
  const backend = await loggedInBackend()
  // The rights take 200 ms, which leaves time to see the figures refused, and 50 ms more, while
  // operatorGrant is still null.
  backend.trouble = { path: 'GetOperatorGrant', delay: 200 }
  const figures = () =>
    backend.received.filter(({ path }) => path.endsWith('QueryHomeStatisticsInfo')).length
  const { http } = platform
  const refusal = { status: 200, body: '{"Code":1,"Message":"没有权限"}' }
  const send: typeof http.send = async (message) => {
    // The request still reaches the back end, where figures() counts it; only the answer is
    // swapped.
    const answer = await http.send(message)
    return message.url.endsWith('QueryHomeStatisticsInfo') ? refusal : answer
  }
  usePlatform({ http: { ...http, send } })
  showScreen(Workplace)
  await vi.waitUntil(() => figures() === 1)
  await pause(50)
  expect([session.operatorGrant, dialogState.modal]).toEqual([null, null])
  // Nothing here refreshes the screen, so the figures that now come are those it asks for again by
  // itself.
  usePlatform({ http })
  await hasFigures()
  expect(dialogState.modal).toBeNull()
})

test('what could not be loaded comes with the next pull', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { status: 404, path: 'GetOperatorGrant' }
  const { hooks } = showScreen(Workplace)
  await vi.waitUntil(() => document.body.textContent.includes('加载失败，请下拉刷新'))
  backend.trouble = {}
  // Each hook is awaited, so the turnover can be read right after, without hasFigures.
  for (const refresh of hooks.pullDownRefresh) await refresh()
  expect(turnover()).toMatch(/\d/)
})
