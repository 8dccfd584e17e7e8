/*
 * Takes transfers through their screens on a simulated backend, from a requisition to the receipt,
 * and checks stock, messages and stored lines. Begin starts from a single screen, openLatest goes
 * in through a list, and loadShown reads the stored document whose id the top screen was opened
 * with. A second user is played by direct service calls while a screen is open. The messages
 * collected by told are compared in order, so the sequence of taps within a test matters.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { goodsById } from '../../../backend/goods'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import type { Tenant } from '../../../backend/world'
import { session } from '@/common/session'
import { currentRoute, pause, relaunch, topScreen } from '@/common/wxp'
import { tap as tapNow, textsOf } from '@/components2/shared/testing'
import {
  canApprove,
  connectScanner,
  element,
  enter,
  isOn,
  runScreens,
  shown,
  tapAgain,
} from '@/kit/testing'
import * as calls from '@/services/transferOrder'
import DbOrderAdd from './dbOrderAdd/dbOrderAdd.vue'
import DbOrderCommit from './dbOrderCommit/dbOrderCommit.vue'
import DbOrderDetail from './dbOrderDetail/dbOrderDetail.vue'
import DbOrderList from './dbOrderList/dbOrderList.vue'
import DbOrderPick from './dbOrderPick/dbOrderPick.vue'
import DbShOrderList from './dbShOrderList/dbShOrderList.vue'
import { transferRecord } from './transferRecord'
import { routes } from './transferRoutes'

/**
 * The success screen has no component here: the tests only check that its route is reached.
 */
const { modal, told } = runScreens({
  [routes.orders]: DbOrderList,
  [routes.receipts]: DbShOrderList,
  [routes.form]: DbOrderAdd,
  [routes.cart]: DbOrderCommit,
  [routes.pick]: DbOrderPick,
  [routes.detail]: DbOrderDetail,
  [routes.success]: undefined,
})
/**
 * Calling read with a code acts as one scan.
 */
const read = connectScanner()

/** Once the screen takes taps again, after a message. */
async function tap(target: string) {
  await pause(0)
  await tapNow(target)
}

/** Nothing of the screens before is left. */
async function begin(route: string, options = {}) {
  relaunch(route, options)
  await nextTick()
}

/** Opens the latest document that a list shows. */
async function openLatest(list: string, tab: string) {
  await begin(list)
  await shown(tab)
  await tap(tab)
  await element('.stage-list article')
  ;(await element('.stage-list article')).click()
}

async function loadShown() {
  // The id comes from the options of the top screen, so this works only while a screen opened with
  // a sheetId is on top.
  const SheetId = Number(topScreen()?.options.sheetId)
  const reply = await calls.transferPickingReciveDetile({ SheetId })
  if (reply?.Code !== 0) throw new Error('Nothing was stored')
  return { header: { ...reply.header, Id: SheetId }, lines: reply.lines }
}

/** Somebody else stores the document that is open. */
async function changeElsewhere() {
  const { header, lines: stored } = await loadShown()
  const changed = { ...header, Memo: '改由冷链车配送' }
  // The first row stays as it was and the others go to 99, so a test can tell its own change in
  // the first row from this one.
  const lines = stored.map((line, row) => (row === 0 ? line : { ...line, Qty: 99 }))
  const draft = { header: changed, lines, stored, amount: 1 }
  await calls.saveTransferPickingSheet(transferRecord(draft))
}

async function saveAndApprove() {
  await tap('保存单据')
  await isOn(routes.detail)
  await canApprove()
  // Read between saving and approving, because the success screen that follows doesn't show the
  // document.
  const sheet = await loadShown()
  await tap('审核单据')
  await isOn(routes.success)
  return sheet
}

test('what a branch has asked for leaves one stock and reaches the other', async () => {
  const { world, received } = await loggedInBackend()
  const tenant = world.tenants.find(({ id }) => id === session.tenantId) as Tenant
  // Returns the backend's own stock by branch, not a copy: assigning to it changes what the next
  // approval finds.
  const stockOf = (ItemId = 0) => goodsById(tenant, ItemId)?.Stock ?? {}

  await begin(routes.orders)
  await shown('【加盟】')
  // Yes to the conversion, no to the question that the server asks back about the unpaid
  // requisition.
  modal.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  await tap('【加盟】')
  await vi.waitUntil(() => told().length === 2)
  await pause(0)
  // After the no, nothing may be sent with the confirmation.
  expect(received.filter(({ params }) => params.ConfirmSave)).toEqual([])
  // Forgets the two questions so far, so that waiting for two starts over. This time both are
  // answered with yes.
  modal.mockClear()
  await tapAgain('【加盟】')
  await vi.waitUntil(() => told().length === 2)
  expect(modal.mock.calls[1]?.[0].content).toBe('加盟店尚未支付该要货单，是否继续配送？')
  await shown('DB000-')

  ;(await element('.stage-list article')).click()
  await isOn(routes.pick)
  await element('.check-mark')
  const { lines: asked, header } = await loadShown()
  // With one piece left at the sender, the approval must run into the shortage.
  stockOf(asked[0]?.ItemId)[header.BranchId] = 1
  document.querySelectorAll<HTMLElement>('.check-mark')[1]?.click()
  // A count of 0 takes the second goods off the transfer, so it is missing from the saved lines
  // below.
  await enter('.qv-count input', '0')
  await tap('验收')
  await vi.waitUntil(() => textsOf('.check-mark').includes('已验收'))
  const { lines: sent } = await saveAndApprove()
  expect(sent.map(({ ItemId }) => ItemId)).toEqual(
    asked.filter((_, row) => row !== 1).map(({ ItemId }) => ItemId),
  )
  expect(told().slice(2)).toEqual([
    '确认审核？',
    '发货门店库存不足，审核后将出现负库存，是否继续审核',
  ])
  const approvals = received.filter(({ path }) => path.endsWith('ApproveTransferPickingSheet'))
  // The first approval asks for the stock check; after the operator goes on in spite of the
  // shortage, the second one skips it.
  expect(approvals.map(({ params }) => params.isCheck)).toEqual([1, 0])
  const goods = sent[0]
  // The stock goes below zero by what was sent beyond the one piece: with 3 sent it would be -2.
  expect(stockOf(goods?.ItemId)[header.BranchId]).toBe(1 - (goods?.Qty ?? 0))

  // Taken before the receipt, since its approval changes this number.
  const before = stockOf(goods?.ItemId)[header.DBranchId] ?? 0
  await openLatest(routes.receipts, '待收货')
  await isOn(routes.pick)
  // Without strict control a receipt starts at 0, not at what was sent.
  await shown('共0件商品')
  await tap('.pick-cart [aria-label=增加]')
  await tap('保存单据')
  await isOn(routes.detail)
  // Whoever opens it from the list next goes on with that.
  await openLatest(routes.receipts, '待收货')
  await shown('共1件商品')
  const { lines: counted } = await saveAndApprove()
  // Goods that were not counted stay on the receipt with 0 instead of being removed.
  expect(counted.map(({ Qty }) => Qty)).toEqual(sent.map((_, row) => (row === 0 ? 1 : 0)))
  // The receiver gains the one piece that was counted, however many had left the sender.
  expect(stockOf(goods?.ItemId)[header.DBranchId]).toBe(before + 1)
  const finished = { number: '', PageIndex: 0, Status: 1 as const }
  expect((await calls.getTransferPickingOrder(finished))?.rows[0]).toMatchObject({ Status: 2 })
})

// The rows follow loadRules: the setting holds both quantities and prices; an answer with empty
// settings holds the quantities but lets prices change; a failed request holds both.
test.each<[keyof typeof tenants, object, string, arePricesKept: boolean]>([
  ['morvel', {}, 'the tenant wants it', true],
  ['varsen', { terse: true, path: 'GetChainSetting' }, 'nobody has said anything', false],
  ['varsen', { status: 404, path: 'GetChainSetting' }, 'nobody could be asked', true],
])('%s: a receipt keeps what was sent, since $2', async (edition, trouble, _, arePricesKept) => {
  const backend = await loggedInBackend(edition)
  backend.trouble = trouble
  await openLatest(routes.receipts, '待收货')
  await element('.check-mark')
  const { lines } = await loadShown()
  const pieces = lines.reduce((sum, { Qty }) => sum + Qty, 0)
  // The receipt opens with everything that was sent already counted, unlike one that is counted
  // from nothing.
  await shown(`共${pieces}件商品`)
  // The word that something failed takes taps, too.
  await vi.waitUntil(async () => {
    await tap('.pick-cart [aria-label=增加]')
    return told().includes('当前调拨收货单严格按原始单据控制，不允许修改！')
  })
  // The refused tap must not have changed the count.
  await shown(`共${pieces}件商品`)

  await tap('.check-mark')
  await element('.qv-count')
  const isDisabled = (label: string) =>
    document.querySelector<HTMLInputElement>(`.qv-count [aria-label=${label}]`)?.disabled
  // Both ways of entering a quantity are closed in each case; the price field alone depends on the
  // rule.
  expect(['数量', '累加数量', '单价'].map(isDisabled)).toEqual([true, true, arePricesKept])
  // Checking off a goods is still possible although its quantity can't be changed.
  await tap('验收')
  await vi.waitUntil(() => textsOf('.check-mark').includes('已验收'))
})

test('under strict control a receipt goes by what was sent in the end', async () => {
  await loggedInBackend('morvel')
  await openLatest(routes.receipts, '待收货')
  await element('.check-mark')
  // The receipt is open with the old quantities while the stored ones change.
  await changeElsewhere()
  await tap('保存单据')
  await isOn(routes.detail)
  expect(told()).toEqual([])
  const { lines } = await loadShown()
  // The first row is compared with itself, as the other user left it alone; the remaining rows
  // must have the 99 of that change and not what the screen had loaded.
  expect(lines.map(({ Qty }) => Qty)).toEqual(lines.map(({ Qty }, row) => (row === 0 ? Qty : 99)))
})

test('a receipt is counted from nothing whatever its memo says, by boxes too', async () => {
  const backend = await loggedInBackend()
  const tenant = backend.world.tenants.find(({ id }) => id === session.tenantId) as Tenant
  session.scanAdd = true
  await openLatest(routes.receipts, '待收货')
  await shown('共0件商品')
  // Opens the detail of the same document by the options of the picking screen, without counting
  // anything there.
  await begin(routes.detail, topScreen()?.options)
  await canApprove()
  await tap('.qv-memo')
  await enter('textarea', '少一箱')
  await tap('确定')
  await vi.waitUntil(() => told().includes('保存成功!'))
  await shown('少一箱')

  await openLatest(routes.receipts, '待收货')
  // Saving the memo has changed the stored document, which must not be taken for a count that was
  // begun.
  await shown('共0件商品')
  expect(document.querySelector<HTMLInputElement>('.qv-memo input')?.value).toBe('少一箱')
  const { lines } = await loadShown()
  const boxOf = (ItemId: number) => goodsById(tenant, ItemId)?.Packages[0]
  // Goods without a box are skipped, so the first box found on the receipt is scanned.
  const [box] = lines.flatMap(({ ItemId }) => boxOf(ItemId) ?? [])
  read(String(box?.Code))
  // One scan of a box counts as many pieces as its factor says.
  await shown(`共${box?.Factor}件商品`)
  // Looks for a goods that exists but is not on this receipt.
  const other = [1, 2, 3, 4, 5, 6, 7].find((id) => !lines.some(({ ItemId }) => ItemId === id)) ?? 0
  const code = String(goodsById(tenant, other)?.Code)
  read(code)
  await vi.waitUntil(() => told().includes('该商品在订单中不存在！'))
  // When the lookup fails, nobody knows whether the goods belongs here, so the message names the
  // code instead of calling it absent.
  backend.trouble = { status: 404 }
  read(code)
  await vi.waitUntil(() => told().some((word) => word.includes(code)))
  backend.trouble = {}
  expect((await saveAndApprove()).header.Memo).toBe('少一箱')
})

test('what somebody else has counted on a receipt meanwhile is not counted away', async () => {
  await loggedInBackend()
  await openLatest(routes.receipts, '待收货')
  await shown('共0件商品')
  const { header, lines } = await loadShown()
  // As many as were sent.
  await calls.saveTransferPickingSheet(transferRecord({ header, lines, stored: lines, amount: 1 }))
  await tap('.pick-cart [aria-label=增加]')
  // The answer is no to the question about what the other user has counted.
  modal.mockImplementationOnce(async () => false)
  await tap('保存单据')
  await isOn(routes.detail)
  expect(told()).toEqual(['其他人也录入了这些商品'])
  const counted = (await loadShown()).lines.map(({ Qty }) => Qty)
  // Only the row counted on this screen is written, as 1; the rows that it left at 0 keep the
  // other user's counts.
  expect(counted).toEqual(lines.map(({ Qty }, row) => (row === 0 ? 1 : Qty)))
})

test('a document that somebody else has changed is neither overwritten nor approved', async () => {
  await loggedInBackend()
  await openLatest(routes.orders, '待拣货')
  await element('.check-mark')
  const { lines: before } = await loadShown()
  // The expected merge: one more piece in the first row from this screen, 99 in the others from
  // the other user.
  const counts = before.map(({ Qty }, row) => (row === 0 ? Qty + 1 : 99))
  await changeElsewhere()
  await tap('.pick-cart [aria-label=增加]')
  await tap('保存单据')
  await isOn(routes.detail)
  // The two changes don't touch the same row, so they are merged without a word.
  expect(told()).toEqual([])
  const { header, lines } = await loadShown()
  // The memo was not edited here, so the other user's text remains.
  expect(header.Memo).toBe('改由冷链车配送')
  expect(lines.map(({ Qty }) => Qty)).toEqual(counts)
  await canApprove()
  // The detail was loaded before this change, so the approval would apply to lines that the
  // operator has not seen.
  await changeElsewhere()
  await tap('审核单据')
  await vi.waitUntil(() => told().length === 2)
  expect(modal.mock.calls[1]?.[0]).toMatchObject({
    content: '单据已被其他人修改，请刷新数据',
    confirmText: '刷新数据',
  })
  // The confirmation loads the document anew instead of approving it.
  await shown('改由冷链车配送')

  await changeElsewhere()
  await tap('.qv-memo')
  await enter('textarea', '周末前送到')
  await tap('确定')
  await vi.waitUntil(() => told().length === 3)
  await canApprove()
  await tap('确定')
  await vi.waitUntil(() => told().length === 4)
  // The first attempt meets the change and is refused; the second tap on the same open dialog
  // succeeds, so the typed memo isn't lost.
  expect(told().slice(2)).toEqual(['单据已被修改，请重试', '保存成功!'])
})

test('goods that somebody else takes out and puts in again are counted once', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const { world } = await loggedInBackend()
  const tenant = world.tenants.find(({ id }) => id === session.tenantId) as Tenant
  session.scanAdd = true
  await pickLatest()
  const { lines: all } = await loadShown()
  const others = all.slice(1)
  // Without an Id the line is stored as a new one, although the goods is the same.
  const again = all.slice(0, 1).map((line) => ({ ...line, Id: undefined }))
  // Two separate saves: the first takes the goods out, the second puts it back at the end. Reading
  // the stored lines anew each time lets each save send just its own difference.
  for (const lines of [others, [...others, ...again]]) {
    const { header, lines: stored } = await loadShown()
    await calls.saveTransferPickingSheet(transferRecord({ header, lines, stored, amount: 1 }))
  }
  await enter('.qv-memo input', '急')
  read(String(goodsById(tenant, all[0]?.ItemId ?? 0)?.Code))
  // The first scan starts the count of that goods at 1 instead of adding to the ordered quantity.
  const counts = all.map(({ Qty }, row) => (row === 0 ? 1 : Qty))
  await shown(`共${counts.reduce((sum, count) => sum + count)}件商品`)
  await tap('保存单据')
  await isOn(routes.detail)
  const { lines } = await loadShown()
  // The goods appears once, in its new place at the end, with the 1 that was scanned here.
  expect(lines.map(({ Qty }) => Qty)).toEqual([...counts.slice(1), 1])
})

test('an order that has been approved meanwhile leads back to the list', async () => {
  await loggedInBackend()
  const query = { number: '', PageIndex: 0, Status: 0 } as const
  const { Id = 0 } = (await calls.getTransferPickingOrder(query))?.rows[0] ?? {}
  await begin(routes.orders)
  await shown('待拣货')
  await tap('待拣货')
  await shown('DB000-')
  // Approved behind the list, which still shows the order as waiting when its row is clicked.
  await calls.approveTransferPickingSheet({ Id, ModifiedCount: 0, DBranchId: 0 })
  ;(await element('.stage-list article')).click()
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['该单据已在其他地方被别人审核！'])
  await isOn(routes.orders)
})

/** Opens the latest order that is being picked, with no list below. */
async function pickLatest() {
  const query = { number: '', PageIndex: 0, Status: 0 } as const
  const sheetId = (await calls.getTransferPickingOrder(query))?.rows[0]?.Id
  await begin(routes.pick, { sheetId, orderType: 'DB' })
  await element('.check-mark')
}

test('a new order is looked for where it is picked when nobody knows whether it was saved', async () => {
  const backend = await loggedInBackend()
  const header = { BranchId: 800010, DBranchId: 800011, Memo: '' }
  const line = { ItemId: 1, ItemCode: '', ItemName: '', Qty: 2, Price: 3 }
  await begin(routes.cart, { header, lines: [line] })
  await shown('共2件商品')
  // The order is stored, but the answer gives no id to open it by, so the screen has to go to the
  // list instead of the detail.
  backend.trouble = { terse: true, path: 'SaveTransferPickingSheet' }
  await tap('保存单据')
  await isOn(routes.orders)
  await shown('DB000-')
})

test('where the newer distribution is in use, orders are only looked at', async () => {
  await loggedInBackend()
  // Set after the login and before the screen opens, which draws its buttons by it.
  session.isUseNewDelivery = true
  await pickLatest()
  expect(textsOf('.qv-cart-bar .qv-button')).toEqual(['返回首页'])
})

test('a price that was typed and erased is the old one again', async () => {
  await loggedInBackend('morvel')
  await pickLatest()
  const total = textsOf('.qv-cart-bar')
  await tap('.check-mark')
  const field = await element<HTMLInputElement>('.qv-count [aria-label=单价]')
  field.focus()
  // The price is replaced and then cleared without leaving the field in between.
  for (const price of ['7', '']) {
    field.value = price
    // Setting the value by script raises no event, so the field would not notice the typing
    // without this one.
    field.dispatchEvent(new Event('input'))
    await nextTick()
  }
  await tap('验收')
  await vi.waitUntil(() => textsOf('.check-mark').includes('已验收'))
  // Had the erased price been taken as 0 or left at 7, the total would differ.
  expect(textsOf('.qv-cart-bar')).toEqual(total)
})

test('goods that were taken out and found again are still those that were asked for', async () => {
  await loggedInBackend()
  session.scanAdd = true
  await pickLatest()
  const [goods, ...others] = (await loadShown()).lines
  await tap('添加商品')
  await element('.search-cart .row')
  await tap('.search-cart .row')
  await tap('[aria-label=删除]')
  await enter('.search-cart [type=search]', goods?.ItemCode ?? '')
  await tap('搜索')
  // The sum starts at 1, because the goods comes back with one piece and not with its former
  // quantity.
  const count = others.reduce((sum, { Qty }) => sum + Qty, 1)
  await shown(`共${count}件商品`)
  await tap('下一步')
  await isOn(routes.pick)
  await shown(`共${count}件商品`)
  expect(textsOf('.qv-category-left button')).toEqual(['全部', '生鲜', '母婴', '五金'])
})

// No receiver, the sending store itself, and another branch: only the last gets past the form.
test.each([
  ['', ['请先选择收货门店']],
  ['文三路店', ['发货门店与收货门店相同，请重新选择']],
  ['滨江加盟店', []],
])('a store sends its own goods, to another branch: %s', async (receiver, messages) => {
  await loggedInBackend('varsen', '1003')
  await begin(routes.form)
  await shown('滨江加盟店')
  if (receiver) {
    await tap('收货门店')
    await tap(receiver)
  }
  await tap('下一步')
  expect(told()).toEqual(messages)
  // A refused form stays where it is, so the rest applies only to the accepted case.
  if (messages.length > 0) return
  await isOn(routes.cart)
  // BranchId and fhBranchName belong to the store that sends, DBranchId and shBranchName to the
  // one that receives.
  expect(topScreen()?.options).toMatchObject({
    header: { BranchId: 800011, DBranchId: 800013 },
    fhBranchName: '文三路店',
    shBranchName: '滨江加盟店',
  })
})

test('an order is stored by its changes', async () => {
  await loggedInBackend()
  const line = { ItemCode: '', ItemName: '', Qty: 10, Price: 2.3, PackFactor: 4, PackageFactor: 4 }
  const stored = [
    { ...line, Id: 71, ItemId: 1, RowNo: 3 },
    { ...line, Id: 72, ItemId: 2, RowNo: 4 },
  ]
  const header = { Id: 7, ModifiedCount: 2, BranchId: 10, DBranchId: 11, Memo: '' }
  // Its Id is not among the stored ones, so it counts as new in spite of having one.
  const found = { ...line, Id: 5, ItemId: 5 }
  const lines = [found, ...stored.slice(0, 1)]
  expect(transferRecord({ header, stored, lines, amount: 46 })).toMatchObject({
    Master: { ...header, Amount: 46 },
    AddedItems: [{ ItemId: 5, RowNo: 0 }],
    ModifiedItems: [
      { Id: 71, RowNo: 3, Qty: '10.000', Amount: '23.00', LargeQty: '2.500', PackageQty: '2.500' },
    ],
    DeletedItems: [{ Id: 72 }],
  })
})

test.each([
  ['varsen', 'qvtool/ClientQVToolTransferOrder/GetTransferPickingOrder', { BranchId: 800012 }],
  ['rt', 'qvtool/ClientQVTChainSheet/GetTransferPickingOrder', { BranchId: 800040 }],
] as const)('%s: a link leads to the orders of the branch', async (edition, path, branch) => {
  const { received } = await loggedInBackend(edition)
  await begin(routes.orders, { from: 'gzh' })
  await shown('要货门店')
  // Chosen after the list has opened, so the request has to read the branch at the time it is
  // sent.
  if (edition === 'varsen') session.reportselectBranchId = 800012
  await enter('input', 'DB-2701-1')
  await tap('待拣货')
  await vi.waitUntil(() => received.some((call) => call.path === path))
  // The typed number goes out without its hyphens, as sheetNo, while SheetNo and both dates stay
  // empty.
  expect(received.find((call) => call.path === path)?.params).toMatchObject({
    ...branch,
    PageIndex: 1,
    Status: 0,
    SheetNo: '',
    sheetNo: 'DB27011',
    OperStartDate: '',
    OperEndDate: '',
  })
  // Neither the link nor the search has led away from the list.
  expect(currentRoute()).toBe(routes.orders)
})
