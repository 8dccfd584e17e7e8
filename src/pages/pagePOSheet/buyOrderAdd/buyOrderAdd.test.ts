import { createApp } from 'vue'
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { session } from '@/common/session'
import { redirectToBack } from '@/common/ways'
import { relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import { purchaseOrder } from '../family'
import BuyOrderAdd from './buyOrderAdd.vue'

const { header, cart } = purchaseOrder.routes

beforeAll(() => {
  registerScreens(
    {},
    { [header]: async () => ({ default: BuyOrderAdd as never }) },
    () => undefined,
  )
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
})

const shown = (text: string) =>
  vi.waitUntil(() => document.querySelector('main')?.textContent.includes(text))

test('the form goes on to the cart or to recognition, and back for another order', async () => {
  await loggedInBackend('quaden')
  session.defalutSuplier = { Id: 5, Code: '000', Name: '自采供应商' }
  session.controlBranchs = [{ Id: 800031, Name: '文三路店' }]
  relaunch(header)
  await shown('主仓库')
  const before = topScreen()
  await tap('门店信息')
  await tap('文三路店')
  await shown('主仓库')
  const memo = document.querySelector('textarea')
  if (!memo) throw new Error('The form has no memo')
  memo.value = '早上😀送 100%'
  memo.dispatchEvent(new Event('input'))

  await tap('扫码录入')
  const own = { warehouseId: 8000311, workerId: 0, memo: '早上送 100%' }
  const data = { ...own, vendorId: 5, branchId: 800031 }
  expect(topScreen()).toMatchObject({ route: cart, options: { data, inputType: 'scan' } })
  redirectToBack(header)
  expect(topScreen()).toBe(before)
  await tap('语音录入')
  expect(topScreen()).toMatchObject({
    route: 'pages/voiceInput/voiceInput',
    options: { ...own, VendorId: 5, BranchId: 800031, memo: '', from: 'add', route: `/${cart}` },
  })
})
