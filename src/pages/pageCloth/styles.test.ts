/*
 * Tests clothing styles in two ways: the rules in style.ts and toggled are called directly with
 * small inputs, and the screens are worked by taps and typing against a test backend. Screens and
 * scanner are set up once, whereas each test of a screen logs in to a backend of its own. Setting
 * trouble on that backend makes matching requests fail until it is cleared. The results are read
 * from the fields, from the requests that were sent, or from the stock that the backend holds.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import type { Backend } from '../../../backend/server'
import { loggedInBackend } from '../../../backend/testing'
import { pick } from '@/common/pick'
import { session } from '@/common/session'
import { useKnown } from '@/common/useKnown'
import { currentRoute, open, pause, platform, topScreen } from '@/common/wxp'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'
import {
  confirmed,
  connectScanner,
  enter,
  field,
  openScreen,
  rowOf,
  sentTo,
  shown,
} from '@/kit/testing'
import { holdsUnsaved } from '@/platform/screens/stack'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import ClothColorSet from './clothColorSet/clothColorSet.vue'
import ClothEdit from './clothEdit/clothEdit.vue'
import ClothFiles from './clothFiles/clothFiles.vue'
import ClothFilesSuccess from './clothFilesSuccess/clothFilesSuccess.vue'
import ClothStock from './clothStock/clothStock.vue'
import { blankStyle, reckon, styleFaults, styleOnto, type Style } from './style'
import { toggled } from './traits'

const EDITOR = 'pages/pageCloth/clothFiles/clothFiles'
const LIST = 'pages/pageCloth/clothEdit/clothEdit'
const STOCK_QUERY = 'pages/pageStock/stockQuery/stockQuery'

/**
 * Assigned in beforeAll, so it can be called only from within a test.
 */
let scan: (code: string) => void

beforeAll(() => {
  scan = connectScanner()
  showScreens({
    [EDITOR]: ClothFiles,
    [LIST]: ClothEdit,
    'pages/pageCloth/clothColorSet/clothColorSet': ClothColorSet,
    'pages/pageCloth/clothFilesSuccess/clothFilesSuccess': ClothFilesSuccess,
    'pages/pageCloth/clothStock/clothStock': ClothStock,
    // Draws nothing: the tests only ask whether this route was reached.
    [STOCK_QUERY]: () => null,
  })
})

// reckon and styleFaults read this grant. Without it the PurcRate case below would leave the
// purchase price alone.
beforeEach(() => {
  session.hasInPriceGrant = true
})

// Each row holds the field entered, the style at that moment and the fields that must change. An
// empty object means that nothing may change.
test.each([
  ['LabelPrice', { LabelPrice: '200', SaleRate: '80', SalePrice: 150 }, { SalePrice: '160.00' }],
  ['LabelPrice', { LabelPrice: '200', SalePrice: 150 }, { SaleRate: '75.00' }],
  ['LabelPrice', { LabelPrice: '200', SaleRate: '120', SalePrice: 150 }, { SaleRate: '75.00' }],
  ['LabelPrice', { LabelPrice: '0', SaleRate: '80', SalePrice: 150 }, {}],
  ['SalePrice', { LabelPrice: '0', SaleRate: '80', SalePrice: '90' }, { SaleRate: '' }],
  ['SalePrice', { SaleRate: '80', SalePrice: '90' }, {}],
  ['SaleRate', { LabelPrice: '200', SaleRate: '', SalePrice: 150 }, {}],
  ['PurcRate', { LabelPrice: '200', PurcRate: '30' }, { PurcPrice: '60.00' }],
] as const)('after %s, %j becomes %j', (entered, given, expected) => {
  const style = { ...blankStyle(), ...given }
  // A copy, because reckon writes into the style itself.
  const before = { ...style }
  reckon(style, entered)
  expect(style).toEqual({ ...before, ...expected })
})

/** What a style costs by its tag and in the shop, and how many percent that is. */
type Prices = [LabelPrice: number, SalePrice: number, SaleRate: number]

// Each case gives the states that the form has known, the edit here, the stored style now and the
// result due. With two people the price of 60 meets the other's tag of 200, hence a rate of 30. In
// the second case the stored style is one that the form already knows, so nobody else has changed
// it and the edit here wins whole.
test.each<[string, known: Prices[], here: Prices, now: Prices, due: Prices]>([
  ['two people', [[100, 50, 50]], [100, 60, 60], [200, 100, 50], [200, 60, 30]],
  [
    'one after a lost answer',
    [
      [100, 50, 50],
      [60, 24, 40],
    ],
    [100, 40, 40],
    [60, 24, 40],
    [100, 40, 40],
  ],
])('prices that were changed by %s have their rate', (_, known, here, now, due) => {
  const styleAt = ([LabelPrice, SalePrice, SaleRate]: Prices): Style => ({
    ...blankStyle(),
    LabelPrice,
    SalePrice,
    SaleRate,
  })
  const merged = useKnown(known.map(styleAt)).takeOver(styleAt(now), styleAt(here), styleOnto)
  // reckon writes texts such as '30.00', so the fields are compared as numbers.
  expect([merged.LabelPrice, merged.SalePrice, merged.SaleRate].map(Number)).toEqual(due)
})

/**
 * Passes all checks, even with prices of 0. A case that changes one field therefore shows the
 * fault of that field alone.
 */
const sound = {
  ...blankStyle(),
  Code: 'A-1_B',
  Name: '风衣',
  CategoryId: 1,
  BrandId: 1,
  UnitId: 1,
  PurcPrice: 0,
  SalePrice: 0,
  ColorList: [
    {
      Id: 1,
      Name: '红',
    },
  ],
  SizeList: [
    {
      Id: 1,
      Name: 'S',
    },
  ],
}

test.each([
  [{}, undefined],
  [{ Code: '-A1' }, '款号 只能是'],
  [{ Name: '  ' }, '款式字段是必需的'],
  [{ Name: '风衣①' }, 'emoji'],
  [{ Name: '14" 风衣' }, '特殊字符“\\”'],
  [{ PurcPrice: '' }, '进货价字段'],
  [{ SaleRate: '101' }, '零售价折扣率'],
])('with %j a style is refused by %s', (changes, message) => {
  // Takes the first fault, as the order of styleFaults has it; undefined stands for a style that
  // may be saved.
  const fault = styleFaults({ ...sound, ...changes }).find(([isWrong]) => isWrong)?.[1]
  if (message) expect(fault).toContain(message)
  else expect(fault).toBeUndefined()
})

/**
 * Reads names and stock straight from the backend's data, past the screens. The style's code is
 * matched as a beginning, because the goods made from a style have longer codes. An unknown tenant
 * gives an empty list.
 */
const stockOf = ({ world }: Backend, code: string) => {
  const tenant = world.tenants.find(({ id }) => id === session.tenantId)
  return tenant
    ? goodsOf(tenant)
        .goods.filter(({ Code }) => Code.startsWith(code))
        .map(({ Name, Stock }) => [Name, Stock[session.selectBranchId]])
    : []
}

/** Names the style on the form, and saves it. */
async function file(code: string) {
  await enter('款号', code)
  // The blanks around the name must be gone in what is sent, where 风衣 alone is expected.
  await enter('款式', ' 风衣 ')
  await tap('保存')
}

test('a new style becomes goods, which get their stock once', async () => {
  const backend = await loggedInBackend('clothing')
  await getOperatorGrant()
  await openScreen(EDITOR, {}, '保存')
  await file('FY1')
  await shown('提交成功')
  expect(holdsUnsaved()).toBe(false)
  await tap('库存初始化')
  await shown('批量填写')
  await enter('批量填写', '7')
  // The request for the stock fails without telling whether it was carried out. The screen says
  // that the result is unknown and leads to the stock query, where the operator can look.
  backend.trouble = { status: 404, path: 'CreateStock' }
  await tap('保存')
  expect(await confirmed()).toContain('提交结果未知')
  await vi.waitUntil(() => currentRoute() === STOCK_QUERY)
  // The blank tag price goes out as null and not as 0. The quantity is 0, since the stock is
  // entered on the next screen.
  expect(sentTo(backend, 'create')).toMatchObject([
    {
      Name: '风衣',
      DeductValue: 0.125,
      LabelPrice: null,
      // The second default colour has been deleted.
      ItemStyleColorSizes: [{ ColorId: 1, SizeId: 3, Qty: 0 }],
    },
  ])
  expect(stockOf(backend, 'FY1')).toEqual([['风衣 黑色 M', 0]])

  // The grant has to go before the screen opens, so that the screen is built without the way to
  // the stock query.
  session.operatorGrant = null
  await openScreen('pages/pageCloth/clothStock/clothStock', { code: 'FY1' }, '批量填写')
  // Not everybody may look there.
  expect(topScreen()?.operations.showResults).toBeUndefined()
  backend.trouble = {}
  await enter('黑色 / M', '7.5')
  await tap('保存')
  // The second tap must not add the stock again: 7.5 is expected and not 15.
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  expect(stockOf(backend, 'FY1')).toEqual([['风衣 黑色 M', 7.5]])
})

test('whoever may not see purchase prices files each style with the usual one', async () => {
  const backend = await loggedInBackend('clothing', '1003')
  // The defaults cannot be loaded, so the form offers to try again instead of opening without
  // them.
  backend.trouble = { status: 404, path: 'item/setting' }
  await openScreen(EDITOR, {}, '重新加载')
  backend.trouble = {}
  await tap('重新加载')
  await shown('保存')
  await file('FY1')
  await shown('提交成功')
  await tap('复制新增')
  await shown('生成')
  // The copy takes over the price but neither code nor name, which have to be new for each style.
  await vi.waitUntil(() => field('零售价').value === '199')
  expect([field('款号').value, field('款式').value]).toEqual(['', ''])
  // Until the button takes another tap.
  await pause(500)
  await file('FY2')
  await shown('提交成功')
  await tap('新增款式')
  await shown('生成')
  expect(field('零售价').value).toBe('')
  // The form hides the purchase price from this operator, yet both records carry 66 and not 0.
  expect(sentTo(backend, 'create').map(({ PurcPrice }) => PurcPrice)).toEqual([66, 66])
})

test('a scanned code opens the style that has it, and else is the new one', async () => {
  await loggedInBackend('clothing')
  await openScreen(EDITOR, {}, '保存')
  // No style has this code, so it goes into the field of the new one. KS1003 below is on file, and
  // the editor changes over to it.
  scan('FY9')
  await vi.waitUntil(() => field('款号').value === 'FY9')
  scan('KS1003')
  await shown('款式编辑')
  await shown('上传图片')
  await vi.waitUntil(() => field('款号').value === 'KS1003')
})

test('an edited style keeps what is empty, and the list shows it anew', async () => {
  const backend = await loggedInBackend('clothing')
  await openScreen(LIST, {}, '长款连衣裙')
  await tap('KS1006')
  await shown('上传图片')
  await vi.waitUntil(() => field('款式').value === '长款连衣裙')
  await enter('款式', '长款大衣')
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  // Empty numbers are sent as null, since 0 would be a real price or rate. Colours and sizes go
  // out as lists of their ids.
  const empty = { LabelPrice: null, SaleRate: null, PurcRate: null, ScoreValue: null }
  const made = { ItemStyleColors: [1, 2, 3], ItemStyleSizes: [2, 3, 4, 5] }
  expect(sentTo(backend, 'edit')).toMatchObject([{ Id: 6, ...empty, ...made, DeductValue: 0.05 }])
  // The list beneath the editor has to show the new name without being opened again.
  await vi.waitUntil(() => textsOf('.name').includes('长款大衣'))
})

test('a style that is gone is told of, whether it is opened or saved', async () => {
  const backend = await loggedInBackend('clothing')
  await openScreen(LIST, {}, '长款连衣裙')
  open(EDITOR, { code: 'KS9999' })
  expect(await confirmed()).toBe('款式不存在')
  await vi.waitUntil(() => currentRoute() === LIST)
  open(EDITOR, { code: 'KS1006' })
  await shown('上传图片')
  await vi.waitUntil(() => field('款式').value === '长款连衣裙')
  await enter('款式', '长款大衣')
  // Kept before the spy takes its place, so that the other requests still reach the backend.
  const { send } = platform.http
  // A successful answer without a style, as for one that was deleted while the form was open.
  const none = { status: 200, body: JSON.stringify({ Code: 0 }) }
  vi.spyOn(platform.http, 'send').mockImplementation(async (message) =>
    message.url.includes('GetItemStyleByCode') ? none : send(message),
  )
  await tap('保存')
  expect(await confirmed()).toBe('该资料已不存在，无法保存')
  // The style is looked up before it is saved, so no edit may have been sent.
  expect(sentTo(backend, 'edit')).toEqual([])
})

test('a refused price is not folded away, and one typed anew leaves the others alone', async () => {
  await loggedInBackend('clothing')
  await openScreen(EDITOR, { code: 'KS1001' }, '价格扩展选项')
  await tap('价格扩展选项')
  await enter('吊牌价', '599')
  await enter('零售价', '199')
  // This is not a number, so the block must stay open with the refused field in sight.
  await enter('吊牌价', '5o9')
  await tap('价格扩展选项')
  expect(field('吊牌价').value).toBe('5o9')
  // The first key of the same number.
  field('吊牌价').value = '5'
  // At a tag of 599 and a price of 199 the rate is about 33 %, so by reckon a tag of 5 makes a
  // price near 1.66. Once the whole number stands there again, the price has to be 199 as before.
  field('吊牌价').dispatchEvent(new Event('input'))
  await enter('吊牌价', '599')
  expect(field('零售价').value).toBe('199')
  await tap('价格扩展选项')
  // With a valid number in the field the block can be folded, and the row is gone.
  expect(rowOf('吊牌价')).toBeUndefined()
})

// Ids 0 and 2 both belong to 大红; the first is kept and the later one dropped.
test('colours of one name are one colour', () => {
  const colours = ['大红', '黑色', '大红'].map((Name, Id) => ({ Id, Name }))
  expect(toggled([], colours).map(({ Id }) => Id)).toEqual([0, 1])
})

test('colours are answered in the order in which they were chosen', async () => {
  const backend = await loggedInBackend('clothing')
  await openScreen(EDITOR, {}, '保存')
  // The promise settles only when 确定 is tapped, so it is kept here and awaited at the end.
  const chosen = pick('styleColors', { current: [{ Id: 99, Name: '旧色' }] })
  await shown('本店常用')
  const name = async (text: string) => {
    // Takes the last search field in the document, which is that of the picker on top.
    const input = [...document.querySelectorAll<HTMLInputElement>('[type=search]')].at(-1)
    if (input) input.value = text
    input?.dispatchEvent(new Event('input'))
    await tap('新增')
    await pause(0)
  }
  await name('大红')
  // Creating the colour fails once. Its name has to stay in the field, so that the later tap on 新增
  // can repeat it without typing.
  backend.trouble = { status: 400, path: 'CreateItemStyleColor' }
  await name('荧光绿')
  await confirmed()
  backend.trouble = {}
  // It stands in its field until it exists.
  await pause(600)
  await tap('新增')
  await vi.waitUntil(() => textsOf('[aria-checked=true]').includes('荧光绿'))
  await tap('黑色')
  // 旧色 was chosen from the start, so this tap takes it away, and it is missing from the answer.
  await tap('旧色')
  await tap('确定')
  expect((await chosen)?.map(({ Name }) => Name)).toEqual(['大红', '荧光绿', '黑色'])
  // The two requests are the failed attempt and its repetition. 大红 was chosen without one.
  expect(sentTo(backend, 'CreateItemStyleColor')).toMatchObject([
    { ColorName: '荧光绿' },
    { ColorName: '荧光绿' },
  ])
})
