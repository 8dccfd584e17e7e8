import { h, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { usePicker } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { element, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import ReceiveGoods from '@/pages/pageReceive/receiveGoods/receiveGoods.vue'
import ReceiveGoodsQuery from '@/pages/pageReceive/receiveGoodsQuery/receiveGoodsQuery.vue'
import { receipt } from '@/pages/pageReceive/receipt'
import { addPOSheet } from '@/services/poSheet'
import BuyOrder from '../buyOrder/buyOrder.vue'
import { purchaseOrder } from '../family'
import BuyorderQuery from './buyorderQuery.vue'

const supplier = { Id: 2, Name: '晨光饮品', Code: '0002' }
/** Answers with the supplier as soon as it is tapped. */
const picker = {
  setup() {
    const { answer } = usePicker<'supplier'>()
    return () => h('button', { onClick: () => answer(supplier) }, '选择')
  },
}

runScreens({
  [purchaseOrder.routes.list]: BuyOrder,
  [purchaseOrder.routes.query]: BuyorderQuery,
  [receipt.routes.list]: ReceiveGoods,
  [receipt.routes.query]: ReceiveGoodsQuery,
  [pickerRoutes.supplier]: picker,
})

/**
 * The values in the last section of the form; the supplier is the first of them.
 */
const parties = () => textsOf('.com-order-query section:last-of-type .value')

/** Shows the query form of a list. */
async function openQuery(list: string) {
  relaunch(list)
  await nextTick()
  await shown('查询')
  await tap('查询')
  await shown('审核状态')
}

test('a query form begins with what its own list is showing', async () => {
  const backend = await loggedInBackend()
  // A request without a supplier counts as 0, so it can be compared with a chosen one.
  const asked = () => sentTo(backend, 'po/index').map(({ VendorId }) => VendorId ?? 0)
  await openQuery(purchaseOrder.routes.list)
  await tap('.com-order-query section:last-of-type .value')
  await shown('选择')
  await tap('选择')
  await isOn(purchaseOrder.routes.query)
  await tap('确定')
  await vi.waitUntil(() => asked().length === 2)
  expect(asked()).toEqual([0, supplier.Id])

  await tap('查询')
  await element('.com-order-query')
  expect(parties()[0]).toBe(supplier.Name)
  await openQuery(receipt.routes.list)
  // The supplier was chosen for purchase orders and must not turn up in the query of receipts.
  expect(parties()[0]).toBe('全部')
})

test('a deleted document takes no other one out of a long list', async () => {
  await loggedInBackend()
  // Enough orders to fill more than the 20 that the list shows at first.
  for (let orders = 0; orders < 20; orders++) await addPOSheet({ Id: 0 })
  relaunch(purchaseOrder.routes.list)
  await shown('/20单')
  // Runs what the screen has registered for reaching the bottom, since nothing really scrolls
  // here.
  for (const load of topScreen()?.hooks.reachBottom ?? []) load()
  await vi.waitUntil(() => !shows('/20单'))
  const count = Number(/(\d+)单/.exec(document.body.textContent)?.[1])
  await tap('[aria-label=删除]')
  // Exactly one less than before: the rows loaded by scrolling must still be there.
  await shown(`/${count - 1}单`)
})
