/*
 * Takes receipts of a shipment through the form, the choice of shipment, the cart and the detail,
 * against a test backend. `beginReceipt` ends in a filled cart, and `save` goes on from there to a
 * detail that can be approved, so they are called in that order and after a login. The tests then
 * cover the count and the stock, an unclear answer from the server, leaving the cart, an empty
 * cart and a memo that is too long.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { goodsById } from '../../../backend/goods'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { platform, usePlatform } from '@/platform/platform'
import { operatorBack } from '@/platform/screens/stack'
import type { HttpMessage } from '@/platform/services'
import { canApprove, element, enter, isOn, runScreens, shown } from '@/kit/testing'
import CheckPsReceiveDetail from './checkPsReceiveDetail/checkPsReceiveDetail.vue'
import PsReceiveGoodsAdd from './psReceiveGoodsAdd/psReceiveGoodsAdd.vue'
import PsReceiveGoodsCommit from './psReceiveGoodsCommit/psReceiveGoodsCommit.vue'
import { receipt } from './receipt'
import ShOrder from './shOrder/shOrder.vue'

const { routes, saving } = receipt
const QUOTE = 'pages/pagePsReceive/shOrder/shOrder'
/**
 * The list and the success screen are only arrived at here, so they are given no component.
 */
const { told } = runScreens({
  [routes.form]: PsReceiveGoodsAdd,
  [QUOTE]: ShOrder,
  [routes.cart]: PsReceiveGoodsCommit,
  [routes.detail]: CheckPsReceiveDetail,
  [routes.success]: undefined,
  [routes.list]: undefined,
})
/** Quotes the latest shipment. */
async function beginReceipt(memo = '') {
  relaunch(routes.form)
  // The form before may say the same.
  await nextTick()
  await shown('请选择配送单号')
  // The memo is entered before the shipment is chosen, so it has to survive the trip to the other
  // screen and back.
  await enter('textarea', memo)
  await tap('请选择配送单号')
  await isOn(QUOTE)
  ;(await element('.sheet-quote article')).click()
  await isOn(routes.form)
  // The number of the chosen shipment must show on the form before going on.
  await shown('WP000-')
  await tap('下一步')
  await isOn(routes.cart)
  await element('.goods-count .qv-order-item')
}

async function save() {
  await tap('保存单据')
  await isOn(routes.detail)
  await shown('编辑单据')
  await canApprove()
  // The id of the new receipt is read from the options the detail was opened with, hence the wait
  // for that screen above.
  return Number(topScreen()?.options.sheetId)
}

test('a shipment is counted, noted and taken into stock, once', async () => {
  const backend = await loggedInBackend('morvel', '1002')
  const tenant = backend.world.tenants.find(({ id }) => id === session.tenantId)
  await beginReceipt()
  // The quantities as shipped, read before anything is counted.
  const [first] = (topScreen()?.options.lines ?? []) as { ItemId: number; Qty: number }[]
  if (!tenant || !first) throw new Error('The shipment is empty')
  // Goods this branch has no entry for count as 0. It is a function so that the stock can be read
  // again after approval.
  const stock = () => goodsById(tenant, first.ItemId)?.Stock[session.branchId] ?? 0
  const before = stock()

  // Fewer came than were shipped, and of the next goods none.
  await tap('.goods-count .name')
  await enter('.qv-count input:focus', '1')
  await tap('确定')
  // The old box must be gone, or the next `.qv-count input` could still find it.
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  document.querySelectorAll<HTMLElement>('.goods-count .name')[1]?.click()
  await enter('.qv-count input', '0')
  await tap('确定')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  const SheetId = await save()

  await tap('.qv-memo')
  await enter('textarea[aria-label=备注]', '少到货')
  await tap('确定')
  await shown('少到货')
  const lines = (await saving.load({ SheetId }))?.lines
  // The count replaces `Qty` while `OriginalQty` keeps what was shipped, and the line counted as 0
  // is still there.
  expect(lines?.slice(0, 2)).toMatchObject([
    { Qty: 1, OriginalQty: first.Qty },
    { Qty: 0, OriginalQty: expect.any(Number) },
  ])
  await canApprove()
  await tap('审核单据')
  await isOn(routes.success)
  // Stock rises by the 1 that was counted, not by the shipped quantity.
  expect(stock()).toBe(before + 1)

  // A second receipt for the same shipment can still be saved; the refusal comes at approval.
  await beginReceipt()
  await save()
  await tap('审核单据')
  await vi.waitUntil(() => told().at(-1)?.includes('已被处理'))
  expect(told().at(-1)).toBe('按单收货引入的采购单号已被处理或已被终止，请核实！')
})

test('an answer that names no receipt leads to the list, before anything is sent twice', async () => {
  await loggedInBackend('morvel', '1002')
  await beginReceipt()
  // Taken before the swap, so that `send` passes messages on to it and not back to itself.
  const { http } = platform
  const send = async (message: HttpMessage) => {
    const answer = await http.send(message)
    // The save has already reached the backend; only its answer is replaced, by one without an id.
    // Other calls keep their own answers.
    return message.url.includes('SaveWRSheets') ? { ...answer, body: '{"Code":0}' } : answer
  }
  usePlatform({ http: { ...http, send } })
  await tap('保存单据')
  await isOn(routes.list)
  expect(told().at(-1)).toContain('提交结果未知')
})

test('counted goods are not left behind without a question', async () => {
  await loggedInBackend('morvel', '1002')
  await beginReceipt()
  // Nothing has been counted yet, so going back leads straight to the form.
  operatorBack()
  await isOn(routes.form)
  await beginReceipt()
  // One step up is enough of a change for going back to raise the question.
  await tap('[aria-label=增加]')
  operatorBack()
  await shown('是否要保存单据')
  await tap('保存')
  await isOn(routes.detail)
})

test('a shipment without goods says so', async () => {
  await loggedInBackend('morvel', '1002')
  // Opens the cart directly, since the usual way there always brings lines along.
  relaunch(routes.cart, { header: {}, lines: [] })
  await shown('开始添加商品吧~')
})

test('a memo that is too long is shortened beside the counted goods', async () => {
  await loggedInBackend('morvel', '1002')
  // 65 characters are too many, so saving opens the memo box over the cart. Confirming a shorter
  // memo carries the save through without a second tap.
  await beginReceipt('长'.repeat(65))
  await tap('保存单据')
  await enter('textarea[aria-label=备注]', '少到货')
  await tap('确定')
  await isOn(routes.detail)
  await shown('少到货')
})
