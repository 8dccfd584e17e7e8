import { createApp, nextTick } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { currentRoute, open, pause, relaunch, topScreen, type Options } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import { operatorBack } from '@/platform/screens/stack'
import type { Dialogs } from '@/platform/services'
import { purchaseOrder } from '../family'
import BuyOrderCommit from './buyOrderCommit.vue'

const { calls, routes } = purchaseOrder
const modal = vi.fn<Dialogs['modal']>(async () => true)
const told = () => modal.mock.calls.map(([{ title, content }]) => title || content)
/** What the terminal's scanner reports. */
let read: (code: string) => void = () => undefined

beforeAll(() => {
  const empty = async () => ({ default: { render: () => null } })
  const cart = async () => ({ default: BuyOrderCommit as never })
  const files = { [routes.header]: empty, [routes.detail]: empty, [routes.cart]: cart }
  registerScreens({}, files, () => undefined)
  // Nothing is to fly into the cart.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const listen = (heard: (code: string) => void) => {
    read = heard
    return () => undefined
  }
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal }, scanner: { listen } })
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
})

beforeEach(() => modal.mockClear())
afterEach(() => vi.useRealTimers())

const shows = (text: string) => document.querySelector('main')?.textContent.includes(text)
const shown = (text: string) => vi.waitUntil(() => shows(text))
const hasRows = () => vi.waitUntil(() => document.querySelector('.line-entry .qv-order-item'))
const isEditing = (goods: string) => vi.waitUntil(() => textsOf('h2').includes(goods))
const isOn = (route: string) => vi.waitUntil(() => currentRoute() === route)

async function openNew(options: Options = {}) {
  relaunch(routes.header)
  await nextTick()
  const head = { vendorId: 1, branchId: session.selectBranchId, warehouseId: 0, workerId: 0 }
  open(routes.cart, { data: { ...head, memo: '' }, inputType: 'manual', ...options })
  await hasRows()
  // The scanner takes a moment to start.
  await pause(60)
}

/** Opens an unapproved order from its detail screen. */
async function openStored() {
  const days = { begin: '2020-01-01', end: '2099-12-31' }
  const reply = await calls.list({ PageIndex: 0, SheetNo: '', Status: 0, VendorId: 0, ...days })
  relaunch(routes.detail)
  open(routes.cart, { sheetId: reply?.rows[0]?.Id })
}

async function storedLines(SheetId: unknown) {
  const reply = await calls.detail({ SheetId: Number(SheetId) })
  return reply?.StockSheetDetailList.map(({ ItemId, Qty, Price }) => [ItemId, Qty, Price])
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
  input.dispatchEvent(new Event('input'))
  await nextTick()
}

test.each(['varsen', 'rt'] as const)('%s: an order is raised, and changed', async (edition) => {
  await loggedInBackend(edition)
  await openNew()
  await count(0, '增加')
  read('6901000002008')
  await pause(60)
  read('6901000003005')
  await isEditing('清源天然矿泉水原味550ml')
  await enter('数量', '12.5')
  await enter('进价', '3')
  await tap('确定')
  // Its turn has come only now.
  await isEditing('清源天然矿泉水原味1.5L')
  await enter('数量', '4')
  await tap('确定')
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
  await count(1, '增加')
  await tap('保存单据')
  await isOn(routes.detail)
  expect(await storedLines(sheetId)).toEqual([
    [2, 13.5, 3],
    [3, 4, 3.74],
  ])
})

test('while an order is being saved, neither a second tap nor "back" gets through', async () => {
  const backend = await loggedInBackend()
  await openNew()
  await count(0, '增加')
  backend.trouble = { delay: 100, path: 'po/create' }
  vi.useFakeTimers({ toFake: ['Date'] })
  await tap('保存单据')
  // Later than the button itself would refuse a tap.
  vi.advanceTimersByTime(2000)
  await tap('保存单据')
  operatorBack()
  expect(currentRoute()).toBe(routes.cart)
  await isOn(routes.detail)
  expect(backend.received.filter(({ path }) => path.endsWith('po/create'))).toHaveLength(1)
})

test('after a refusal everything is still there, and a memo can be shortened', async () => {
  await loggedInBackend()
  await openNew({ VendorId: 1, BranchId: session.branchId, memo: '长'.repeat(65), data: undefined })
  await count(0, '增加')
  await tap('保存单据')
  await vi.waitUntil(() => document.querySelector('textarea'))
  expect(told()).toEqual(['备注文字不能超过64个字符，请重新编辑后保存'])
  expect(shows('共1项1件商品')).toBe(true)
  await enter('备注', '短')
  await tap('确定')
  await isOn(routes.detail)
  const reply = await calls.detail({ SheetId: Number(topScreen()?.options.sheetId) })
  expect(reply?.QvToolStockSheetModel.Memo).toBe('短')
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

const recognised = { ItemId: 1, ItemCode: '1', ItemName: '矿泉水', Qty: 2, Price: 1 }
test.each<[string, () => Promise<void>, changes: boolean, asks: boolean]>([
  ['a new order', openNew, false, false],
  ['a new order with a line', openNew, true, true],
  ['a stored order', openStored, false, false],
  ['a changed order', openStored, true, true],
  ['recognised lines', () => openNew({ items: [recognised] }), true, false],
])('leaving %s', async (_, openCart, changes, asks) => {
  await loggedInBackend()
  await openCart()
  await hasRows()
  if (changes) await count(0, '增加')
  operatorBack()
  await nextTick()
  expect(shows('是否要保存单据')).toBe(asks)
  expect(currentRoute() === routes.cart).toBe(asks)
  if (!asks) return
  // Going back once more answers nothing.
  operatorBack()
  expect(currentRoute()).toBe(routes.cart)
})

test('a full order takes changes and recognised lines, but no further goods', async () => {
  await loggedInBackend()
  session.SheetLimitOptionList = [{ SheetType: 'PO', MaxRowNum: 1 }]
  await openNew()
  await count(0, '增加')
  await count(0, '增加')
  await count(1, '增加')
  expect(told()).toEqual(['单据明细数量超出1项'])
  expect(shows('共1项2件商品')).toBe(true)
  const apples = { ...recognised, ItemId: 2, Qty: 0.125 }
  eventEmit('updateAIGoods', [recognised, apples])
  eventEmit('updateAIGoods', [apples])
  await nextTick()
  expect(shows('共2项4.25件商品')).toBe(true)
})
