/*
 * Checks the shelf life warnings from a scan to the confirmed update, and who gets in by the
 * official account's link. `read` plays the scanner, and `told` gives the messages shown so far.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { isAsking, relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, isOn, runScreens, shown } from '@/kit/testing'
import { setHome } from '@/platform/screens/stack'
import ShelfLife from './shelfLife.vue'

const route = 'pages/pageStock/shelfLife/shelfLife'
const workplace = 'pages/workplace/workplace'
const { told } = runScreens({
  [route]: ShelfLife,
  [workplace]: undefined,
})

test('warnings are marked as dealt with, and a refusal leaves them as they were', async () => {
  const read = connectScanner()
  const backend = await loggedInBackend()
  relaunch(route)
  await shown('临期')
  const [code = ''] = textsOf('article p')
  const asked = () => backend.received.filter(({ path }) => path.includes('GetShelfLife')).length
  const before = asked()
  read(code)
  await vi.waitUntil(() => document.querySelector('[role=switch]'))
  // The scan narrows the list to one article without another request: the count is the same as
  // before.
  expect([textsOf('article p'), asked()]).toEqual([[code], before])

  await tap('[role=switch]')
  backend.trouble = { status: 404, path: 'UpdateShelfLife' }
  await tap('确定')
  // Waits until the refusal has been told and its dialog is gone.
  await vi.waitUntil(() => told().length > 0 && !isAsking.value)
  // The switch was tapped once and must still be on, so the choice isn't lost with the refusal.
  expect(document.querySelector('[role=switch]')?.getAttribute('aria-checked')).toBe('true')
  backend.trouble = {}
})

test.each([
  ['varsen', route, []],
  ['morvel', workplace, ['您暂无权限访问此页面！']],
] as const)('%s: the link of the official account', async (edition, shownRoute, messages) => {
  // A refused operator is sent home, so home has to be set before the launch.
  setHome(workplace)
  await loggedInBackend(edition)
  relaunch(route, { from: 'gzh' })
  if (edition === 'varsen') await shown('临期')
  await isOn(shownRoute)
  expect(told()).toEqual(messages)
})
