/*
 * Takes a made-up table from recognition to its goods and checks what happens to prices that can't
 * be read. The helper builds recognised cells, passes them through getOCRResultTables, and walks
 * the real binding screen to the real list of goods. The form, the cart and the editor are bare
 * routes, so the tests look at the options they were opened with, or answer in their place. Each
 * test then reads the questions that were asked and the lines or requests that came out.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { back, open, relaunch, topScreen } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { element, enter, isOn, runScreens, sentTo, shown, tapAgain } from '@/kit/testing'
import { platform } from '@/platform/platform'
import { getOCRResultTables } from './ocr'
import OcrBind from './OCRBind/OCRBind.vue'
import OcrItemList from './OCRItemList/OCRItemList.vue'

const FORM = 'pages/pageReceive/receiveGoodsAdd/receiveGoodsAdd'
const CART = 'pages/pageReceive/receiveGoodsCommit/receiveGoodsCommit'
const EDITOR = 'pages/pageGoods/goodsFilesNew/goodsFilesNew'
const { modal, news } = runScreens({
  'pages/pageOCR/OCRBind/OCRBind': OcrBind,
  'pages/pageOCR/OCRItemList/OCRItemList': OcrItemList,
  [FORM]: undefined,
  [CART]: undefined,
  [EDITOR]: undefined,
})

/** Photographs a table, and goes on to its goods. */
async function photograph(options: object, ...rows: string[][]) {
  const backend = await loggedInBackend()
  Object.assign(session, { hasInPriceGrant: true, goodAddUse: true })
  modal.mockResolvedValue(true)
  vi.spyOn(platform.dialogs, 'actionSheet').mockResolvedValue(1)
  // Each text becomes a cell with its place in the table: in the first test 矿泉水 has row 1 and
  // column 1, below the heading 品名. An empty text still makes a cell.
  const cells = rows.flatMap((texts, row) =>
    texts.map((words, column) => ({ words, rows: [row], columns: [column] })),
  )
  const regions = [{ type: 'table', words_block_list: cells }]
  relaunch(FORM)
  await isOn(FORM)
  const tables = getOCRResultTables({ words_region_list: regions })
  open('pages/pageOCR/OCRBind/OCRBind', { ...options, tables })
  await shown('绑定字段名称')
  await tap('下一步')
  await isOn('pages/pageOCR/OCRItemList/OCRItemList')
  await shown('件商品')
  return backend
}

const delivery = ['货号', '品名', '数量', '计量单位', '单价']
/**
 * The price ends in the letter O instead of a zero, so it can't be read as a number.
 */
const water = ['6901000001001', '矿泉水', '2', '箱', '3.5O']

test('a smudged price is asked for before the goods get into the cart', async () => {
  await photograph({ VendorId: 2 }, delivery, water, ['20246', '香蕉', '5', '斤', '4.5'])
  await shown('单价未能识别，请填写')
  // Declining the file price keeps the list open, so that the price can be typed there.
  modal.mockResolvedValueOnce(false)
  await tap('下一步')
  expect(await news()).toEqual(['商品“清源天然矿泉水原味350ml”的单价未能识别，按档案进价录入？'])
  await tap('清源天然矿泉水原味350ml')
  await element('[aria-label=单价]')
  await enter('[aria-label=单价]', '36')
  await tap('确定')
  await shown('单价 ￥36.00')
  await tapAgain('下一步')
  await isOn(CART)
  // Two boxes at 36 become 24 bottles at 3. The bananas were read at 4.5 for a 斤, half a kilogram,
  // which makes 9.
  expect(topScreen()?.options.lines).toMatchObject([{ Qty: 24, Price: 3 }, { Price: 9 }])
})

test('papers without prices take one question, and none from who may not see prices', async () => {
  // Here the price column is there and bound, but its cell is empty.
  await photograph({ VendorId: 2 }, delivery, [...water.slice(0, 4), ''])
  await tap('下一步')
  await isOn(CART)
  expect(await news()).toEqual(['单据上没有单价，按档案进价录入？'])

  // Without the column, the question has already come on the way from binding to the list, so the
  // list must not ask a second time.
  await photograph({ VendorId: 2 }, delivery.slice(0, 4), water.slice(0, 4))
  expect(await news()).toEqual(['没有绑定价格，按档案进价录入？'])
  await tapAgain('下一步')
  await isOn(CART)
  expect(modal).not.toHaveBeenCalled()
})

test('goods whose sale price is smudged are filed by hand, others with what was read', async () => {
  const backend = await photograph(
    { from: 'OCRProductAdd' },
    ['货号', '品名', '售价'],
    ['697', '米花糖', '1,280'],
    ['698', '芝麻糕', '12.8O'],
  )
  await tap('批量新增')
  expect(await news()).toEqual(['商品“芝麻糕”的售价未能识别，请填写'])
  await tap('芝麻糕')
  await isOn(EDITOR)
  const editor = topScreen()
  // No component stands behind the editor, so its answer is put on the screen by hand before going
  // back.
  if (editor) editor.answer = { ItemId: 246, ItemCode: '20246', ItemName: '香蕉', SalePrice: 12.8 }
  back()
  await shown('￥12.80')
  await tapAgain('批量新增')
  await vi.waitUntil(() => sentTo(backend, 'batchcreate').length > 0)
  // The batch holds one item. 芝麻糕 was filed in the editor and must not be created twice.
  expect(sentTo(backend, 'batchcreate')).toMatchObject([{ Items: [{ SalePrice: 1280 }] }])
})
