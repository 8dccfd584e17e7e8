/*
 * Takes wholesale sales from the cart or the picking screen through saving to approval, against a
 * test backend. Most of it is about what may stop a sale: prices that are too low, and a debt
 * beyond the credit line. The mocked modal is the question asked before approval, and some tests
 * change the backend while it stands open. Debts are read back from the backend, not from the
 * screen.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { partnersOf } from '../../../backend/partners'
import { loggedInBackend } from '../../../backend/testing'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { back, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown, shows } from '@/kit/testing'
import { customerRecievePre, queryCustomerAccount } from '@/services/customerCollection'
import { getCustomerDetail } from '@/services/partner'
import { approveSWSheet } from '@/services/wholesaleSale'
import CheckPfSaleOrderDetail from './checkPfSaleOrderDetail/checkPfSaleOrderDetail.vue'
import PfOrderPick from './pfOrderPick/pfOrderPick.vue'
import PfSaleOrderCommit from './pfSaleOrderCommit/pfSaleOrderCommit.vue'
import PfSaleOrderSuccess from './pfSaleOrderSuccess/pfSaleOrderSuccess.vue'
import { pickRoute, wholesaleSale } from './sale'

const { routes } = wholesaleSale
const { modal, told } = runScreens({
  [routes.cart]: PfSaleOrderCommit,
  [routes.detail]: CheckPfSaleOrderDetail,
  [routes.success]: PfSaleOrderSuccess,
  [pickRoute]: PfOrderPick,
})

/**
 * The price cases turn on MinPrice 1.5 and PurcPrice 1.44. OriginalPrice 2.5 at 80 percent gives
 * the usual price of 2.
 */
const water = {
  ItemId: 1,
  ItemCode: '6901000001001',
  ItemName: '矿泉水',
  MinPrice: 1.5,
  PurcPrice: 1.44,
  OriginalPrice: 2.5,
  Discount: 80,
}

/**
 * Opens a route with ten pieces of one article and waits for the save button. What is passed in
 * more goes into the header, such as a voucher number or a rate.
 */
async function begin(route: string, CustomerId: number, Price: number, more = {}) {
  const header = { CustomerId, WorkerId: 0, WarehouseId: 0, Memo: '', VoucherNo: '', ...more }
  relaunch(route, {
    header: { ...header, BranchId: session.branchId },
    lines: [{ ...water, Qty: 10, Price }],
  })
  await shown('保存单据')
}

async function clearCart() {
  await tap('.qv-cart-bar button')
  await tap('清空')
  await shown('共0项0件商品')
}

/**
 * Approval is tapped only once the bar is enabled, for the detail screen appears before its button
 * can be used.
 */
async function approve() {
  await isOn(routes.detail)
  await vi.waitUntil(() => document.querySelector('.qv-cart-bar [aria-disabled=false]'))
  await shown('审核单据')
  await tap('审核单据')
}

/**
 * The flag asks the backend to add up what is unpaid; without an answer the debt counts as 0.
 */
const debtOf = async (Id: number) =>
  (await getCustomerDetail({ Id, IsSumNoPayAmount: true }))?.Data.SumNoPayAmount ?? 0

test.each([
  ['', true],
  // Without the customers nobody can tell, and the sale is none the worse for it.
  ['QuerySelectCustomerList', false],
])('an approved sale is owed; without "%s" it can be settled: %s', async (path, isOffered) => {
  const backend = await loggedInBackend('dalvo')
  session.hasCollectionGrant = true
  // Compared with the debt afterwards, which must have grown by ten pieces at 2, so by 20.
  const before = await debtOf(1)
  if (path) backend.trouble = { path, status: 400 }
  await begin(routes.cart, 1, 2)
  await tap('保存单据')
  await approve()
  await isOn(routes.success)
  await shown('金额：￥20.00')
  await vi.waitUntil(() => shows('立即结算') === isOffered)
  expect(await debtOf(1)).toBe(before + 20)
  back()
  await shown('共1项10件商品')
  // After going back, the way home is offered exactly where settling was not.
  await vi.waitUntil(() => shows('返回首页') !== isOffered)
})

// Ten bottles at 2 are too much for customer 2 in varsen, while quaden lets them pass. A price of
// 1.43 is below the purchase price of 1.44, and 1.49 is below the minimum of 1.5; rt takes even 1.
test.each([
  ['varsen', 2, 2, '累计欠款大于信用额度,不允许审核'],
  ['quaden', 2, 2, undefined],
  // No credit line at all.
  ['varsen', 4, 2, undefined],
  ['varsen', 1, 1.43, '批发销售价格禁止小于进价'],
  ['dalvo', 1, 1.49, '批发销售价格禁止小于最低零售价'],
  ['rt', 1, 1, undefined],
] as const)('%s: customer %i pays %d a bottle: %s', async (edition, customer, price, refusal) => {
  await loggedInBackend(edition)
  await begin(routes.cart, customer, price)
  await tap('保存单据')
  // A price is refused when saving, so the detail screen is not reached and there is nothing to
  // approve. The credit line is checked only on approval.
  if (!refusal?.includes('价格')) await approve()
  if (refusal) await vi.waitUntil(() => told().includes(refusal))
  else await isOn(routes.success)
})

test('goods tell their stock where it is known', async () => {
  await loggedInBackend('quaden')
  const tell = (more: object) =>
    wholesaleSale.lines.facts({ ...water, Qty: 1, Price: 2, ...more }).join('')
  expect(tell({ StockQty: 5 })).toContain('【库存】5')
  // Unknown stock must leave the fact out altogether, not show it as 0.
  expect(tell({})).not.toContain('库存')
})

test('what was ordered is delivered without a rate, and its order named', async () => {
  const backend = await loggedInBackend('dalvo')
  // Ten pieces were ordered at the rate 90, but one is picked, and it is stored for 2: the rate of
  // the order must not lower the price again.
  await begin(pickRoute, 1, 2, { VoucherNo: 'SE1', Discount: 90 })
  await tap('[aria-label=增加]')
  await shown('共1项1件商品')
  expect(textsOf('.facts')[0]).toContain('订 10')
  await tap('共1项1件商品')
  await shown('￥2.50【折】80%')
  await tap('保存单据')
  await isOn(routes.detail)
  const sent = backend.received.find(({ path }) => path.endsWith('sw/create'))?.params
  expect(sent).toMatchObject({ VoucherNo: 'SE1', WhslesaleSheetDetails: [{ Amount: 2 }] })
  // Searches the whole request as text, so a rate in the header or in a line would be found.
  expect(JSON.stringify(sent)).not.toContain('Discount')
})

test('two sales side by side do not go beyond the credit line together', async () => {
  await loggedInBackend()
  await begin(routes.cart, 1, 500)
  await tap('保存单据')
  // While the question stands open, a second sale of 10 times 500 is stored and approved for the
  // same customer, and only then comes the yes. The first sale has to be measured against the debt
  // as it is now.
  modal.mockImplementationOnce(async () => {
    const { saving } = wholesaleSale
    const terms = { CustomerId: 1, WorkerId: 0, WarehouseId: 0, Memo: '', VoucherNo: '' }
    const header = { ...terms, BranchId: session.branchId }
    const lines = [{ ...water, Id: 0, Qty: 10, Price: 500, subTotalPrice: 5000 }]
    // Goes past the cart, so the amounts that it would have worked out are given by hand.
    const other = await saving.add(saving.record({ header, lines, stored: [], amount: 5000 }))
    await approveSWSheet({ Id: Number(other?.Data?.SheetId), ModifiedCount: 0 })
    return true
  })
  await approve()
  await vi.waitUntil(() => told().includes('累计欠款大于信用额度,不允许审核'))
})

test('a credit line that is lowered while the question stands open holds', async () => {
  const { world } = await loggedInBackend()
  const [tenant] = world.tenants
  // This is the backend's own record of the customer, so changing it below changes what the next
  // request answers.
  const customer = tenant && partnersOf(tenant).customers.find(({ Id }) => Id === 1)
  await begin(routes.cart, 1, 2)
  await tap('保存单据')
  // Lowers the credit line to 1, far below the 20 of this sale. Object.assign returns an object,
  // so Boolean turns it into a yes.
  modal.mockImplementationOnce(async () =>
    Boolean(Object.assign(customer ?? {}, { CreditLine: 1 })),
  )
  await approve()
  await vi.waitUntil(() => told().includes('累计欠款大于信用额度,不允许审核'))
})

test('a sale held back by the credit line is approved once its customer has paid', async () => {
  await loggedInBackend()
  await begin(routes.cart, 2, 2)
  await tap('保存单据')
  await approve()
  await vi.waitUntil(() => told().includes('累计欠款大于信用额度,不允许审核'))
  // Kept from the detail screen, so that the same sale can be opened again after the payment.
  const { sheetId } = topScreen()?.options ?? {}
  const [account] =
    (await queryCustomerAccount({ CustomerId: 2, WholesaleSaleSheetNo: '', SettleSheetNo: '' }))
      ?.rows ?? []
  await customerRecievePre({
    SheetNo: account?.SheetNo ?? '',
    SettleSheetNo: '',
    WholesaleSaleSheetNo: '',
    DiscountAmount: 0,
    Amount: account?.NoPayAmount ?? 0,
    PosPayWay: 'CAS',
    PayAccountInfo: { CustomerId: 2, details: [] },
  })
  // Opens the sale afresh, so that it is loaded with the debt as it stands after the payment.
  relaunch(routes.detail, { sheetId })
  await nextTick()
  await approve()
  await isOn(routes.success)
})

test('recognised goods cost what will be stored, in the cart and once they have left it', async () => {
  await loggedInBackend('dalvo')
  // The price has more decimals than are stored: 1.4535 has to appear as 1.45.
  await begin(routes.cart, 1, 1.4535)
  await clearCart()
  expect(shows('￥1.45')).toBe(true)
  expect(shows('1.4535')).toBe(false)

  const spoken = { ...water, Qty: 10, Price: 1.4535, UnitName: '瓶' }
  // Each round adds ten pieces to the same line, so the cart shows 10 and then 20.
  for (let times = 1; times <= 2; times++) {
    eventEmit('updateAIGoods', [spoken])
    await shown(`共1项${times}0件商品`)
  }
  await clearCart()
  expect(shows('￥1.45/瓶')).toBe(true)
  // It stood there at the same price before.
  expect(told()).not.toContainEqual(expect.stringContaining('请核对'))
})

// None of these is a usable rate. They have to be recorded as 100, for a 0 taken literally would
// make the goods free.
test.each([0, null, undefined])('a sale stored with the rate %s keeps its prices', async (rate) => {
  await loggedInBackend('dalvo')
  const header = { BranchId: 1, Memo: '', CustomerId: 1, WorkerId: 0, WarehouseId: 0 }
  const draft = {
    header: { ...header, Discount: rate as number },
    lines: [],
    stored: [],
    amount: 0,
  }
  expect(wholesaleSale.saving.record(draft)).toMatchObject({ Discount: 100 })
})
