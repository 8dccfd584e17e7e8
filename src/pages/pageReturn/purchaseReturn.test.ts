/*
 * Takes purchase returns through the form, the list of receipts, the cart and the detail screen
 * against a test backend. What was stored is checked by loading the sheet again or by looking at
 * the requests received. openForm has to come before quote, which starts with a tap on the form
 * and ends there with the receipt's number shown. Other tests launch the cart directly with a
 * header and lines of their own.
 */
import { nextTick } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { redirectToBack } from '@/common/ways'
import { currentRoute, pause, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { canApprove, element, isOn, runScreens, shown, shows } from '@/kit/testing'
import { operatorBack } from '@/platform/screens/stack'
import { getROSheetDetails } from '@/services/roSheet'
import CheckReturnDetail from './checkReturnDetail/checkReturnDetail.vue'
import { purchaseReturn, quoteRoute } from './purchaseReturn'
import QuoteReceiveOrder from './quoteReceiveOrder/quoteReceiveOrder.vue'
import ReturnGoodsAdd from './returnGoodsAdd/returnGoodsAdd.vue'
import ReturnGoodsCommit from './returnGoodsCommit/returnGoodsCommit.vue'

const { routes, detail } = purchaseReturn
const { modal, told } = runScreens({
  [routes.form]: ReturnGoodsAdd,
  [quoteRoute]: QuoteReceiveOrder,
  [routes.cart]: ReturnGoodsCommit,
  [routes.detail]: CheckReturnDetail,
  [routes.success]: undefined,
})
// The stock test fakes the date. Restoring it here works even when that test fails halfway, so the
// later ones keep the real clock.
afterEach(() => vi.useRealTimers())

async function openForm() {
  relaunch(routes.form)
  await vi.waitUntil(() => document.querySelector('.sheet-form'))
}

/**
 * The number is read before the row is tapped, because the list is gone afterwards. Seeing it on
 * the form proves that the receipt has been taken over, and callers compare it with what gets
 * stored.
 */
async function quote() {
  await tap('收货单号')
  await isOn(quoteRoute)
  await vi.waitUntil(() => document.querySelector('.com-order-row .card'))
  const number = /PI[\d-]+/.exec(document.querySelector('.com-order-row')?.textContent ?? '')?.[0]
  document.querySelector<HTMLElement>('.com-order-row .card')?.click()
  await isOn(routes.form)
  await shown(number ?? '?')
  return number ?? ''
}

test.each(['varsen', 'rt'] as const)('%s: what a receipt brought goes back', async (edition) => {
  await loggedInBackend(edition)
  await openForm()
  const number = await quote()
  expect(shows('手工录入')).toBe(false)

  await tap('下一步')
  await shown('保存单据')
  // The lines come from the receipt, so the cart offers no filter for finding goods and is not
  // empty.
  expect([shows('筛选'), shows('共0项')]).toEqual([false, false])
  await tap('保存单据')
  await isOn(routes.detail)
  const reply = await getROSheetDetails({ SheetId: Number(topScreen()?.options.sheetId) })
  // The list shows the number with dashes, while the stored return refers to it without them.
  expect(reply?.header.VoucherNo).toBe(number.replaceAll('-', ''))
  expect(reply?.lines.length).toBeGreaterThan(0)

  // Going back after saving finds a form that has forgotten the receipt and allows manual entry
  // again.
  operatorBack()
  await shown('手工录入')
  expect(shows(number)).toBe(false)
})

test('an untouched quote is left without a word', async () => {
  await loggedInBackend()
  await openForm()
  await quote()
  await tap('下一步')
  await shown('保存单据')
  operatorBack()
  // The route is read without waiting. A question about unsaved work would have kept the cart on
  // screen.
  expect(currentRoute()).toBe(routes.form)
})

test('whoever leaves the list while its document loads hears no more of it', async () => {
  await loggedInBackend()
  await openForm()
  await tap('收货单号')
  ;(await element('.com-order-row .card')).click()
  // The operator goes back right after the tap, with no wait between them, so that the document is
  // still on its way.
  operatorBack()
  await isOn(routes.form)
  // A second quote shows that the form still works, and gives a late answer to the first one time
  // to make itself heard.
  await quote()
  expect(told()).toEqual([])
})

test('what came as a gift goes back too', async () => {
  await loggedInBackend()
  const own = { BranchId: session.branchId, VendorId: 1, WarehouseId: 0, WorkerId: 0, Memo: '' }
  // The ordinary quantity is 0 and only the gift quantity is set, so a line dropped for having no
  // Qty would be lost here.
  const gift = { ItemId: 2, ItemCode: '', ItemName: '试饮装', Price: 0, Qty: 0, OtherQty: 3 }
  relaunch(routes.cart, { header: { ...own, VoucherNo: 'PI1' }, lines: [gift] })
  await shown('【赠送】3')
  await tap('保存单据')
  await isOn(routes.detail)
  const reply = await getROSheetDetails({ SheetId: Number(topScreen()?.options.sheetId) })
  expect(reply?.lines).toMatchObject([{ ItemId: 2, Qty: 0, OtherQty: 3 }])
})

test('the stock of the whole shop is what a return asks about', async () => {
  await loggedInBackend('quaden')
  const line = { ItemId: 2, ItemCode: '', ItemName: '汽水', Price: 1, Qty: 1 }
  // The question depends on the lines alone, so an empty header will do.
  const header = {} as Parameters<typeof detail.doubt>[0]['header']
  const ask = (stock: object) => detail.doubt({ header, lines: [{ ...line, ...stock }] })
  // StockQty decides and BranchStockQty has no say, whichever of the two is 0.
  expect(ask({ StockQty: 5, BranchStockQty: 0 })).toBeUndefined()
  expect(ask({ StockQty: 0, BranchStockQty: 5 })).toContain('【汽水】')
})

test('another branch gives the quote up, and offers its own receipts', async () => {
  const backend = await loggedInBackend('quaden')
  session.controlBranchs = [{ Id: 800031, Name: '文三路店' }]
  Object.assign(session.sysSetting ?? {}, { ZCanCreateBranchSheet: 'Y' })
  await openForm()
  await shown('主仓库')
  await quote()
  await tap('仓库信息')
  await pause(0)
  await tap('供应商')
  await vi.waitUntil(() => told().length === 2)
  // As long as the receipt stands, warehouse and supplier can not be changed, and each tap brings
  // only its message.
  expect(told()).toEqual(['引用单据时不可更改仓库', '引用单据时不可更改供应商'])
  redirectToBack(routes.form)
  await shown('手工录入')
  // The next return leaves from a warehouse too.
  await shown('主仓库')
  await tap('门店信息')
  await tap('文三路店')
  await quote()
  // The requests of the first quote, made before the branch was changed, match this path too. Only
  // the latest two are therefore compared.
  const asked = backend.received.filter(({ path }) => path.includes('ro/queryref')).slice(-2)
  expect(asked.map(({ params }) => params.BranchId)).toEqual([800031, 800031])
})

const water = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', Price: 1.44 }

// Varsen gets its question from the app, with the name of the goods, and approves without a sheet
// number. For rt the backend words the warning, and the approval carries the number as RO followed
// by digits alone, without dashes.
test.each([
  [
    'varsen',
    '商品【清源天然矿泉水原味350ml】库存数量不足以本次出库！请确认是否继续审核？',
    undefined,
  ],
  ['rt', '退货商品库存不足，是否继续审核', expect.stringMatching(/^RO\d+$/)],
] as const)('%s: each approval asks about missing stock', async (edition, question, number) => {
  const backend = await loggedInBackend(edition)
  const header = { BranchId: session.branchId, VendorId: 1, WarehouseId: 0, WorkerId: 0, Memo: '' }
  // Stores a return of this many bottles and stops on its detail screen, ready for approval.
  const sendBack = async (Qty: number) => {
    relaunch(routes.cart, { header, lines: [{ ...water, Qty }] })
    await nextTick()
    await shown('保存单据')
    await tap('保存单据')
    await isOn(routes.detail)
    await canApprove()
  }
  // Empties the stock.
  await sendBack(1000)
  await tap('审核单据')
  await isOn(routes.success)
  await sendBack(1)
  modal.mockClear()
  // Only the date is faked. The timers stay real, or the waiting below would never end.
  vi.useFakeTimers({ toFake: ['Date'] })
  // The approval itself is agreed to, then the question about the stock is answered with no. These
  // answers serve once each, so the second attempt gets the usual ones and must ask both questions
  // again.
  modal.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  await tap('审核单据')
  await vi.waitUntil(() => told().length === 2)
  await canApprove()
  // Sooner the button itself would refuse the tap.
  vi.advanceTimersByTime(2000)
  await tap('审核单据')
  await isOn(routes.success)
  expect(told()).toEqual(['确认审核？', question, '确认审核？', question])
  // The return that emptied the stock was approved as well, so the search runs from the end.
  const approval = backend.received.findLast(({ path }) => /approve$/i.test(path))
  expect(approval?.params.SheetNo).toEqual(number)
})
