/*
 * Drives the quick count through its screens against a test back end. A test relaunches the form,
 * opens the cart or the picking screen on top of it, then scans or taps and waits for a text or a
 * route. What was stored is read back through saving.load, so that the request is checked as well
 * as the screen.
 */
import { nextTick } from 'vue'
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { open, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, isOn, runScreens, shown } from '@/kit/testing'
import CheckInventoryListDetail from './checkInventoryListDetail/checkInventoryListDetail.vue'
import InventoryListCommit from './inventoryListCommit/inventoryListCommit.vue'
import InventoryListPick from './inventoryListPick/inventoryListPick.vue'
import { pickRoute, quickCount } from './quickCount'

const { routes, saving } = quickCount
/**
 * The form has no component here: it is just the screen beneath the others, which the last test
 * returns to.
 */
const { modal, told } = runScreens({
  [routes.form]: undefined,
  [routes.cart]: InventoryListCommit,
  [routes.detail]: CheckInventoryListDetail,
  [pickRoute]: InventoryListPick,
})
const read = connectScanner()

beforeAll(() => {
  // Nothing is to fly into the cart.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
})

const newHeader = () => ({ BranchId: session.selectBranchId, WarehouseId: 0, Memo: '夜班' })
const water = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', Price: 2, SalePrice: 2 }

async function begin(route: string, options: object) {
  relaunch(routes.form)
  open(route, { header: newHeader(), ...options })
}

/**
 * The click on the plus button uses optional chaining and would silently do nothing if no row were
 * there yet.
 */
const hasRows = () => vi.waitUntil(() => document.querySelector('.search-cart .qv-order-item'))

/**
 * Takes the sheet's id from the screen on top, so it needs the detail screen to be open already.
 */
async function storedLines() {
  const reply = await saving.load({ SheetId: Number(topScreen()?.options.sheetId) })
  return reply?.lines.map(({ ItemId, Qty }) => [ItemId, Qty])
}

test('a count is sent at once, and corrected without a second one', async () => {
  const backend = await loggedInBackend()
  // In packs of 6, -3 pieces are -3 / 6 = -0.500 packs; the quantities are sent as text with three
  // decimals.
  const lines = [{ ...water, Qty: -3, PackFactor: 6 }]
  await begin(routes.cart, { lines, inputType: 'manual' })
  await shown('共1项-3件商品')
  await tap('保存单据')
  await shown('编辑单据')
  const sheetId = topScreen()?.options.sheetId
  expect(
    backend.received.find(({ path }) => path.endsWith('CheckInventory'))?.params,
  ).toMatchObject({
    Items: [{ Id: 0, ItemId: 1, CheckQty: '-3.000', Qty: '-3.000', LargeQty: '-0.500' }],
    WarehouseId: '0',
    Memo: '夜班',
  })

  // Opened by its id, the stored count takes the edit branch of saving, so no second
  // CheckInventory request may follow. One tap on the plus button makes -3 into -2.
  open(routes.cart, { sheetId })
  await hasRows()
  document.querySelector<HTMLElement>('.search-cart [aria-label=增加]')?.click()
  await nextTick()
  await tap('保存单据')
  await isOn(routes.detail)
  expect(topScreen()?.options.sheetId).toBe(sheetId)
  expect(await storedLines()).toEqual([[1, -2]])
  expect(backend.received.filter(({ path }) => path.endsWith('CheckInventory'))).toHaveLength(1)
})

test('designated goods are all sent, but not without a word about those not counted', async () => {
  await loggedInBackend()
  session.scanAdd = true
  await begin(pickRoute, { dIds: [4096] })
  await shown('红富士苹果')
  // Counted before the first scan, so that the line which scanning adds shows up as count + 1.
  const count = textsOf('.pick-cart .qv-order-item').length
  // Two codes of one goods that isn't among them, and that of a box with 12.
  read('6901000010003')
  await shown('新增（1种）')
  read('6911000010002')
  await shown('2件商品')
  // The readings add up on one line: 1 + 1 + 12 = 14 pieces.
  read('16901000010003')
  await shown(`共${count + 1}项14件商品`)
  await tap('保存单据')
  await isOn(routes.detail)
  // The added line has been counted, so the question speaks of the designated goods alone.
  expect(told()).toEqual([`还有 ${count} 种商品未盘点，将按 0 提交，是否继续？`])
  const stored = await storedLines()
  expect(stored).toHaveLength(count + 1)
  expect(stored?.filter(([, qty]) => qty !== 0)).toEqual([[10, 14]])
})

test('what is scanned while the goods load, or the question is open, is counted', async () => {
  await loggedInBackend()
  session.scanAdd = true
  await begin(pickRoute, { dIds: [4096] })
  // Read without waiting for the goods to appear, so that the scan falls into their loading.
  read('6901000010003')
  await shown('1件商品')
  // Scans once more before it says yes, which raises the quantity from 1 to 2 while the save is
  // waiting for the answer.
  modal.mockImplementationOnce(async () => {
    read('6901000010003')
    return true
  })
  await tap('保存单据')
  await isOn(routes.detail)
  // Asked anew, since it may have been all that was missing.
  expect(told()).toHaveLength(2)
  expect((await storedLines())?.filter(([, qty]) => qty !== 0)).toEqual([[10, 2]])
})

test('goods that are added on the way come back with their quantity', async () => {
  await loggedInBackend()
  await begin(pickRoute, { dIds: [4096] })
  await shown('红富士苹果')
  await tap('添加商品')
  await isOn(routes.cart)
  await hasRows()
  session.scanAdd = true
  read('16901000007003')
  await shown('山野茶饮料绿茶500ml')
  await tap('下一步')
  await isOn(pickRoute)
  await shown('新增（1种）')
  // Lines not yet counted show no number, so the single 12 is the box that was scanned in the
  // cart.
  expect(textsOf('.pick-cart .qv-order-item .number')).toEqual(['12'])
})

test('more goods than can be counted at once lead back', async () => {
  await loggedInBackend()
  // findDesignated asks for 101 goods at most, and the 101st is enough to refuse the count.
  await begin(pickRoute, { dIds: [128] })
  await isOn(routes.form)
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['商品过多，一次只能盘点100个商品！'])
})
