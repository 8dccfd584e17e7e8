/*
 * Runs the screen that stops the purchase or sale of a goods, or drops it altogether, against a
 * test backend whose records the tests read and change directly. A test first prepares goods 1
 * with `openGoods`, then answers the sheet of choices through `choose`, and last compares the sign
 * on the screen with the status in the backend. The backend is replaced at each login, so
 * `theGoods` has to be called after it.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { goodsById } from '../../../../backend/goods'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend } from '../../../../backend/testing'
import { eventOn } from '@/common/broadcast'
import { session } from '@/common/session'
import { open, relaunch } from '@/common/wxp'
import { confirmMessage, showScreens, tap, textsOf } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import GoodsEliminate from './goodsEliminate.vue'

const SCREEN = 'pages/pageGoods/goodsEliminate/goodsEliminate'

let backend: Backend

beforeAll(() => showScreens({ [SCREEN]: GoodsEliminate }))
beforeEach(() => relaunch('pages/home/home'))

/**
 * Login comes first, because the stock is kept under the branch of the session. The record is
 * changed before the screen opens, so that the screen loads the changed one.
 */
async function openGoods(stock: number, operator?: string, change: object = {}) {
  backend = await loggedInBackend('varsen', operator)
  const goods = theGoods()
  Object.assign(goods, { Stock: { [session.branchId]: stock }, ...change })
  open(SCREEN, { code: goods.Code, itemId: 1 })
  await vi.waitUntil(() => button())
}

function theGoods() {
  const [tenant] = backend.world.tenants
  const goods = tenant && goodsById(tenant, 1)
  if (!goods) throw new Error('No goods')
  return goods
}

const button = () => textsOf('.qv-button-wrapper button')[0]
/**
 * A missing row gives undefined, a row without a value an empty text. The last test tells the two
 * apart.
 */
const valueOf = (label: string) =>
  textsOf('.qv-detail-form-item')
    .find((row) => row.startsWith(label))
    ?.slice(label.length)

async function choose(name: string) {
  await tap('.qv-button-wrapper button')
  await vi.waitUntil(() => dialogState.sheet)
  dialogState.sheet?.answer(dialogState.sheet.items.indexOf(name))
}

// A stock of -1 does not stand in the way of 淘汰, while 5 does in the next test.
test.each([
  ['停购', 5, 1],
  ['停售', 5, 2],
  ['淘汰', -1, 3],
])('%s with a stock of %i, and back again', async (name, stock, status) => {
  const onChange = vi.fn()
  eventOn('updateStatus', onChange)
  await openGoods(stock)
  await choose(name)
  await vi.waitUntil(() => button() === '恢复')
  expect([textsOf('.sign'), theGoods().Status]).toEqual([[name], status])
  await tap('.qv-button-wrapper button')
  await vi.waitUntil(() => button() === '淘汰')
  expect([textsOf('.sign'), theGoods().Status]).toEqual([[], 0])
  // Once for the new status and once for the way back to 0.
  expect(onChange).toHaveBeenCalledTimes(2)
})

test('goods in stock are not eliminated', async () => {
  await openGoods(5)
  await choose('淘汰')
  await vi.waitUntil(() => dialogState.modal?.content === '商品库存为 0 才能淘汰')
  await confirmMessage()
  expect(theGoods().Status).toBe(0)
})

// The margin is a share of the sale price: (10 - 7.5) / 10 gives 25.00%. A purchase price of 0
// shows 0.00%, not 100%.
test.each([
  ['1001', { SalePrice: 10, PurcPrice: 7.5 }, ['7.5', '25.00%']],
  ['1001', { SalePrice: 10, PurcPrice: 0 }, ['0', '0.00%']],
  ['1003', { SalePrice: 10, PurcPrice: 7.5 }, [undefined, undefined]],
])('operator %s sees of %j the purchase price and margin %j', async (operator, prices, shown) => {
  await openGoods(0, operator, prices)
  expect([valueOf('进价'), valueOf('毛利率')]).toEqual(shown)
  expect(valueOf('库存')).toBe('')
})
