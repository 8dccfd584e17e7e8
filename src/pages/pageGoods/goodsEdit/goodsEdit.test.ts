/*
 * Drives the goods list inside a real screen stack and checks its requests, its rows and the
 * screens it leads to. `browse` opens the list and waits for rows; the tests then tap, type or
 * scroll, and count the list requests by way of `queries` and `found`. Those counts run from the
 * login in `beforeEach`, which brings a new backend, so one request more or less shifts all later
 * counts of a test. Pickers answer by themselves, while other destinations are judged by the route
 * and options on the stack.
 */
import { createApp, defineComponent, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { goodsOf } from '../../../../backend/goods'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend } from '../../../../backend/testing'
import type { Tenant } from '../../../../backend/world'
import { eventEmit } from '@/common/broadcast'
import { pick, usePicker } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { session } from '@/common/session'
import { back, currentRoute, relaunch, topScreen, type Options } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { refreshGrant } from '@/kit/home/operatorData'
import { dialogState } from '@/platform/browser/dialogs'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import { operatorBack } from '@/platform/screens/stack'
import { stockAdjust } from '@/services/product'
import GoodsEdit from './goodsEdit.vue'

const BROWSER = 'pages/pageGoods/goodsEdit/goodsEdit'
const EDITOR = 'pages/pageGoods/goodsFilesNew/goodsFilesNew'
const chosenBrand = { Id: 6, Name: '牧歌' }

let backend: Backend

/** A picker whose operator takes the same entry each time. */
const answering = (choice: typeof chosenBrand & { Type?: number }) =>
  defineComponent(() => {
    // The answer is given during setup, so a test has only to open the picker and wait for its
    // choice to show.
    usePicker<'brand'>().answer(choice)
    return () => null
  })

beforeAll(() => {
  const files = {
    'pages/home/home': async () => ({ default: () => null }),
    [BROWSER]: async () => ({ default: GoodsEdit }),
    [pickerRoutes.brand]: async () => ({ default: answering(chosenBrand) }),
    [pickerRoutes.category]: async () => ({ default: answering({ Id: 2, Name: '饮料' }) }),
    [pickerRoutes.supplier]: async () => ({
      default: answering({ Id: 3, Name: '宁波晨光', Type: 2 }),
    }),
  }
  registerScreens({}, files, () => undefined)
  // Mounted once for all tests; `relaunch` changes what it shows.
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
})

beforeEach(async () => {
  // A question left open by the test before is declined, so that its modal can't be taken for a
  // new one.
  dialogState.modal?.answer(false)
  relaunch('pages/home/home')
  backend = await loggedInBackend()
  await refreshGrant()
})

const rows = () => textsOf('.found .qv-order-item .name')
const codes = () => textsOf('.found .qv-order-item .l2 p')
/**
 * The conditions of the list requests so far, oldest first.
 */
const queries = () =>
  backend.received.filter(({ path }) => path === 'api/v1/item/index').map(({ params }) => params)
const told = (toast: string) => vi.waitUntil(() => dialogState.toast === toast)
/** So many lists were asked for, and the last one is there. */
const found = (count: number) =>
  vi.waitUntil(() => queries().length === count && !dialogState.loading)

async function browse(options: Options = {}) {
  relaunch(BROWSER, options)
  await vi.waitUntil(() => rows().length > 0)
}

/**
 * Fills the field without searching; that takes a tap on "搜索".
 */
function type(text: string) {
  const input = document.querySelector<HTMLInputElement>('input[type=search]')
  if (!input) throw new Error('There is no search')
  input.value = text
  input.dispatchEvent(new Event('input'))
}

/**
 * Calls the hooks that reaching the bottom would, as nothing is really scrolled here.
 */
async function loadMore() {
  for (const reach of topScreen()?.hooks.reachBottom ?? []) reach()
  await nextTick()
}

const water = { id: 1, code: '6901000001001' }

test.each<[Options, title: string, query: object, route: string, options: object]>([
  [{}, '商品档案', {}, EDITOR, water],
  [{ type: 'newProductThisWeek' }, '本周新品', { IsShowNew: true }, EDITOR, water],
  [
    { type: 'eliminate' },
    '商品淘汰',
    { IsShowEliminated: true },
    'pages/pageGoods/goodsEliminate/goodsEliminate',
    { itemId: water.id, code: water.code },
  ],
  [
    { from: 'report' },
    '商品查询-商品列表',
    {},
    'pages/pageReports/itemQuery/itemQuery',
    { id: water.id },
  ],
])('opened with %j it is %s', async (given, title, query, route, options) => {
  await browse(given)
  expect(topScreen()?.bar.title).toBe(title)
  // The array has one entry, so a second request on opening would fail as well.
  expect(queries()).toEqual([expect.objectContaining(query)])
  // The three actions belong to the plain list; any option takes them away.
  expect(textsOf('.goods-actions button').length).toBe(Object.keys(given).length ? 0 : 3)
  await tap(codes()[0] ?? '')
  expect(topScreen()).toMatchObject({ route, options })
})

test('a poster gets the goods that was tapped', async () => {
  // Awaited only at the end, because it settles once a goods has been tapped.
  const answer = pick('posterGoods')
  await vi.waitUntil(() => rows().length > 0)
  expect(queries()[0]).toMatchObject({ IsAllowPromotion: 'Y' })
  await tap(codes()[1] ?? '')
  expect(await answer).toMatchObject({ ItemId: 2, MeasureFlag: 'P', SalePrice: 3.6 })
})

test('a goods that has changed looks the same in every category and on every page', async () => {
  await browse()
  await loadMore()
  await found(2)
  await tap('食品')
  await found(3)
  await tap('全部')
  await vi.waitUntil(() => document.querySelector('[aria-current=true]')?.textContent === '全部')
  // Going back to "全部" asks for nothing, as its rows are still held: two pages and "食品" make
  // three.
  expect(queries()).toHaveLength(3)

  const { goods } = goodsOf(backend.world.tenants[0] as Tenant)
  // Changed behind the screen's back, so new names can only come from a new request.
  for (const one of goods) one.Name += '新'
  await stockAdjust({ ItemId: 1, Qty: 1 })
  eventEmit('updateSalePrice')
  await found(4)
  await loadMore()
  await found(5)
  const count = rows().length
  eventEmit('updateSalePrice')
  // Both pages: the operator may be at any of their rows.
  await found(7)
  expect(rows()).toHaveLength(count)
  // This list was loaded before the change. It has to be asked for again, or its rows would still
  // bear the old names.
  await tap('食品')
  await found(8)
  await vi.waitUntil(() => rows().every((name) => name.endsWith('新')))
})

test('further conditions hold for every page of their list, brand and supplier for all lists', async () => {
  await browse()
  await tap('高级')
  await tap('未上传图片')
  await tap('确定')
  await found(2)
  await loadMore()
  await found(3)
  // The drawer has a row of the same name.
  await tap('.browser-filters button')
  await found(4)
  await tap('食品')
  await found(5)
  const asked = queries().map(({ PageIndex, IsUploadImage, BrandId, ParentCode }) => [
    PageIndex,
    IsUploadImage,
    BrandId,
    ParentCode,
  ])
  // The picture condition holds for pages 0 and 1 of its list and is gone once a brand begins a
  // new one. The brand stays when the category changes.
  expect(asked).toEqual([
    [0, undefined, undefined, undefined],
    [0, false, undefined, undefined],
    [1, false, undefined, undefined],
    [0, undefined, chosenBrand.Id, undefined],
    [0, undefined, chosenBrand.Id, '01'],
  ])
})

test.each([
  ['an unknown code, by somebody who may add goods', true, '4711', true],
  ['an unknown code, by somebody who may not', false, '4711', false],
  ['goods that are out of range', true, '6901000041007', false],
])('nothing found: %s', async (_, mayAdd, text, isOffered) => {
  session.goodAddUse = mayAdd
  await browse()
  type(text)
  await tap('搜索')
  // Typed after the search has begun: the offer must be about the text searched for, not the one
  // now in the field.
  type('69')
  // Either outcome ends the wait, so a wrong one shows in the next line and not as a timeout.
  await vi.waitUntil(() => dialogState.modal || dialogState.toast === '暂无更多数据')
  expect(dialogState.modal?.content).toBe(isOffered ? '该商品未建档，是否立即建档？' : undefined)
  dialogState.modal?.answer(true)
  if (!isOffered) return
  await vi.waitUntil(() => currentRoute() === EDITOR)
  const editor = topScreen()
  expect(editor?.options).toMatchObject({ search: text })

  // The list goes on with the goods that was filed.
  Object.assign(editor ?? {}, { answer: { ItemCode: '6901000002008' } })
  back()
  await vi.waitUntil(() => codes()[0] === '6901000002008')
})

test('ticked goods are changed together, and a single one in its file', async () => {
  await browse()
  // Enters the ticking mode first, then taps the targets in order.
  const choose = async (...taps: string[]) => {
    await tap('批量修改')
    for (const target of taps) await tap(target)
  }
  const [first = '', second = '', third = ''] = codes()
  await choose('下一步')
  await told('请先勾选商品')
  await tap('取消')
  // The first goods is ticked and unticked again, and the ids keep the order of ticking: 3 before
  // 2.
  await choose(third, first, second, first, '下一步', 'footer .qv-button')
  expect(topScreen()?.options).toEqual({ ItemIds: [3, 2] })
  operatorBack()
  await nextTick()
  // One tick suffices for a single goods, so the earlier ticks are gone after coming back.
  await choose(second, '下一步', 'footer .qv-button')
  expect(topScreen()).toMatchObject({ route: EDITOR, options: { id: 2, code: second } })
})

test('goods are filed by photo once category and supplier are chosen', async () => {
  await browse({ openPhotoDialog: '1' })
  await vi.waitUntil(() => textsOf('label').includes('*商品类别'))
  await tap('确定')
  await told('请先选择商品类别')
  await tap('请选择商品类别')
  await vi.waitUntil(() => textsOf('.qv-form-click').includes('饮料'))
  await tap('请选择供应商')
  await vi.waitUntil(() => textsOf('.qv-form-click').includes('宁波晨光'))
  // Choosing a category and a supplier for the photo must not filter the list behind the dialog.
  expect(queries()).toHaveLength(1)
  await tap('确定')
  // The business way 2 is the `Type` of the chosen supplier.
  expect(topScreen()?.options).toMatchObject({
    inputType: 'photo',
    photoParams: { MeasureFlag: 'P', CategoryId: 2, VendorId: 3, BusinessWay: 2 },
  })
})

test('a link in a message opens only for those who may', async () => {
  const link = { type: 'newProductThisWeek', from: 'gzh' }
  await browse(link)
  expect(textsOf('.new')).toContain('新品')

  await loggedInBackend('rt')
  // Not by `browse`, which would wait for rows that a refused operator doesn't get.
  relaunch(BROWSER, link)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('您暂无权限访问此页面！')
})
