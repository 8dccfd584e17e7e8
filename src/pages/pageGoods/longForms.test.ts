/*
 * Drives the long goods form and the form for applications as a user would, by the labels of their
 * rows, against a test back end. Each test logs in first, which sets the shared backend that sent
 * reads, then opens a screen, types, saves and compares the messages, the stored record or the
 * screen that follows. The editions differ in what they demand and in what a save leads to, so
 * several tests name theirs.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Backend } from '../../../backend/server'
import { alterAnswers, loggedInBackend, type tenants } from '../../../backend/testing'
import { pick } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import type { OperatorGrant } from '@/common/session'
import { open, relaunch, topScreen } from '@/common/wxp'
import { pickDay } from '@/components2/shared/testing'
import { enter, isOn, rowOf, runScreens, shown } from '@/kit/testing'
import { PACKAGES } from '@/kit/goodsFile/packageOffer'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { holdsUnsaved } from '@/platform/screens/stack'
import { queryItemDetailByItemCode } from '@/services/product'
import GoodsApply from './goodsApply/goodsApply.vue'
import GoodsFiles from './goodsFiles/goodsFiles.vue'
import GoodsType from './goodsType/goodsType.vue'
import { press, valueOf } from './testing'

const APPLICATION = 'pages/pageGoods/goodsApply/goodsApply'
const LONG_EDITOR = 'pages/pageGoods/goodsFiles/goodsFiles'
const TEA = '6970000000012'
const WATER = '6901000001001'
let backend: Backend

const { news } = runScreens({
  [APPLICATION]: GoodsApply,
  [LONG_EDITOR]: GoodsFiles,
  [pickerRoutes.goodsCategory]: GoodsType,
})

/**
 * With onlyRight the operator holds that single right. The answer must be altered before
 * getOperatorGrant asks for it, or the full grant would be in force.
 */
async function logIn(edition: keyof typeof tenants, onlyRight?: string) {
  backend = await loggedInBackend(edition)
  if (onlyRight) {
    alterAnswers<OperatorGrant>('GetOperatorGrant', (grant) => {
      grant.OperatorItemList = [{ Id: 0, Name: onlyRight }]
    })
  }
  await getOperatorGrant()
}

/**
 * The latest call counts, so an earlier one to the same path doesn't hide it.
 */
const sent = (path: string) => backend.received.findLast((call) => call.path.endsWith(path))?.params

async function openNew(route: string, title: string) {
  open(route)
  await shown(title)
  // The test never types the unit, so its arrival shows that the form has filled itself in and can
  // be typed into.
  await vi.waitUntil(() => valueOf('单位') === '瓶')
}

/** Fills a new goods in as far as the library doesn't. */
async function fillIn(code = TEA) {
  await enter('货号', code)
  await enter('商品名称', '柚子茶')
  await enter('售价', '20')
  await enter('进价', '12')
}

/**
 * Confirms without tapping a category, so it relies on the picker having one chosen by itself once
 * its list is there.
 */
async function chooseCategory() {
  await press('请选择商品类别')
  await vi.waitUntil(() => document.querySelectorAll('.list button').length > 0)
  await press('确定')
}

/** Turns the wheel of the row with this label. */
async function choose(label: string, text: string) {
  // The wheel is drawn only after the click, hence the tick before its text is picked. Despite its
  // name, pickDay serves here for texts of other kinds.
  rowOf(label)?.querySelector<HTMLElement>('[aria-haspopup]')?.click()
  await nextTick()
  await pickDay(text)
}

test('a sale price follows a typed margin, and the margin follows typed prices', async () => {
  await logIn('varsen')
  await openNew(APPLICATION, '新品申请新增-总部')
  await enter('进价', '8')
  await enter('毛利率（%）', '20')
  // The margin is a share of the sale price: 8 / (1 - 0.20) = 10.00. With a sale price of 16 it
  // becomes (16 - 8) / 16 = 50%.
  expect([valueOf('售价'), valueOf('毛利率（%）')]).toEqual(['10.00', '20.00'])
  await enter('毛利率（%）', '120')
  expect(await news()).toEqual(['毛利率不能超过100%'])
  // A refused margin leaves both fields at their last good values.
  expect([valueOf('售价'), valueOf('毛利率（%）')]).toEqual(['10.00', '20.00'])
  await enter('售价', '16')
  expect(valueOf('毛利率（%）')).toBe('50.00')
})

// Each right is paired with the other task: the right to insert meets a goods on file, the right
// to edit meets an empty form.
test.each([
  ['ItemInsert', '商品编辑', { code: WATER }],
  ['ItemEdit', '商品新增', {}],
])('the right to %s alone saves nothing by %s', async (right, title, options) => {
  await logIn('varsen', right)
  open(LONG_EDITOR, options)
  await shown(title)
  await vi.waitUntil(() => valueOf('单位') === '瓶')
  await press('保存')
  expect(await news()).toEqual(['无商品档案权限'])
})

test('a branch applies for a goods', async () => {
  await logIn('varsen')
  await openNew(APPLICATION, '新品申请新增-总部')
  await fillIn()
  await press('价格扩展选项')
  await enter('进项税率', '13')
  await press('保存')
  // The tax rate is a fraction, so 13 is refused where 0.13 passes.
  expect(await news()).toEqual(['进项税率必须介于0~1之间'])
  await enter('进项税率', '0.13')
  await press('保存')
  // The form empties itself after a successful save, which marks the end of the request.
  await vi.waitUntil(() => valueOf('商品名称') === '')
  // A lowest price of 0 lies below the purchase price.
  expect(await news()).toEqual(['最低售价小于进货价，是否继续保存？', '保存成功'])
  const record = sent('ItemPrev/create')
  // The tax goes out as the text that was typed, and stock as 0 though none was entered.
  expect(record).toMatchObject({ Code: TEA, PurchaseTax: '0.13', SaleTax: '0', StockQty: 0 })
  expect(record).not.toHaveProperty('Id')
})

test('the head office corrects an application, and its list hears of it', async () => {
  await logIn('varsen')
  const Code = '6980000000026'
  const answer = pick('goodsApplication', { code: Code, id: 2 })
  await vi.waitUntil(() => valueOf('商品名称') === '手工麻花250g')
  await enter('商品名称', '手工麻花300g')
  await press('保存')
  // The waiting list gets the corrected name under the unchanged id and code.
  expect(await answer).toMatchObject({ ItemId: 2, Name: '手工麻花300g', Code })

  // As after a reload of the page, when no list waits.
  relaunch(APPLICATION, { code: Code, id: 2 })
  // The new name now comes from the back end, which proves that the correction was stored.
  await vi.waitUntil(() => valueOf('商品名称') === '手工麻花300g')
  await press('保存')
  // With nobody waiting for an answer, the save leads to the home page.
  await isOn('pages/home/home')
})

/** What the switches and lists of the form stand at, by their labels. */
function choices() {
  // A switch gives 'true' or 'false', a picker its shown text. Rows with neither, such as plain
  // inputs, yield an empty array and vanish in flatMap.
  const rows = [...document.querySelectorAll('.qv-form-row')].flatMap((row) => {
    const checked = row.querySelector('[role=switch]')?.getAttribute('aria-checked')
    const stands =
      checked ?? row.querySelector('.qv-form-picker .qv-form-click')?.textContent.trim()
    return stands === undefined ? [] : [[row.querySelector('label')?.textContent, stands]]
  })
  return Object.fromEntries(rows) as Record<string, string>
}

test.each(['varsen', 'rt'] as const)(
  '%s: a long form stores its switches and choices as they stand',
  async (edition) => {
    await logIn(edition)
    await openNew(LONG_EDITOR, '商品新增')
    await fillIn()
    // This edition refuses to save without a category.
    if (edition === 'rt') await chooseCategory()
    await press('其他扩展选项')
    // Flips each switch away from its default, so a value that was lost on the way shows up as a
    // difference.
    for (const one of document.querySelectorAll<HTMLElement>('[role=switch]')) one.click()
    await choose('计价方式', '计重')
    await choose('营业员提成', '按金额')
    const entered = choices()
    await press('保存')
    await vi.waitUntil(() => topScreen()?.route !== LONG_EDITOR)
    relaunch(LONG_EDITOR, { code: TEA })
    await vi.waitUntil(() => valueOf('货号') === TEA)
    await press('其他扩展选项')
    const stored = choices()
    // Fixed labels are checked first, because an empty set of stored choices would match anything
    // below.
    expect(stored).toMatchObject({
      计价方式: '计重',
      营业员提成: '按金额',
      允许积分: expect.any(String),
    })
    // Some rows are for new goods alone.
    expect(entered).toMatchObject(stored)
  },
)

test('a goods that is on file already is not filed a second time', async () => {
  await logIn('varsen')
  await openNew(LONG_EDITOR, '商品新增')
  const search = document.querySelector<HTMLInputElement>('input[type=search]')
  if (search) search.value = WATER
  search?.dispatchEvent(new Event('input'))
  await press('查找')
  await shown('商品已存在')
  // The goods that was found is not loaded into the form; confirming the message opens it in the
  // other editor instead.
  expect(valueOf('商品名称')).toBe('')
  await press('确定')
  await isOn('pages/pageGoods/goodsFilesNew/goodsFilesNew')
  expect(topScreen()?.options).toMatchObject({ code: WATER, id: 1 })
})

test('the older back end offers to bind a new goods with its package twin', async () => {
  await logIn('rt')
  await openNew(LONG_EDITOR, '商品新增')
  await fillIn()
  // The first save is refused for want of a category, and the typed values stay for the second.
  await press('保存')
  expect(await news()).toEqual(['商品类别字段是必需的，请选择'])
  await chooseCategory()
  await press('其他扩展选项')
  await enter('初始库存', '5')
  await press('保存')
  await isOn(PACKAGES)
  expect(await news()).toEqual(['存在大包装商品'])
  const largeCode = '16970000000019'
  // The twin's code differs from the small one's, and one package counts as 12 pieces.
  expect(topScreen()?.options.data).toMatchObject({ smallCode: TEA, largeCode, qty: 12 })
  const added = await queryItemDetailByItemCode({ Code: TEA })
  // Asked of the back end directly: the initial stock was filed together with the goods.
  expect(added?.ItemData).toMatchObject({ StockQty: 5 })

  open(LONG_EDITOR, { code: WATER })
  await shown('商品编辑')
  await vi.waitUntil(() => valueOf('货号') === WATER)
  await enter('售价', '3')
  await press('保存')
  expect(await news()).toEqual(['保存成功'])
  // An edit stays open, with nothing left to save.
  await shown('商品编辑')
  expect(holdsUnsaved()).toBe(false)
  const { ItemData } = (await queryItemDetailByItemCode({ Code: WATER })) ?? {}
  // The same id and name with a new price show that the edit changed the goods in place.
  expect(ItemData).toMatchObject({ Id: 1, SalePrice: 3, Name: '清源天然矿泉水原味350ml' })
})
