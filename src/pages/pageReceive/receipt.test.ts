/*
 * Takes a receipt of goods from the cart through saving to approval, against a test back end.
 * receive opens the cart with a header and two lines and taps save; approve carries on from the
 * detail screen. Other tests delay, fail or alter replies, mostly those for the purchase settings,
 * to check that nothing goes ahead before the rules are known. Requests received, dialogs told and
 * the route on top serve as evidence.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { settingsOf } from '../../../backend/purchase'
import { loggedInBackend } from '../../../backend/testing'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import { currentRoute, open, pause, relaunch, topScreen } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { canApprove, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import { platform, usePlatform } from '@/platform/platform'
import { operatorBack } from '@/platform/screens/stack'
import { addPISheet, getPISheetDetails, type ReceiptHeader } from '@/services/piSheet'
import { queryItemPurchasePrice } from '@/services/product'
import CheckReceiveDetail from './checkReceiveDetail/checkReceiveDetail.vue'
import { receipt } from './receipt'
import ReceiveGoodsAdd from './receiveGoodsAdd/receiveGoodsAdd.vue'
import ReceiveGoodsCommit from './receiveGoodsCommit/receiveGoodsCommit.vue'

const { routes } = receipt
const ADJUSTMENT = 'pages/pageAdjust/addProduct/addProduct'
/**
 * The success and adjustment screens have no component, since the tests just check that their
 * routes are reached.
 */
const { modal, told } = runScreens({
  [routes.form]: ReceiveGoodsAdd,
  [routes.cart]: ReceiveGoodsCommit,
  [routes.detail]: CheckReceiveDetail,
  [routes.success]: undefined,
  [ADJUSTMENT]: undefined,
})

/**
 * The price rule tests count on 9.5 being above the known purchase price.
 */
const water = {
  ItemId: 1,
  ItemCode: '6901000001001',
  ItemName: '矿泉水',
  Price: 9.5,
  PurcPrice: 1.44,
}
/**
 * Nothing but free pieces: the line counts as an item, but its 3 pieces don't enter the total,
 * which reads 2 items and 2 pieces.
 */
const gift = {
  ItemId: 2,
  ItemCode: '6901000002008',
  ItemName: '试饮装',
  Qty: 0,
  OtherQty: 3,
  Price: 0,
}
/**
 * 30 days from December 1 lead to December 31, the ValidityDate expected below.
 */
const dates = { ProductionDate: '2026-12-01', ValidityDays: 30 }

/**
 * Skips the form by opening the cart with a finished header. It returns after the tap without
 * waiting for the save, so callers wait for a route or a message themselves.
 */
async function receive(header: Partial<ReceiptHeader> = {}) {
  const own = { BranchId: session.branchId, VendorId: 1, WarehouseId: 0, WorkerId: 0, Memo: '' }
  relaunch(routes.cart, {
    header: { ...own, ...header },
    lines: [{ ...water, ...dates, Qty: 2 }, gift],
  })
  await nextTick()
  await shown('保存单据')
  await tap('保存单据')
}

async function approve() {
  await isOn(routes.detail)
  await canApprove()
  await tap('审核单据')
}

test.each(['varsen', 'rt'] as const)('%s: delivered goods are booked', async (edition) => {
  await loggedInBackend(edition)
  await receive()
  await isOn(routes.detail)
  await canApprove()
  // Read while the detail screen is on top, as later steps move on from it.
  const SheetId = Number(topScreen()?.options.sheetId)
  // Asks the back end anew on each call, so the same check can be made before and after the memo
  // is saved.
  const saved = async () => (await getPISheetDetails({ SheetId }))?.lines
  // The dates that the reply leaves out are reckoned before a memo sends the lines again.
  const lines = [
    { ItemId: 1, Qty: 2, Price: 9.5, ValidityDate: '2026-12-31' },
    { ItemId: 2, Qty: 0, OtherQty: 3 },
  ]
  expect(await saved()).toMatchObject(lines)
  await tap('.qv-memo')
  await tap('确定')
  await vi.waitUntil(() => told().includes('保存成功!'))
  expect(await saved()).toMatchObject(lines)

  await canApprove()
  await approve()
  await isOn(routes.success)
  // Once approved, the receipt's price is the first one that a price query returns for the goods.
  const prices = await queryItemPurchasePrice({ ItemId: 1 })
  expect(prices?.Data[0]).toMatchObject({ Price: 9.5, VendorName: '自采供应商' })
  // Only the newer back end has its prices checked by the app.
  expect(told().some((text) => text === '提示')).toBe(isVarsen())
})

// Either date is enough: January 1 plus 30 days gives January 31, and January 31 less 30 days
// gives January 1.
test.each([
  ['生产日期', '01'],
  ['有效期', '31'],
])('%s: one day tells when goods were made and until when they keep', async (label, day) => {
  await loggedInBackend()
  relaunch(routes.cart, {
    header: { BranchId: session.branchId, VendorId: 1, WarehouseId: 0, WorkerId: 0, Memo: '' },
    lines: [{ ...water, Qty: 2, ValidityDays: 30 }],
  })
  await shown('保存单据')
  await tap('矿泉水')
  await tap('[aria-label=更多]')
  await tap(`[aria-label=${label}]`)
  await pickDay('2020', '01', day)
  const days = () => textsOf('.day-input button').join()
  await vi.waitUntil(() => days() === '2020-01-01,2020-01-31')
})

// With 'N' the operator is asked and declines. With 'Y' the price is forbidden, so even a
// confirmed dialog must not lead to a save.
test.each([
  ['when the operator thinks again', 'N', false],
  ['at a forbidden price', 'Y', true],
])('a save waits for the price rules, and stops %s', async (_, isForbidden, isConfirmed) => {
  const backend = await loggedInBackend()
  const [tenant] = backend.world.tenants
  if (tenant) settingsOf(tenant).IsPriceGreaterThanItemPrice = isForbidden
  // The settings arrive after the tap, so a save that didn't wait for them would show up as a
  // pi/create request.
  backend.trouble = { delay: 100, path: 'purchase/setting' }
  modal.mockResolvedValueOnce(isConfirmed)
  await receive()
  await vi.waitUntil(() => told().length > 0)
  expect(modal.mock.lastCall?.[0].content).toContain('矿泉水6901000001001的当前价格高于档案进价')
  expect(backend.received.filter(({ path }) => path.endsWith('pi/create'))).toEqual([])
  // The cart is still open with its lines, and nothing has to be entered again.
  expect(shows('共2项2件商品')).toBe(true)
})

test('a receipt that comes without its lines is asked for again, and can not be approved', async () => {
  await loggedInBackend()
  const header = { BranchId: session.branchId, VendorId: 1, WarehouseId: 0, Memo: '' }
  const StockSheetDetails = [{ ItemId: 1, Qty: 2, Price: 1.5 }]
  const saved = await addPISheet({ ...header, StockSheetDetails })
  const { http } = platform
  // Renames the field in the reply, so that the sheet arrives intact except for its lines.
  const send: typeof http.send = async (message) => {
    const { status, body } = await http.send(message)
    return { status, body: body.replace('"StockSheetDetails"', '"Lines"') }
  }
  usePlatform({ http: { ...http, send } })
  relaunch(routes.detail, { sheetId: saved?.Data.SheetId })
  await shown('加载失败')
  expect(shows('审核单据')).toBe(false)
  // With the real replies back, loading again succeeds and approval becomes possible.
  usePlatform({ http })
  await tap('重新加载')
  await canApprove()
})

test('nothing that the purchase settings may forbid goes on until they can be had', async () => {
  const backend = await loggedInBackend()
  // Counts attempts, failed ones included.
  const asked = () => backend.received.filter(({ path }) => path.endsWith('purchase/setting'))

  backend.trouble = { status: 404, path: 'purchase/setting' }
  relaunch(routes.form)
  await shown('下一步')
  await vi.waitUntil(() => asked().length === 1)
  await tap('下一步')
  // The form asked once as it opened. As that failed, the next step has to ask a second time.
  await vi.waitUntil(() => asked().length === 2)
  // Leaves time for a wrong step forward, which would otherwise go unnoticed.
  await pause(50)
  expect(currentRoute()).toBe(routes.form)

  // The cart is held to the same rule: without the settings, no receipt may be created.
  await receive()
  await vi.waitUntil(() => asked().length > 2)
  await pause(50)
  expect(backend.received.filter(({ path }) => path.endsWith('pi/create'))).toEqual([])

  backend.trouble = {}
  await receive()
  await isOn(routes.detail)
})

test('new purchase settings hold from the next form on, which asks for them as it opens', async () => {
  const backend = await loggedInBackend()
  const asked = () => sentTo(backend, 'purchase/setting').length
  const [tenant] = backend.world.tenants
  relaunch(routes.form)
  // The old settings must be in the session before they change on the back end, or there would be
  // nothing outdated to hold on to.
  await vi.waitUntil(() => session.purchaseSettings)
  Object.assign(tenant ? settingsOf(tenant) : {}, { IsMustQuotePreOrder: 'Y' })
  // Keeps the second form's request open while the next step is tapped.
  backend.trouble = { delay: 100, path: 'purchase/setting' }
  relaunch(routes.form)
  await vi.waitUntil(() => asked() === 2)
  await tap('下一步')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['采购设置了必须引用采购订单，请先选择订货单号'])
  // Still 2: the step waited for the request that was under way and didn't send a third.
  expect(asked()).toBe(2)
})

test('whoever leaves the form before it goes on hears no more of it', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { delay: 100, path: 'purchase/setting' }
  open(routes.form)
  await shown('下一步')
  await tap('下一步')
  operatorBack()
  // The settings do arrive after the operator has left. The pause then lets whatever was waiting
  // for them run before silence is checked.
  await vi.waitUntil(() => session.purchaseSettings)
  await pause(0)
  expect(told()).toEqual([])
})

test('an order is received once', async () => {
  await loggedInBackend()
  await receive({ VoucherNo: 'PO000270101' })
  await approve()
  await isOn(routes.success)
  // A second receipt for the same order can still be saved; it is the approval that is refused.
  await receive({ VoucherNo: 'PO000270101' })
  await approve()
  await vi.waitUntil(() => told().at(-1)?.startsWith('按单收货'))
  expect(told().at(-1)).toBe('按单收货引入的采购单号已被处理或已被终止，请核实！')
})

// Operator 1001 adjusts prices for all branches, written as the single entry -1, and 1002 for one
// branch alone.
test.each([
  ['1001', [{ BranchId: -1, BranchName: '所有门店' }]],
  ['1002', [{ BranchId: 800011, BranchName: '文三路店' }]],
])('%s begins a price adjustment with what has come', async (operator, selectedBranches) => {
  await loggedInBackend('varsen', operator)
  session.isGenerateAdjustment = true
  await receive()
  await isOn(routes.detail)
  await canApprove()
  // Kept before the tap, because the adjustment screen is on top afterwards and has to be given
  // this id.
  const receiveSheetId = topScreen()?.options.sheetId
  await tap('一键调价')
  expect(topScreen()).toMatchObject({
    route: ADJUSTMENT,
    options: { addAdjustType: 11, selectedBranches, receiveSheetId },
  })
})
