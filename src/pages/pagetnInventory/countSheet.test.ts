/*
 * Takes the stock-count screens through whole sessions on the test backend: a batch is made, goods
 * are counted in a cart, the sheet is saved, and the differences of the batch are generated and
 * approved. The header from newHeader() ties a cart to its batch, and begin(), beginFor() and
 * openStored() are common ways into that cart. Unsaved carts live on in localStorage as drafts,
 * which several tests leave and come back to. The tests interfere through backend.trouble, lost or
 * altered answers and a colleague's edits, then compare the messages from told() with the stored
 * sheet.
 */
import { nextTick } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { warehousesOf } from '../../../backend/branch'
import { goodsById } from '../../../backend/goods'
import { componentsOf } from '../../../backend/goodsPackages'
import { alterAnswers, loggedInBackend, loseAnswers } from '../../../backend/testing'
import type { Tenant } from '../../../backend/world'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { back, open, pause, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { connectScanner, isOn, runScreens, sentTo, shown, shows, tapAgain } from '@/kit/testing'
import { offerPageCache } from '@/pagebm/pageCache'
import { setAppVisible } from '@/platform/screens/stack'
import {
  getCreateBatchNo,
  getGenerateDetail,
  getQueryBatchNo,
  saveSheetSubmit,
  saveSheetSubmitQuickly,
  type CountHeader,
} from '@/services/inventoryBatch'
import QuickCountCommit from '../pageQuiklyInventory/inventoryListCommit/inventoryListCommit.vue'
import { quickCount } from '../pageQuiklyInventory/quickCount'
import CheckInventoryListDetail from './checkInventoryListDetail/checkInventoryListDetail.vue'
import { countSheet } from './countSheet'
import DifferenceDetail from './differenceDetail/differenceDetail.vue'
import InventoryList from './inventoryList/inventoryList.vue'
import InventoryListAdd from './inventoryListAdd/inventoryListAdd.vue'
import InventoryListCommit from './inventoryListCommit/inventoryListCommit.vue'

const { routes, saving } = countSheet
const DIFFERENCES = 'pages/pagetnInventory/differenceDetail/differenceDetail'
const { modal, told } = runScreens({
  [routes.list]: InventoryList,
  [routes.form]: InventoryListAdd,
  [routes.cart]: InventoryListCommit,
  [routes.detail]: CheckInventoryListDetail,
  [DIFFERENCES]: DifferenceDetail,
  [quickCount.routes.cart]: QuickCountCommit,
  [quickCount.routes.detail]: undefined,
})

const read = connectScanner()

// Nothing is to fly into the cart.
beforeAll(() => void vi.stubGlobal('matchMedia', () => ({ matches: true })))
// Drafts are kept here, and one left by an earlier test would be offered in the next.
beforeEach(() => {
  localStorage.clear()
})
// Some tests replace the clock, and a clock left standing would upset the tests after them.
afterEach(() => vi.useRealTimers())

const DRINKS = [{ Id: 2, Code: '0101', Name: '饮料' }]

/**
 * Each call makes a new batch on the backend and reads it back by its number, as the cart needs
 * the whole record. Picks narrow the batch to certain goods and travel as JSON; without them an
 * empty string is sent. If either request fails, batch is undefined.
 */
async function newHeader(CheckRange = 3, picks: object[] = []): Promise<CountHeader> {
  const CheckDetail = picks.length > 0 ? JSON.stringify(picks) : ''
  const ask = { CheckRange, CheckDetail, Memo: '', ValidNoApproved: false, WarehouseId: 0 }
  const SheetNo = (await getCreateBatchNo(ask))?.Data?.SheetNo ?? ''
  const batch = (await getQueryBatchNo({ SheetNo }))?.Data?.[0]
  return { BranchId: session.selectBranchId, Memo: '', batch }
}

const water = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', Price: 2, SalePrice: 2 }
/**
 * The two lines cover the odd cases: a count of zero, which is still a count, and a negative
 * fraction with a pack factor of zero. Together they make 2 items and 0 - 2.5 = -2.5 pieces, the
 * totals that the tests wait for.
 */
const lines = [
  { ...water, Qty: 0, Memo: '货架空了' },
  { ...water, ItemId: 2, Qty: -2.5, PackFactor: 0 },
]

/**
 * The list lies beneath the cart, so that back() has a screen to return to and the cart can leave
 * its draft.
 */
async function begin(header: CountHeader) {
  relaunch(routes.list)
  open(routes.cart, { header, lines, inputType: 'manual' })
  await shown('共2项-2.5件商品')
}

/**
 * Reads the id from the screen on top, so it is meaningful only where that screen was opened with
 * a sheetId, as the detail is after saving. Otherwise it is NaN.
 */
const savedId = () => Number(topScreen()?.options.sheetId)
/**
 * The default id is worked out at each call, from the screen that is on top then. Lines are cut
 * down to pairs of id and quantity, so [7, 1] means one piece of item 7.
 */
const stored = async (SheetId = savedId()) => {
  const reply = await saving.load({ SheetId })
  return { ...reply?.header, lines: reply?.lines.map(({ ItemId, Qty }) => [ItemId, Qty]) }
}

async function search(text: string) {
  // While a message is open, the screen takes no taps.
  const input = await vi.waitUntil(() =>
    document.querySelector<HTMLInputElement>('.screen:not([inert]) .search-cart [type=search]'),
  )
  input.value = text
  // Setting the value from code fires no event, and the screen would search for the old text
  // without this one.
  input.dispatchEvent(new Event('input'))
  await tap('搜索')
  await shown(text)
}

async function plus(goods: string) {
  // Takes the first row that contains the text, so the name has to be specific enough. Where no
  // row matches, nothing is counted and the test fails only at a later expectation.
  const row = [...document.querySelectorAll('.qv-order-item')].find(({ textContent }) =>
    textContent.includes(goods),
  )
  row?.querySelector<HTMLElement>('[aria-label=增加]')?.click()
  await nextTick()
}

test('nothing found is a count, and only goods of the batch are counted', async () => {
  const backend = await loggedInBackend()
  // The batch covers drinks alone. The crisps are therefore refused with a message, while the tea
  // is added as a third line.
  await begin(await newHeader(1, DRINKS))
  await search('薯片')
  await plus('薯片')
  await search('茶饮料绿茶')
  await plus('绿茶500ml')
  expect(told()).toEqual(['该商品不在盘点范围内'])
  await tap('保存单据')
  await isOn(routes.detail)
  const sent = backend.received.find(({ path }) => path.endsWith('SaveSheet'))?.params
  // The empty Id marks a new sheet. The zero count is sent as "0.000" and not left out, and the
  // pack factor of 0 goes out as 1, so that the large quantity equals the count of -2.5.
  expect(sent).toMatchObject({
    Master: { Id: '', ModifiedCount: '', Status: null, CheckDetails: JSON.stringify(DRINKS) },
    AddedItems: [
      { Id: 0, CheckQty: '0.000', IsStock: 'Y' },
      { CheckQty: '-2.500', LargeQty: '-2.500', PackFactor: 1 },
      { ItemId: 7, CheckQty: '1.000' },
    ],
  })
})

test('a full sheet is saved, and counting goes on in one of its own', async () => {
  await loggedInBackend()
  const header = await newHeader()
  await begin(header)
  await tap('保存单据')
  await isOn(routes.detail)
  const full = savedId()
  // The limit is set only after the sheet with two lines is stored. The tea would be a third line,
  // so the cart saves what it has and starts again empty.
  session.SheetLimitOptionList = [{ SheetType: 'CR', MaxRowNum: 2 }]

  open(routes.cart, { sheetId: full })
  await shown('共2项')
  await search('茶饮料绿茶')
  await plus('绿茶500ml')
  await shown('共0项0件商品')
  expect(told()).toEqual(['商品品类太多', expect.stringContaining('已保存成功，请继续盘点！')])
  // The tea that met the limit is not carried over; it has to be counted again in the new sheet.
  await search('茶饮料绿茶')
  await plus('绿茶500ml')
  await tap('保存单据')
  await isOn(routes.detail)
  // A new id with the same batch shows that counting went on in a second sheet and that the full
  // one kept its two lines.
  expect(savedId()).not.toBe(full)
  expect(await stored()).toMatchObject({ batch: { Id: header.batch?.Id }, lines: [[7, 1]] })
  expect(await stored(full)).toMatchObject({
    lines: [
      [1, 0],
      [2, -2.5],
    ],
  })
})

test('what is scanned while a full sheet is saved neither asks nor saves again, but is named', async () => {
  const backend = await loggedInBackend()
  session.scanAdd = true
  session.SheetLimitOptionList = [{ SheetType: 'CR', MaxRowNum: 2 }]
  await begin(await newHeader())
  // The delay holds the answer back for 200 ms, which leaves time to scan while the saving is
  // under way.
  backend.trouble = { path: 'SaveSheet', delay: 200 }
  const received = (path: string) => backend.received.filter((one) => one.path.endsWith(path))
  for (const code of ['6901000007003', '6901000005009']) read(code)
  // The third code must be read after the request has gone out and before its answer, so the test
  // waits for the request and not for the screen.
  await vi.waitUntil(() => received('SaveSheet').length === 1)
  read('6901000003005')
  await shown('共0项0件商品')
  // Longer than the delay, so a second message or a second saving would have turned up by now.
  await pause(300)
  expect(told()).toEqual([
    '商品品类太多',
    expect.stringMatching(/^已保存成功，请继续盘点！\n.*绿茶500ml、.*柠檬味550ml、.*原味1.5L$/),
  ])
  expect(received('SaveSheet')).toHaveLength(1)
})

test('a full quick count goes on as a quick count', async () => {
  const backend = await loggedInBackend('quaden')
  const WarehouseId = warehousesOf(session.selectBranchId)[1]?.Id
  const header = { BranchId: session.selectBranchId, WarehouseId, Memo: '夜班' }
  // The sheet is stored through the service as a quick count and then opened in the cart of the
  // usual count, which has to notice its kind.
  const draft = { header, lines, stored: [], amount: 0 }
  const saved = await saveSheetSubmitQuickly(quickCount.saving.record(draft))
  session.SheetLimitOptionList = [{ SheetType: 'CR', MaxRowNum: 2 }]
  relaunch(routes.cart, { sheetId: saved?.Data?.SheetId })
  await shown('保存单据')
  await search('茶饮料绿茶')
  await plus('绿茶500ml')
  // Meeting the limit leads to the cart of the quick count. The tea is counted again there, and
  // the request then carries item 7 alone, with the warehouse and memo of the first sheet.
  await isOn(quickCount.routes.cart)
  await search('茶饮料绿茶')
  await plus('绿茶500ml')
  await tap('保存单据')
  await isOn(quickCount.routes.detail)
  expect(sentTo(backend, 'CheckInventory')[1]).toMatchObject({
    Items: [{ ItemId: 7 }],
    WarehouseId: String(WarehouseId),
    Memo: '夜班',
  })
})

/** Begins a sheet the usual way, from the list and by its batch. */
async function beginFor({ batch }: CountHeader) {
  relaunch(routes.list)
  // Lets the list take its place before the form is opened on top of it.
  await nextTick()
  open(routes.form, { SheetNo: batch?.SheetNo })
  await shown(batch?.SheetNo ?? '')
  await tap('下一步')
}

test('what was not saved is offered for its batch alone, until it is saved', async () => {
  await loggedInBackend()
  // Two batches are needed to show that a draft belongs to one of them: the first leaves a draft,
  // and the second must open empty and without a message.
  const [header, other] = [await newHeader(), await newHeader(1, DRINKS)]
  await begin(header)
  back()
  await beginFor(other)
  await shown('共0项0件商品')
  expect(told()).toEqual([])
  await beginFor(header)
  await shown('共2项-2.5件商品')
  expect(modal.mock.calls).toMatchObject([
    [{ content: `盘点批号${header.batch?.SheetNo}，点击确定恢复编辑` }],
  ])
  await tap('保存单据')
  await isOn(routes.detail)
  await beginFor(header)
  await shown('共0项0件商品')
  // Still the one message from before the saving, so the saved draft was not offered again.
  expect(told()).toHaveLength(1)
})

/** A stored sheet in its cart. */
async function openStored(): Promise<number> {
  await begin(await newHeader())
  await tap('保存单据')
  await isOn(routes.detail)
  const sheetId = savedId()
  // The cart is opened afresh by its id, so the tests that follow work on a stored sheet and not
  // on a new one.
  relaunch(routes.cart, { sheetId })
  await shown('保存单据')
  return sheetId
}

test('what is scanned while the draft of a listed sheet is offered counts in it', async () => {
  await loggedInBackend()
  session.scanAdd = true
  const sheetId = await openStored()
  relaunch(routes.list)
  await nextTick()
  open(routes.cart, { sheetId })
  await shown('共2项-2.5件商品')
  await plus('矿泉水')
  back()
  await nextTick()
  // The scan happens while the offer is still open, and the answer then accepts the draft. The
  // draft holds -2.5 + 1 = -1.5, and the scanned piece must be added to it, giving -0.5, instead
  // of being lost when the draft is restored.
  modal.mockImplementationOnce(async () => {
    read(water.ItemCode)
    return true
  })
  countSheet.list.open(routes.cart, { sheetId })
  await shown('共2项-0.5件商品')
})

/** A colleague counts these goods, by their ids. */
async function countElsewhere(sheetId: number, counts: Record<number, number>) {
  const sheet = await saving.load({ SheetId: sheetId })
  if (!sheet) throw new Error('The sheet has gone')
  const { header, lines: loaded } = sheet
  // A count of 0 is a real count, so ?? is used: it falls back to the loaded quantity only for
  // goods that counts does not name.
  const counted = loaded.map((line) => ({ ...line, Qty: counts[line.ItemId] ?? line.Qty }))
  const added = Object.entries(counts)
    .filter(([id]) => !loaded.some(({ ItemId }) => ItemId === Number(id)))
    .map(([id, Qty]) => ({ ...water, ItemId: Number(id), Qty }))
  const theirs = [...counted, ...added]
  // The loaded lines are passed as stored, so the record is an edit from what the colleague saw to
  // what they counted.
  await saving.edit(saving.record({ header, lines: theirs, stored: loaded, amount: 0 }))
}

test('what was counted goes into the sheet as a colleague has left it', async () => {
  await loggedInBackend()
  await begin(await newHeader())
  await tap('保存单据')
  await isOn(routes.detail)
  const sheetId = savedId()
  relaunch(routes.list)
  await nextTick()
  open(routes.cart, { sheetId })
  await shown('共2项-2.5件商品')
  await plus('矿泉水')

  // The colleague sets item 2 to 0 and adds 7 of item 7, while the draft here holds one more of
  // item 1. Merged, that is 1 + 0 + 7 = 8 pieces in 3 items.
  await countElsewhere(sheetId, { 2: 0, 7: 7 })
  back()
  await nextTick()
  open(routes.cart, { sheetId })
  await shown('共3项8件商品')
  // The phone ends the app at once, with the draft that it has by then.
  const kept = { ...localStorage }
  // Leaving writes the draft anew, so the copy taken before is put back afterwards. Opening must
  // again give 8: the piece counted here may not be added a second time.
  back()
  await nextTick()
  Object.assign(localStorage, kept)
  open(routes.cart, { sheetId })
  await shown('共3项8件商品')
  // Less than nothing can still be counted of each.
  await tap('[aria-label=购物车]')
  expect(document.querySelectorAll('.swipes .desc:not(.hidden)')).toHaveLength(3)
  await tap('[aria-label=关闭]')
  // What the draft brought back has been counted here, too.
  await countElsewhere(sheetId, { 1: 500 })
  await tap('保存单据')
  await isOn(routes.detail)
  // Both have changed item 1, so the screen asks whether to add up or to keep the count of this
  // phone. The confirmed sum is 500 + 1 = 501.
  expect(modal.mock.lastCall).toMatchObject([{ confirmText: '合计', cancelText: '按本机' }])
  expect((await stored(sheetId)).lines).toEqual([
    [1, 501],
    [2, 0],
    [7, 7],
  ])
})

test('"back" decides nothing about what two have counted, and the next save asks again', async () => {
  await loggedInBackend()
  const sheetId = await openStored()
  await plus('矿泉水')
  await countElsewhere(sheetId, { 1: 6 })
  // Undefined is neither of the two answers, true or false. It stands for leaving the question
  // with "back".
  modal.mockResolvedValueOnce(undefined)
  await tap('保存单据')
  await vi.waitUntil(() => told().length === 1)
  await pause(0)
  // The message gives the four numbers to decide by: 0 at first, 6 stored by now, 1 here, and 0 +
  // 6 + 1 = 7 together.
  expect(modal.mock.lastCall?.[0].content).toContain(
    '：原\u00A00，已存\u00A06，本机\u00A01，合计\u00A07',
  )
  // The stored 6 is untouched and the cart keeps its own count, so the next tap on save can ask
  // again and store 7.
  expect((await stored(sheetId)).lines?.[0]).toEqual([1, 6])
  expect(shows('共2项-1.5件商品')).toBe(true)
  await tapAgain('保存单据')
  await isOn(routes.detail)
  expect((await stored(sheetId)).lines?.[0]).toEqual([1, 7])
})

test('others have not gone on from what never arrived, nor made plain goods of it', async () => {
  const backend = await loggedInBackend()
  const sheetId = await openStored()
  await plus('矿泉水')
  await search('茶饮料绿茶')
  await plus('绿茶500ml')
  backend.trouble = { path: 'SaveSheet', status: 404 }
  // Confirms all questions except the one that would lead away to look for the sheet, so the cart
  // stays on top.
  modal.mockImplementation(async ({ confirmText }) => confirmText !== '去查看')
  await tap('保存单据')
  await vi.waitUntil(() => told().length === 1)
  backend.trouble = {}
  // The colleague edits twice after the failed saving. The next saving has to measure from the
  // sheet as it was first loaded, which gives 6 + 1 = 7, with a single message about the others.
  for (const count of [2, 6]) await countElsewhere(sheetId, { 1: count })
  await tapAgain('保存单据')
  await isOn(routes.detail)
  expect(told().slice(1)).toEqual(['其他人也录入了这些商品'])
  expect((await stored(sheetId)).lines).toEqual([
    [1, 7],
    [2, -2.5],
    [7, 1],
  ])
})

/** The sheet is stored, and nobody hears the answer or looks for it. */
async function saveUnheard() {
  // The backend stores the sheet, but the phone learns nothing of it. Declining to look leaves the
  // cart open with its lines, ready to be saved again.
  loseAnswers('SaveSheet', 1)
  modal.mockImplementation(async ({ confirmText }) => confirmText !== '去查看')
  await tap('保存单据')
  await vi.waitUntil(() => told().length === 1)
  await pause(0)
}

test('a recognised quantity stands as it will be stored, and never passes for a colleague’s', async () => {
  await loggedInBackend()
  const sheetId = await openStored()
  eventEmit('updateAIGoods', [{ ...water, ItemId: 7, Qty: 1.2346 }])
  // The quantity is rounded to 1.235 on arrival, so the total is 0 - 2.5 + 1.235 = -1.265.
  // Unrounded, the second saving would find 1.235 stored against 1.2346 here and take the
  // difference for somebody else's count.
  await shown('共3项-1.265件')
  await saveUnheard()
  await tapAgain('保存单据')
  await isOn(routes.detail)
  expect(told()).toHaveLength(1)
  expect((await stored(sheetId)).lines?.at(-1)).toEqual([7, 1.235])
})

test.each([
  ['is counted once', 0, [2, 1]],
  ['is counted beside its parts', 1, [3, 1]],
  ['can be taken out again', -1, [0, 0]],
])('a bundle whose storing nobody heard of %s', async (_, more, counts) => {
  const { world } = await loggedInBackend()
  const tenant = world.tenants[0] as Tenant
  // Takes the first bundle and its parts; the fallback only keeps the types in order where there
  // is none.
  const [[bundle, parts] = [0, []]] = componentsOf(tenant)
  const sheetId = await openStored()
  const name = goodsById(tenant, bundle)?.Name ?? ''
  session.scanAdd = true
  await search(name)
  await shown('共3项')
  // The stored sheet now has the parts in place of the bundle, while the cart still shows the
  // bundle. The second saving has to recognise the parts as its own.
  await saveUnheard()
  // In the first case the parts stay at 2 and 1. Scanning one more of the first part makes it 3,
  // and deleting the bundle brings both back to 0.
  if (more > 0) {
    read(goodsById(tenant, parts[0]?.ItemId ?? 0)?.Code ?? '')
    await shown('共4项')
  } else if (more < 0) {
    await tap(name)
    await tap('[aria-label=删除]')
    await shown('共2项')
  }
  await tapAgain('保存单据')
  await isOn(routes.detail)
  expect(modal.mock.calls[1]?.[0].content).toContain('转换而来')
  expect(told()).not.toContain('其他人也录入了这些商品')
  // The first two lines are those of begin(), so only the parts are compared.
  expect((await stored(sheetId)).lines?.slice(2)).toEqual(
    parts.map(({ ItemId }, row) => [ItemId, counts[row]]),
  )
})

test('no other way to a new sheet overwrites what was not saved', async () => {
  await loggedInBackend()
  const header = await newHeader()
  await begin(header)
  back()
  // Opens the cart directly with the same header and no lines. The draft must be offered on this
  // way as well, or the empty cart would replace it.
  relaunch(routes.cart, { header, inputType: 'manual' })
  await vi.waitUntil(() => told().includes('检测到未保存的数据'))
  await isOn(routes.cart)
  await shown('共2项-2.5件商品')
})

test('a draft that may have been stored says so', async () => {
  const backend = await loggedInBackend()
  // The saving ends without a clear result, so the draft has to remember that the sheet may exist
  // already.
  backend.trouble = { terse: true, path: 'SaveSheet' }
  const header = await newHeader()
  await begin(header)
  await tap('保存单据')
  // Where the message leads.
  await isOn(routes.list)
  await beginFor(header)
  // One message comes from the saving; the other two come with the draft, the second of them
  // warning of the unknown result.
  await vi.waitUntil(() => told().length === 3)
  expect(told().slice(1)).toEqual([
    '检测到未保存的数据',
    '提交结果未知，请先查看是否已生效，避免重复提交',
  ])
})

test('so does the draft that the phone has when it ends the app before the answer', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { path: 'SaveSheet', delay: 200 }
  const header = await newHeader()
  await begin(header)
  await tap('保存单据')
  await vi.waitUntil(() => backend.received.some(({ path }) => path.endsWith('SaveSheet')))
  // Copied after the request has reached the backend and before its answer is in. Putting it back
  // later gives the phone the draft it would have if the app had ended at that moment.
  const kept = { ...localStorage }
  await isOn(routes.detail)
  Object.assign(localStorage, kept)
  modal.mockImplementation(async ({ confirmText }) => confirmText !== '去查看')
  await beginFor(header)
  await vi.waitUntil(() => told().length === 2)
  expect(told()[1]).toContain('提交结果未知')
  await pause(0)
  // The warning about sending twice is declined, so the count of requests must stay at one.
  modal.mockResolvedValueOnce(false)
  await tapAgain('保存单据')
  await vi.waitUntil(() => told()[2]?.includes('再次提交可能会重复'))
  await pause(0)
  expect(sentTo(backend, 'SaveSheet')).toHaveLength(1)
})

test('the draft of a stored sheet goes out unasked, whatever was heard of it', async () => {
  await loggedInBackend()
  const sheetId = await openStored()
  await plus('矿泉水')
  await saveUnheard()
  relaunch(routes.list)
  await nextTick()
  open(routes.cart, { sheetId })
  await vi.waitUntil(() => told().length === 3)
  await pause(0)
  await tapAgain('保存单据')
  await isOn(routes.detail)
  // A stored sheet has an id, and sending it again edits that sheet instead of making another. No
  // warning is needed, and item 1 ends at 1, not 2.
  expect(told().filter((text) => text.includes('再次提交'))).toEqual([])
  expect((await stored()).lines?.[0]).toEqual([1, 1])
})

test('a restart while a message follows the saving offers no stored sheet', async () => {
  const { world } = await loggedInBackend()
  const [tenant] = world.tenants
  const [bundle] = tenant ? componentsOf(tenant).keys() : []
  const header = await newHeader()
  // The bundle is there because its conversion brings up a message after the saving, and that
  // message is the moment under test.
  relaunch(routes.cart, { header, lines: [{ ...water, ItemId: bundle, Qty: 1 }] })
  await shown('共1项1件商品')
  let isOffered: boolean | undefined
  modal.mockImplementationOnce(async () => {
    // Runs while the message is open: the app is hidden and the draft is asked for, as after a
    // restart. By then the draft must be gone, since the sheet is stored.
    setAppVisible(false)
    isOffered = await offerPageCache('varsen_inventory', 0)
    setAppVisible(true)
    return true
  })
  await tap('保存单据')
  await isOn(routes.detail)
  expect(told()).toEqual(['存在捆绑商品，已被自动转换为成分商品！'])
  // Must be false and not merely falsy, as undefined would mean that the message never came.
  expect(isOffered).toBe(false)
})

test('another memo for the sheet leaves those of its lines, and what has been counted since', async () => {
  await loggedInBackend()
  const sheetId = await openStored()
  await plus('矿泉水')
  // The cart closes with an unsaved piece in its draft, which the change of memo on the detail
  // must leave alone.
  relaunch(routes.detail, { sheetId })
  await shown('编辑单据')
  const memo = await vi.waitUntil(async () => {
    // Takes no tap before the sheet has loaded again.
    await tap('.qv-memo')
    return document.querySelector('textarea')
  })
  memo.value = '二楼仓库'
  memo.dispatchEvent(new Event('input'))
  await tap('确定')
  await shown('二楼仓库')
  const reply = await saving.load({ SheetId: sheetId })
  expect(reply?.lines[0]?.Memo).toBe('货架空了')
  await tap('编辑单据')
  // The total of -2.5 + 1 = -1.5 shows that the draft came back after the memo was stored.
  await shown('共2项-1.5件商品')
})

test('goods that were deleted and counted anew lose their memo', async () => {
  await loggedInBackend()
  const draft = { header: await newHeader(), lines, stored: [], amount: 0 }
  const SheetId = (await saveSheetSubmit(saving.record(draft)))?.Data?.SheetId ?? 0
  const sheet = await saving.load({ SheetId })
  if (!sheet) throw new Error('The sheet has gone')
  // The new line for water has neither the id nor the memo of the stored one, as if it had been
  // deleted and counted again. The stored lines are passed along, so the old memo must not be
  // found for it, and item 2 disappears.
  const again = { ...sheet, lines: [{ ...water, Qty: 3 }], stored: sheet.lines, amount: 0 }
  await saving.edit(saving.record(again))
  const now = await saving.load({ SheetId })
  expect(now?.lines.map(({ Qty, Memo }) => [Qty, Memo])).toEqual([[3, undefined]])
})

test('the form waits for the batch that was just made, and can ask for it again', async () => {
  const backend = await loggedInBackend()
  const { batch } = await newHeader()
  backend.trouble = { status: 404, path: 'QueryBatchNo' }
  relaunch(routes.form, { SheetNo: batch?.SheetNo })
  await shown('重新加载')
  backend.trouble = {}
  await tap('重新加载')
  // Both conditions are needed: the button must have gone and the number must be there, or the tap
  // on "next" could come before the batch is loaded.
  await vi.waitUntil(() => !shows('重新加载') && shows(batch?.SheetNo ?? ''))
  await tap('下一步')
  await isOn(routes.cart)
  expect(topScreen()?.options.header).toMatchObject({ batch: { Id: batch?.Id } })
})

/**
 * Waits until the bar of actions on the top screen has no disabled button; a tap before that would
 * be lost.
 */
const canAct = () =>
  vi.waitUntil(() =>
    document.querySelector('.screen:not([inert]) .actions:not(:has([aria-disabled=true]))'),
  )

/** Resolves with the id of a batch that has been counted. */
async function findDifferences(): Promise<number> {
  await loggedInBackend()
  const header = await newHeader()
  const SheetId = Number(header.batch?.Id)
  // Differences are generated from stored sheets, so this has to come first. The id that is used
  // for them is that of the batch, not of the sheet.
  await saveSheetSubmit(saving.record({ header, lines, stored: [], amount: 0 }))
  await getGenerateDetail({ SheetId })
  return SheetId
}

test('differences stand without their sums', async () => {
  const sheetId = await findDifferences()
  alterAnswers<{ Data: Record<string, unknown> }>('QueryBatchNoDetail', ({ Data }) => {
    const [first] = Data.BatchNoDetail as Record<string, unknown>[]
    // Removes the sums from the totals and from the first line, so the screen must show its
    // quantities with those fields missing.
    for (const record of [Data, first]) {
      for (const name in record) if (name.includes('ProfitLoss')) delete record[name]
    }
  })
  relaunch(DIFFERENCES, { sheetId })
  await shown('差异数量0')
  await vi.waitUntil(() => textsOf('.difference').length === 4)
})

test('approved differences are added to a stock that was sold from meanwhile', async () => {
  const { world } = await loggedInBackend()
  const [tenant] = world.tenants
  const stock = (tenant && goodsById(tenant, 1)?.Stock) ?? {}
  // The stock is 10 while the counts of 5 and 3 are saved, and drops to 6 afterwards. The
  // difference is meant against the 10, not against what is left later.
  stock[session.selectBranchId] = 10
  const header = await newHeader()
  const count = (Qty: number) =>
    saveSheetSubmit(saving.record({ header, lines: [{ ...water, Qty }], stored: [], amount: 0 }))
  await count(5)
  await count(3)
  stock[session.selectBranchId] = 6

  relaunch(DIFFERENCES, { sheetId: header.batch?.Id })
  await shown('审核单据')
  await canAct()
  await tap('审核单据')
  await pause(0)
  // Approving before the differences exist is refused with a hint and books nothing.
  expect(told()).toEqual(['请先生成盘点差异，再审核！'])
  await tap('生成盘点差异')
  await shown('矿泉水')
  expect(shows('生成盘点差异')).toBe(false)
  await canAct()
  // A button takes no second tap at once.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
  // Somebody else has found more, and generated the differences anew.
  await count(500)
  // The batch now has 5 + 3 + 500 = 508 against 10, which makes 498, while the screen still shows
  // the older difference.
  await getGenerateDetail({ SheetId: Number(header.batch?.Id) })
  await tap('审核单据')
  await vi.waitUntil(() => told().at(-1) === '内容已有变化，请核对后再审核')
  expect(textsOf('.difference')[0]).toBe('498')
  // The first approval only reloads the differences and reports the change. The stock stays at 6
  // until the operator approves the numbers now shown.
  expect(stock[session.selectBranchId]).toBe(6)
  await canAct()
  vi.setSystemTime(Date.now() + 2000)
  await tap('审核单据')
  await vi.waitUntil(() => !shows('审核单据'))
  // The difference is added to the present stock, 6 + 498 = 504. Setting the stock to the counted
  // 508 would undo the sales made meanwhile.
  expect(stock[session.selectBranchId]).toBe(504)
})

test('differences that come again end their list, and the sums of the first page stay', async () => {
  const sheetId = await findDifferences()
  const asked: unknown[] = []
  // It brings all lines each time, and their sums once.
  let BatchNoDetail: object[]
  alterAnswers<{ Data: { BatchNoDetail: object[] } }>(
    'QueryBatchNoDetail',
    (reply, { PageIndex }) => {
      asked.push(PageIndex)
      const [line] = reply.Data.BatchNoDetail ?? []
      // Built once from the first line that arrives and reused, so both pages bring the same 20
      // items and the second adds nothing new.
      BatchNoDetail ??= Array.from({ length: 20 }, (_, ItemId) => ({ ...line, ItemId }))
      // Only the first page keeps its sums. The second replaces Data by the lines alone, and the
      // screen must not lose the sums through it.
      reply.Data = PageIndex === 1 ? { ...reply.Data, BatchNoDetail } : { BatchNoDetail }
    },
  )
  relaunch(DIFFERENCES, { sheetId })
  await shown('矿泉水')
  // Calls the hooks for the end of the page by hand, which asks for the second page.
  for (const loadMore of topScreen()?.hooks.reachBottom ?? []) void loadMore()
  await shown('没有更多了')
  // Two requests are enough: a page of known lines ends the list instead of asking for a third.
  expect(asked).toEqual([1, 2])
  await canAct()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
  await tap('审核单据')
  await vi.waitUntil(() => !shows('审核单据'))
  // The approval goes through without a message, so the missing sums of the second page were not
  // taken for a change.
  expect(told()).toEqual([])
})
