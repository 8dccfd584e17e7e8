/*
 * Runs the screens for places and for the goods that lie in them against a test back end. Each
 * test logs in afresh, works the screen by its labels and buttons, and checks both the message
 * shown and the requests sent. The screens and the scanner are set up once and shared by all
 * tests.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { pause } from '@/common/wxp'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, connectScanner, enter, field, openScreen, sentTo, shown } from '@/kit/testing'
import { choose } from '@/kit/picker/testing'
import PlaceEditor from '../pageLocationManage/LocationAddOrEdit/LocationAddOrEdit.vue'
import PlaceList from '../pageLocationManage/locationList/locationList.vue'
import LocationType from './locationType/locationType.vue'
import ProductLocationCommit from './productLocationCommit/productLocationCommit.vue'

const LIST = 'pages/pageLocationManage/locationList/locationList'
const EDITOR = 'pages/pageLocationManage/LocationAddOrEdit/LocationAddOrEdit'
const GOODS = 'pages/pageProductLocation/productLocationCommit/productLocationCommit'

/**
 * Acts as the scanner; set before the first test.
 */
let scan: (code: string) => void

beforeAll(() => {
  scan = connectScanner()
  showScreens({
    [LIST]: PlaceList,
    [EDITOR]: PlaceEditor,
    [GOODS]: ProductLocationCommit,
    'pages/pageProductLocation/locationType/locationType': LocationType,
  })
})

test.each([
  ['', '请输入库位编码'],
  ['012', '编码必须是0001~9999的数字'],
  ['0000', '编码必须是0001~9999的数字'],
  ['0001', '已存在'],
  ['9999', '保存成功'],
])('a new place with the digits "%s": %s', async (digits, message) => {
  const backend = await loggedInBackend()
  await openScreen(EDITOR, {}, '保存')
  await enter('编码', digits)
  await enter('名称', ' 靠窗货架 ')
  await tap('保存')
  expect(await confirmed()).toContain(message)
  // A code that is taken is still sent, as it is the back end that refuses it. The other refusals
  // happen on the screen, and there the empty list demands that nothing was sent.
  const isSent = digits === '0001' || digits === '9999'
  // The code sent has three zeros before the digits, so 9999 becomes 0009999, and the name loses
  // its blanks.
  const place = { Code: `000${digits}`, Name: '靠窗货架', BranchId: 800010, WarehouseId: 0 }
  expect(sentTo(backend, 'create')).toMatchObject(isSent ? [place] : [])
})

test('a place keeps its code, whatever that begins with', async () => {
  const backend = await loggedInBackend()
  await openScreen(EDITOR, { id: 8000100003 }, '保存')
  await enter('名称', '收银台旁')
  await tap('保存')
  await confirmed()
  // This code doesn't fit the pattern for new places, yet it must be sent back unchanged when only
  // the name is edited.
  expect(sentTo(backend, 'edit')).toMatchObject([{ Code: 'KW800010', Name: '收银台旁' }])
})

test('places are renamed, and removed unless goods lie there', async () => {
  const backend = await loggedInBackend()
  await openScreen(LIST, {}, 'A区1排1层')
  await tap('.place .row')
  await shown('保存')
  // The field is filled once the place has loaded, so typing waits for that.
  await vi.waitUntil(() => field('名称').value === 'A区1排1层')
  await enter('名称', '收银台旁')
  await tap('保存')
  await confirmed()
  await vi.waitUntil(() => textsOf('.place strong')[0] === '【0000001】收银台旁')

  await tap('.place .remove')
  // The first answer is to the question, the second to the refusal.
  await confirmed()
  expect(await confirmed()).toBe('库位已关联商品，不能删除')
  const removed = textsOf('.place strong')[6]
  // Clicks the seventh place, which has no goods, and waits until another text stands in its
  // position.
  document.querySelectorAll<HTMLElement>('.place .remove')[6]?.click()
  await confirmed()
  await vi.waitUntil(() => textsOf('.place strong')[6] !== removed)
  // Both were sent, so the refusal of the first came from the back end.
  expect(sentTo(backend, 'delete')).toHaveLength(2)
})

test('every one of a thousand places can be chosen', async () => {
  await loggedInBackend('varsen', '1002')
  // Only the Id is given, so the code expected below has to come from the places that the picker
  // loads.
  const current = { Id: 8000111200, Name: '' }
  expect(await choose('location', { current }, '确定')).toMatchObject({ Code: '0011200' })
})

const mark = (name: string, stock: string) => enter(`[role=dialog] [aria-label=${name}]`, stock)

test('goods get their place once somebody has typed both marks', async () => {
  const backend = await loggedInBackend()
  await openScreen(GOODS, { locationId: 8000100009, branchId: 800010 }, '开始添加商品吧')
  // The first has a place and a full stock, and is never ordered again.
  scan('6901000001001')
  // A typed 0 is a valid mark, unlike one left empty.
  await mark('再订货点', '0')
  await tap('确定')
  await shown('再订货点 0')
  // Scanning the same goods again opens its dialog with the marks kept, and adds no second entry.
  scan('6901000001001')
  await vi.waitUntil(() => document.querySelector('[role=dialog]'))
  await tap('确定')
  await shown('再订货点 0')

  await tap('取消关联')
  expect(await confirmed()).toContain('库位关联')
  await vi.waitUntil(() => !textsOf('button').includes('取消关联'))
  // The goods are released from the place where they lay, 8000100001, not from the one that is
  // open.
  expect(sentTo(backend, 'ItemStockIndicator/delete')).toMatchObject([
    { ItemLocationId: 8000100001, ItemIds: [1] },
  ])

  // The sixth has no marks yet.
  scan('6901000006006')
  await vi.waitUntil(() => textsOf('[role=dialog] h2').includes('清源天然矿泉水柠檬味1.5L'))
  // Cancelling leaves the goods in the list without marks, so saving is refused and the marks are
  // asked for again.
  await tap('取消')
  await tap('保存单据')
  expect(await confirmed()).toContain('再订货点请输入0~99999999之间的数字')
  await mark('再订货点', '5')
  await mark('满库存量', '20')
  await tap('确定')
  await pause(1500)
  await tap('保存单据')
  expect(await confirmed()).toBe('商品库位保存成功')
  // The goods scanned last come first. The full stock of 100 was never typed here: it is the one
  // that the first goods already had.
  expect(sentTo(backend, 'ItemStockIndicator/create')).toMatchObject([
    {
      ItemLocationId: 8000100009,
      ItemStockIndicatorDetail: [
        { ItemId: 6, MinStock: 5, MaxStock: 20 },
        { ItemId: 1, MinStock: 0, MaxStock: 100 },
      ],
    },
  ])
})
