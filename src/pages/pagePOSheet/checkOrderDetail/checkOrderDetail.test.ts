/*
 * Follows an unapproved purchase order through its detail screen: a new memo, the approval, and
 * what happens when loading or answering fails. The tests find an order through the list, open it
 * with that result as options, and wait for canApprove before they act. Calls to the backend are
 * counted, because an approval too many or too early wouldn't show on the screen. The last test
 * uses a login without purchase prices and looks for leaks on the screen, on the ticket and in the
 * list.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import type { PrintRequest } from '@/common/printData'
import { back, currentRoute, open, pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { canApprove, element, isOn, runScreens, shown, shows, tapAgain } from '@/kit/testing'
import { platform } from '@/platform/platform'
import BuyOrder from '../buyOrder/buyOrder.vue'
import { purchaseOrder } from '../family'
import OrderSuccess from '../orderSuccess/orderSuccess.vue'
import CheckOrderDetail from './checkOrderDetail.vue'

const { list, saving, routes } = purchaseOrder
const { modal, told } = runScreens({
  [routes.list]: BuyOrder,
  [routes.detail]: CheckOrderDetail,
  [routes.success]: OrderSuccess,
})

/**
 * The given query comes last and replaces the defaults. What is returned serves directly as
 * options for the detail screen, and a missing order throws here instead of failing later in a
 * less obvious place.
 */
async function findOrder(query: object) {
  const days = { begin: '2020-01-01', end: '2099-12-31' }
  const ask = { PageIndex: 0, SheetNo: '', Status: -1, VendorId: 0, ...days, ...query }
  const [row] = (await list.load(ask))?.rows ?? []
  if (!row) throw new Error('There is no such order')
  return { sheetId: row.Id, orderCode: row.SheetNoFormat }
}

async function writeMemo(text: string) {
  await tap('.qv-memo')
  const memo = document.querySelector('textarea')
  if (!memo) throw new Error('The memo has no editor')
  memo.value = text
  memo.dispatchEvent(new Event('input'))
  await tap('确定')
}

/**
 * Counts the requests whose path ends in approve, in upper or lower case.
 */
const approvals = ({ received }: Awaited<ReturnType<typeof loggedInBackend>>) =>
  received.filter(({ path }) => /approve$/i.test(path)).length

test.each(['varsen', 'rt'] as const)(
  '%s: an order gets another memo, is approved, and is found again',
  async (edition) => {
    const backend = await loggedInBackend(edition)
    const order = await findOrder({ Status: 0 })
    const before = await saving.load({ SheetId: order.sheetId })
    relaunch(routes.detail, order)
    await shown(order.orderCode)
    await canApprove()

    await writeMemo('下午三点送货')
    await shown('下午三点送货')

    await tap('审核单据')
    await shown('审核成功')
    expect(currentRoute()).toBe(routes.success)
    expect(approvals(backend)).toBe(1)
    back()
    await shown('返回首页')

    const found = await findOrder({ Status: 1, SheetNo: order.orderCode })
    const after = await saving.load({ SheetId: found.sheetId })
    expect(after?.header).toMatchObject({ Memo: '下午三点送货', Status: 1 })
    // Neither the new memo nor the approval may touch the lines, so they must match what was read
    // before the order was opened.
    expect(after?.lines).toMatchObject(
      before?.lines.map(({ Id, ItemId, Qty, Price }) => ({
        Id,
        ItemId,
        Qty,
        Price,
      })) ?? [],
    )
    expect(told()).toEqual(['保存成功!', '确认审核？'])
  },
)

test('a question that stood open while the app was away approves what was there at the tap', async () => {
  const backend = await loggedInBackend()
  const order = await findOrder({ Status: 0 })
  relaunch(routes.detail, order)
  await shown(order.orderCode)
  await canApprove()
  // Runs the hooks of the screen for being shown again, as when the app returns to the front, and
  // then answers yes.
  const comeBack = () => {
    for (const hook of topScreen()?.hooks.show ?? []) hook()
    return true
  }
  // While the question is open, somebody else sets the quantities to 7777 and the screen loads
  // again. The yes was meant for the old content, so it must not approve the new one.
  modal.mockImplementationOnce(async () => {
    const stored = await saving.load({ SheetId: order.sheetId })
    if (!stored) throw new Error('The order is gone')
    const lines = stored.lines.map((line) => ({ ...line, Qty: 7777 }))
    const header = { ...stored.header, Id: order.sheetId }
    await saving.edit(saving.record({ header, lines, stored: stored.lines, amount: 0 }))
    return comeBack()
  })
  await tap('审核单据')
  await vi.waitUntil(() => told().at(-1) === '内容已有变化，请核对后再审核')
  expect([shows('x7777'), approvals(backend)]).toEqual([true, 0])

  await canApprove()
  // This time the order is loaded again without a change, and the same answer has to count.
  modal.mockImplementationOnce(async () => comeBack())
  await tapAgain('审核单据')
  await isOn(routes.success)
  expect(approvals(backend)).toBe(1)
})

test('a memo whose answer was lost is not asked for again if it was stored', async () => {
  await loggedInBackend()
  const order = await findOrder({ Status: 0 })
  relaunch(routes.detail, order)
  await shown(order.orderCode)
  await canApprove()
  // Kept before the spy is put in place, so that the replacement can still send the real request.
  const { send } = platform.http
  vi.spyOn(platform.http, 'send').mockImplementationOnce(async (message) => {
    await send(message)
    // The memo has been stored by now, but the screen is told that the request failed. The
    // replacement works once, so what is asked next gets its true answer.
    return { status: 404, body: '' }
  })
  await writeMemo('下午三点送货')
  await shown('下午三点送货')
  // The editor closes by itself, and the network error is the only message: the operator needn't
  // enter the memo again.
  await vi.waitUntil(() => !document.querySelector('textarea'))
  expect(told()).toEqual(['网络错误'])
})

test('an order that has not loaded is neither saved nor approved, until it loads', async () => {
  const backend = await loggedInBackend()
  const order = await findOrder({ Status: 0 })
  const fail = () => (backend.trouble = { status: 404, path: `po/${order.sheetId}` })

  fail()
  relaunch(routes.detail, order)
  await shown('重新加载')
  expect(shows('审核单据')).toBe(false)
  expect(document.querySelector('.qv-memo')).toBeNull()
  backend.trouble = {}
  await tap('重新加载')
  await canApprove()

  // The order had loaded before, but loading it again on the way back fails. Taps on the approval
  // and on the memo must then do nothing, although the order was usable a moment ago.
  fail()
  open(routes.success)
  await shown('返回首页')
  back()
  await shown('重新加载')
  await tap('审核单据')
  await tap('.qv-memo')
  expect(document.querySelector('textarea')).toBeNull()
  expect(approvals(backend)).toBe(0)
})

test('who may not see purchase prices finds none, on the screen, on a ticket or in the list', async () => {
  await loggedInBackend('quaden', '1003')
  const order = await findOrder({ Status: 1 })
  relaunch(routes.detail, order)
  await shown(order.orderCode)
  // A currency sign followed by a digit would be a price; a sign in front of a placeholder is
  // allowed.
  expect(document.querySelector('main')?.textContent).not.toMatch(/￥\d/)
  await tap('打印')
  const ticket = topScreen()?.options.data as PrintRequest | undefined
  // The ticket is checked through the data handed to the print screen: totals become asterisks,
  // and the unit price becomes blanks.
  expect(ticket?.printData).toMatchObject({
    status: '单据状态：已审核',
    sheetNoFormat: order.orderCode,
    warehouseName: '仓库名称：冷藏仓库',
    totalPrice: '**',
    listData: expect.arrayContaining([expect.objectContaining({ Price: '    ', SubTotal: '**' })]),
  })

  relaunch(routes.list)
  // Without waiting for a row, an empty list would pass the check. The short pause lets pending
  // updates finish before it looks for prices.
  await element('.com-order-row .maker')
  await pause(0)
  expect(document.querySelector('main')?.textContent).not.toMatch(/￥\d/)
})
