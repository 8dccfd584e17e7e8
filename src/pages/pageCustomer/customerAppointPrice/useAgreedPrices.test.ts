/*
 * Runs useAgreedPrices on a simulated backend without drawing a screen. The tests open the
 * composable, wait until its first load is over, then drive it by scan, find and savePrice as a
 * dialog would. Results are read from lines and edited, from the requests that the backend has
 * recorded, or from the stored prices themselves. Goods go by their index in the tenant's stock: 0
 * and 1 have a price from the start, 7 and 8 have none.
 */
import { expect, test, vi } from 'vitest'
import { goodsOf } from '../../../../backend/goods'
import type { Backend, Trouble } from '../../../../backend/server'
import { loggedInBackend } from '../../../../backend/testing'
import { sentTo } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { createWhslePrice, getWhslePriceList } from '@/services/partner'
import { useAgreedPrices } from './useAgreedPrices'

/** The first customer has agreed on the prices of six goods. */
const customer = { CustomerId: 1, BranchId: 800010 }
const priced = (Id: number, AppointPrice: number) => ({
  ...customer,
  ItemList: [{ Id, AppointPrice }],
})

/**
 * The trouble is set after the login, which must succeed, and before the composable asks for its
 * prices.
 */
async function open(trouble: Trouble = {}) {
  const backend = await loggedInBackend()
  backend.trouble = trouble
  const [tenant] = backend.world.tenants
  const goods = tenant ? goodsOf(tenant).goods : []
  const prices = useAgreedPrices(customer)
  await vi.waitUntil(() => prices.state.value !== 'loading')
  const codes = () => prices.lines.value.map(({ ItemCode }) => ItemCode)
  return { backend, prices, codes, codeOf: (index: number) => goods[index]?.Code ?? '' }
}

test.each([
  ['-1', '输入约定价不能为负数'],
  ['1.2.3', '约定价只能输入数字'],
])('the price %s is refused, and the dialog stays', async (price, message) => {
  const { backend, prices, codeOf } = await open()
  // This goods is listed already, so one scan opens its line and savePrice has something to
  // refuse.
  await prices.scan(codeOf(0))
  await prices.savePrice(price)
  // A message before it stays for a second.
  await vi.waitUntil(() => dialogState.toast === message)
  expect(prices.edited.value).toMatchObject({ ItemCode: codeOf(0) })
  expect(sentTo(backend, 'EditWhslePrice')).toEqual([])
})

test('scanned goods wait on top until their price is saved, each by itself', async () => {
  const { backend, prices, codes, codeOf } = await open()
  const known = codes()
  await prices.scan(codeOf(7))
  await prices.scan(codeOf(8))
  expect(codes()).toEqual([codeOf(8), codeOf(7), ...known])
  // The first scan only added the goods; this one finds its line and opens it.
  await prices.scan(codeOf(7))
  expect(prices.edited.value).toMatchObject({ ItemCode: codeOf(7), AppointPrice: 0 })
  await prices.savePrice('12.345')
  expect(prices.edited.value).toBeUndefined()
  expect(prices.lines.value.filter(({ Id }) => !Id)).toMatchObject([{ ItemCode: codeOf(8) }])

  prices.query.value.Query = codeOf(7)
  await prices.find()
  // What was found replaces the earlier prices, but goods still without a price stay above it.
  expect(codes()).toEqual([codeOf(8), codeOf(7)])
  // Found alone, it can be changed at once.
  expect(prices.edited.value).toMatchObject({ AppointPrice: 12.345 })
  // An empty field counts as 0, and the line has its Id by now, so this is a change and no second
  // price.
  await prices.savePrice('')
  expect(sentTo(backend, 'EditWhslePrice')).toMatchObject([{ CustomerId: 1, AppointPrice: 0 }])
})

test.each<[what: string, before: (backend: Backend, ItemId: number) => unknown]>([
  ['another phone has saved one', (_, Id) => createWhslePrice(priced(Id, 3))],
  ['the answer says nothing', ({ trouble }) => void (trouble.terse = true)],
])('a goods gets one price when %s', async (_, before) => {
  const { backend, prices, codeOf } = await open()
  await prices.scan(codeOf(7))
  await prices.scan(codeOf(7))
  const { ItemId = 0 } = prices.edited.value ?? {}
  // Only the creating call is in trouble: the lookup after a reply without an Id still gets its
  // answer.
  backend.trouble = { path: 'CreateWhslePrice' }
  await before(backend, ItemId)
  await prices.savePrice('5')
  await prices.find()
  // Asks the backend itself, since a list kept by goods could hide a second price.
  const { Data: stored = [] } = (await getWhslePriceList(customer)) ?? {}
  expect(stored.filter((price) => price.ItemId === ItemId)).toMatchObject([{ AppointPrice: 5 }])
  expect(prices.lines.value.every(({ Id }) => Id)).toBe(true)
})

test('after a failed load, too, a goods keeps its one price', async () => {
  const { backend, prices, codeOf } = await open({ path: 'GetWhslePriceList', status: 400 })
  backend.trouble = {}
  prices.query.value.Query = codeOf(1)
  // This load succeeds but tells only of goods 1, so goods 0 looks unpriced until savePrice asks
  // for it.
  await prices.find()
  await prices.scan(codeOf(0))
  await prices.scan(codeOf(0))
  await prices.savePrice('5')
  expect(sentTo(backend, 'CreateWhslePrice')).toEqual([])
  expect(sentTo(backend, 'EditWhslePrice')).toMatchObject([{ Id: 1, AppointPrice: 5 }])
})

test('a price that is being entered is not pushed aside by one that is found', async () => {
  const { backend, prices, codeOf } = await open()
  backend.trouble = { delay: 50 }
  prices.query.value.Query = codeOf(1)
  const found = prices.find()
  // The line is listed, so it opens at once while the search is under way, whose single result
  // must then leave it open.
  await prices.scan(codeOf(0))
  await found
  expect(prices.lines.value).toHaveLength(1)
  expect(prices.edited.value).toMatchObject({ ItemCode: codeOf(0) })
})

test('a goods with a price gets no second one, even if the list is showing others', async () => {
  const { prices, codes, codeOf } = await open()
  prices.query.value.Query = codeOf(1)
  await prices.find()
  // Only goods 1 is listed now, but the price of goods 0 is remembered from the first load.
  await prices.scan(codeOf(0))
  expect(codes()).toEqual([codeOf(0), codeOf(1)])
  expect(prices.lines.value.every(({ Id }) => Id)).toBe(true)
})
