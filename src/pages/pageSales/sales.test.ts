/*
 * Runs the settings screens for sales against a simulated back end, from what is tapped and typed
 * to the request that goes out. Logging in comes first in each test and returns the `backend`,
 * whose `trouble` makes chosen calls fail and whose requests `sentTo` reads back. The screens are
 * registered once for all tests, so the payment tests wait for their form to close before they
 * end.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import { topScreen } from '@/common/wxp'
import { confirmMessage, showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, enter, field, openScreen, rowOf, sentTo, shown } from '@/kit/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { dialogState } from '@/platform/browser/dialogs'
import { operatorBack } from '@/platform/screens/stack'
import { getPosclientDetail } from '@/services/posclient'
import NotificationSettings from './notificationSettings/notificationSettings.vue'
import Payment from './payment/payment.vue'
import Posclient from './posclient/posclient.vue'
import PosclientDetail from './posclient/posclientDetail.vue'
import SaleSettings from './saleSettings/saleSettings.vue'

const SALE = 'pages/pageSales/saleSettings/saleSettings'
const PAYMENT = 'pages/pageSales/payment/payment'
const TILL = 'pages/pageSales/posclient/posclientDetail'
const NOTICES = 'pages/pageSales/notificationSettings/notificationSettings'

beforeAll(() =>
  showScreens({
    [SALE]: SaleSettings,
    [PAYMENT]: Payment,
    'pages/pageSales/posclient/posclient': Posclient,
    [TILL]: PosclientDetail,
    [NOTICES]: NotificationSettings,
  }),
)

/**
 * Gives undefined if the row itself is missing, but null if the row is there without a switch.
 */
const switchOf = (label: string) => rowOf(label)?.querySelector<HTMLElement>('[role=switch]')
/**
 * A missing switch reads as off too, so false alone doesn't prove that the row is shown.
 */
const isOn = (label: string) => switchOf(label)?.getAttribute('aria-checked') === 'true'

test('without the sale settings nothing can be changed, and a price keeps to its limits', async () => {
  const backend = await loggedInBackend()
  // Only the loading call fails, which leaves the screen with its reload button and no settings.
  backend.trouble = { status: 400, path: 'SaleSetting/index' }
  await openScreen(SALE, {}, '重新加载')
  expect(switchOf('开启电子秤码无档销售')).toBeUndefined()
  backend.trouble = {}
  await tap('重新加载')
  await shown('开启电子秤码无档销售')
  // Both prices lie just outside the limits: 9999 is accepted further down, 10000 and -1 aren't. A
  // refused entry falls back to the stored 500.
  for (const price of ['10000', '-1']) {
    await enter('销售价格不能大于', price)
    await vi.waitUntil(() => field('销售价格不能大于').value === '500')
  }
  expect(sentTo(backend, 'salesetting/save')).toEqual([])
  await enter('销售价格不能大于', '9999')
  await vi.waitUntil(() => sentTo(backend, 'salesetting/save').length)
  // `HungBillNum` wasn't touched, yet it must go along with the changed price.
  expect(sentTo(backend, 'salesetting/save')[0]).toMatchObject({
    AutoPrice: '9999',
    HungBillNum: 3,
  })
})

test('a way to pay has a code of its own, blanks apart; without an answer it stays entered', async () => {
  const backend = await loggedInBackend()
  await openScreen(PAYMENT, {}, '【01】 现金')
  await tap('新增')
  // The blanks must not hide the clash: ' 01 ' counts as 01, which the list already shows as 【01】.
  await enter('编码：', ' 01 ')
  await enter('名称：', '餐券')
  await tap('保存')
  expect(await confirmed()).toBe('付款方式编码【01】已存在，请使用其他编码')
  // It stands on a later page.
  await enter('编码：', '23')
  await tap('保存')
  expect(await confirmed()).toBe('付款方式编码已存在')
  await enter('编码：', ' 00 ')
  // From here on creating fails, so the form can't know whether the payment was stored. It offers
  // a look at the list; declining must leave the entered name in place.
  backend.trouble = { status: 400, path: 'Payment/create' }
  await tap('保存')
  await vi.waitUntil(() => dialogState.modal?.confirmText === '去查看')
  await confirmMessage(false)
  expect(field('名称：').value).toBe('餐券')
  backend.trouble = {}
  // The same entries a second time might create a duplicate, so the form asks before it sends
  // them. ' 00 ' then appears as 【00】, without its blanks.
  await tap('保存')
  expect(await confirmed()).toContain('再次提交可能会重复')
  await shown('【00】 餐券')
  await vi.waitUntil(() => !rowOf('名称：'))
})

// Three degrees of freedom: 01 has a fixed code and can be neither stopped nor deleted, 02 has a
// fixed code but can be stopped, and 06 allows all three.
test.each([
  ['【01】 现金', { locked: true, stops: false, deletes: false }],
  ['【02】 微信', { locked: true, stops: true, deletes: false }],
  ['【06】 美团团购券', { locked: false, stops: true, deletes: true }],
])('%s can be changed as its kind allows: %j', async (name, { locked, stops, deletes }) => {
  await loggedInBackend()
  await openScreen(PAYMENT, {}, name)
  await tap(name)
  await shown('充值是否可用')
  expect(field('编码：').readOnly).toBe(locked)
  expect(Boolean(rowOf('是否启用'))).toBe(stops)
  expect(document.querySelectorAll('[aria-label=删除]')).toHaveLength(deletes ? 1 : 0)
  operatorBack()
  await vi.waitUntil(() => !rowOf('编码：'))
})

test('a till stays where it is and as it is, whoever edits it', async () => {
  const backend = await loggedInBackend('varsen', '1004')
  await refreshBranches()
  // In a state and a branch that this operator doesn't know.
  await openScreen(TILL, { id: 5 }, '收银台 5')
  await shown('文三路店')
  // Blanks alone count as no number.
  await enter('设备编号', '  ')
  await tap('保存')
  expect(await confirmed()).toBe('请输入设备编号')
  await enter('设备编号', '5A')
  await new Promise((resolve) => setTimeout(resolve, 500))
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  await vi.waitUntil(() => topScreen()?.route !== TILL)
  // Read back through the service rather than from the screen: the new code is stored, while the
  // branch and the state 5 survive the edit.
  expect((await getPosclientDetail({ Id: 5 }))?.Data).toMatchObject({
    Code: '5A',
    BranchName: '文三路店',
    Status: 5,
  })
  // One request in all, so the blank number never left the screen.
  expect(sentTo(backend, 'posclient/edit')).toHaveLength(1)
})

test.each([
  ['1001', 'follows the account', true],
  ['1002', 'has to follow it first', false],
  ['1004', 'is unknown to it', true],
])('operator %s, who %s, can turn notices off: %s', async (operator, _, isAllowed) => {
  const backend = await loggedInBackend('varsen', operator)
  await openScreen(NOTICES, {}, '日报通知')
  expect(isOn('日报通知')).toBe(true)
  switchOf('日报通知')?.click()
  // This wait is needed for the refused operator: the switch is still on, so the next condition
  // (true !== false) would hold at once, before anything had happened. For the others that
  // condition waits until the switch is off.
  if (!isAllowed) await vi.waitUntil(() => document.querySelector('[alt=公众号二维码]'))
  await vi.waitUntil(() => isOn('日报通知') !== isAllowed)
  const saved = sentTo(backend, 'MessagePushSetting/save')
  expect(saved).toHaveLength(isAllowed ? 1 : 0)
  expect(textsOf('.screen')).not.toContain('加载失败')
})

test('notices are offered where they lead somewhere, and can always be switched off', async () => {
  const backend = await loggedInBackend('rt')
  backend.isKind = true
  // The stored Y makes 今日调价 a notice that is switched on, which has to stay on offer so that it
  // can be switched off.
  alterAnswers<{ Data: Record<string, string> }>('MessagePushSetting', ({ Data }) => {
    Object.assign(Data, { NTF_TodayPriceAdjustment: 'Y' })
  })
  await openScreen(NOTICES, {}, '日报通知')
  // Keeps the labels whose row has a switch; a missing row or switch drops out.
  const offered = [
    '今日调价',
    '促销到期通知',
    '本周新品',
    '保质期预警通知',
    '0库存预警通知',
  ].filter(switchOf)
  expect(offered).toEqual(['今日调价', '0库存预警通知'])
})
