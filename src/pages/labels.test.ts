/*
 * Drives three label carts, for ordinary goods, weighed packs and discounted goods, through
 * scanning, counting, saving and printing against a test backend. A test logs in, begins on a
 * cart, feeds it barcodes and taps, and then compares the messages, the route on top and the
 * sheets the backend received. The connected scanner, the record of taps and the running screens
 * are shared by the tests, so each one starts with a fresh login and a relaunch.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import { back, currentRoute, pause, relaunch, topScreen } from '@/common/wxp'
import { tap as tapNow } from '@/components2/shared/testing'
import { connectScanner, element, enter, isOn, runScreens, shown, shows } from '@/kit/testing'
import { operatorBack } from '@/platform/screens/stack'
import DiscountCart from './pageDiscountLabel/discountLabelOrderCommit/discountLabelOrderCommit.vue'
import PackCart from './pageFreshLabel/freshLabelOrderCommit/freshLabelOrderCommit.vue'
import LabelCart from './pageTitle/titleOrderCommit/titleOrderCommit.vue'
import LabelSuccess from './pageTitle/titleSuccess/titleSuccess.vue'

const LABELS = 'pages/pageTitle/titleOrderCommit/titleOrderCommit'
const SAVED = 'pages/pageTitle/titleSuccess/titleSuccess'
const PACKS = 'pages/pageFreshLabel/freshLabelOrderCommit/freshLabelOrderCommit'
const PACKS_SAVED = 'pages/pageFreshLabel/freshLabelSuccess/freshLabelSuccess'
const DISCOUNTS = 'pages/pageDiscountLabel/discountLabelOrderCommit/discountLabelOrderCommit'
const PRINTING = 'pages/pageLabelPrint/printSet/printSet'

/**
 * The two routes without a component are looked at just for being on top and for the options they
 * were opened with.
 */
const { told } = runScreens({
  [LABELS]: LabelCart,
  [SAVED]: LabelSuccess,
  [PACKS]: PackCart,
  [PACKS_SAVED]: undefined,
  [DISCOUNTS]: DiscountCart,
  [PRINTING]: undefined,
})
const read = connectScanner()

// Nothing is to fly into the cart.
beforeAll(() => void vi.stubGlobal('matchMedia', () => ({ matches: true })))

const WATER = '6901000001001'
const TANGERINES = '20247'

/**
 * When each target was last tapped, by its selector or text, across all tests here.
 */
const tapped: Record<string, number> = {}

/** Once the screen takes taps again. Its buttons hear no second one so soon. */
async function tap(target: string) {
  // The wait is what remains of 1600 ms since the same target was tapped: 400 ms after it, 1200
  // remain. For a target not tapped yet the difference is far below zero.
  await pause(1600 - (Date.now() - (tapped[target] ?? 0)))
  tapped[target] = Date.now()
  // While the topmost screen is inert a tap would be lost.
  await vi.waitUntil(() => !document.querySelector('.screen:last-of-type[inert]'))
  await tapNow(target)
}

/**
 * The cart has to be on the page before a test scans or taps.
 */
async function begin(route: string, options = {}) {
  relaunch(route, options)
  await element('.search-cart')
}

/**
 * The sheets sent so far, oldest first. An attempt whose reply was lost counts too, because the
 * backend records a request on arrival.
 */
const saves = ({ received }: Awaited<ReturnType<typeof loggedInBackend>>) =>
  received.filter(({ path }) => path.endsWith('SaveSheet')).map(({ params }) => params)

test('labels are saved once, printed too, and then begun anew', async () => {
  const backend = await loggedInBackend()
  session.scanAdd = true
  await begin(LABELS)
  read(WATER)
  await shown('共1件商品')
  await tap('[aria-label=增加]')
  await shown('共2件商品')

  // The reply is spoilt, so the cart can't know whether the sheet was saved. It has to say so and
  // stay open instead of reporting a failure.
  backend.trouble = { path: 'SaveSheet', terse: true }
  await tap('保存单据')
  await enter('textarea', '周末用')
  await tap('确定')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['提交结果未知，请先查看是否已生效，避免重复提交'])
  expect(currentRoute()).toBe(LABELS)
  backend.trouble = {}
  await tap('保存单据')
  // The memo isn't typed again, yet the sheet below must carry it: the field keeps what was
  // entered before the failed attempt.
  await element('textarea')
  await tap('确定')
  await isOn(SAVED)
  // Skips the first sheet, which is the attempt with the unknown result.
  const [, sent] = saves(backend)
  expect(sent).toMatchObject({
    BranchId: session.branchId,
    Master: { TenantId: session.tenantId, Memo: '周末用' },
    AddedItems: [{ ItemId: 1, Qty: 2, Price: 2 }],
  })

  back()
  // Nothing has changed since the save, so the cart goes on to the success screen without sending
  // a third sheet.
  await tap('保存单据')
  await isOn(SAVED)
  expect(saves(backend)).toHaveLength(2)

  back()
  // A changed quantity makes the cart unsaved again, which is why saving further down asks for a
  // memo and sends a new sheet.
  await tap('[aria-label=增加]')
  await shown('共3件商品')
  await tap('标签打印')
  expect(currentRoute()).toBe(PRINTING)
  expect(topScreen()?.options.data).toMatchObject([
    { code: WATER, qty: 3, price: '2.00', vipPrice2: '1.90', specPrice: '0.00', measureFlag: 'P' },
  ])
  // No print screen runs here, so its answer is put in by hand: true stands for labels that were
  // printed.
  Object.assign(topScreen() ?? {}, { answer: Promise.resolve(true) })
  back()
  // Lets the cart hear the answer before the way back is tried.
  await pause(0)
  // Whoever has printed them may go.
  expect(operatorBack()).toBe(false)
  await tap('保存单据')
  await element('textarea')
  // Cancelling the memo doesn't cancel the save. The sheet goes out with an empty memo.
  await tap('取消')
  await isOn(SAVED)
  expect(saves(backend).at(-1)).toMatchObject({ Master: { Memo: '' } })
  await tap('再来一单')
  await shown('共0件商品')
  expect(currentRoute()).toBe(LABELS)
})

test('only a pack that weighs the same joins labels that are still to come', async () => {
  const backend = await loggedInBackend()
  session.scanAdd = true
  // Holds the promotion settings back for 200 ms, so that the first scan arrives before they do
  // and has to wait for them.
  backend.trouble = { path: 'GetPromotionPlanSetting', delay: 200 }
  await begin(PACKS)
  // 15.36 at 12.80 a kilogram, read before the shop's settings have come.
  read('2120247015365')
  await shown('重量：1.200')
  await tap('八折')
  await enter('[aria-label=打印数量]', '1')
  await tap('确定')
  await shown('共1件商品')
  read('2120247015365')
  await shown('共2件商品')
  // With scanAdd off a scan would normally open the form, but the other weight is refused before
  // that.
  session.scanAdd = false
  // This pack costs 12.80 at 12.80 a kilogram, so it weighs 1.000 and not the 1.200 of the labels
  // in the cart.
  read('2120247012807')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['该商品已添加且重量不同，请先保存或打印'])

  await tap('标签打印')
  const code = '340800001229012002024'
  // The digits 01536 in the scanned code are 15.36, and 15.36 / 12.80 gives 1.200 kg. Eight tenths
  // of 15.36 is 12.288, rounded to 12.29. The two equal packs are one row with qty 2.
  expect(topScreen()?.options.data).toMatchObject([
    {
      code: TANGERINES,
      qty: 2,
      disCountOrPriceCode: expect.stringContaining(code),
      discount: '8折',
      weight: '1.200',
      oringinFreshPrice: '12.80',
      oringinAmount: '15.36',
      amount: '12.29',
    },
  ])
  back()
  await pause(0)
  // Nothing has been printed.
  expect(operatorBack()).toBe(true)
  // Labels neither printed nor saved hold the operator back with a question, unlike the printed
  // ones in the test above.
  await shown('是否要保存单据')
  await tap('保存')
  await isOn(PACKS_SAVED)
  back()
  // The pack refused before is taken now, since saving has emptied the cart. With scanAdd off it
  // opens the form and the count stays 0.
  read('2120247012807')
  await shown('重量：1.000')
  await shown('共0件商品')
})

test('goods that are marked down after all keep their price', async () => {
  const backend = await loggedInBackend()
  await begin(DISCOUNTS, { Code: WATER })
  await shown('价格：2.00')
  await tap('特价')
  await enter('[aria-label=特价]', '1.5')
  // 99 is the most a row may hold, so the tap on 增加 that follows must be refused.
  await enter('[aria-label=打印数量]', '99')
  await tap('确定')
  await shown('共99件商品')
  await tap('[aria-label=增加]')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['商品数量不能高于99'])

  // Tapping the row opens its form again, still set to the special price, which the discount then
  // replaces.
  await tap('.qv-order-item .row')
  await shown('特价条码')
  await tap('折扣')
  await enter('[aria-label=折扣]', '90')
  await tap('确定')
  // The form has to be gone before the cart's own button can be tapped.
  await vi.waitUntil(() => !shows('折扣条码'))
  await tap('保存单据')
  await vi.waitUntil(() => saves(backend).length === 1)
  // Price is the 2.00 from before any markdown, not the 1.5 typed first. The markdown travels in
  // DiscountCode, whose digits also hold the water's barcode.
  expect(saves(backend)[0]).toMatchObject({
    AddedItems: [{ Qty: 99, Price: 2, DiscountCode: '280900069010000010015' }],
  })
})

test.each([
  [PACKS, '请开启后台促销设置->管家折扣标签设置->生鲜折扣标签'],
  [DISCOUNTS, '请开启后台促销设置中管家折扣标签设置'],
])('%s closes where the shop marks nothing down', async (route, reason) => {
  await loggedInBackend('clothing')
  relaunch(route)
  // The cart closes by itself, so leaving the route is the sign that the settings were read and
  // found wanting.
  await vi.waitUntil(() => currentRoute() !== route)
  expect(told()).toEqual([reason])
})

test('the label of a piece of clothing tells of its style', async () => {
  await loggedInBackend('clothing')
  session.scanAdd = true
  await begin(LABELS)
  read('KS10010102')
  await shown('共1件商品')
  await tap('标签打印')
  expect(topScreen()?.options.data).toMatchObject([{ styleCode: 'KS1001', labelPrice: '278.00' }])
})
