/*
 * Tests the count document from the sum of its profit to its effect on stock. The first test is
 * pure arithmetic; the second drives the cart and detail screens against a test backend and reads
 * stock before and after approval. Its steps build on each other: the sheet saved first is opened
 * again by its id, changed and then approved.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { goodsById } from '../../../backend/goods'
import { loggedInBackend } from '../../../backend/testing'
import { open, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import CheckInventoryDetail from './checkInventoryDetail/checkInventoryDetail.vue'
import InventoryGoodsCommit from './inventoryGoodsCommit/inventoryGoodsCommit.vue'
import { olderCount } from './olderCount'
import { profitCost } from './profit'

const { routes } = olderCount
const { told } = runScreens({
  [routes.list]: undefined,
  [routes.cart]: InventoryGoodsCommit,
  [routes.detail]: CheckInventoryDetail,
  [routes.success]: undefined,
})

const line = { ItemId: 1, ItemCode: '1', ItemName: '矿泉水', Price: 0 }

test('profit and loss are what was counted beyond the books, at cost', () => {
  // Two more than the books at 3.5 is 7, two fewer at 1.25 is -2.5, which leaves 4.5.
  const lines = [
    { ...line, Qty: 12, StockQty: 10, CostPrice: 3.5 },
    { ...line, Qty: 0, StockQty: 2, CostPrice: 1.25 },
  ]
  expect(profitCost(lines)).toBe(4.5)
})

const count = async (button: '增加' | '减少') => {
  document.querySelector<HTMLElement>(`.search-cart [aria-label=${button}]`)?.click()
  await nextTick()
}

test('goods are counted down to nothing, changed, and approved into the books', async () => {
  const backend = await loggedInBackend('rt')
  const tenant = backend.world.tenants.find(({ code }) => code === '80004')
  // This object belongs to the backend's goods, so reading it again after the approval shows the
  // new stock.
  const stock = (tenant && goodsById(tenant, 1)?.Stock) ?? {}
  relaunch(routes.list)
  open(routes.cart, { lines: [{ ...line, Qty: 1, StockQty: 7, CostPrice: 2 }] })
  await shown('共1项1件商品')
  await tap('搜索')
  await vi.waitUntil(() => told().join() === '请输入查询条件')
  await vi.waitUntil(() => document.querySelector('.screen:not([inert]) .search-cart'))
  // The first tap takes the quantity from 1 to 0, which is allowed. The second would make it -1
  // and is refused.
  await count('减少')
  await count('减少')
  await vi.waitUntil(() => document.querySelector('.screen:not([inert]) .search-cart'))
  expect(told().slice(1)).toEqual(['盘点数量不能为负数'])
  // Nothing counted against 7 on the books, at a cost of 2: (0 - 7) * 2 = -14.
  await tap('保存单据')
  await shown('盈亏成本￥-14.00')

  open(routes.cart, { sheetId: topScreen()?.options.sheetId })
  await vi.waitUntil(() => document.querySelector('.search-cart .qv-order-item'))
  await count('增加')
  await tap('保存单据')
  await isOn(routes.detail)
  await shown('盈亏成本￥-12.00')
  // Adding and editing go through the same call, so the two requests are told apart by their
  // order.
  const [created, changed] = backend.received
    .filter(({ path }) => path.endsWith('SaveSheet'))
    .map(({ params }) => params)
  expect(created).toMatchObject({ Master: '', AddedItems: [{ CheckQty: 0, StockQty: 7 }] })
  expect(changed).toMatchObject({ Master: { ModifiedCount: 0 }, ModifiedItems: [{ CheckQty: 1 }] })

  const branch = tenant?.branches[0]?.Id ?? 0
  const before = stock[branch] ?? 0
  await vi.waitUntil(() => document.querySelector('.qv-cart-bar [aria-disabled=false]'))
  await tap('审核单据')
  await isOn(routes.success)
  // One was counted where the books said 7, so approval moves the stock by 1 - 7 = -6 and does not
  // set it to 1.
  expect(stock[branch]).toBe(before - 6)
})
