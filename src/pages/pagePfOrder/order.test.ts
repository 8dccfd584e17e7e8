/*
 * Drives the wholesale order's list, cart and detail screens against a test backend, and checks
 * both what is shown and what was sent. The success route has no component, so arriving there is
 * what counts.
 */
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, loseAnswers } from '../../../backend/testing'
import { session } from '@/common/session'
import { pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import type { SuccessOptions } from '@/kit/sheet/family'
import { element, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import { getSESheetDetail } from '@/services/wholesaleOrder'
import CheckPfOrderDetail from './checkPfOrderDetail/checkPfOrderDetail.vue'
import { wholesaleOrder } from './order'
import PfOrder from './pfOrder/pfOrder.vue'
import PfOrderCommit from './pfOrderCommit/pfOrderCommit.vue'

const { routes } = wholesaleOrder
const { told } = runScreens({
  [routes.list]: PfOrder,
  [routes.cart]: PfOrderCommit,
  [routes.detail]: CheckPfOrderDetail,
  [routes.success]: undefined,
})

const water = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', OriginalPrice: 2 }

/**
 * Opens the cart directly, with header and line handed over as route options, so the form before
 * it is skipped. Three pieces at 1.8 come to 5.40; the one in OtherQty adds nothing to the amount.
 */
function begin(Qty: number) {
  const header = { CustomerId: 2, WorkerId: 0, WarehouseId: 0, Memo: '', Discount: 90 }
  relaunch(routes.cart, {
    header: { ...header, BranchId: session.branchId },
    lines: [{ ...water, Qty, OtherQty: 1, Price: 1.8, Discount: 90 }],
  })
}

test.each([
  ['varsen', undefined],
  ['rt', undefined],
  ['dalvo', 90],
] as const)('%s: an order is stored, with rate %s, and approved', async (edition, rate) => {
  const backend = await loggedInBackend(edition)
  begin(3)
  await shown('保存单据')
  await tap('保存单据')
  await isOn(routes.detail)
  await shown('￥5.40')
  expect(shows('【折扣/加点】率')).toBe(edition === 'dalvo')
  const sent = backend.received.find(({ path }) => path.endsWith('se/create'))?.params
  const [line] = (sent?.WhslesaleSheetDetails ?? []) as object[]
  expect([sent, line]).toMatchObject([{ CustomerId: 2 }, { ItemId: 1, Amount: '5.40', UnitId: 0 }])
  // The cart was opened with 90 in header and line, yet two of the editions must send no rate in
  // either place.
  expect([sent?.Discount, (line as typeof sent)?.Discount]).toEqual([rate, rate])

  await vi.waitUntil(() => document.querySelector('.qv-cart-bar [aria-disabled=false]'))
  await tap('审核单据')
  await isOn(routes.success)
  const sheet = topScreen()?.options.sheet as SuccessOptions['sheet']
  // Asks the backend again, since the success route alone does not prove that the stored status
  // has changed.
  const reply = await getSESheetDetail({ SheetId: sheet.header.Id })
  expect(reply?.header.Status).toBe(1)
})

// A refusal leaves the rows as they were, so the first load is enough. A lost answer leaves open
// whether the sheet is gone, so a second load is expected.
test.each([
  ['refused', 1],
  ['not answered', 2],
])('a deletion that was %s leaves a list that has loaded %i times', async (how, times) => {
  const backend = await loggedInBackend()
  relaunch(routes.list)
  await element('[aria-label=删除]')
  if (how === 'refused') {
    alterAnswers('se/delete', (reply) => Object.assign(reply as object, { Code: 1 }))
  } else loseAnswers('se/delete')
  await tap('[aria-label=删除]')
  await vi.waitUntil(() => told().length === 2)
  // Leaves time for a load too many to be sent before they are counted.
  await pause(60)
  expect(sentTo(backend, 'se/index')).toHaveLength(times)
})

test('goods are looked for in the branch that they leave', async () => {
  const { received } = await loggedInBackend()
  // The search has to follow the header's branch, not this selected one.
  session.selectBranchId = 800011
  begin(1)
  await shown('保存单据')
  await tap('搜索')
  await vi.waitUntil(() => received.some(({ path }) => path.endsWith('queryselectitem')))
  expect(received.at(-1)?.params.BranchId).toBe(session.branchId)
})

test('a cart opens with the settings that say whether prices may change', async () => {
  const backend = await loggedInBackend('morvel')
  // While the settings cannot be had, the cart must show no save button; loading again has to
  // bring it back, here with the price locked.
  backend.trouble = { path: 'GetWholesaleSetting', status: 400 }
  begin(1)
  await shown('获取批发设置失败')
  expect(shows('保存单据')).toBe(false)
  backend.trouble = {}
  await tap('重新加载')
  await shown('保存单据')
  await vi.waitUntil(() => document.querySelector('.qv-order-item'))
  await tap('.qv-order-item .row')
  const price = () => document.querySelector<HTMLInputElement>('[aria-label=批发价]')
  await vi.waitUntil(price)
  expect(price()?.disabled).toBe(true)
})
