/*
 * Drives the picking screen, and the cart it lends out, by taps and scans, then compares the
 * totals shown or the receipt that was stored. `pickOrder` opens an order of 12, 6 and 4 pieces
 * with 1, 0 and 2 gifts, and `stored` reads the result back through the service. Session settings
 * are changed after the login and decide whether counting begins at nothing or at the ordered
 * quantities, and whether a scan counts at once or asks for a number.
 */
import { nextTick } from 'vue'
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { goodsOf } from '../../../../backend/goods'
import { settingsOf } from '../../../../backend/purchase'
import { session } from '@/common/session'
import { currentRoute, open, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, element, enter, isOn, runScreens, shown, shows } from '@/kit/testing'
import { operatorBack } from '@/platform/screens/stack'
import { getPISheetDetails, type ReceiptHeader } from '@/services/piSheet'
import { pickRoute, receipt } from '../receipt'
import ReceiveGoodsCommit from '../receiveGoodsCommit/receiveGoodsCommit.vue'
import ReceiveOrderPick from './receiveOrderPick.vue'

const { routes } = receipt
/**
 * Form and detail have no component: the tests only need to know that they were reached, and with
 * which options.
 */
const { told } = runScreens({
  [routes.form]: undefined,
  [routes.detail]: undefined,
  [routes.cart]: ReceiveGoodsCommit,
  [pickRoute]: ReceiveOrderPick,
})
const read = connectScanner()

beforeAll(() => {
  // Every media query matches here, and `matches` is all that the stub answers.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
})

const water = {
  ItemId: 1,
  ItemCode: '6901000001001',
  ItemName: '矿泉水',
  CategoryId: 3,
  Price: 1.44,
}
const cola = { ItemId: 5, ItemCode: '6901000005009', ItemName: '汽水', CategoryId: 3, Price: 2 }
/** Some orders have the same goods twice. */
const ordered = [
  { ...water, Id: 901, Qty: 12, OtherQty: 1 },
  { ...water, Id: 902, Qty: 6, Price: 1 },
  { ...cola, Id: 903, Qty: 4, OtherQty: 2 },
]

/**
 * The form is launched first so that it lies beneath the order, and going back ends there. Waiting
 * for the three lines lets a test act on them right away.
 */
async function pickOrder() {
  const header: ReceiptHeader = {
    BranchId: session.branchId,
    VendorId: 1,
    WarehouseId: 0,
    WorkerId: 0,
    Memo: '',
    VoucherNo: 'PO1',
  }
  relaunch(routes.form)
  await nextTick()
  open(pickRoute, { header, lines: ordered })
  await shown('全部（3件）')
}

/**
 * A row or button that isn't found is skipped silently, so it is a later expectation that fails.
 */
async function count(row: number, button: '增加' | '减少') {
  const rows = document.querySelectorAll('.pick-cart .lines .qv-order-item')
  rows[row]?.querySelector<HTMLElement>(`[aria-label=${button}]`)?.click()
  await nextTick()
}

/**
 * Works only after a save, as the number of the sheet comes from the options of the detail screen.
 * Each line becomes [ItemId, Qty, OtherQty, Price].
 */
async function stored() {
  await isOn(routes.detail)
  const reply = await getPISheetDetails({ SheetId: Number(topScreen()?.options.sheetId) })
  const lines = reply?.lines.map(({ ItemId, Qty, OtherQty, Price }) => [
    ItemId,
    Qty,
    OtherQty,
    Price,
  ])
  return { header: reply?.header, lines }
}

test('what has come is counted from nothing, and an untouched order is left without a word', async () => {
  await loggedInBackend()
  await pickOrder()
  // Nothing was counted, so going back asks no question.
  operatorBack()
  expect(currentRoute()).toBe(routes.form)

  await pickOrder()
  // The first two rows are the same goods at 1.44 and at 1. They have to be stored as two lines of
  // 1 and 2 pieces, while the cola, never counted, is left out.
  await count(0, '增加')
  await count(1, '增加')
  await count(1, '增加')
  await tap('待验收')
  await tap('确定')
  await vi.waitUntil(() => textsOf('.check-mark').includes('已验收'))
  await tap('保存单据')
  expect(await stored()).toMatchObject({
    header: { VoucherNo: 'PO1', Status: 0 },
    lines: [
      [1, 1, 0, 1.44],
      [1, 2, 0, 1],
    ],
  })
})

test('the older back end begins with everything that was ordered, and a cleared cart is empty', async () => {
  await loggedInBackend('rt')
  await pickOrder()
  // 12 + 6 + 4 = 22; the 3 gifts aren't among the pieces.
  await shown('共3项22件商品')
  operatorBack()
  expect(currentRoute()).toBe(routes.form)

  await pickOrder()
  // A single change is enough for the question about saving. Going back once more closes only the
  // question, and the steps after it still work on the same order.
  await count(0, '增加')
  operatorBack()
  await shown('是否要保存单据')
  operatorBack()
  await tap('.pick-cart .lines .name')
  await enter('[aria-label=进价]', '9')
  await tap('确定')
  await shown('￥9.00')
  await tap('[aria-label=购物车]')
  await tap('清空')
  await shown('共0项0件商品')
  // Nothing is counted after the clearing, so the dialog has no field for adding to an earlier
  // count.
  read(water.ItemCode)
  await element('.qv-count')
  expect(document.querySelector('.qv-count [aria-label=累加数量]')).toBeNull()
  await tap('取消')
  await count(0, '增加')
  await tap('保存单据')
  // Without the gift that the order had, and without the price that was entered before.
  expect((await stored()).lines).toEqual([[1, 1, 0, 1.44]])
})

test('a scan counts what was ordered, and adds what was not', async () => {
  await loggedInBackend()
  session.scanAdd = true
  await pickOrder()
  read(cola.ItemCode)
  await shown('共1项1件商品')
  // These goods aren't in the order and are appended as new, which makes 3 + 1 = 4 lines in all.
  read('6901000002008')
  await shown('新增（1件）')
  await shown('共2项2件商品')
  await tap('全部')
  expect(shows('全部（4件）')).toBe(true)
})

test('a code that could not be looked up, or says too little, is named', async () => {
  const backend = await loggedInBackend()
  session.scanAdd = true
  await pickOrder()
  // The package code isn't the code of an ordered line, so it has to be looked up, and that fails.
  // The trouble ends only after the message has come, or the look-up might still succeed.
  backend.trouble = { path: 'queryselectitem', status: 400 }
  read(`1${cola.ItemCode}`)
  await vi.waitUntil(() => told().length > 0)
  backend.trouble = {}
  const [tenant] = backend.world.tenants
  // Two goods now share the code 6900, so it can't tell which one is meant.
  if (tenant) for (const { Codes } of goodsOf(tenant).goods.slice(0, 2)) Codes.push('6900')
  read('6900')
  // The two failed codes must not hinder the next scan: only this one piece is counted.
  read(cola.ItemCode)
  await shown('共1项1件商品')
  expect(told()).toEqual([
    expect.stringContaining(`“1${cola.ItemCode}”未能录入`),
    expect.stringContaining('“6900”未能录入'),
  ])
})

test('where everything ordered stands there, scans count what has really come', async () => {
  await loggedInBackend()
  session.isReadQty = true
  await pickOrder()
  await shown('共3项22件商品')
  read(cola.ItemCode)
  // The entered 1 replaces the ordered 4: 22 - 4 + 1 = 19. The next scan adds to it and gives 20.
  await enter('.qv-count input:focus', '1')
  await tap('确定')
  await shown('共3项19件商品')
  session.scanAdd = true
  read(cola.ItemCode)
  await shown('共3项20件商品')

  // A box of 12 completes the first line of the water, and more of it belongs to the second.
  for (const code of [water.ItemCode, `1${water.ItemCode}`, water.ItemCode]) read(code)
  // The first scan of the water drops its ordered 18. Then 1 + 12 + 1 = 14 pieces have come, 12
  // for the first line and 2 for the second; with 2 of the cola that is 16.
  await shown('共3项16件商品')

  session.scanAdd = false
  // Changing to boxes gives up both the 2 counted before and the 5 just entered: 5 boxes of 12 are
  // 60, and 60 + 14 = 74. The gifts stay as they were ordered.
  read(cola.ItemCode)
  await enter('.qv-count [aria-label=累加数量]', '5')
  await tap('箱数')
  await enter('.qv-count [aria-label=规格数量]', '12')
  await enter('.qv-count [aria-label=箱数]', '5')
  await tap('确定')
  await shown('共3项74件商品')
  await tap('保存单据')
  expect((await stored()).lines).toEqual([
    [1, 12, 1, 1.44],
    [1, 2, 0, 1],
    [5, 60, 2, 2],
  ])
})

test('the code of a package counts what was ordered in packages', async () => {
  await loggedInBackend()
  await pickOrder()
  // Two packages come to 24 pieces, so one package of the cola holds 12.
  read(`1${cola.ItemCode}`)
  await shown('包装数量')
  const packages = document.querySelector<HTMLInputElement>('.qv-count [aria-label=包装数量]')
  if (packages) packages.value = '2'
  packages?.dispatchEvent(new Event('input'))
  await tap('确定')
  await shown('共1项24件商品')
})

test('how goods are packed is stored with the receipt, and not before', async () => {
  const { received } = await loggedInBackend()
  await pickOrder()
  await tap('待验收')
  await tap('箱数')
  await enter('.qv-count [aria-label=规格数量]', '24')
  await enter('.qv-count [aria-label=箱数]', '2')
  await tap('确定')
  await shown('共1项48件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  // Checked only after the detail screen is reached, when saving is over. The receipt itself
  // carries the factor 24 and 2 × 24 = 48 pieces.
  expect(received.filter(({ path }) => /PackFactor|batchedit/i.test(path))).toEqual([])
  const saved = received.find(({ path }) => path.endsWith('pi/create'))?.params
  expect(saved?.StockSheetDetails).toMatchObject([{ PackFactor: 24, Qty: '48.000' }])
})

test('the lent cart brings further goods, and nothing that was ordered is lost', async () => {
  const backend = await loggedInBackend()
  session.scanAdd = true
  await pickOrder()
  await count(2, '增加')
  await tap('添加商品')
  await isOn(routes.cart)
  // Kept to open the cart once more with the same options further down.
  const asked = topScreen()?.options
  read('6901000002008')
  await shown('共2项2件商品')
  await tap('下一步')
  await isOn(pickRoute)
  await shown('新增（1件）')
  await tap('全部')
  expect(shows('全部（4件）')).toBe(true)
  expect(shows('共2项2件商品')).toBe(true)
  // The lent cart hands its lines back and stores nothing itself.
  expect(backend.received.filter(({ path }) => path.endsWith('create'))).toEqual([])

  // As after a reload of the page.
  relaunch(routes.cart, asked)
  // Only the cola that was handed to the cart is left; what was scanned there is gone, and there
  // is no order to return to.
  await shown('共1项1件商品')
  await tap('下一步')
  await vi.waitFor(() => expect(told()).toEqual(['页面已刷新，请返回后重新操作']))
})

// In a full order the first scan replaces the 4 ordered colas by 1, so 22 becomes 19. The scan
// back on the order adds one more, and either way 2 are stored; only the gifts differ.
test.each([
  ['nothing', false, 1, 0],
  ['all that was ordered', true, 19, 2],
])(
  'the lent cart begins with %s, and counts it at its price',
  async (_, isReadQty, pieces, gifts) => {
    await loggedInBackend()
    Object.assign(session, { isReadQty, scanAdd: true })
    await pickOrder()
    await tap('添加商品')
    await isOn(routes.cart)
    read(cola.ItemCode)
    await shown(`项${pieces}件商品`)
    await tap('下一步')
    await isOn(pickRoute)
    read(cola.ItemCode)
    await shown(`项${pieces + 1}件商品`)
    await tap('保存单据')
    expect((await stored()).lines?.at(-1)).toEqual([cola.ItemId, 2, gifts, cola.Price])
  },
)

test.each([
  ['varsen', ['商品数量不能高于12']],
  ['quaden', []],
] as const)('%s: the tenant may allow nothing but what was ordered', async (edition, refusals) => {
  const backend = await loggedInBackend(edition)
  const tenant = backend.world.tenants.find(({ id }) => id === session.tenantId)
  if (tenant) settingsOf(tenant).IsWhenQuotePreOrderQtyNotExceed = 'Y'
  session.isReadQty = true
  backend.trouble = { status: 404, path: 'purchase/setting' }
  // Not awaited yet: the settings fail to load at first, and the order appears only after the
  // retry.
  const picking = pickOrder()
  await shown('获取设置失败')
  backend.trouble = {}
  await tap('重新加载')
  await picking
  expect(shows('添加商品')).toBe(false)
  // The first row begins at its ordered 12, so one more makes 13, which is refused only where the
  // limit applies.
  await count(0, '增加')
  expect(told()).toEqual(refusals)
})
