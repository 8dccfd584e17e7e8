/*
 * Walks from the list of goods to the purchase prices of one and back, with a test back end and a
 * simulated scanner. The test checks the latest search request as well as what is on the screen,
 * and lets the prices fail once before they load.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { back, relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, isOn, runScreens, shown } from '@/kit/testing'
import Prices from './detail.vue'
import Goods from './list.vue'

const GOODS = 'pages/pagePOSheet/historyPurchasePrice/list'
const PRICES = 'pages/pagePOSheet/historyPurchasePrice/detail'
runScreens({ [GOODS]: Goods, [PRICES]: Prices })

test('a goods is found by category or scan, and shows what it cost', async () => {
  const read = connectScanner()
  const backend = await loggedInBackend()
  const asked = () => backend.received.findLast(({ path }) => path.endsWith('/QueryItem'))?.params
  relaunch(GOODS)
  await shown('食品')
  await tap('食品')
  await vi.waitUntil(() => asked()?.CategoryIds === 1)

  read('6901000003005')
  await vi.waitUntil(() => textsOf('.qv-order-item .name').length === 1)
  // A scan searches all categories by exact code, so the category 1 chosen before must be gone.
  expect(asked()).toMatchObject({ CategoryIds: 0, IsPreciseQuery: true })
  expect(textsOf('[aria-current=true]')).toEqual(['全部'])

  // Set before the tap, because the price screen loads as it opens; it is lifted before the retry.
  backend.trouble = { status: 404, path: 'PurchasePrice' }
  await tap('.qv-order-item .name')
  await isOn(PRICES)
  await shown('重新加载')
  backend.trouble = {}
  await tap('重新加载')
  await shown('【G0001】杭州晨光食品批发有限公司')
  back()
  await isOn(GOODS)
})
