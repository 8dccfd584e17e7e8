/*
 * Plays the shipping screens from the form to the approval against a simulated backend, and checks
 * mainly what ends up stored. `runScreens` ties components to routes, `read` passes in a barcode
 * as a scanner would, and `stored` fetches the saved document once the detail screen is open.
 * Logging in comes first in each test, since the `session` fields that are set or read afterwards,
 * and the direct calls to the backend, depend on it.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { goodsById } from '../../../backend/goods'
import { loggedInBackend, loseAnswers } from '../../../backend/testing'
import type { Tenant } from '../../../backend/world'
import type { DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { back, pause, relaunch, topScreen } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import {
  canApprove,
  connectScanner,
  element,
  enter,
  isOn,
  runScreens,
  shown,
  shows,
} from '@/kit/testing'
import { shipmentRecord } from '@/kit/delivery/shipmentRecord'
import { addDOSheet, editDOSheet, getDOSheetDetail, getDOSheetList } from '@/services/doSheet'
import DOOrderAdd from './DOOrderAdd/DOOrderAdd.vue'
import DOOrderCommit from './DOOrderCommit/DOOrderCommit.vue'
import DOOrderDetail from './DOOrderDetail/DOOrderDetail.vue'
import DOOrderPick from './DOOrderPick/DOOrderPick.vue'
import DOOrderQuote from './DOOrderQuote/DOOrderQuote.vue'
import { routes } from './shipmentRoutes'

const { told } = runScreens({
  [routes.form]: DOOrderAdd,
  [routes.quote]: DOOrderQuote,
  [routes.pick]: DOOrderPick,
  [routes.cart]: DOOrderCommit,
  [routes.detail]: DOOrderDetail,
  [routes.success]: undefined,
})
const read = connectScanner()

/**
 * Saving ends on the detail screen, whose `sheetId` option says which document to fetch. It must
 * therefore be called after a save. A missing reply or a `Code` other than 0 throws, so that
 * callers can use the lines without a check.
 */
async function stored() {
  await isOn(routes.detail)
  const reply = await getDOSheetDetail({ SheetId: Number(topScreen()?.options.sheetId) })
  if (reply?.Code !== 0) throw new Error('Nothing was stored')
  return reply
}

test('what a branch asks for is picked, approved and gone, and asked for no more', async () => {
  const { world } = await loggedInBackend('quaden')
  session.scanAdd = true
  const tenant = world.tenants.find(({ id }) => id === session.tenantId) as Tenant
  relaunch(routes.form)
  await shown('引用单号')
  await tap('引用单号')
  await shown('YH000-')
  const number = textsOf('.sheet-quote .line').find((text) => text.startsWith('YH')) ?? ''
  await tap(number)
  await isOn(routes.form)
  await shown(number)
  await tap('下一步')
  await isOn(routes.pick)
  // The quoted lines reach the picking screen through its options. They are kept here to compare
  // with what is stored later.
  const asked = topScreen()?.options.lines as DocumentLine[]
  await shown(`全部（${asked.length}种）`)

  await tap('待验收')
  await element('.qv-count [aria-label=累加数量]')
  expect(document.activeElement?.getAttribute('aria-label')).toBe('数量')
  // Zero means that nothing of this line goes along; the line must be missing from the stored
  // document.
  await enter('.qv-count input', '0')
  await tap('验收')
  await shown('已验收')
  read('6901000002008')
  await shown('新增（1种）')
  await tap('保存单据')

  const { header, lines } = await stored()
  // Screens show the number in groups with hyphens, while the stored one has none.
  expect(header).toMatchObject({ VoucherNo: number.replaceAll('-', ''), WarehouseName: '主仓库' })
  // The last line asked for was counted as 0 and is gone. The others keep the asked quantity in
  // both fields. Item 2 was only scanned, so it comes last with `Qty` 1 and an `OriginalQty` of 0.
  expect(lines.map(({ ItemId, Qty, OriginalQty }) => [ItemId, Qty, OriginalQty])).toEqual([
    ...asked.slice(0, -1).map(({ ItemId, Qty }) => [ItemId, Qty, Qty]),
    [2, 1, 0],
  ])
  const stock = () => lines.map(({ ItemId }) => goodsById(tenant, ItemId)?.Stock[session.branchId])
  // Read after saving and before approval, so that the fall by `Qty` checked below comes from the
  // approval alone.
  const before = stock()
  await canApprove()
  await tap('审核单据')
  await isOn(routes.success)
  expect(stock()).toEqual(lines.map(({ Qty }, row) => Number(before[row]) - Qty))

  relaunch(routes.form)
  await nextTick()
  await shown('引用单号')
  await tap('引用单号')
  await shown('YH000-')
  // Once shipped, the requisition is no longer offered for quoting.
  expect(shows(number)).toBe(false)
})

test('an edited shipment keeps the order of its cart, and a price that the clerk may not see', async () => {
  await loggedInBackend('quaden', '1003')
  const header = { BranchId: session.branchId, DBranchId: session.tenantId * 10, WarehouseId: 0 }
  // Three lines of 5 make the 15 pieces shown below. The `OtherQty` of 1 is there to prove that a
  // shipment does not mark it as a gift.
  const SheetDetails = [1, 3, 4].map((ItemId) => ({ ItemId, Qty: 5, Price: 2, OtherQty: 1 }))
  const saved = await addDOSheet({ ...header, Memo: '', SheetDetails })
  relaunch(routes.detail, { sheetId: saved?.Data.SheetId })
  await shown('编辑单据')
  await shown('共15件商品')
  expect(shows('【赠送】')).toBe(false)
  await tap('编辑单据')
  await isOn(routes.cart)
  await shown('共15件商品')
  await tap('.search-cart .qv-order-item .name')
  await element('.qv-count')
  // This clerk gets no price field, yet the stored lines must still have their prices.
  expect(shows('单价')).toBe(false)
  await tap('[aria-label=删除]')
  await shown('共10件商品')

  // Item 2 is scanned before item 1, so that the order of the scans differs from the order of the
  // ids.
  for (const code of ['6901000002008', '6901000001001']) {
    read(code)
    await enter('.qv-count input', '7')
    await tap('[aria-label=生产日期]')
    await pickDay('2050')
    await tap('.qv-count footer button + button')
    await vi.waitUntil(() => !document.querySelector('.qv-count'))
  }
  await tap('保存单据')
  const { lines } = await stored()
  // Item 1 was deleted and scanned again, so it moves from first to last, while items 3 and 4 keep
  // their place, quantity and price of 2. The new lines get prices although the clerk saw none.
  // `ProductionDate` stays undefined, even where a day was picked.
  expect(lines.map((line) => [line.ItemId, line.Qty, line.Price, line.ProductionDate])).toEqual([
    [3, 5, 2, undefined],
    [4, 5, 2, undefined],
    [2, 7, 2.81, undefined],
    [1, 7, 1.56, undefined],
  ])
})

test('scans count what goes into the box, and go on with that after a break', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  await loggedInBackend('quaden')
  session.scanAdd = true
  const header = { BranchId: session.branchId, DBranchId: session.tenantId * 10, WarehouseId: 0 }
  const asked = { Qty: 3, OriginalQty: 3, Price: 2 }
  const SheetDetails = [1, 2].map((ItemId) => ({ ...asked, ItemId }))
  const sheetId = (await addDOSheet({ ...header, Memo: '', SheetDetails }))?.Data.SheetId
  // Item 1 is asked for 3 times. In the first round two scans make it 2, not 5, because scanning
  // counts from zero. In the second round one more scan goes on from the stored 2 and makes 3.
  // Item 2 is not scanned and stays at 3, so the totals shown are 5 and 6.
  for (const [scans, counts] of [
    [2, [2, 3]],
    [1, [3, 3]],
  ] as const) {
    relaunch(routes.pick, { sheetId })
    await nextTick()
    await shown('全部（2种）')
    for (let scan = 0; scan < scans; scan++) read('6901000001001')
    await shown(`共${counts[0] + counts[1]}件商品`)
    await tap('保存单据')
    expect((await stored()).lines.map(({ Qty }) => Qty)).toEqual(counts)
  }
})

test('what was counted stays counted when somebody else puts other goods before it', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  await loggedInBackend('quaden')
  session.scanAdd = true
  const header = { BranchId: session.branchId, DBranchId: session.tenantId * 10, WarehouseId: 0 }
  const asked = { Qty: 5, OriginalQty: 5, Price: 2 }
  const SheetDetails = [{ ...asked, ItemId: 1 }]
  const sheetId = (await addDOSheet({ ...header, Memo: '', SheetDetails }))?.Data.SheetId ?? 0
  relaunch(routes.pick, { sheetId })
  await shown('全部（1种）')
  for (let scan = 0; scan < 3; scan++) read('6901000001001')
  await shown('共3件商品')

  const now = await getDOSheetDetail({ SheetId: sheetId })
  if (!now) throw new Error('Nothing was stored')
  const other = { ItemId: 2, ItemCode: '', ItemName: '', Qty: 1, Price: 2 }
  // While the picking screen is open with 3 scans of item 1, another save puts item 2 first and
  // sets item 1 to 2. Saving the screen must add its 3 to those 2, which makes 5, and must find
  // item 1 by more than its row, as it is now second.
  const lines = [other, ...now.lines.map((line) => ({ ...line, Qty: 2 }))]
  await editDOSheet(shipmentRecord({ header: now.header, lines, stored: now.lines, amount: 0 }))
  await tap('保存单据')
  // Both have taken some from the shelf.
  expect((await stored()).lines.map(({ Qty }) => Qty)).toEqual([1, 5])
  expect(told()).toEqual(['其他人也录入了这些商品'])
})

test('whoever hears nothing of a change looks for it in the shipment, not among those of today', async () => {
  await loggedInBackend('dalvo')
  const [row] = (await getDOSheetList({ PageIndex: 0, SheetNo: '', Status: 0 }))?.rows ?? []
  relaunch(routes.pick, { sheetId: row?.Id })
  await shown('全部（')
  // The clerk gets no answer to the edit, so the app has to find out by itself whether the change
  // was stored.
  loseAnswers('do/edit')
  await tap('[aria-label=增加]')
  await tap('保存单据')
  await isOn(routes.detail)
  expect(topScreen()?.options.sheetId).toBe(row?.Id)
  // Going back must lead to picking, which shows that the detail screen was opened on top of it.
  back()
  await isOn(routes.pick)
})

test.each([
  ['quaden', 800030, '总部', true],
  // The head office works for one of its branches.
  ['quaden', 800031, '文三路店', false],
  ['dalvo', 800060, '总部', false],
] as const)('%s, branch %i: goods go to another branch', async (edition, own, name, canQuote) => {
  await loggedInBackend(edition)
  session.selectBranchId = own
  // With this setting the head office may make documents for its branches, which the second case
  // needs.
  if (session.sysSetting) session.sysSetting.ZCanCreateBranchSheet = 'Y'
  relaunch(routes.form)
  await shown('收货门店')
  expect(shows('引用单号')).toBe(canQuote)
  // Going on without a receiver gives the first message; choosing the sending branch itself as the
  // receiver gives the second.
  await tap('手工录入')
  await pause(0)
  await tap('收货门店')
  await shown('滨江加盟店')
  await tap(name)
  await tap('手工录入')
  expect(told()).toEqual(['请先选择收货门店', '发货门店与收货门店相同，请重新选择'])
})
