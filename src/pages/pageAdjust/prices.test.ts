/*
 * Drives the cart, form, detail and success screens of retail price sheets against the test
 * backend, from typing a price to approval. Tests open a sheet by its options, enter prices in the
 * dialog and submit, then compare the screen, the questions in told, and the requests or prices in
 * the backend. Trouble is put in on the way: failing, slow, terse or lost answers, and edits by
 * somebody else. Session, toast and modal answers are shared state, so the login comes before
 * anything that reads branch ids, and a modal's answer is set before the tap that raises it.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { goodsById } from '../../../backend/goods'
import { alterAnswers, loggedInBackend, loseAnswers } from '../../../backend/testing'
import { session } from '@/common/session'
import { currentRoute, pause, relaunch, topScreen, type Options } from '@/common/wxp'
import { pickDay, tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import {
  connectScanner,
  element,
  enter,
  isOn,
  runScreens,
  shown,
  shows,
  tapAgain,
} from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { holdsUnsaved, operatorBack } from '@/platform/screens/stack'
import {
  editItemPriceAdjust,
  getPriceAdjustSheetDetail,
  queryItemPriceAdjustSheetProduct,
  type PriceAdjustLine,
} from '@/services/product'
import { addPISheet } from '@/services/piSheet'
import { dateStrAddDays } from '@/utils/date'
import AddProduct from './addProduct/addProduct.vue'
import AdjustPriceList from './adjustPriceList/adjustPriceList.vue'
import AdjustSuccess from './adjustSuccess/adjustSuccess.vue'
import { retailPrices } from './family'
import OrderAdd from './orderAdd/orderAdd.vue'

const { routes } = retailPrices
/**
 * The list gets no component: the tests just check that its route is reached.
 */
const { modal, told } = runScreens({
  [routes.list]: undefined,
  [routes.form]: OrderAdd,
  [routes.cart]: AddProduct,
  [routes.detail]: AdjustPriceList,
  [routes.success]: AdjustSuccess,
})
const scan = connectScanner()
// The toast outlives a test. Without this a wait for '审核成功！' could end at once on the text of an
// earlier one.
beforeEach(() => {
  dialogState.toast = ''
})

type Backend = Awaited<ReturnType<typeof loggedInBackend>>

async function logIn(...who: Parameters<typeof loggedInBackend>) {
  const backend = await loggedInBackend(...who)
  await refreshBranches()
  return backend
}

const WATER = '6901000001001'
/**
 * These are functions because session.branchId is set by the login, which comes after the module
 * has been read.
 */
const store = () => session.branchId + 1
const large = () => session.branchId + 2

async function show(options: Options) {
  relaunch(routes.cart, options)
  await nextTick()
}

/**
 * addAdjustType is a sum of kinds: 2 is 零售价 and 8 is 会员价, so 2 + 8 offers both. A branch id of -1
 * stands for all branches.
 */
const begin = (addAdjustType: number, ...branchIds: number[]) =>
  show({
    addAdjustType,
    selectedBranches: branchIds.map((BranchId) => ({ BranchId, BranchName: `门店${BranchId}` })),
  })

async function find(text: string) {
  await enter('[type=search]', text)
  await tap('搜索')
}

/** Types prices into the open dialog and confirms it. */
async function price(prices: Record<string, string>) {
  for (const [name, text] of Object.entries(prices)) {
    const field = `.qv-count [aria-label="${name}"]`
    ;(await element(field)).dispatchEvent(new Event('focus'))
    await enter(field, text)
  }
  // With no prices given the loop waits for nothing, so the dialog is awaited here before it is
  // confirmed.
  await element('.qv-count')
  await tap('.qv-count footer button:last-child')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
}

/** Begins a sheet with a new price for one goods. */
async function priceWater() {
  await begin(2, store())
  await find(WATER)
  await price({ 零售价: '2.5' })
}

interface Saved {
  BranchIds: number[]
  AdjustType: number
  SheetDetails: PriceAdjustLine[]
}

/**
 * What was sent last, not what was stored; undefined until a sheet has been sent.
 */
const savedIn = ({ received }: Backend) =>
  received.findLast(({ path }) => /ItemPriceAdjustSheet\/(create|edit)/.test(path))
    ?.params as unknown as Saved | undefined

async function priceOf(Query: string, BranchId: number) {
  const reply = await queryItemPriceAdjustSheetProduct({ Query, BranchId, PageIndex: 0 })
  return reply?.rows[0]?.SalePrice
}

test('what was typed is booked in the branches of the sheet, and nothing else', async () => {
  const backend = await logIn('quaden')
  // The fourth goods has no second member price.
  await begin(2 + 16, store())
  await find('6901000004002')
  // An emptied field falls back to the old price, which is why the line is sent with 2 below.
  await price({ 零售价: '' })
  await find(WATER)
  await price({ 零售价: '2.5' })
  await tap('提交调价单')
  await isOn(routes.success)
  // Goods found later stand first, so water comes before lemon.
  const [water, lemon] = savedIn(backend)?.SheetDetails ?? []
  expect(water).toMatchObject({ Id: 0, ItemId: 1, OrgSalePrice: 2, SalePrice: 2.5 })
  expect(lemon).toMatchObject({ Id: 0, ItemId: 4, OrgSalePrice: 2, SalePrice: 2 })
  expect(lemon).not.toHaveProperty('VipPrice2')

  // Approved at once, it can't be edited any more, and "back" finds it as it stands.
  await vi.waitUntil(() => dialogState.toast === '审核成功！')
  expect(topScreen()?.options.isApproved).toBe(true)
  operatorBack()
  await isOn(routes.detail)
  await shown('25.00%')
  expect(await priceOf(WATER, store())).toBe(2.5)
  expect(await priceOf(WATER, large())).toBe(2)
})

/** The store sells water at 2.50, and all others at 2.00. */
async function logInWhereShopsDiffer() {
  const backend = await logIn()
  const [tenant] = backend.world.tenants
  const water = tenant && goodsById(tenant, 1)
  if (water) water.OwnPrices[store()] = { SalePrice: 2.5 }
  return backend
}

async function waterIn(BranchId: number) {
  // A goods that isn't found gives NaN twice, which matches none of the expected pairs.
  const reply = await queryItemPriceAdjustSheetProduct({ Query: WATER, BranchId, PageIndex: 0 })
  return [Number(reply?.rows[0]?.SalePrice), Number(reply?.rows[0]?.VipPrice)]
}

const kindsShown = () => textsOf('.line-prices tbody th')

/** Saves a sheet for both that changes one of its two prices, and goes back to it. */
async function saveMemberPrice() {
  await logInWhereShopsDiffer()
  // Declines the approval, for an approved sheet could not be changed any more.
  modal.mockResolvedValue(false)
  await begin(2 + 8, session.branchId, store())
  await find(WATER)
  await price({ 会员价: '1.8' })
  await tap('提交调价单')
  await isOn(routes.success)
  operatorBack()
  await isOn(routes.cart)
}

async function reprice(text: string) {
  await tap('article')
  await price({ 零售价: text })
}

test('prices that nobody has changed stay as they are in each shop', async () => {
  const backend = await logInWhereShopsDiffer()
  modal.mockResolvedValueOnce(false)
  await begin(2 + 8, session.branchId, store())
  await shown('现价取自总部')
  await find(WATER)
  await price({ 会员价: '1.8' })
  // The first sheet that a test saves gets Id 5. The save goes through, and just loading it
  // afterwards fails.
  backend.trouble = { status: 404, path: 'ItemPriceAdjustSheet/5' }
  await tap('提交调价单')
  await shown('单据加载失败')
  backend.trouble = {}
  await tap('重新加载')
  await isOn(routes.success)
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['是否立即审核此单据？'])
  operatorBack()
  await isOn(routes.cart)
  // The stored sheet is about 会员价 alone, yet both ticked kinds are offered again.
  expect(kindsShown()).toEqual(['零售价', '会员价'])

  await tap('提交调价单')
  await vi.waitUntil(() => dialogState.toast === '审核成功！')
  // The store keeps its own 2.5, as 零售价 was left out of the sheet; 1.8 is new in both.
  expect(await waterIn(store())).toEqual([2.5, 1.8])
  expect(await waterIn(session.branchId)).toEqual([2, 1.8])
})

test('a price that was entered stays on the sheet when somebody else takes back all others', async () => {
  await saveMemberPrice()
  await reprice('3')
  const stored = await retailPrices.load(5)
  // 1.9 is the old member price, so this save leaves the stored sheet without a changed price.
  const lines = stored?.lines.map((line) => ({ ...line, VipPrice: 1.9 })) ?? []
  if (stored) await retailPrices.save({ ...stored, lines })
  await tapAgain('提交调价单')
  await vi.waitUntil(() => told().at(-1)?.includes('已被他人修改'))
  await shown('1.90')
  expect(kindsShown()).toEqual(['零售价', '会员价'])
  expect(textsOf('.line-prices tbody')[0]).toContain('3.00')
  // What somebody else has entered is safe.
  expect(holdsUnsaved()).toBe(true)
  // 2 is the old retail price: with it the sheet again equals what is stored.
  await reprice('2')
  expect(holdsUnsaved()).toBe(false)
})

test('old prices go to all shops where that is meant, and after a question', async () => {
  const backend = await logInWhereShopsDiffer()
  await begin(2 + 8, -1)
  await find(WATER)
  await price({})
  modal.mockResolvedValueOnce(false)
  await tap('提交调价单')
  await vi.waitUntil(() => told().length > 0)
  // Lets whatever the answer sets off run first; otherwise the check that nothing was sent would
  // come too early.
  await pause(0)
  expect(told()[0]).toContain('清源天然矿泉水原味350ml：零售价、会员价')
  expect(savedIn(backend)).toBeUndefined()

  // Another goods is about one of the kinds alone.
  await find('6901000002008')
  // A changed 零售价 makes the sheet about that kind. Water's old 2.00 would go along and replace the
  // store's 2.50, so it is asked about again, now without 会员价.
  await price({ 零售价: '4' })
  await tapAgain('提交调价单')
  await vi.waitUntil(() => dialogState.toast === '审核成功！')
  expect(told()[1]).toMatch(/350ml：零售价\n/)
  expect(await waterIn(store())).toEqual([2, 1.9])
})

test('a stored sheet keeps its lines apart from new ones, even when it can not be loaded at once', async () => {
  const backend = await logIn()
  modal.mockResolvedValue(false)
  await priceWater()
  backend.trouble = { status: 404, path: 'ItemPriceAdjustSheet/5' }
  await tap('提交调价单')
  await shown('单据加载失败')
  // The delay holds the sheet back long enough to look at the screen while it loads.
  backend.trouble = { delay: 50, path: 'ItemPriceAdjustSheet/5' }
  await tap('重新加载')
  // Otherwise the sheet could be begun a second time.
  expect(shows('开始添加商品吧')).toBe(false)
  backend.trouble = {}
  await isOn(routes.success)

  operatorBack()
  await isOn(routes.cart)
  await find('6901000002008')
  await price({ 零售价: '4' })
  const [stored] = (await getPriceAdjustSheetDetail({ Id: 5 }))?.Data?.SheetDetails ?? []
  const sent = async () => {
    await tap('提交调价单')
    await isOn(routes.success)
    operatorBack()
    await isOn(routes.cart)
    return savedIn(backend)?.SheetDetails.map(({ Id, ItemId }) => [Id, ItemId])
  }
  expect(await sent()).toEqual([
    [0, 2],
    [stored?.Id, 1],
  ])

  modal.mockResolvedValueOnce(true)
  ;(
    await vi.waitUntil(() => document.querySelectorAll<HTMLElement>('[aria-label=删除]')[1])
  ).click()
  await shown('共计：1')
  // Taken off a stored sheet, the line is still sent, under its Id and with ItemId 0.
  expect((await sent())?.at(-1)).toEqual([stored?.Id, 0])
})

test('what somebody else sets before a saved sheet could be loaded gets a look, not an approval', async () => {
  const backend = await logIn()
  await priceWater()
  backend.trouble = { status: 404, path: 'ItemPriceAdjustSheet/5' }
  await tap('提交调价单')
  await shown('单据加载失败')
  backend.trouble = {}
  const stored = (await getPriceAdjustSheetDetail({ Id: 5 }))?.Data
  if (!stored) throw new Error('Not stored')
  const SheetDetails = stored.SheetDetails.map((line) => ({ ...line, SalePrice: 0.25 }))
  await editItemPriceAdjust({ ...stored, BranchIds: [store()], VoucherNo: '', SheetDetails })
  await tap('重新加载')
  // Approving now would book a price that this operator has not seen, so the reload leads back to
  // the cart instead of to the approval.
  await vi.waitUntil(() => told().at(-1) === '内容已有变化，请核对后再审核')
  await shown('0.25')
  expect(currentRoute()).toBe(routes.cart)

  await tap('提交调价单')
  await isOn(routes.success)
})

test('a sheet that comes back with another day than it was sent is still to be approved', async () => {
  await logIn()
  modal.mockResolvedValue(false)
  let days = 0
  // The counter gives today at first, then tomorrow and so on, so the loaded day differs from the
  // one that was sent. That alone must not count as somebody else's change.
  alterAnswers<{ Data: object }>('ItemPriceAdjustSheet/5', ({ Data }) =>
    Object.assign(Data, { TakeEffectDate: dateStrAddDays(days++) }),
  )
  await priceWater()
  await tap('提交调价单')
  await isOn(routes.success)
  operatorBack()
  await isOn(routes.cart)
  await reprice('3')
  await tapAgain('提交调价单')
  await isOn(routes.success)
  expect(told()).toEqual(['是否立即审核此单据？', '是否立即审核此单据？'])
})

test.each([
  [1, undefined, ['文三路店']],
  [1, '0', ['文三路店']],
  [3, undefined, ['全部门店']],
  [3, 0, []],
])('sheet %i, whose range comes as %o, is for %j', async (Id, BranchRang, names) => {
  await logIn()
  // Sheet 1 lists a branch and sheet 3 none. Without a range that list decides; a 0, also as text,
  // means the list even if it is empty.
  alterAnswers<{ Data: object }>(`/${Id}`, ({ Data }) => Object.assign(Data, { BranchRang }))
  expect((await retailPrices.load(Id))?.branches.map(({ Name }) => Name)).toEqual(names)
})

test('a sheet shows as approved, even if the answer to that was lost', async () => {
  await logIn()
  await priceWater()
  // The approval itself goes through and just its answer is lost, so 查看详情 later has to open the
  // sheet as an approved one.
  loseAnswers('/approve')
  await tap('提交调价单')
  // That is where the operator looks first.
  await isOn(routes.list)
  operatorBack()
  await isOn(routes.success)
  await tap('查看详情')
  await isOn(routes.detail)
})

test('a save whose answer says nothing leads to the list, and loses nothing', async () => {
  const backend = await logIn()
  await priceWater()
  backend.trouble = { terse: true, path: 'ItemPriceAdjustSheet/create' }
  await tap('提交调价单')
  await isOn(routes.list)
  expect(told().at(-1)).toContain('提交结果未知')
  operatorBack()
  await isOn(routes.cart)
  await shown('25.00%')
})

test('what somebody else has changed and added meanwhile stays on the sheet', async () => {
  const backend = await logIn()
  modal.mockResolvedValue(false)
  await priceWater()
  await tap('提交调价单')
  await isOn(routes.success)
  operatorBack()
  await isOn(routes.cart)
  const Id = 5
  const { BranchIds, SheetDetails } = savedIn(backend) ?? { BranchIds: [], SheetDetails: [] }
  const theirs = { AdjustType: 2, BranchRang: 0, SheetType: 0, VoucherNo: '', Memo: '' } as const
  // Somebody else's edit: it raises the price on the sheet to 2.8 and adds goods 3, based on
  // ModifiedCount 0, that of a sheet nobody has edited.
  await editItemPriceAdjust({
    ...theirs,
    Id,
    ModifiedCount: 0,
    BranchIds,
    TakeEffectDate: null,
    SheetDetails: [
      ...SheetDetails.map((line) => ({ ...line, SalePrice: 2.8 })),
      { Id: 0, ItemId: 3, SalePrice: 6, ItemCode: '', ItemName: '' },
    ],
  })
  // The first submit ends in the cart with the other operator's changes taken in, and the second
  // sends them along. As nothing was retyped here, 2.8 wins over 2.5.
  await tap('提交调价单')
  await shown('共计：2')
  await tapAgain('提交调价单')
  await isOn(routes.success)
  const lines = (await getPriceAdjustSheetDetail({ Id }))?.Data?.SheetDetails
  expect(lines).toMatchObject([
    { ItemId: 1, SalePrice: 2.8 },
    { ItemId: 3, SalePrice: 6 },
  ])
})

test('a price that was put back after a lost answer is asked about on leaving, and stored', async () => {
  await saveMemberPrice()
  await reprice('3')
  loseAnswers('ItemPriceAdjustSheet/edit', 1)
  await tapAgain('提交调价单')
  await vi.waitUntil(() => told().at(-1) === '网络错误')
  await pause(0)
  // 2 is the old price again, but the backend may hold the 3 whose answer got lost. So this still
  // counts as unsaved, unlike putting a price back when the stored state is known.
  await reprice('2')
  expect(holdsUnsaved()).toBe(true)
  modal.mockResolvedValue(true)
  operatorBack()
  await shown('是否要保存单据')
  await tap('[role=dialog]:not([inert]) footer .right')
  await vi.waitUntil(() => dialogState.toast === '审核成功！')
  expect(await waterIn(store())).toEqual([2.5, 1.8])
})

test('what is entered after a lost answer does not go silently when somebody else has approved', async () => {
  await saveMemberPrice()
  const Id = 5
  await show({ id: Id })
  await shown('1.80')
  await tap('article')
  await price({ 会员价: '1.7' })
  loseAnswers('ItemPriceAdjustSheet/edit', 1)
  await tap('提交调价单')
  await vi.waitUntil(() => told().at(-1) === '网络错误')
  await pause(0)
  // Loaded anew, because the save with the lost answer may have raised ModifiedCount.
  const { ModifiedCount = 0 } = (await retailPrices.load(Id)) ?? {}
  await retailPrices.approve({ Id, ModifiedCount })
  await tapAgain('提交调价单')
  await isOn(routes.detail)
  expect(told().at(-1)).toBe('单据已审核，不能修改')
})

test('a new sheet begins with the usual prices, and all branches stand for themselves', async () => {
  await logIn()
  relaunch(routes.form)
  await shown('生效日期')
  expect(textsOf('.kinds [aria-checked=true]')).toEqual(['零售价', '会员价'])
  await tap('[aria-haspopup=listbox]')
  await shown('全部门店')
  // A single branch chosen first gives way to 全部门店: just the entry with -1 is handed on.
  await tap('文三路店')
  await tap('全部门店')
  await tap('下一步')
  await isOn(routes.cart)
  expect(topScreen()?.options).toMatchObject({
    addAdjustType: 10,
    selectedBranches: [{ BranchId: -1, BranchName: '全部门店' }],
  })
})

test('a sheet whose day has passed gets another one, and shows the prices that are chosen then', async () => {
  await logIn()
  await show({ id: 2 })
  await isOn(routes.form)
  expect(told()[0]).toContain('请先修改生效日期')
  // Ticked but not accepted, as the day is still in the past; going back must drop it.
  await tap('会员价')
  await tap('下一步')
  await vi.waitUntil(() => told().at(-1) === '有效日期不小于当天！')
  // Whoever goes back leaves the sheet as it was.
  await pause(0)
  operatorBack()
  await isOn(routes.cart)
  expect(textsOf('.line-prices tbody th')).not.toContain('会员价')

  await tap('提交调价单')
  await isOn(routes.form)
  await tap('会员价')
  await tap('.screen:last-of-type [aria-haspopup=dialog]')
  // A date in the next year lies ahead on whatever day the test runs.
  await pickDay(String(new Date().getFullYear() + 1))
  await tap('下一步')
  await isOn(routes.cart)
  await vi.waitUntil(() => textsOf('.line-prices tbody th').includes('会员价'))
})

test('branches that set their own prices are left out of all branches', async () => {
  const backend = await logIn('morvel')
  await begin(2, -1)
  await find(WATER)
  await price({ 零售价: '2.5' })
  modal.mockResolvedValueOnce(false)
  await tap('提交调价单')
  await vi.waitUntil(() => told().length > 0)
  await pause(0)
  // After a no the sheet stays in the cart, and the last request is the refused one for -1.
  expect([currentRoute(), savedIn(backend)?.BranchIds]).toEqual([routes.cart, [-1]])
  await tapAgain('提交调价单')
  await isOn(routes.success)
  expect(told()[0]).toContain('滨江加盟店不允许总部调价')
  // After a yes, the entry for all branches is replaced by single ones without the refusing one,
  // and the sheet is sent again.
  expect(savedIn(backend)?.BranchIds).toEqual([session.branchId, store(), large()])

  await begin(2, session.branchId + 3)
  await find(WATER)
  await price({ 零售价: '2.5' })
  // The one branch refuses, and without it the sheet has none, so a branch is asked for instead of
  // saving.
  await tap('提交调价单')
  await vi.waitUntil(() => told().at(-1) === '请选择门店！')
  expect(currentRoute()).toBe(routes.cart)

  // The prices that such a branch came with don't go to the one that is left.
  await begin(2 + 8, session.branchId + 3, large())
  await find(WATER)
  await price({ 会员价: '1.8' })
  await tap('提交调价单')
  await isOn(routes.success)
  // 10 shrinks to 8: 零售价 wasn't changed, and the old one came from the branch that has gone.
  expect(savedIn(backend)).toMatchObject({ BranchIds: [large()], AdjustType: 8 })
})

test('goods of a receipt come once, at the prices of the branch that they are for', async () => {
  const backend = await logIn()
  modal.mockResolvedValue(false)
  const line = { ItemId: 5, Qty: 2, Price: 3, PackFactor: 1 }
  const header = { BranchId: session.branchId, VendorId: 1, WarehouseId: 0, WorkerId: 0, Memo: '' }
  // Goods 5 is on two lines, so three lines make two goods on the sheet.
  const StockSheetDetails = [{ ...line, ItemId: 6 }, line, line]
  const receipt = await addPISheet({ ...header, StockSheetDetails })
  await show({
    addAdjustType: 2,
    selectedBranches: [{ BranchId: large(), BranchName: '' }],
    receiveSheetId: receipt?.Data.SheetId,
  })
  await shown('共计：2')
  modal.mockResolvedValueOnce(true)
  await tap('article [aria-label=删除]')
  await shown('共计：1')
  const elsewhere = await priceOf('6901000005009', session.branchId)
  await tap('提交调价单')
  await isOn(routes.success)
  const [sent, ...others] = savedIn(backend)?.SheetDetails ?? []
  // What was taken off a new sheet isn't stored yet, and need not go.
  expect(others).toEqual([])
  expect(sent?.SalePrice).toBe(await priceOf('6901000005009', large()))
  // Proves that the two branches differ in price; with equal ones the line before would show
  // nothing.
  expect(sent?.SalePrice).not.toBe(elsewhere)

  // After a reload of the page the sheet is still the stored one.
  operatorBack()
  await isOn(routes.cart)
  const options = topScreen()?.options ?? {}
  expect(options.id).toBeGreaterThan(0)
  // Emptied so that the first entry is a request of the reopened screen.
  backend.received.length = 0
  await show(options)
  await vi.waitUntil(() => backend.received.length > 0)
  expect(backend.received[0]?.path).toContain(`ItemPriceAdjustSheet/${options.id}`)
})

test('what is scanned before a save goes along, and what comes too late is named', async () => {
  const backend = await logIn()
  await priceWater()
  // The lookup of the scanned goods is still under way when the save is asked for, and the save
  // has to wait for it.
  backend.trouble = { delay: 50, path: 'queryselectitem' }
  scan('6901000002008')
  await tap('提交调价单')
  expect(savedIn(backend)).toBeUndefined()
  // Longer than from one look to the next.
  backend.trouble = { delay: 100, path: 'ItemPriceAdjustSheet' }
  await price({ 零售价: '4' })
  await vi.waitUntil(() => savedIn(backend))
  // The sheet has been sent by now, so this goods can't get on it any more.
  scan('6901000003005')
  // It is loaded as it was saved.
  await vi.waitUntil(() => /Sheet\/\d+$/.test(backend.received.at(-1)?.path ?? ''))
  scan('6901000004002')
  await isOn(routes.success)
  expect(told()[0]).toBe('“6901000003005、6901000004002”未能录入：单据已保存')
  expect(savedIn(backend)?.SheetDetails.map(({ SalePrice }) => SalePrice)).toEqual([4, 2.5])
})
