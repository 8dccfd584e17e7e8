/*
 * Drives requisitions from a filled cart through saving and approval to the success or payment
 * screen, against a test backend whose calls and tenants can be inspected. Each test logs in
 * first, because the header built here takes its branch and tenant from the session. openCart puts
 * header and lines straight into the cart without filling in the form, and storeAndApprove goes on
 * from there to the tap on the approval. Which screen follows depends on the edition, on the
 * answers given by modal and on how the payment goes.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { pay } from '../../../backend/requisitions'
import { loggedInBackend } from '../../../backend/testing'
import type { DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { leave, open, pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { canApprove, element, isOn, runScreens, shown, shows } from '@/kit/testing'
import { platform, usePlatform } from '@/platform/platform'
import type { RequisitionHeader } from '@/services/requireSheet'
import CheckRequireDetail from './checkRequireDetail/checkRequireDetail.vue'
import { memoRecord } from './components/records'
import PaySuccess from './paySuccess/paySuccess.vue'
import RequireGoodsCommit from './requireGoodsCommit/requireGoodsCommit.vue'
import { routes } from './requisitionRoutes'

const { modal, told } = runScreens({
  [routes.form]: undefined,
  [routes.cart]: RequireGoodsCommit,
  [routes.detail]: CheckRequireDetail,
  [routes.success]: undefined,
  [routes.paid]: PaySuccess,
})
const cola = {
  ItemId: 30,
  ItemCode: '6901000030001',
  ItemName: '可乐',
  UnitName: '瓶',
  Price: 4.21,
}

/** The operator's own branch asks the head office. */
const header = (more?: Partial<RequisitionHeader>): RequisitionHeader => ({
  BranchId: session.branchId,
  shipping: { Id: session.tenantId * 10, Name: '总部' },
  ValidDate: '2027-05-06',
  Memo: '尽早送到',
  ...more,
})

/**
 * The form is launched first so that it lies beneath the cart. The options are spread last, so a
 * header given by a test replaces the default one as a whole.
 */
function openCart(options: { header?: RequisitionHeader; lines?: DocumentLine[] } = {}) {
  relaunch(routes.form)
  open(routes.cart, { header: header(), ...options })
}

/**
 * Six bottles at 4.21 make the 25.26 that the tests expect as the amount. It ends with the tap,
 * since the next screen differs from test to test and the caller has to wait for it.
 */
async function storeAndApprove() {
  openCart({ lines: [{ ...cola, Qty: 6 }] })
  await shown('共1项6件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  await canApprove()
  await tap('审核单据')
}

// The ids that end in 0 are the shipping head office, as header() multiplies the tenant id by ten.
// Varsen stores that office as BranchId and the asking branch as DBranchId. With rt it is the
// other way round on saving, but the approval again takes the shipping office as BranchId, so the
// two ids change places between its two calls.
test.each([
  [
    'varsen',
    { BranchId: 800010, DBranchId: 800013, SheetDetails: [{ Qty: '6.000', RealQty: '6.000' }] },
    { Id: expect.any(Number), ModifiedCount: 0 },
  ],
  [
    'rt',
    { Master: { BranchId: 800043, DBranchId: 800040 }, AddedItems: [{ Qty: 6, Amount: '25.26' }] },
    { BranchId: 800040, DBranchId: 800043, TransNo: 'YH' },
  ],
] as const)(
  '%s: both branches keep their part from the cart to the approval',
  async (edition, saved, approved) => {
    const { received } = await loggedInBackend(edition, '1004')
    // Every question is agreed to except the one titled 操作提示, which offers the payment. Turning it
    // down keeps the run on the success screen.
    modal.mockImplementation(async ({ title }) => title !== '操作提示')
    await storeAndApprove()
    await isOn(routes.success)
    // Takes the first call that fits. The patterns below join the paths of both editions, so one
    // pair of checks serves both rows.
    const sent = (path: RegExp) => received.find((call) => path.test(call.path))?.params
    expect(sent(/yh\/create|SaveYHSheets/)).toMatchObject(saved)
    expect(sent(/yh\/approve|ApproveYHSheets/)).toMatchObject(approved)
    expect(topScreen()?.options.sheet).toMatchObject({
      header: { BranchName: '滨江加盟店', shipping: { Name: '总部' }, ValidDate: '2027-05-06' },
    })
  },
)

/** What comes with a refusal is no reason to pay. */
function refusePayments() {
  // The present http is held before it is replaced, so that every other request still goes through
  // it. The refusal arrives with status 200 and can be told only by its Code and the missing Data.
  const { http } = platform
  const refusal = { Code: 1, Message: '商户未开通支付', Data: null }
  const send: typeof http.send = async (message) =>
    message.url.includes('ReadyPay')
      ? { status: 200, body: JSON.stringify(refusal) }
      : http.send(message)
  usePlatform({ http: { ...http, send } })
}

// The last column counts how often the payment mini program is opened. An unpaid requisition opens
// it once and still ends on the success screen, whereas a declined or refused payment does not get
// that far.
test.each([
  ['is paid for', {}, routes.paid, 1],
  ['stays unpaid', { isUnpaid: true }, routes.success, 1],
  ['is not to be paid now', { declines: true }, routes.success, 0],
  ['can not be paid here', { refuses: true }, routes.success, 0],
])('a franchise requisition %s', async (_, how, next, launches) => {
  const backend = await loggedInBackend('varsen', '1004')
  // Stands in for the payment mini program. It settles the order in the backend before its promise
  // resolves, so the payment is already there when the app goes on. With isUnpaid it opens in the
  // same way but settles nothing.
  const launch = vi.fn(async (_appId: string, _path: string, data?: Record<string, unknown>) => {
    const [tenant] = backend.world.tenants
    if (tenant && !('isUnpaid' in how)) pay(tenant, String(data?.out_trade_no))
  })
  usePlatform({ miniPrograms: { open: launch } })
  if ('refuses' in how) refusePayments()
  // Only with declines is the payment question answered with no. The other questions are agreed
  // to, or the approval would not happen at all.
  modal.mockImplementation(async ({ title }) => title !== '操作提示' || !('declines' in how))
  await storeAndApprove()
  await isOn(next)
  expect(launch).toHaveBeenCalledTimes(launches)
  if (launches) {
    expect(launch.mock.calls[0]?.[2]).toMatchObject({ amount: '25.26', merc_name: '晨光超市连锁' })
  }
})

test('a template demands its goods until the requisition is stored', async () => {
  const backend = await loggedInBackend('varsen', '1003')
  // The first attempt to load the template fails, so the goods can come only from the tap on 重新加载
  // after the trouble is lifted.
  backend.trouble = { path: 'getitemdetailbytemplateid', status: 404 }
  openCart({ header: header({ ItemRequiredTemplateId: 1 }), lines: [{ ...cola, Qty: 2.125 }] })
  await shown('模板加载失败')
  backend.trouble = {}
  await tap('重新加载')
  await shown('共4项48.125件商品')
  // This only records that leaving was allowed. It moves to no other screen, so the cart is still
  // there for the steps after 退出.
  const goOn = vi.fn<() => void>()
  leave(goOn)
  await shown('是否要保存单据')
  expect(goOn).not.toHaveBeenCalled()
  await tap('退出')

  // One is compulsory with 12 at least, the next one may go, but not be fewer than 6.
  const minus = (row: number) => document.querySelectorAll<HTMLElement>('[aria-label=减少]')[row]
  // Twelve taps take the total from 48.125 to 36.125, which brings the first row from 24 down to
  // its minimum of 12. The thirteenth is refused with the single message below. The wait after
  // each tap lets the row take in its new quantity first.
  for (let taps = 0; taps < 13; taps++) {
    minus(0)?.click()
    await nextTick()
  }
  await shown('共4项36.125件商品')
  expect(told()).toEqual(['商品数量必须大于或等于起订货数量【12】'])

  // Until the screen takes taps again.
  await pause(0)
  await tap('[aria-label=购物车]')
  // Clearing the cart leaves the compulsory line behind with the 12 pieces it demands.
  await tap('清空')
  await shown('共1项12件商品')

  // A template without goods leaves nothing to put in the cart, so the operator is sent back to
  // the form with a message.
  openCart({ header: header({ ItemRequiredTemplateId: 2 }) })
  await isOn(routes.form)
  expect(told().at(-1)).toBe('所选模板未添加商品，请添加商品后再使用')
})

test('a line takes a memo while its boxes are counted', async () => {
  await loggedInBackend()
  openCart({ lines: [{ ...cola, Qty: 5 }] })
  await shown('共1项5件商品')
  await tap('.qv-order-item .row')
  await element('.qv-count')
  await tap('箱数')
  // The boxes and the memo have to be present together, so both are looked for after the switch to
  // 箱数 and without closing the panel.
  await element('.qv-count [aria-label=规格数量]')
  await element('.qv-count textarea')
})

test('prices stay locked while nobody knows whether branches may change them', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { path: 'GetChainSetting', status: 404 }
  // The order of the rounds matters. The first runs while the settings can not be loaded, the
  // trouble is lifted at its end, and opening the cart again lets them arrive for the second.
  for (const mayChange of [false, true]) {
    openCart({ lines: [{ ...cola, Qty: 5 }] })
    await vi.waitUntil(() => Boolean(session.chainSettings) === mayChange)
    ;(await element('.qv-order-item .row')).click()
    await element('.qv-count')
    expect(Boolean(document.querySelector('.qv-count [aria-label=单价]'))).toBe(mayChange)
    backend.trouble = {}
  }
})

test('another memo is stored with the taxes that the price contains', async () => {
  await loggedInBackend('varsen')
  const line = { ...cola, Id: 71, Qty: 3, Price: 11.3, PurchaseTax: 0.13 }
  const stored = { Id: 7, SheetNo: '', Status: 0, ModifiedCount: 2 }
  const draft = { header: { ...header(), ...stored }, lines: [line], stored: [line], amount: 33.9 }
  // The price of 11.30 contains 13% tax, so 11.30 / 1.13 gives 10.00 without it. Three pieces make
  // 30.00, and 33.90 less 30.00 leaves 3.90 of tax.
  expect(memoRecord(draft)).toMatchObject({
    Id: 7,
    ModifiedCount: 2,
    Memo: '尽早送到',
    SheetDetails: [
      { Id: 71, ExcludingTaxPrice: '10.00', ExcludingTaxAmount: '30.00', TaxAmount: '3.90' },
    ],
  })
})

test('a quaden head office only reads what its branches ask for', async () => {
  await loggedInBackend('quaden')
  // The asking branch is not the operator's own here, unlike in the default header.
  openCart({ header: header({ BranchId: 800031 }), lines: [{ ...cola, Qty: 6 }] })
  await shown('共1项6件商品')
  await tap('保存单据')
  await shown('文三路店')
  // The button that is there for everyone is awaited first. Otherwise the missing ones would prove
  // nothing, as the screen might not be drawn yet.
  await shown('返回首页')
  expect(['编辑单据', '新增单据', '审核单据'].filter(shows)).toEqual([])
})
