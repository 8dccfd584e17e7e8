/*
 * Runs the staged list of shipments against a simulated backend, by taps on the mounted screens,
 * and judges by the requests that the backend got and by the numbers shown. It covers a
 * requisition that becomes a shipment even if the answer is lost, a filter for today that is left
 * open past midnight, and a link from outside, which one edition lets in and the other sends to
 * the workplace.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { loggedInBackend, loseAnswers } from '../../../../backend/testing'
import { relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, sentTo, shown } from '@/kit/testing'
import { setAppVisible, setHome } from '@/platform/screens/stack'
import DOOrderQuery from '../DOOrderQuery/DOOrderQuery.vue'
import { routes } from '../shipmentRoutes'
import DOXYOrderList from './DOXYOrderList.vue'

const route = 'pages/pageDOOrder/DOXYOrderList/DOXYOrderList'
const workplace = 'pages/workplace/workplace'
const { told } = runScreens({
  [route]: DOXYOrderList,
  [routes.query]: DOOrderQuery,
  [workplace]: undefined,
})

// The midnight test puts a fake `Date` in place; left there, it would give later tests a wrong
// day.
afterEach(() => void vi.useRealTimers())

/**
 * Keeps only lines that look like a document number: word characters, a hyphen, digits and another
 * hyphen.
 */
const numbers = () => textsOf('.stage-list article .line').filter((text) => /^\w+-\d+-/.test(text))

test.each([false, true])('a requisition becomes one shipment; answer lost: %s', async (isLost) => {
  const backend = await loggedInBackend('dalvo')
  relaunch(route)
  await shown('YH000-')
  const [asked = ''] = numbers()
  const search = document.querySelector<HTMLInputElement>('.qv-search input')
  if (search) search.value = asked
  search?.dispatchEvent(new Event('input'))
  await tap('搜索')
  await vi.waitUntil(() => numbers().length === 1)
  if (isLost) loseAnswers('do/create')
  // The delay holds the first request open while the second tap on the row lands.
  backend.trouble = { path: 'do/create', delay: 100 }
  await tap('.stage-list article')
  await vi.waitUntil(() => sentTo(backend, 'do/create').length > 0)
  await tap('.stage-list article')
  await shown('DO000-')
  // For arrays `toMatchObject` compares the length too, so a second creation would fail here.
  expect(sentTo(backend, 'do/create')).toMatchObject([{ VoucherNo: asked }])
  const [made] = numbers()

  await tap('待配送')
  await shown('YH000-')
  expect(numbers()).not.toContain(asked)
  await tap('待拣货')
  await vi.waitUntil(() => numbers()[0] === made)
})

test('the documents of today are those of the next day after midnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-31T23:50:00') })
  const backend = await loggedInBackend('dalvo')
  const begins = () => sentTo(backend, 'do/index').map(({ BeginDate }) => BeginDate)
  relaunch(route)
  await shown('YH000-')
  await tap('待拣货')
  await tap('查询')
  await shown('今日')
  await tap('今日')
  await tap('确定')
  await vi.waitUntil(() => begins().length === 2)
  vi.setSystemTime(new Date('2027-04-01T00:10:00'))
  // Coming back to the front loads the list again. The first request had no such filter, hence
  // `slice(1)` below.
  setAppVisible(false)
  setAppVisible(true)
  await vi.waitUntil(() => begins().length === 3)
  expect(begins().slice(1)).toEqual(['2027-03-31', '2027-04-01'])
})

test.each([
  ['dalvo', route, []],
  ['varsen', workplace, ['您暂无权限访问此页面！']],
] as const)('%s: the link of the official account', async (edition, shownRoute, messages) => {
  setHome(workplace)
  await loggedInBackend(edition)
  relaunch(route, { from: 'gzh' })
  if (edition === 'dalvo') await shown('YH000-')
  await isOn(shownRoute)
  expect(told()).toEqual(messages)
})
