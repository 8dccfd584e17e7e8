/*
 * Plays through collecting money from a customer: the list, the account and the success screen run
 * against a test back end, which can be told to delay, fail or lose its answers. Most tests go
 * through `showAccount`, `begin` and `isEntering`, in that order, then pay by scan or in cash and
 * look at what was sent. The main concern is that the same debt is never collected twice, whatever
 * becomes of an answer. The amount limits are tested directly on `faultOf`, and the last test pays
 * as a customer who follows a shared link.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, loseAnswers } from '../../../../backend/testing'
import { resetSession } from '@/common/session'
import { back, open, pause, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, enter, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import { usePlatform } from '@/platform/platform'
import { operatorBack } from '@/platform/screens/stack'
import type { Messenger, ShareContent } from '@/platform/services'
import { customerRecievePre, type CollectionPayRequest } from '@/services/customerCollection'
import { routes } from './account'
import CollectionDetail from './collectionDetail/collectionDetail.vue'
import { CASH, faultOf, pendingPayments } from './collecting'
import CollectionList from './collectionList/collectionList.vue'
import CollectionSuccess from './collectionSuccess/collectionSuccess.vue'

const read = connectScanner()
const printer = 'pages/pageLabelPrint/ticketPrint/printSetting'
/**
 * The printer screen needs no component, as only its options are looked at. `modal` can be given
 * an answer in advance, true or false, for the next question.
 */
const { modal, told } = runScreens({
  [routes.list]: CollectionList,
  [routes.detail]: CollectionDetail,
  [routes.success]: CollectionSuccess,
  [printer]: undefined,
})

/** The last digit decides what becomes of the payment. */
const PAID = '281234567890123450'
const CONFIRMED_LATER = '281234567890123457'
const NEVER_CONFIRMED = '281234567890123459'
const REFUSED = '281234567890123458'

/** What the messaging app tells the back end of a payment. */
const CONFIRM = 'http://localhost/backend/messenger/payments/confirm'

// `void` keeps the hook from returning anything, because vitest takes a returned function for a
// clean-up.
beforeEach(() => void vi.restoreAllMocks())

/**
 * The list is launched beneath the account, so going back leads to it. Customer 1, the default,
 * owes 213.36.
 */
async function showAccount(Id = 1, options: object = {}) {
  relaunch(routes.list)
  await shown('向阳小卖部')
  open(routes.detail, { Id, ...options })
  await shown('应收款')
}

/**
 * The button stays disabled for a while, so a tap has to wait until it is enabled.
 */
async function begin() {
  await vi.waitUntil(() => document.querySelector('.foot-bar [aria-disabled=false]'))
  await tap('立即收款')
}

/**
 * An inert dialog doesn't count, so a form that can't be used at the moment isn't mistaken for an
 * open one.
 */
const isEntering = () =>
  vi.waitUntil(() => document.querySelector('[role=dialog]:not([inert]) .payment-form'))

test('the code of the next customer is not charged for this account', async () => {
  const backend = await loggedInBackend()
  await showAccount()
  // Scanned before the form is open, this must not start a payment.
  read(PAID)
  await begin()
  await isEntering()
  // Rounded to 13.36, which leaves 213.36 - 13.36 = 200 to pay.
  await enter('.payment-form input', '13.355')
  // The delay keeps the first payment under way while the code is read again; the second reading
  // must send nothing.
  backend.trouble = { delay: 300, path: 'CustomerRecievePre' }
  read(PAID)
  read(PAID)
  await isOn(routes.success)
  await shown('实付金额：￥200.00')
  const sent = sentTo(backend, 'CustomerRecievePre')
  expect(sent).toMatchObject([
    { DiscountAmount: 13.36, Amount: 200, PayCode: PAID, PosPayWay: 'HNP' },
  ])
  back()
  await shown('该客户已经没有未结算单据！')
  back()
  await vi.waitUntil(() => shows('四季便利店') && !shows('向阳小卖部'))
})

test('without an answer nobody collects again before seeing what has become of it', async () => {
  const backend = await loggedInBackend()
  await showAccount()
  await begin()
  await isEntering()
  await tap('现金')
  // The payment does reach the back end, and only its answer is lost, as the settled account shows
  // further down.
  loseAnswers('CustomerRecievePre')
  await tap('确定')
  await isOn(routes.list)
  expect(told()).toEqual(['网络错误'])
  await vi.waitUntil(() => textsOf('.report-table .isDue').includes('213.36'))
  // The list was opened above the account, so going back shows the account anew, with nothing left
  // to collect.
  back()
  await shown('该客户已经没有未结算单据！')
  expect(sentTo(backend, 'CustomerRecievePre')).toHaveLength(1)
})

test('a payment is not forgotten before its customer has confirmed it', async () => {
  const backend = await loggedInBackend()
  const checks = () => sentTo(backend, 'SettleCheck').length
  await showAccount()
  await begin()
  await isEntering()
  // The first check gets no answer and is followed by another, hence the wait for two.
  loseAnswers('SettleCheck', 1)
  read(CONFIRMED_LATER)
  await vi.waitUntil(() => checks() === 2)
  operatorBack()
  await showAccount()

  // Declining the question keeps the operator from collecting again while the earlier payment is
  // unsettled.
  modal.mockResolvedValueOnce(false)
  await begin()
  await vi.waitUntil(() => told().length > 0)
  expect(told()[0]).toContain('上一笔￥213.36的付款尚未确认结果')
  await pause(0)
  await begin()
  await isOn(routes.success)
  expect(told()[1]).toBe('上一笔￥213.36的付款已到账')
  await shown('实付金额：￥213.36')
  // Two checks from the first visit and one for each of the two later attempts make 4, while only
  // one payment was ordered.
  expect([checks(), sentTo(backend, 'CustomerRecievePre').length]).toEqual([4, 1])
})

test('a scanned payment whose order got no answer may still be confirmed', async () => {
  const backend = await loggedInBackend()
  await showAccount()
  await begin()
  await isEntering()
  loseAnswers('CustomerRecievePre', 1)
  // One answer for the network error and one for the question about the earlier payment; both
  // decline.
  modal.mockResolvedValueOnce(false).mockResolvedValueOnce(false)
  read(NEVER_CONFIRMED)
  await vi.waitUntil(() => told().length > 0)
  await begin()
  await vi.waitUntil(() => told().length > 1)
  expect(told()).toEqual(['网络错误', expect.stringContaining('上一笔￥213.36的付款尚未确认结果')])

  // Once the operator has insisted, and another one was made, there is nothing to ask any more.
  await pause(0)
  await begin()
  await isEntering()
  await tap('现金')
  await tap('确定')
  await isOn(routes.success)
  // The cash payment settles the account, so the scanned one is dropped from the phone although no
  // check was ever sent for it.
  expect(pendingPayments(1).all()).toEqual([])
  expect(sentTo(backend, 'SettleCheck')).toEqual([])
})

test('a payment is no longer awaited once its outcome is known, even if nothing is owed by then', async () => {
  const backend = await loggedInBackend()
  await showAccount()
  await begin()
  await isEntering()
  read(CONFIRMED_LATER)
  vi.useFakeTimers()
  await vi.waitUntil(() => pendingPayments(1).all().length > 0)
  // Pays the same debt in cash straight through the service, past the screens, so that nothing is
  // owed while the scanned payment is still awaited. The scanned code is taken out of the request.
  const [{ PayCode: _, ...payment } = {}] = sentTo(backend, 'CustomerRecievePre')
  await customerRecievePre({ ...payment, PosPayWay: CASH } as CollectionPayRequest)
  // Leaving for another screen and coming back makes the account load again.
  open(printer)
  await isOn(printer)
  back()
  await shown('该客户已经没有未结算单据！')
  // Leaves time for a further check, whose outcome removes the payment from the phone.
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect(pendingPayments(1).all()).toEqual([])
})

test('after a thousand checks the operator decides', async () => {
  const backend = await loggedInBackend()
  await showAccount()
  await begin()
  await isEntering()
  read(NEVER_CONFIRMED)
  vi.useFakeTimers()
  // The operator goes on after the first thousand checks and stops after the second, which makes
  // 2000.
  modal.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  // 2,100 seconds for 2000 checks leave 1.05 seconds for each.
  await vi.advanceTimersByTimeAsync(2_100_000)
  vi.useRealTimers()
  expect(told()).toEqual(['是否继续查询支付状态？', '是否继续查询支付状态？'])
  // Logins that run out meanwhile cost a further check each.
  const logins = sentTo(backend, 'account/login').length
  // Makes sure that logins did run out, or the sum below would not cover that case.
  expect(logins).toBeGreaterThan(0)
  expect(sentTo(backend, 'SettleCheck')).toHaveLength(2000 + logins)
})

test('a refused payment can be tried again, and one that was made shows even without its documents', async () => {
  const backend = await loggedInBackend('morvel')
  await showAccount()
  await begin()
  await isEntering()
  // The tenant has no ways of its own.
  expect(textsOf('[role=radio]')).toEqual(['HarlunePay', '现金'])
  await enter('.payment-form input', '13.36')
  read(REFUSED)
  await vi.waitUntil(() => told().includes('付款码无效或已过期'))
  // The form comes back after the refusal and keeps its discount, so the cash payment is 213.36 -
  // 13.36 = 200.
  await isEntering()
  await pause(0)
  // Only the list of paid documents fails; the success screen must show the amount without it.
  backend.trouble = { path: 'GetSettlePayAccountList', status: 400 }
  await tap('现金')
  await tap('确定')
  await isOn(routes.success)
  await shown('实付金额：￥200.00')
})

test('a settlement is paid as it stands, and printed', async () => {
  const backend = await loggedInBackend()
  // Adds a date with a "T" and milliseconds, which the list has to show with a space and without
  // the fraction.
  alterAnswers<{ Customers: object[] }>('QueryNoSettleAccountList', ({ Customers: [first = {}] }) =>
    Object.assign(first, { SettleDate: '2027-01-02T16:28:00.123' }),
  )
  await showAccount()
  back()
  await tap('待收款')
  await shown('2027-01-02 16:28:00\u00A0')
  await shown('第二中学小卖部')
  await tap('.customer button')
  await begin()
  await isEntering()
  // A settlement fixes both fields: 226.44 less the discount of 5 is 221.44, and neither can be
  // edited.
  const fields = [...document.querySelectorAll<HTMLInputElement>('.payment-form input')]
  expect(fields.map(({ value, readOnly }) => [value, readOnly])).toEqual([
    ['5', true],
    ['221.44', true],
  ])
  await tap('现金')
  await tap('确定')
  await shown('实付金额：￥221.44')
  expect(sentTo(backend, 'CustomerRecievePre')).toMatchObject([
    { DiscountAmount: 5, Amount: 221.44 },
  ])
  await tap('打印')
  await isOn(printer)
  // The ticket counts only the 221.44 received as settled, not the 5 let off.
  expect(topScreen()?.options.data).toMatchObject({
    printData: {
      vendorName: '第二中学小卖部',
      totalPrice: 221.44,
      listData: [{ TotalAmount: 226.44, SettledAmount: 221.44 }],
    },
  })
})

test('a scanner that types into the discount leaves a part payment as it is', async () => {
  const backend = await loggedInBackend()
  await showAccount()
  await begin()
  await isEntering()
  const [discount, amount] = document.querySelectorAll('.payment-form input')
  // The kind of input goes along with the event, so that an undo can be told from typing.
  const type = (field: Element | undefined, value: string, inputType = 'insertText') => {
    Object.assign(field ?? {}, { value })
    field?.dispatchEvent(new InputEvent('input', { inputType }))
    return nextTick()
  }
  await type(discount, '5')
  await type(amount, '50')
  discount?.dispatchEvent(new Event('focus'))
  // The field held 5 and now has 2812 behind it, the first digits of the scanned code. The undo
  // brings the 5 back.
  await type(discount, '52812')
  await type(discount, '5', 'historyUndo')
  read(PAID)
  await isOn(routes.success)
  const sent = sentTo(backend, 'CustomerRecievePre')
  // Entering a discount can recalculate the amount, as the 200 in the first test shows. Here the
  // part payment of 50 must survive.
  expect(sent).toMatchObject([{ DiscountAmount: 5, Amount: 50 }])
})

test('goods that came back count below 0', async () => {
  await loggedInBackend()
  await showAccount(6)
  await vi.waitUntil(() => textsOf('.row[tabindex]').length === 4)
  // The last of the four rows is the document with the returned goods.
  const [last] = [...document.querySelectorAll<HTMLElement>('.row[tabindex]')].toReversed()
  last?.click()
  await shown('× -1')
  await shown('【小计】￥-')
})

// The limits themselves are allowed: with 5 let off, 95 of 100 passes and 95.01 doesn't. In a
// settlement the 100 owed is already net, so the whole 100 passes despite the discount.
test.each([
  [{ discount: 5, amount: 95 }, false, undefined],
  [{ discount: 5, amount: 100 }, true, undefined],
  [{ discount: 0, amount: 0 }, false, '本次收款金额必须大于0'],
  [{ discount: 101, amount: 1 }, false, '优惠金额不能大于单据总金额'],
  [{ discount: 0, amount: 100.01 }, true, '本次收款金额不能大于单据总金额'],
  [{ discount: 5, amount: 95.01 }, false, '本次收款金额不能大于应付-优惠金额'],
])('of 100 owed, %j (fixed: %s): %s', (amounts, isFixed, fault) => {
  expect(faultOf(amounts, 100, isFixed)).toBe(fault)
})

test('a customer pays alone, by a link, and never twice', async () => {
  const backend = await loggedInBackend()
  const share = vi.fn<(content: ShareContent) => Promise<void>>(async () => undefined)
  usePlatform({ sharing: { share } })
  await showAccount()
  await tap('[aria-label=分享]')
  await vi.waitUntil(() => share.mock.calls.length > 0)
  const [{ path = '', title }] = share.mock.lastCall ?? [{ title: '' }]
  expect(title).toBe('Velmo管家  收款订单 【向阳小卖部】')
  // From here on nobody is logged in, as on the phone of a customer.
  resetSession()

  // An altered signature is answered as an expired link.
  relaunch(path.replace('x-sign=', 'x-sign=0'))
  await shown('该订单信息过期，请重新分享')
  relaunch(path.replace('x-noncestr=', 'x-nonce='))
  // The earlier message has to be gone too, or this could pass on the screen before. Only one of
  // the two spoilt links led to a request.
  await vi.waitUntil(() => shows('获取订单失败') && !shows('过期'))
  expect(sentTo(backend, 'InfoByToken')).toHaveLength(1)
  relaunch(path)
  await shown('在线付款')
  await tap('在线付款')
  // Without a messaging app there is nothing to pay with, so no payment may be ordered either.
  await vi.waitUntil(() => told().includes('浏览器无法在线付款，请在微信中打开链接'))
  expect(sentTo(backend, 'RecievePreShare')).toEqual([])
  await pause(0)

  const pay = vi.fn<Messenger['pay']>()
  usePlatform({ messenger: { loginCode: async () => 'code', pay } })
  const loads = () => sentTo(backend, 'InfoByToken').length
  const before = loads()
  // After a cancelled payment the account must be loaded again before another attempt.
  pay.mockRejectedValueOnce(new Error('cancelled'))
  await tap('在线付款')
  await vi.waitUntil(() => told().includes('微信付款失败，请重试！') && loads() > before)

  // Confirms the payment to the back end as the messaging app would; `package` tells it which
  // order is meant.
  pay.mockImplementationOnce(async (order) => {
    const body = JSON.stringify({ package: order.package })
    await backend(new Request(CONFIRM, { method: 'POST', body }))
  })
  await pause(0)
  await vi.waitUntil(() => document.querySelector('.foot-bar [aria-disabled=false]'))
  await tap('在线付款')
  await shown('付款成功')
  await tap('返回')
  // Back on the account nothing is owed, so the same link can't be paid a second time.
  await shown('该客户已经没有未结算单据！')
})
