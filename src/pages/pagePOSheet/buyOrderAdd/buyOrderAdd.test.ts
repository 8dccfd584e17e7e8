/*
 * Drives the form of a purchase order up to the screens that follow it. The tests fill in the form
 * by tapping and typing, then compare the header that the next screen receives in its options.
 * They also cover coming back to the form, and a warehouse query that fails. The supplier and the
 * branches come from the session, which has to be set before the form is launched.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { session } from '@/common/session'
import { redirectToBack } from '@/common/ways'
import { pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { runScreens, shown } from '@/kit/testing'
import { purchaseOrder } from '../family'
import BuyOrderAdd from './buyOrderAdd.vue'

const { form, cart } = purchaseOrder.routes

runScreens({ [form]: BuyOrderAdd })

test('the form goes on to the cart or to recognition, and back for another order', async () => {
  await loggedInBackend('quaden')
  session.defalutSuplier = { Id: 5, Code: '000', Name: '自采供应商' }
  session.controlBranchs = [{ Id: 800031, Name: '文三路店' }]
  relaunch(form)
  await shown('主仓库')
  const before = topScreen()
  await tap('门店信息')
  await tap('文三路店')
  await shown('主仓库')
  const memo = document.querySelector('textarea')
  if (!memo) throw new Error('The form has no memo')
  // The emoji is dropped on the way into the header, while the space and the percent sign stay.
  memo.value = '早上😀送 100%'
  memo.dispatchEvent(new Event('input'))

  await tap('扫码录入')
  const own = { BranchId: 800031, VendorId: 5, WarehouseId: 8000311, WorkerId: 0 }
  const header = { ...own, Memo: '早上送 100%' }
  expect(topScreen()).toMatchObject({ route: cart, options: { header, inputType: 'scan' } })
  redirectToBack(form)
  // It is the same screen, not a fresh copy: the branch is still chosen, but the memo starts empty
  // for the next order.
  expect(topScreen()).toBe(before)
  await tap('语音录入')
  expect(topScreen()).toMatchObject({
    route: 'pages/voiceInput/voiceInput',
    options: { header: { ...own, Memo: '' }, from: 'add', route: `/${cart}` },
  })
})

test('no order begins before it is known from which warehouse', async () => {
  const backend = await loggedInBackend('quaden')
  session.defalutSuplier = { Id: 5, Code: '000', Name: '自采供应商' }
  // The form is shown even though its warehouses can't be loaded, and the tap on 手工录入 must then
  // lead nowhere.
  backend.trouble = { path: 'warehouse/query', status: 404 }
  relaunch(form)
  await shown('获取仓库失败')
  // While a message is open, nothing else hears a tap.
  await pause(0)
  await tap('手工录入')
  expect(topScreen()?.route).toBe(form)

  backend.trouble = {}
  await tap('重新加载')
  await shown('主仓库')
  await tap('手工录入')
  expect(topScreen()?.options).toMatchObject({ header: { WarehouseId: 8000301 } })
})
