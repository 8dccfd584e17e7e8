/*
 * Drives the screens for components, packages and extra barcodes against the test backend. Each
 * test starts with a new login, opens a screen, types and presses as a user would, and then checks
 * the messages, the request sent or what the services read back. The backend variable is shared:
 * sent searches its received calls, and tests set its trouble to make a call fail. Some tests
 * change the stored data while a screen is open, to see that saving there leaves the other change
 * alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../backend/server'
import { loggedInBackend, loseAnswers, type tenants } from '../../../backend/testing'
import { pick } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { open } from '@/common/wxp'
import { textsOf } from '@/components2/shared/testing'
import { enter, isOn, runScreens, shown } from '@/kit/testing'
import type { PackageOffer } from '@/kit/goodsFile/packageOffer'
import { PACKAGES } from '@/kit/goodsFile/packageOffer'
import { dialogState } from '@/platform/browser/dialogs'
import {
  getItemCodes,
  itemPackageSplitSave,
  queryItemPackageSplitDetail,
  saveItemCodes,
} from '@/services/product'
import CombinationManage from './goodsFilesNew/combinationManage.vue'
import GoodsMoreCodeSet from './goodsMoreCodeSet/goodsMoreCodeSet.vue'
import GoodsPackageSet from './goodsPackageSet/goodsPackageSet.vue'
import { isToasted, press } from './testing'

const HOME = 'pages/home/home'
const CODES = 'pages/pageGoods/goodsMoreCodeSet/goodsMoreCodeSet'
/** A goods of this kind, with its components. */
const kinds = { P: 37, Z: 148, W: 185, M: 222 }
let backend: Backend

const { modal, news } = runScreens({
  [pickerRoutes.components]: CombinationManage,
  [PACKAGES]: GoodsPackageSet,
  [CODES]: GoodsMoreCodeSet,
})

/**
 * The toast is shared between tests. Left standing, one from an earlier test could satisfy
 * isToasted in the next.
 */
async function logIn(edition: keyof typeof tenants = 'varsen') {
  backend = await loggedInBackend(edition)
  dialogState.toast = ''
}
beforeEach(() => logIn())

/**
 * Takes the newest call whose path ends this way, since a test may have sent several; undefined if
 * there was none.
 */
const sent = (path: string) => backend.received.findLast((call) => call.path.endsWith(path))?.params

/**
 * Fills the matching inputs from the first on. Inputs beyond the given texts keep their value.
 */
async function type(selector: string, texts: string[]) {
  for (const [index, text] of texts.entries()) {
    const input = document.querySelectorAll<HTMLInputElement>(selector)[index]
    if (!input) throw new Error(`There is no ${selector} ${index}`)
    // Setting the value from a script fires no event, so input and blur are sent by hand for the
    // screen to notice.
    input.value = text
    input.dispatchEvent(new Event('input'))
    input.dispatchEvent(new Event('blur'))
  }
}

async function addCode(code: string) {
  await type('.goods-more-code-set input', [code])
  await press('增加')
}

async function openComponents(itemType: keyof typeof kinds) {
  const answer = pick('components', { itemId: kinds[itemType], itemType })
  await vi.waitUntil(() => textsOf('tbody tr').length > 0)
  // The promise is wrapped in an object because an async function that returned it bare would wait
  // for it, and it settles only after the test has confirmed the choice.
  return { answer }
}

async function add(text: string) {
  await type('input[type=search]', [text])
  await press('搜索')
  await vi.waitUntil(() => document.querySelector('.found .row'))
  await press('.found .row')
}

// The first rates come to 99.9 and are refused; the second, 28.6 + 35.7 + 35.7, come to exactly
// 100 on paper and have to pass whatever floating point makes of the sum.
test('the rates of a mixed sale are added up as they are written', async () => {
  const { answer } = await openComponents('M')
  await add('山野茶饮料绿茶500ml')
  await type('td input', ['28.6', '35.7', '35.6'])
  await press('确定')
  await isToasted('生成率总和必须为100')
  await type('td input', ['28.6', '35.7', '35.7'])
  await press('确定')
  expect(await answer).toMatchObject([
    { ConversionRetio: 28.6 },
    {},
    { ItemId: expect.any(Number) },
  ])
  const stored = await queryItemPackageSplitDetail({ ItemId: kinds.M })
  expect(stored?.rows.map(({ ConversionRetio }) => ConversionRetio)).toEqual([28.6, 35.7, 35.7])
})

test('a bundle stores quantities and shares, and what is sold by the piece one goods alone', async () => {
  const { answer } = await openComponents('P')
  await type('td input', ['0.125', '1'])
  await press('确定')
  await isToasted('最多输入2位小数')
  // Only the first quantity is typed again; the second keeps the 1 from before. The shares of 2
  // and 1 come to 0.6667 and 0.3333.
  await type('td input', ['2'])
  await press('确定')
  await answer
  // Looks at the request itself, because the exact texts matter here: two decimals for quantities,
  // four for shares.
  expect(sent('itempackagesplit/save')?.sheetDetails).toMatchObject([
    { Qty: '2.00', ConversionRetio: '0.6667' },
    { Qty: '1.00', ConversionRetio: '0.3333' },
  ])

  // This goods already has its one component, so adding another is refused.
  await openComponents('W')
  await add('绿茶')
  await isToasted('只能有一条')
})

test('a component that a colleague has added meanwhile stays', async () => {
  const { answer } = await openComponents('P')
  const stored = async () => (await queryItemPackageSplitDetail({ ItemId: kinds.P }))?.rows ?? []
  const added = { ItemId: 4, Qty: 1, ConversionRetio: 0 }
  const sheetDetails = [...(await stored()), added].map(({ ItemId = 0, Qty, ConversionRetio }) => ({
    ItemId,
    Qty: String(Qty),
    ConversionRetio: String(ConversionRetio),
  }))
  // Saved past the open screen, which still holds the list without the added component.
  await itemPackageSplitSave({ Id: kinds.P, sheetDetails })
  await type('td input', ['7'])
  await press('确定')
  await answer
  // The 7 typed on the screen and the component added behind it are both there.
  expect((await stored()).map(({ Qty }) => Qty)).toEqual([7, 1, 1])
})

test('components that could not be loaded are not replaced', async () => {
  backend.trouble = { status: 400, path: 'queryitempackagesplitdetail' }
  // Nobody confirms in this test, so the answer is deliberately not awaited.
  void pick('components', { itemId: kinds.P, itemType: 'P' })
  await shown('成分商品加载失败')
  // With reloading as the only button there is nothing to confirm, so an empty list cannot
  // overwrite the stored components.
  expect(textsOf('.qv-button')).toEqual(['重新加载'])
})

const offer: PackageOffer = {
  smallCode: '6901000001001',
  smallItemId: 1,
  name: '矿泉水整箱',
  salePrice: 24,
  selectedUnitObj: { Id: 1, Name: '瓶' },
  VendorId: 3,
}

// Each case names the edition, the offer, the end of the path expected and part of the body. The
// third offer has a large package instead of a small one, so the small one's code is asked for and
// IsFatherItem turns true. KQSZX are the pinyin initials of the offer's name.
test.each([
  ['varsen', offer, 'createparent', { ItemId: 1, ParentItemCode: 'box-1', Qty: '12' }],
  ['rt', offer, 'AddPackageItem', { IsFatherItem: false, Code: 'box-1', Mnemonic: 'KQSZX' }],
  [
    'rt',
    { ...offer, smallItemId: undefined, smallCode: '', largeId: 1, largeCode: '690' },
    'AddPackageItem',
    { IsFatherItem: true, ItemId: 1, Code: 'box-1' },
  ],
] as const)('%s: a goods is bound with its other package', async (edition, data, path, body) => {
  await logIn(edition)
  open(PACKAGES, { data })
  const other = data.smallItemId ? '大包装' : '小包装'
  await shown(`${other}货号`)
  await press('确定')
  expect(await news()).toEqual([`请输入${other}货号`])
  // The spaces are typed on purpose: the bodies above expect the code without them.
  await enter(`${other}货号`, ' box-1 ')
  await press('确定')
  expect(await news()).toEqual(['请输入正确的数量'])
  await enter('小包装数量', '12')
  await press('确定')
  expect(await news()).toEqual(['设置成功'])
  expect(sent(path)).toMatchObject(body)
})

test('only what has changed of the extra barcodes is saved', async () => {
  backend.trouble = { status: 400, path: 'GetItemMultCode' }
  open(CODES, { id: 10 })
  await shown('附加条码加载失败')
  // Forgets the dialogs so far, so that the messages expected below are only those that come after
  // the reload.
  modal.mockClear()
  backend.trouble = {}
  await press('重新加载')
  await vi.waitUntil(() => textsOf('li').length === 1)
  const [stored = ''] = textsOf('li')
  await press(`[aria-label="删除${stored}"]`)
  await addCode('_1')
  expect(await news()).toEqual([expect.stringContaining('商品条码 只能是数字')])
  // Removing the stored barcode and adding it again cancel out, so saving finds nothing to send.
  await addCode(stored)
  await press('保存')
  expect(await news()).toEqual(['没有要删除或新增的一品多码'])
  await addCode('abc-1')
  // The second entry of the same code is refused, and the list read back at the end holds it once.
  await addCode('abc-1')
  expect(await news()).toEqual(['商品条形码已存在，请重新输入'])
  await press('保存')
  await isOn(HOME)
  const codes = (await getItemCodes({ ItemId: 10 }))?.rows.map(({ Code }) => Code)
  expect(codes).toEqual([stored, 'abc-1'])
})

test('a barcode that was stored without an answer is taken off again, and one of a colleague stays', async () => {
  open(CODES, { id: 10 })
  await vi.waitUntil(() => textsOf('li').length === 1)
  const before = textsOf('li')
  await addCode('slip-1')
  // The barcode gets stored but the reply is lost, so the screen reports a network error for a
  // save that has worked.
  loseAnswers('SaveItemMultCode', 1)
  await press('保存')
  expect(await news()).toEqual(['网络错误'])
  await saveItemCodes({ ItemId: 10, DeleteItems: [], AddItems: ['theirs-1'] })
  // When the screen was opened, slip-1 was not stored. Saving must still delete it, and must leave
  // theirs-1, which the screen has never shown.
  await press('[aria-label=删除slip-1]')
  await press('保存')
  await isOn(HOME)
  const codes = (await getItemCodes({ ItemId: 10 }))?.rows.map(({ Code }) => Code)
  expect(codes).toEqual([...before, 'theirs-1'])
})
