/*
 * Runs the arrival screens against a test back end and checks what ends up stored. A document
 * starts either by taking in a shipment from the list of stages or by quoting one in the form;
 * then it is counted, saved and read back. The helpers act on whichever screen is on top, so they
 * have to be called in the order in which a user would pass through the screens.
 */
import { expect, test, vi } from 'vitest'
import { goodsById } from '../../../backend/goods'
import { loggedInBackend } from '../../../backend/testing'
import type { Tenant } from '../../../backend/world'
import type { DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { back, open, pause, relaunch, topScreen } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { distributionRecord } from '@/kit/delivery/shipmentRecord'
import { canApprove, element, enter, isOn, runScreens, shown } from '@/kit/testing'
import { editDISheet, getDISheetDetail } from '@/services/diSheet'
import { addDOSheet, approveDOSheet } from '@/services/doSheet'
import { routes } from './arrivalRoutes'
import DIOrderAdd from './DIOrderAdd/DIOrderAdd.vue'
import DIOrderCommit from './DIOrderCommit/DIOrderCommit.vue'
import DIOrderDetail from './DIOrderDetail/DIOrderDetail.vue'
import DIOrderPick from './DIOrderPick/DIOrderPick.vue'
import DIOrderQuote from './DIOrderQuote/DIOrderQuote.vue'
import DIXYOrderCommit from './DIXYOrderCommit/DIXYOrderCommit.vue'
import DIXYOrderList from './DIXYOrderList/DIXYOrderList.vue'

const STAGES = 'pages/pageDIOrder/DIXYOrderList/DIXYOrderList'
const PICK = 'pages/pageDIOrder/DIOrderPick/DIOrderPick'
/**
 * The success route has no component, so a test can only check that it was reached.
 */
const { told } = runScreens({
  [STAGES]: DIXYOrderList,
  [routes.count]: DIXYOrderCommit,
  [routes.form]: DIOrderAdd,
  [routes.quote]: DIOrderQuote,
  [routes.cart]: DIOrderCommit,
  [PICK]: DIOrderPick,
  [routes.detail]: DIOrderDetail,
  [routes.success]: undefined,
})
/**
 * To be called once saving has led to the detail screen, because the Id is read from that screen's
 * options. It asks the back end again instead of reading the page, so the tests compare what was
 * really stored.
 */
async function stored() {
  await isOn(routes.detail)
  await canApprove()
  const reply = await getDISheetDetail({ SheetId: Number(topScreen()?.options.sheetId) })
  if (reply?.Code !== 0) throw new Error('Nothing was stored')
  return reply
}

/** Takes in the latest shipment, and begins to count it. */
async function takeIn() {
  // The first click takes the shipment in, the second opens the resulting arrival. Both use the
  // same selector, so the wait for 'DI000-' between them is needed to keep the second click off
  // the shipment.
  relaunch(STAGES)
  await shown('DO000-')
  ;(await element('.stage-list article')).click()
  await shown('DI000-')
  ;(await element('.stage-list article')).click()
  await isOn(routes.count)
}

/**
 * Waits for the goods to be drawn before tapping. The quantities expected by the tests show that
 * the first line gains one.
 */
async function addOne() {
  await element('.goods-count .name')
  await tap('[aria-label=增加]')
}

/** Quotes the latest shipment. Its cart shows this. */
async function quote(text = '项') {
  // The text is what the cart has to show before the helper returns; a caller that expects loading
  // to fail passes the label of the retry button instead. The lines returned are those handed to
  // the cart, or an empty list if it got none.
  relaunch(routes.form)
  await shown('请选择引用单号')
  await tap('请选择引用单号')
  await isOn(routes.quote)
  ;(await element('.sheet-quote article')).click()
  await isOn(routes.form)
  await shown('DO000-')
  await tap('下一步')
  await isOn(routes.cart)
  await shown(text)
  return (topScreen()?.options.lines ?? []) as DocumentLine[]
}

test('a shipment is taken in, counted from nothing and corrected, and its goods arrive', async () => {
  const { world } = await loggedInBackend('dalvo', '1002')
  // The tenant's own data is needed to read the stock directly, without going through a screen.
  const tenant = world.tenants.find(({ id }) => id === session.tenantId) as Tenant
  relaunch(STAGES)
  await shown('DO000-')
  ;(await element('.stage-list article')).click()
  await shown('DI000-')
  expect(told()).toEqual(['订单状态转换'])

  ;(await element('.stage-list article')).click()
  await isOn(routes.count)
  // Read before anything is counted, while Qty still holds the shipped quantities that OriginalQty
  // is compared with below.
  const shipped = await getDISheetDetail({ SheetId: Number(topScreen()?.options.sheetId) })
  await addOne()
  await tap('保存单据')
  const { lines } = await stored()
  expect(lines.map(({ OriginalQty }) => OriginalQty)).toEqual(shipped?.lines.map(({ Qty }) => Qty))
  // Only the first line was counted, so three lines would give 1, 0, 0 and not the shipped
  // quantities.
  expect(lines.map(({ Qty }) => Qty)).toEqual(lines.map((_, row) => (row === 0 ? 1 : 0)))
  // Whoever opens it from the list next goes on with that.
  open(routes.count, { sheetId: topScreen()?.options.sheetId })
  await shown('项1件商品')
  back()

  await isOn(routes.detail)
  await canApprove()
  await tap('编辑单据')
  await isOn(routes.cart)
  await addOne()
  await tap('保存单据')
  await stored()
  // A function, so that the stock is looked up afresh before and after approval. Goods without an
  // entry for this branch count as 0.
  const stock = () => goodsById(tenant, lines[0]?.ItemId)?.Stock[session.branchId] ?? 0
  const before = stock()
  await tap('审核单据')
  await isOn(routes.success)
  // One piece comes from the first count and one from the correction.
  expect(stock()).toBe(before + 2)
})

test('what nobody has counted stays uncounted when somebody else has changed the document', async () => {
  await loggedInBackend('dalvo', '1002')
  await takeIn()
  await addOne()
  // Fetched and stored again while the counting screen still holds its older state, which is how a
  // change by somebody else is played out.
  const shipped = await getDISheetDetail({ SheetId: Number(topScreen()?.options.sheetId) })
  if (!shipped) throw new Error('Nothing was shipped')
  await editDISheet(distributionRecord({ ...shipped.header, Memo: '易碎' }, shipped.lines))
  await tap('保存单据')
  const { header, lines } = await stored()
  // The other person's memo has to survive the save, and the uncounted lines must still end at 0.
  expect(header.Memo).toBe('易碎')
  expect(lines.map(({ Qty }) => Qty)).toEqual(lines.map((_, row) => (row === 0 ? 1 : 0)))
})

test('a shipment whose lines all have memos keeps them, and what joins and leaves it meanwhile', async () => {
  await loggedInBackend('dalvo', '1002')
  const headOffice = { BranchId: 800060, DBranchId: session.branchId, WarehouseId: 0, Memo: '' }
  // Every line has a memo, so the mark has to be added to the memos themselves. The plain '易碎'
  // expected at the end shows that it is taken out again.
  const SheetDetails = [1, 2, 4].map((ItemId) => ({ ItemId, Qty: 6, Price: 2, Memo: '易碎' }))
  const SheetId = (await addDOSheet({ ...headOffice, SheetDetails }))?.Data.SheetId ?? 0
  await approveDOSheet({ Id: SheetId, ModifiedCount: 0 })
  await takeIn()
  await shown('共3项0件商品')
  await addOne()

  const shipped = await getDISheetDetail({ SheetId: Number(topScreen()?.options.sheetId) })
  if (!shipped) throw new Error('Nothing was shipped')
  // Item 4 loses its ItemId and is gone from the stored result, while item 3 joins with 500
  // pieces.
  const lines = shipped.lines.map((line) => (line.ItemId === 4 ? { ...line, ItemId: 0 } : line))
  await editDISheet(
    distributionRecord(shipped.header, [...lines, { ItemId: 3, Qty: 500, Price: 1 }]),
  )
  await tap('保存单据')
  // The first line was counted as 1 and the second not at all. The joined line never carried a
  // mark, so it keeps its 500, which makes 501 pieces in all.
  const { lines: counted } = await stored()
  expect(counted.map(({ Qty, Memo }) => [Qty, Memo])).toEqual([
    [1, '易碎'],
    [0, '易碎'],
    [500, undefined],
  ])
  // Whoever opens it from the list next goes on with that.
  open(routes.count, { sheetId: topScreen()?.options.sheetId })
  await shown('共3项501件商品')
})

test('a count that began by hand is gone on with', async () => {
  await loggedInBackend('dalvo', '1002')
  await quote()
  await addOne()
  await tap('保存单据')
  await stored()
  // This arrival was started in the form and not from the list of stages, yet the counting screen
  // must show the one piece already counted.
  open(routes.count, { sheetId: topScreen()?.options.sheetId })
  await shown('项1件商品')
})

test('under strict control a shipment is taken in as it is, but for the days of production', async () => {
  const backend = await loggedInBackend('quaden', '1002')
  // Nothing is taken in before that is known.
  backend.trouble = { path: 'chain/setting', status: 404 }
  // The settings cannot be loaded yet, so the cart offers only to try again. The back end has to
  // recover before that button is tapped.
  const shipped = await quote('重新加载')
  backend.trouble = {}
  await tap('重新加载')
  await addOne()
  expect(told()).toEqual(['当前调拨收货单严格按原始单据控制，不允许修改！'])

  // While a question is open, nothing else hears a tap.
  await pause(0)
  await tap('.goods-count .name')
  await element('.qv-count input')
  // No field in the editor may accept typing, though the day of production can still be chosen.
  expect(document.querySelectorAll('.qv-count input:not(:disabled)')).toHaveLength(0)
  await tap('[aria-label=生产日期]')
  await pickDay('2020', '01', '15')
  // The second choice lies in 2050 and must not replace the first, as the stored 2020-01-15 shows.
  await tap('[aria-label=生产日期]')
  await pickDay('2050')
  await tap('.qv-count footer button + button')
  // The editor has to be gone before saving, or the tap would not be heard.
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  await tap('保存单据')
  const { header, lines } = await stored()
  expect(header).toMatchObject({
    WarehouseName: '主仓库',
    VoucherNo: expect.stringMatching(/^DO0/),
  })
  // Each Qty equals both its OriginalQty and what was shipped; only the edited first line has a
  // day.
  expect(
    lines.map(({ Qty, OriginalQty, ProductionDate }) => [Qty, OriginalQty, ProductionDate]),
  ).toEqual(shipped.map(({ Qty }, row) => [Qty, Qty, row === 0 ? '2020-01-15' : undefined]))
})

test('a phone may begin with what was shipped, whose lines can also be checked off with a memo', async () => {
  const backend = await loggedInBackend('dalvo', '1002')
  // The tenant has set nothing.
  backend.trouble = { path: 'chain/setting', terse: true }
  // Set before quoting, so that the cart already finds it when it fills in the quantities.
  session.isReadQty = true
  const shipped = await quote()
  expect(textsOf('.goods-count .number')).toEqual(shipped.map(({ Qty }) => String(Qty)))
  await tap('.goods-count .name')
  // What has really come is typed over it.
  await element('.qv-count [aria-label=数量]:focus')
  await tap('取消')

  // The picking screen gets the same options as the cart beneath it.
  open(PICK, topScreen()?.options)
  await shown(`全部（${shipped.length}种）`)
  await tap('.pick-cart .name')
  await enter('.qv-count textarea', '破损')
  await tap('验收')
  await shown('已验收')
  // The second line is set to 0, and the stored document is expected to leave it out.
  document.querySelectorAll<HTMLElement>('.pick-cart .name')[1]?.click()
  await enter('.qv-count input', '0')
  await tap('验收')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  await tap('保存单据')
  const { lines } = await stored()
  // Rows are numbered again after the filter, so row 0 is still the line with the memo '破损', and
  // the rest have an empty one.
  expect(lines.map(({ ItemId, Qty, Memo }) => [ItemId, Qty, Memo])).toEqual(
    shipped
      .filter((_, row) => row !== 1)
      .map(({ ItemId, Qty }, row) => [ItemId, Qty, row ? '' : '破损']),
  )
})
