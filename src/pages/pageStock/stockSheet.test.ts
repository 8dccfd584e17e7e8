/*
 * Takes goods out of stock through the cart, detail and success screens, and checks what the back
 * end is asked at each approval. `takeOut` does the shared first half, up to a saved document that
 * awaits approval. The last test uses the list alone, to see which days it asks for once midnight
 * has passed.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { back, open, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { canApprove, isOn, runScreens, shown } from '@/kit/testing'
import StockOrder from './stockOrder/stockOrder.vue'
import StockOrderCommit from './stockOrderCommit/stockOrderCommit.vue'
import StockOrderDetail from './stockOrderDetail/stockOrderDetail.vue'
import StockOrderQuery from './stockOrderQuery/stockOrderQuery.vue'
import { stockSheet } from './stockSheet'

/**
 * Made before anyone has logged in, so only the routes are used from it; they don't depend on the
 * edition.
 */
const { routes } = stockSheet(2)
const { modal, told } = runScreens({
  [routes.list]: StockOrder,
  [routes.query]: StockOrderQuery,
  [routes.cart]: StockOrderCommit,
  [routes.detail]: StockOrderDetail,
  [routes.success]: undefined,
})
// Puts the real clock back even if the test that fakes it fails.
afterEach(() => vi.useRealTimers())

const water = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', Price: 1.44 }

/** Takes so many bottles out of stock, and shows the new document. */
async function takeOut(Qty: number) {
  // Reads the branch from the session, so the login has to come first.
  const header = { BranchId: session.branchId, WarehouseId: 0, Reason: 4, Memo: '' }
  relaunch(routes.cart, { header, lines: [{ ...water, Qty }] })
  await shown(`共${Qty}件商品`)
  await tap('保存单据')
  await isOn(routes.detail)
  await shown('审核单据')
  return Number(topScreen()?.options.sheetId)
}

test.each(['varsen', 'morvel', 'rt'] as const)('%s: goods leave the stock', async (edition) => {
  const backend = await loggedInBackend(edition)
  const SheetId = await takeOut(2)
  await canApprove()
  await tap('审核单据')
  await isOn(routes.success)
  // Built anew after the login, because the edition at this moment decides which calls `load`
  // stands for.
  const { load } = stockSheet(2).saving
  expect(await load({ SheetId })).toMatchObject({
    header: { Status: 1 },
    lines: [{ ItemId: 1, Qty: 2, Price: 1.44 }],
  })
  // The path differs between the back ends, so either one counts as the saving call.
  const saved = backend.received.find(({ path }) => /sa\/create|SaveOOSheet/.test(path))
  expect(saved?.params).toMatchObject(
    edition === 'rt' ? { Master: { Reason: 4 } } : { IO: '-', Reason: 4 },
  )
})

// `isCheck` is 1 on the first attempt, which asks for the stock to be checked, and 0 on the repeat
// after the operator has insisted.
test.each([
  [true, [1, 0]],
  [false, [1]],
])('more than is in stock leaves it only if the operator insists: %s', async (insists, sent) => {
  const backend = await loggedInBackend('rt')
  await takeOut(1_000_000)
  await canApprove()
  // The first answer is for the approval question, the second for the shortage. Both have to be
  // queued before the tap.
  modal.mockResolvedValueOnce(true).mockResolvedValueOnce(insists)
  await tap('审核单据')
  await vi.waitUntil(() => told().length === 2)
  if (insists) await isOn(routes.success)
  expect(told()).toEqual(['确认审核？', '出库商品库存不足，是否继续审核'])
  const approvals = backend.received.filter(({ path }) => path.endsWith('Approve'))
  expect(approvals.map(({ params }) => params.isCheck)).toEqual(sent)
})

// Both choices are made on 2027-01-01. 今日 moves along with the day and becomes 01-02, whereas 昨天
// keeps the date it had when chosen, 12-31.
test.each([
  ['今日', '2027-01-02'],
  ['昨天', '2026-12-31'],
])('after midnight, a list that was asked for %s shows %s', async (chosen, shows) => {
  const backend = await loggedInBackend()
  // Only `Date` is faked; the timers stay real, or the waits below would hang.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-01T23:59') })
  relaunch(routes.list)
  await shown('查询')
  await tap('查询')
  await shown(chosen)
  await tap(chosen)
  await tap('确定')
  await isOn(routes.list)
  // The list has to be left and returned to, so that it asks again after midnight.
  open(routes.cart)
  vi.setSystemTime(new Date('2027-01-02T00:01'))
  back()
  // The latest request counts, since the list has asked before.
  const asked = () => backend.received.findLast(({ path }) => path.endsWith('Index'))?.params
  await vi.waitUntil(() => asked()?.BeginDate === shows)
  expect(asked()).toMatchObject({ EndDate: shows })
})
