/*
 * Runs the cart of a purchase order against a test backend, from the first line to the saved
 * order. Only the cart has a component; the form, the detail screen and the list are bare routes
 * that show where it went. Goods come in by button, scanner, options or broadcast, and most
 * results are read back with saving.load, not from the screen. Tests set session flags and
 * backend.trouble to bring about limits, delays and lost answers. Messages pass through the modal
 * mock, whose answer often decides the next step, so it has to be set before the tap that asks.
 */
import { nextTick } from 'vue'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend, loseAnswers } from '../../../../backend/testing'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { redirectToBack } from '@/common/ways'
import {
  back,
  currentRoute,
  leave,
  open,
  pause,
  relaunch,
  topScreen,
  type Options,
} from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, isOn, runScreens, sentTo, shown, shows, tapAgain } from '@/kit/testing'
import { takeAddressedPlace } from '@/platform/screens/history'
import { addressOf } from '@/platform/screens/place'
import { operatorBack } from '@/platform/screens/stack'
import { purchaseOrder } from '../family'
import BuyOrderCommit from './buyOrderCommit.vue'

const { list, saving, routes } = purchaseOrder
const { modal, told } = runScreens({
  [routes.form]: undefined,
  [routes.detail]: undefined,
  [routes.list]: undefined,
  [routes.cart]: BuyOrderCommit,
})
const read = connectScanner()

beforeAll(() => {
  // Nothing is to fly into the cart.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
})

// One test replaces the clock. Restoring it here works even when that test fails halfway.
afterEach(() => vi.useRealTimers())

const hasRows = () => vi.waitUntil(() => document.querySelector('.search-cart .qv-order-item'))
const isEditing = (goods: string) => vi.waitUntil(() => textsOf('h2').includes(goods))

const newHeader = (Memo = '') => ({
  BranchId: session.selectBranchId,
  VendorId: 1,
  WarehouseId: 0,
  WorkerId: 0,
  Memo,
})

/**
 * Puts the form beneath the cart, so that going back has somewhere to lead. The given options come
 * last and replace the defaults, header included.
 */
async function openNew(options: Options = {}) {
  relaunch(routes.form)
  open(routes.cart, { header: newHeader(), inputType: 'manual', ...options })
  await hasRows()
}

/** Opens an unapproved order from its detail screen. */
async function openStored() {
  const days = { begin: '2020-01-01', end: '2099-12-31' }
  const reply = await list.load({ PageIndex: 0, SheetNo: '', Status: 0, VendorId: 0, ...days })
  relaunch(routes.detail)
  open(routes.cart, { sheetId: reply?.rows[0]?.Id })
}

/**
 * Reads the order back from the backend, as [ItemId, Qty, Price] in the stored order of lines.
 */
async function storedLines(SheetId: unknown) {
  const reply = await saving.load({ SheetId: Number(SheetId) })
  return reply?.lines.map(({ ItemId, Qty, Price }) => [ItemId, Qty, Price])
}

/** Plus or minus on one of the rows. */
async function count(row: number, button: '增加' | '减少') {
  document.querySelectorAll<HTMLElement>(`.qv-order-item [aria-label=${button}]`)[row]?.click()
  await nextTick()
}

async function enter(label: string, text: string) {
  const input = document.querySelector<HTMLInputElement>(
    `:is(input, textarea)[aria-label=${label}]`,
  )
  if (!input) throw new Error(`There is no ${label}`)
  input.value = text
  // Setting the value alone goes unnoticed by Vue, which listens for the input event.
  input.dispatchEvent(new Event('input'))
  await nextTick()
}

test.each(['varsen', 'rt'] as const)('%s: an order is raised, and changed', async (edition) => {
  await loggedInBackend(edition)
  await openNew()
  await count(0, '增加')
  read('6901000002008')
  // The second scan comes while the editor for the first is about to open. It has to wait its turn
  // instead of replacing it.
  read('6901000003005')
  await isEditing('清源天然矿泉水原味550ml')
  await enter('数量', '12.5')
  await enter('进价', '3')
  await tap('确定')
  // Its turn has come only now.
  await isEditing('清源天然矿泉水原味1.5L')
  await enter('数量', '4')
  await tap('确定')
  // One by button, 12.5 and 4 by scan make 17.5.
  await shown('共3项17.5件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  const sheetId = topScreen()?.options.sheetId
  expect(await storedLines(sheetId)).toEqual([
    [1, 1, 1.44],
    [2, 12.5, 3],
    [3, 4, 3.74],
  ])

  open(routes.cart, { sheetId })
  await shown('共3项17.5件商品')
  await count(0, '减少')
  // The first goods went from 1 to 0 and will not be stored, yet their row still counts: the plus
  // at index 1 belongs to goods 2, which go from 12.5 to 13.5.
  await count(1, '增加')
  await tap('保存单据')
  await isOn(routes.detail)
  expect(await storedLines(sheetId)).toEqual([
    [2, 13.5, 3],
    [3, 4, 3.74],
  ])
})

test('what is scanned right after the tap that opens a cart is booked, in its order', async () => {
  const backend = await loggedInBackend()
  // With this flag a scan books one piece at once, without opening the editor.
  session.scanAdd = true
  const scanAll = (...codes: string[]) => codes.forEach(read)
  relaunch(routes.form)
  open(routes.cart, { header: newHeader(), inputType: 'manual' })
  // Nothing is awaited after open, so these codes arrive before the cart has had time to appear.
  // They must be kept, not lost.
  scanAll('6901000003005', '6901000002008')
  await shown('共2项2件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  const sheetId = topScreen()?.options.sheetId

  // The stored order takes 200 ms to load. Two codes come at once and one after 100 ms, all before
  // its lines are there.
  backend.trouble = { delay: 200, path: `po/${sheetId}` }
  open(routes.cart, { sheetId })
  scanAll('6901000001001', '6901000002008')
  await pause(100)
  scanAll('6901000005009')
  // Two stored pieces and three scanned ones. Goods 2 are in both, so they keep their place with a
  // quantity of 2, and the new goods 1 and 5 follow in the order of scanning.
  await shown('共4项5件商品')
  backend.trouble = {}
  await tap('保存单据')
  await isOn(routes.detail)
  expect((await storedLines(sheetId))?.map(([ItemId, Qty]) => [ItemId, Qty])).toEqual([
    [3, 1],
    [2, 2],
    [1, 1],
    [5, 1],
  ])
})

test('a line that has left takes its gifts along', async () => {
  await loggedInBackend()
  await openNew()
  read('6901000001001')
  await isEditing('清源天然矿泉水原味350ml')
  await enter('数量', '1')
  await enter('赠送数量', '5')
  await tap('确定')
  await shown('共1项1件商品')
  // The quantity falls to 0, which ends the line. The plus after it begins a new one, and the 5
  // gifts of the old line must not come back with it.
  await count(0, '减少')
  await count(0, '增加')
  await tap('保存单据')
  await isOn(routes.detail)
  const reply = await saving.load({ SheetId: Number(topScreen()?.options.sheetId) })
  expect(reply?.lines).toMatchObject([{ Qty: 1, OtherQty: 0 }])
})

test('a box that was scanned after its bottle keeps its size', async () => {
  await loggedInBackend()
  session.scanAdd = true
  await openNew()
  read('6901000007003')
  await shown('共1项1件商品')
  // The code of the box adds 12 bottles to the single one, which makes 13.
  read('16901000007003')
  await shown('共1项13件商品')
  await tap('山野茶饮料绿茶500ml')
  // Two boxes replace the whole quantity: 2 × 12 = 24, without the loose bottle.
  await enter('包装数量', '2')
  await tap('确定')
  await shown('共1项24件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  const reply = await saving.load({ SheetId: Number(topScreen()?.options.sheetId) })
  const box = { PackageCode: '16901000007003', PackageUnit: '箱', PackageFactor: 12, PackageQty: 2 }
  expect(reply?.lines).toMatchObject([{ Qty: 24, ...box }])
})

test('a price or an amount that was typed and erased is the old one again', async () => {
  await loggedInBackend()
  await openNew()
  read('6901000002008')
  await isEditing('清源天然矿泉水原味550ml')
  await enter('数量', '10')
  for (const label of ['进价', '金额']) {
    document.querySelector<HTMLElement>(`.qv-count [aria-label=${label}]`)?.focus()
    await enter(label, '7')
    await enter(label, '')
  }
  await tap('确定')
  // Ten pieces at the earlier price of 2.59. An erased field counts neither as 0 nor as the 7 that
  // stood there before.
  await shown('【小计】￥25.90')
})

test('while an order is being saved, no second tap, "back" or link gets through', async () => {
  const backend = await loggedInBackend()
  await openNew()
  await count(0, '增加')
  backend.trouble = { delay: 100, path: 'po/create' }
  // Only the date is faked. Real timers go on, so the delayed answer and the waiting helpers still
  // work.
  vi.useFakeTimers({ toFake: ['Date'] })
  await tap('保存单据')
  // Later than the button itself would refuse a tap.
  vi.advanceTimersByTime(2000)
  // By the clock the button would accept this tap, so it is the running save that has to stop it.
  // Going back and following a link are tried in the same state, and not even the question about
  // unsaved lines may appear.
  await tap('保存单据')
  operatorBack()
  leave(() => relaunch(routes.list))
  expect(currentRoute()).toBe(routes.cart)
  expect(shows('是否要保存单据')).toBe(false)
  await isOn(routes.detail)
  expect(backend.received.filter(({ path }) => path.endsWith('po/create'))).toHaveLength(1)
})

test('after a refusal everything is still there, and a memo can be shortened', async () => {
  await loggedInBackend()
  // One character more than the 64 that are allowed.
  await openNew({ header: newHeader('长'.repeat(65)) })
  await count(0, '增加')
  await tap('保存单据')
  await vi.waitUntil(() => document.querySelector('textarea'))
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['备注文字不能超过64个字符，请重新编辑后保存'])
  expect(shows('共1项1件商品')).toBe(true)
  await enter('备注', '短')
  // Confirming the shorter memo also saves the order; 保存单据 is not tapped a second time.
  await tap('确定')
  await isOn(routes.detail)
  const reply = await saving.load({ SheetId: Number(topScreen()?.options.sheetId) })
  expect(reply?.header.Memo).toBe('短')
})

test.each([false, true])(
  'a new order without an answer goes out again if wanted: %s',
  async (is) => {
    const backend = await loggedInBackend()
    await openNew()
    await count(0, '增加')
    // The first request reaches the backend, but its answer doesn't come back. The cart can't know
    // whether the order exists, so a second request might create it twice.
    loseAnswers('po/create', 1)
    // Declining the first message keeps the cart open, where the button can be tapped again.
    modal.mockResolvedValueOnce(false)
    await tap('保存单据')
    await vi.waitUntil(() => told().length === 1)
    modal.mockResolvedValueOnce(is)
    await tapAgain('保存单据')
    await vi.waitUntil(() => told().length === 2)
    expect(told()[1]).toContain('再次提交可能会重复')
    if (is) await isOn(routes.detail)
    expect(sentTo(backend, 'po/create')).toHaveLength(is ? 2 : 1)
  },
)

test('an order that was on its way at a reload goes out again only if wanted', async () => {
  const backend = await loggedInBackend()
  await openNew({ lines: [recognised] })
  const link = addressOf(topScreen() ?? { route: '', options: {} })
  backend.trouble = { path: 'po/create', delay: 200 }
  await tap('保存单据')
  await vi.waitUntil(() => sentTo(backend, 'po/create').length === 1)
  // Taken while the request is still under way, as a reload at that moment would find it. The
  // clone keeps the place as it was, whatever the cart changes when the save ends.
  const { route = '', options, origin } = structuredClone(takeAddressedPlace()) ?? {}
  expect(location.hash).toBe(`#${link}`)
  await isOn(routes.detail)
  // Stands in for the reload: the cart starts from the kept place and has to remember that a save
  // had begun.
  relaunch(route, options, origin)
  await shown('共1项2件商品')
  modal.mockResolvedValueOnce(false)
  await tap('保存单据')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual([expect.stringContaining('再次提交可能会重复')])
  expect(sentTo(backend, 'po/create')).toHaveLength(1)
})

test('an order that somebody else has changed has the changes of both', async () => {
  await loggedInBackend()
  await openNew()
  await count(0, '增加')
  await tap('保存单据')
  await isOn(routes.detail)
  const SheetId = Number(topScreen()?.options.sheetId)
  open(routes.cart, { sheetId: SheetId })
  await shown('共1项1件商品')
  // This is what the other person starts from. The cart loaded the same state before, and knows
  // nothing of the edit that follows.
  const reply = await saving.load({ SheetId })
  if (!reply) throw new Error('No order')
  const { header, lines: stored } = reply
  await count(0, '增加')
  const added = { ItemId: 5, ItemCode: '', ItemName: '', Qty: 3, Price: 9 }
  // The other person sets the price of goods 1 to 9 and adds three pieces each of goods 5 and 3.
  const lines = [...stored.map((line) => ({ ...line, Price: 9 })), added, { ...added, ItemId: 3 }]
  await saving.edit(saving.record({ header, lines, stored, amount: 0 }))
  // Whoever only scans it enters no price, unlike a delivery note.
  session.scanAdd = true
  read('6901000005009')
  await shown('共2项3件商品')
  eventEmit('updateAIGoods', [{ ...added, ItemId: 3, Qty: 2, Price: 8 }])
  await shown('共3项5件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  // Goods 1 have the quantity from here, 2, and the price from there, 9. For goods 5 the
  // quantities add up, 3 + 1, and the scan leaves the price alone. Goods 3 make 3 + 2, and the
  // price of 8 that was entered here wins over 9.
  expect(await storedLines(SheetId)).toEqual([
    [1, 2, 9],
    [5, 4, 9],
    [3, 5, 8],
  ])
})

test('an order that has not loaded offers nothing but to load it again', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { status: 404, path: 'po/1' }
  await openStored()
  await shown('重新加载')
  expect(shows('保存单据')).toBe(false)
  backend.trouble = {}
  await tap('重新加载')
  await hasRows()
})

/**
 * Its price of 1 differs from the 1.44 of the same goods in the cart, which the test of a full
 * order relies on. Tests further up can use it because their bodies run after the whole module has
 * been evaluated.
 */
const recognised = { ItemId: 1, ItemCode: '1', ItemName: '矿泉水', Qty: 2, Price: 1 }
// The flags say whether a line is changed before leaving, and whether leaving then asks. Lines of
// another document ask even when untouched, while lines from voice input leave without a question
// even when changed.
test.each<[string, () => Promise<void>, changes: boolean, asks: boolean]>([
  ['a new order', openNew, false, false],
  ['a new order with a line', openNew, true, true],
  ['a stored order', openStored, false, false],
  ['a changed order', openStored, true, true],
  ['lines of another document', () => openNew({ lines: [recognised] }), false, true],
  ['recognised lines', () => openNew({ lines: [recognised], inputType: 'voice' }), true, false],
])('leaving %s', async (_, openCart, changes, asks) => {
  await loggedInBackend()
  await openCart()
  await hasRows()
  if (changes) await count(0, '增加')
  operatorBack()
  await nextTick()
  expect(shows('是否要保存单据')).toBe(asks)
  // Being asked and staying go together: without a question the cart is left at once.
  expect(currentRoute() === routes.cart).toBe(asks)
  if (!asks) return
  // Going back once more answers nothing.
  operatorBack()
  expect(currentRoute()).toBe(routes.cart)
})

test('a full order takes changes of its lines, but no further goods, recognised or not', async () => {
  await loggedInBackend()
  session.SheetLimitOptionList = [{ SheetType: 'PO', MaxRowNum: 1 }]
  session.hasInPriceGrant = true
  await openNew()
  await count(0, '增加')
  await count(0, '增加')
  // A second kind of goods would need a second line, but only one is allowed. Another piece of the
  // first kind was still accepted.
  await count(1, '增加')
  expect(told()).toEqual(['单据明细数量超出1项'])
  expect(shows('共1项2件商品')).toBe(true)
  const apples = { ...recognised, ItemId: 2, Qty: 0.125 }
  // The first and the last don't fit, but the one between them belongs to the existing line and
  // must still be added: 2 + 2 = 4. Both refused goods carry the name 矿泉水, so the message lists it
  // twice.
  eventEmit('updateAIGoods', [apples, recognised, { ...apples, ItemId: 3 }])
  await nextTick()
  expect(shows('共1项4件商品')).toBe(true)
  // That there is no room is said once.
  await vi.waitUntil(() => told().length === 3)
  expect(told().slice(1)).toEqual([
    '单据明细数量超出1项',
    expect.stringMatching(/本次单价是 1，单据单价是 1.44，请核对\n未加入单据：矿泉水、矿泉水/),
  ])
})

test.each([
  ['never came', { status: 404, path: 'po/create' }],
  ['says nothing', { terse: true, path: 'po/create' }],
])(
  'when the answer to a save %s, the operator looks first, and keeps the lines',
  async (_, trouble) => {
    const backend = await loggedInBackend()
    await openNew()
    await count(0, '增加')
    backend.trouble = trouble
    await tap('保存单据')
    // The list opens above the cart, not in its place, so going back finds the lines as they were.
    await isOn(routes.list)
    expect(modal.mock.lastCall?.[0].content).toContain('请先查看是否已生效')
    back()
    await shown('共1项1件商品')
  },
)

test('a lent cart answers with its lines, and saves nothing', async () => {
  const backend = await loggedInBackend()
  relaunch(routes.form)
  const { closed } = open(routes.cart, { header: newHeader(), lines: [recognised], isLent: true })
  await hasRows()
  await count(0, '增加')
  await tap('下一步')
  // A lent cart hands its lines to whoever opened it, through the promise of open: 2 + 1 pieces at
  // 1 make 3.
  expect(await closed).toMatchObject([{ ItemId: 1, Qty: 3, subTotalPrice: 3 }])
  expect(backend.received.filter(({ path }) => path.endsWith('po/create'))).toEqual([])
})

test('another order, begun from a screen above the cart, takes none of its lines away', async () => {
  await loggedInBackend()
  await openNew()
  await count(0, '增加')
  open(routes.list)
  open(routes.detail)
  // The cart holds lines, so the form opens anew on top instead of the stack being cut down to the
  // first one. Three steps back from there pass the detail screen and the list and reach the cart.
  redirectToBack(routes.form)
  expect(currentRoute()).toBe(routes.form)
  back(3)
  expect(currentRoute()).toBe(routes.cart)
})

test('a link asks before it takes the lines away', async () => {
  await loggedInBackend()
  await openNew()
  await count(0, '增加')
  const goOn = vi.fn()
  // The question belongs to the screen with the lines, whatever stands above it.
  open(routes.list)
  // The cart comes back to the front to ask, and the link has to wait: goOn runs only once 退出 is
  // tapped.
  leave(goOn)
  await shown('是否要保存单据')
  expect(currentRoute()).toBe(routes.cart)
  expect(goOn).not.toHaveBeenCalled()
  await tap('退出')
  expect(goOn).toHaveBeenCalledOnce()
})
