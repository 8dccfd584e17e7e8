/*
 * Runs the goods editor with its success and supplier screens against a test backend, from opening
 * and scanning to what is stored in the end. The tests act as an operator would, by entering,
 * pressing and scanning, and then compare the form, the messages, the current screen and the calls
 * that the backend received. `backend` is shared and replaced at each login, so a test for another
 * edition or operator logs in again before it opens the editor. Failures, delays and lost answers
 * are set on the backend just before the step that should meet them.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { goodsById } from '../../../../backend/goods'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend, loseAnswers } from '../../../../backend/testing'
import { eventOn } from '@/common/broadcast'
import { pick } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { session } from '@/common/session'
import { back, currentRoute, open, pause, relaunch, topScreen, type Options } from '@/common/wxp'
import { textsOf } from '@/components2/shared/testing'
import { connectScanner, enter, field, isOn, rowOf, runScreens, shown } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { usePlatform } from '@/platform/platform'
import type { HttpUpload } from '@/platform/services'
import {
  createItemMultiCode,
  getItemMultiCodeIndex,
  queryItemDetailByItemCode,
} from '@/services/product'
import SupplierType from '../../supplierType/supplierType.vue'
import GoodsFilesSuccess from '../goodsFilesSuccess/goodsFilesSuccess.vue'
import { isToasted, press, valueOf } from '../testing'
import GoodsFilesNew from './goodsFilesNew.vue'

const EDITOR = 'pages/pageGoods/goodsFilesNew/goodsFilesNew'
const SUCCESS = 'pages/pageGoods/goodsFilesSuccess/goodsFilesSuccess'
const TEA = '6970000000012'
const WATER = '6901000001001'
let backend: Backend

const { modal, news } = runScreens({
  [EDITOR]: GoodsFilesNew,
  [SUCCESS]: GoodsFilesSuccess,
  [pickerRoutes.supplier]: SupplierType,
})

const read = connectScanner()

beforeEach(async () => {
  backend = await loggedInBackend()
  await getOperatorGrant()
})

/**
 * The title shows before the form is filled. Only when the unit has replaced its placeholder can a
 * test enter something or compare values.
 */
async function openEditor(options: Options = {}, title = '商品新增') {
  open(EDITOR, options)
  await shown(title)
  await vi.waitUntil(() => valueOf('单位') !== '请选择单位')
}

/**
 * Asks the backend again by code, so a test compares what was stored and not what the form still
 * shows.
 */
const onFile = async (Code: string) => (await queryItemDetailByItemCode({ Code }))?.ItemData

/**
 * The latest call counts, as a test may save more than once. Without such a call the result is
 * undefined, which also serves to prove that nothing was sent.
 */
const sent = (path: string) => backend.received.findLast((call) => call.path.endsWith(path))?.params

async function chooseSupplier(name: string) {
  await press('请选择供应商')
  await vi.waitUntil(() => document.querySelectorAll('.list button').length > 0)
  await press(name)
  await press('确定')
  await vi.waitUntil(() => valueOf('供应商') === name)
}

test('a goods that the library knows is filed, and the editor is ready for the next one', async () => {
  await openEditor()
  await enter('货号', '4711')
  read(TEA)
  await vi.waitUntil(() => valueOf('品名') === '山野蜂蜜柚子茶480g')
  expect([valueOf('货号'), valueOf('助记码'), valueOf('毛利率（%）')]).toEqual([
    TEA,
    'SYFMYZC',
    '33.51',
  ])
  // The spaces around the name are not stored, and the mnemonic follows the new name: 柚子茶 becomes
  // YZC.
  await enter('品名', ' 柚子茶 ')
  await enter('售价', '20')
  await chooseSupplier('宁波晨光食品批发有限公司')
  // A purchase price of 0 is no fault. It only leads to a question, after which the goods is
  // stored.
  await enter('进价', '0')
  await press('更多属性')
  await press('保存')
  await isOn(SUCCESS)
  expect(await news()).toEqual(['当前商品进价为0，将会造成毛利异常，是否继续保存？'])
  // The member price was never entered. It comes out as 20 because it follows the sale price.
  expect(await onFile(TEA)).toMatchObject({
    Name: '柚子茶',
    Mnemonic: 'YZC',
    SalePrice: 20,
    VipPrice: 20,
    VendorName: '宁波晨光食品批发有限公司',
    ProductGroupName: '食品课',
  })

  await press('新增商品')
  await isOn(EDITOR)
  expect([valueOf('货号'), valueOf('品名'), valueOf('售价')]).toEqual(['', '', '0'])
  expect(textsOf('.van-tab--active')).toEqual(['基本资料'])

  // As after a reload of the page.
  relaunch(SUCCESS, { params: { Name: '柚子茶' } })
  // No editor lies beneath the success screen now, so the button can't just return to one and has
  // to open it.
  await shown('提交成功')
  await press('新增商品')
  await isOn(EDITOR)
})

test('a scan costs nothing that was entered, unless the operator says so', async () => {
  await openEditor()
  await enter('品名', '手工麻花')
  await enter('售价', '9')
  const entered = () => ['货号', '品名', '售价'].map(valueOf)
  // Nothing is known under this code, so it fills the code field without a question and leaves
  // name and price alone.
  read('nobody-1')
  await vi.waitUntil(() => valueOf('货号') === 'nobody-1')
  // Both rounds end with the same three values. Refusing the tea still takes over its code, and
  // refusing the water leaves that code of the tea in place.
  for (const code of [TEA, WATER]) {
    modal.mockResolvedValueOnce(false)
    read(code)
    expect(await news()).toEqual(['已填写的内容将被替换，是否继续？'])
    // The library's code is free, that of a goods on file isn't.
    await vi.waitFor(() => expect(entered()).toEqual([TEA, '手工麻花', '9']))
  }
  // This time the question is answered with yes, and the goods on file replaces the name and price
  // that were entered.
  read(WATER)
  await vi.waitUntil(() => valueOf('品名') === '清源天然矿泉水原味350ml')
  expect(await news()).toHaveLength(1)
  // One that can't be looked up doesn't take its name and price.
  backend.trouble = { status: 400, path: 'QueryItemDetailByItemCode' }
  read('nobody-2')
  expect(await news()).toEqual(['网络错误'])
  expect(entered()).toEqual([WATER, '清源天然矿泉水原味350ml', '2'])
  backend.trouble = {}
  // What came with a code leaves with it.
  await enter('售价', '3')
  read('nobody-2')
  await vi.waitUntil(() => valueOf('品名') === '')
  // The name and the specification came with the water and go with it. The price of 3 was typed
  // afterwards and stays.
  expect([...entered(), valueOf('规格')]).toEqual(['nobody-2', '', '3', ''])
  expect(modal).not.toHaveBeenCalled()
})

test('whoever leaves a half-filled form is asked', async () => {
  await openEditor()
  const isAsked = () => document.querySelector('[role=dialog]:not([inert])') !== null
  await enter('品名', '手工麻花')
  await press('[aria-label=返回]')
  expect([currentRoute(), isAsked()]).toEqual([EDITOR, true])
  await press('退出')
  await isOn('pages/home/home')
  // A goods on file that was opened and not changed can be left without a question.
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  await press('[aria-label=返回]')
  await isOn('pages/home/home')
})

test('a double tap deletes one extra barcode', async () => {
  const stored = async () => (await getItemMultiCodeIndex({ ItemId: 1 }))?.rows.length
  await createItemMultiCode({ ItemId: 1, AddItems: ['extra-1', 'extra-2', 'extra-3'] })
  const count = (await stored()) ?? 0
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  await press('更多属性')
  const buttons = () => [...document.querySelectorAll<HTMLElement>('.extra-codes p button')]
  await vi.waitUntil(() => buttons().length === count)
  const finger = { bubbles: true, cancelable: true, detail: 1 }
  const tapFirst = () => buttons()[0]?.dispatchEvent(new MouseEvent('click', finger))
  // Both taps land on the same button before the list can have changed, so the second must not
  // send another deletion.
  tapFirst()
  tapFirst()
  await vi.waitUntil(() => buttons().length === count - 1)
  // The next barcode has moved up under the finger by now. A tap this soon after the deletion must
  // not take it too, so after three taps there is still only one less than at the start.
  tapFirst()
  await pause(50)
  expect(await stored()).toBe(count - 1)
})

test('an extra barcode that was stored without an answer shows, and can be deleted', async () => {
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  await press('更多属性')
  await press('+ 添加')
  await enter('[placeholder=请输入条码]', 'extra-1')
  // The backend stores the barcode, but the editor never hears of it. The list has to show what is
  // stored, not what was confirmed.
  loseAnswers('itemmultcode/Create', 1)
  await press('.edit-popup .qv-button')
  await vi.waitUntil(() => document.querySelector('[aria-label=删除extra-1]'))
})

test.each([
  ['varsen', true],
  ['rt', false],
] as const)('on %s a new goods begins with a stock: %s', async (edition, isShown) => {
  backend = await loggedInBackend(edition)
  await openEditor()
  expect(rowOf('库存数量') !== undefined).toBe(isShown)
})

test('prices of goods on file stay locked while nobody knows whether they may change', async () => {
  backend = await loggedInBackend('morvel')
  // With the settings failing, the right to change prices is unknown. A new goods needs a price
  // anyway, so only the one on file is locked.
  backend.trouble = { status: 400, path: 'item/setting' }
  await openEditor()
  const isLocked = () => field('售价').disabled || field('售价').readOnly
  expect(isLocked()).toBe(false)
  relaunch('pages/home/home')
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  expect(isLocked()).toBe(true)
})

test('nothing is saved while something is missing, or a price is no number', async () => {
  await openEditor()
  await press('保存')
  expect(await news()).toEqual(['商品货号字段是必需的，请填写'])
  // The code is still missing here, yet the complaint is about the price: entries that are no
  // numbers are reported before fields that are empty.
  await enter('售价', '.')
  await press('保存')
  await isToasted('售价只能输入数字')
  await enter('售价', '2')
  await press('更多属性')
  // A half is a number but not a whole one, which is what this field demands.
  await enter('积分值', '1.5')
  await press('保存')
  await isToasted('积分值只能输入整数')
})

test('without the right to add goods, only what a document lacks is filed', async () => {
  // Opening with `from: 'add'` is plain adding and needs this right. Opening with a text to search
  // for is what a document does for goods it lacks.
  session.goodAddUse = false
  await openEditor({ from: 'add' })
  await press('保存')
  await isToasted('无商品编辑权限')
  relaunch('pages/home/home')
  await nextTick()
  await openEditor({ search: TEA })
  await press('保存')
  expect(await news()).not.toEqual([])
})

test('a copy keeps all but names and codes', async () => {
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  // It stands under its old one until it is saved.
  await enter('货号', 'unsaved')
  await press('复制新增')
  await shown('商品新增')
  await vi.waitUntil(() => valueOf('规格') === '350ml')
  expect(['货号', '自编码', '品名', '助记码'].map(valueOf)).toEqual(['', '', '', ''])
  expect([valueOf('售价'), valueOf('库存数量')]).toEqual(['2', '0'])
  read(TEA)
  await vi.waitUntil(() => valueOf('品名') === '山野蜂蜜柚子茶480g')
  // The values of the tea go with its code, but the form falls back to the copied goods and not to
  // an empty one: price 2 and 350ml are there again.
  read('nobody-1')
  await vi.waitUntil(() => valueOf('品名') === '')
  expect([valueOf('助记码'), valueOf('售价'), valueOf('规格')]).toEqual(['', '2', '350ml'])
  await press('更多属性')
  // A copy has no record of its own yet, so there is nothing to delete. The original must not be
  // deleted in its place.
  await press('删除当前商品')
  expect(await news()).toEqual(['请先保存或进入编辑后的商品'])
  await enter('货号', ' copy-1 ')
  await enter('品名', '矿泉水礼盒')
  await press('基本资料')
  await enter('库存数量', '7')
  await press('保存')
  await isOn(SUCCESS)
  expect(await onFile('copy-1')).toMatchObject({ StockQty: 7, SalePrice: 2 })
})

test('an edited goods is saved under its id, and a code that is not on file is added', async () => {
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  await enter('售价', '2.5')
  await press('保存')
  await isOn('pages/home/home')
  expect(await news()).toEqual(['保存成功'])
  expect(await onFile(WATER)).toMatchObject({ Id: 1, SalePrice: 2.5 })

  // Without an id, a code that is not on file opens the editor for a new goods, filled with what
  // the library knows.
  await openEditor({ code: TEA })
  expect([valueOf('货号'), valueOf('品名')]).toEqual([TEA, '山野蜂蜜柚子茶480g'])
})

test('a self code that was made of the code is stored', async () => {
  backend = await loggedInBackend('morvel')
  await getOperatorGrant()
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  const buttons = rowOf('自编码')?.querySelectorAll<HTMLElement>('button') ?? []
  for (const button of buttons) if (button.textContent.trim() === '生成') button.click()
  // The self code is made of the last five digits of 6901000001001.
  await vi.waitUntil(() => valueOf('自编码') === '01001')
  await press('保存')
  expect(await news()).toEqual(['保存成功'])
  expect(await onFile(WATER)).toMatchObject({ SelfCode: '01001' })
})

test('a branch is not held up by what only the head office can put right', async () => {
  backend = await loggedInBackend('varsen', '1002')
  session.itemEditAuthority = true
  for (const tenant of backend.world.tenants) {
    // Goods of this kind would fail for the missing rate and the missing brand. Both fields are
    // locked for a branch, so `basicFaults` leaves those checks out. The change is made for each
    // tenant, so the one logged in is among them.
    Object.assign(goodsById(tenant, 1) ?? {}, { BusinessWay: 2, JointRate: null, BrandId: 0 })
  }
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  await press('保存')
  expect(await news()).toContain('保存成功')
})

test('a scan waits until the editor is ready for it', async () => {
  // The title appears while the settings are still on their way, so the scan below comes before
  // the editor is ready.
  backend.trouble = { delay: 150, path: 'item/setting' }
  open(EDITOR)
  await shown('商品新增')
  read(TEA)
  await vi.waitUntil(() => valueOf('品名') === '山野蜂蜜柚子茶480g')
  // Waits past the delay of 150 ms, so that a late end of the opening would show if it emptied the
  // code again.
  await pause(200)
  expect(valueOf('货号')).toBe(TEA)
})

test('a scanned code wins over one that is still being made up', async () => {
  await openEditor()
  backend.trouble = { delay: 200, path: 'CreateAutoItemCode' }
  const buttons = rowOf('货号')?.querySelectorAll('button, [role=button]') ?? []
  for (const button of buttons)
    if (button.textContent.trim() === '生成') (button as HTMLElement).click()
  read(TEA)
  await vi.waitUntil(() => valueOf('品名') === '山野蜂蜜柚子茶480g')
  // The made-up code takes 200 ms. After 250 ms it has arrived, and must have been dropped in
  // favour of the scanned one.
  await pause(250)
  expect(valueOf('货号')).toBe(TEA)
})

test('a scan changes nothing in a goods that is being saved', async () => {
  await openEditor({ from: 'copyAndAdd', item: { ItemCode: WATER } })
  await enter('货号', 'copy-2')
  await enter('品名', '矿泉水')
  backend.trouble = { delay: 100, path: 'createv2' }
  await press('保存')
  // Comes while the save is held up for 100 ms. The success screen must still tell of copy-2 and
  // not of the tea.
  read(TEA)
  await isOn(SUCCESS)
  expect(topScreen()?.options.params).toMatchObject({ ItemCode: 'copy-2' })
})

test('a goods whose answer says nothing can be looked for, and stays as entered', async () => {
  await openEditor({ from: 'copyAndAdd', item: { ItemCode: WATER } })
  await enter('货号', 'copy-3')
  await enter('品名', '矿泉水')
  const heard = vi.fn<() => void>()
  eventOn('updateSalePrice', heard)
  backend.trouble = { terse: true, path: 'createv2' }
  await press('保存')
  expect(await news()).toEqual([expect.stringContaining('提交结果未知')])
  await isOn('pages/pageGoods/goodsEdit/goodsEdit')
  // The goods may have been stored although the answer doesn't say so, so the other screens are
  // told to load again.
  expect(heard).toHaveBeenCalledOnce()
  back()
  await vi.waitUntil(() => valueOf('货号') === 'copy-3')
})

test('a cost price that is confirmed twice is changed once', async () => {
  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  document.querySelector<HTMLElement>('[aria-label=修改成本价]')?.click()
  const form = await vi.waitUntil(() => document.querySelector('form.edit-popup'))
  // The first key replaces the old price.
  const input = form.querySelector('input')
  await vi.waitFor(() => expect(input?.selectionEnd).toBe(input?.value.length))
  expect(input?.selectionStart).toBe(0)
  // The two events follow each other without a pause, before the first request can be answered.
  for (let tap = 0; tap < 2; tap++) form.dispatchEvent(new Event('submit', { cancelable: true }))
  await isToasted('成本价调整成功')
  // Counts the requests and not the messages, since a second sheet would change the cost price
  // again.
  const sheets = backend.received.filter(({ path }) => /CostAdjustSheet\/create/i.test(path))
  expect(sheets).toHaveLength(1)
})

test('a goods whose record could not be loaded cannot be saved', async () => {
  // Only the record itself fails to load. An editor filled with defaults could overwrite the
  // goods, so the screen offers to load again instead of a form.
  backend.trouble = { status: 400, path: 'api/v1/item/1' }
  open(EDITOR, { code: WATER, id: 1 })
  await shown('商品加载失败')
  backend.trouble = {}
  await press('重新加载')
  await vi.waitUntil(() => document.body.textContent.includes('复制新增'))
  expect(valueOf('货号')).toBe(WATER)
})

test('a document gets the goods back that it had filed', async () => {
  const item = { ItemCode: '777', ItemName: '手工麻花', Price: 6, BusinessWay: 2 }
  const supplier = { VendorId: 3, VendorName: '宁波晨光食品批发有限公司' }
  const ask = { from: 'OCRItemAdd', isSheetItemAdd: true, ...supplier } as const
  // Opens the editor and promises the filed goods. The promise is awaited only after the save, as
  // it can't be fulfilled earlier.
  const answer = pick('newGoods', { ...ask, item })
  await shown('经营方式: 联营')
  expect([valueOf('进价'), valueOf('供应商')]).toEqual(['6', supplier.VendorName])
  await enter('售价', '9.9')
  // A rate of 120 lies outside 0 to 100 and stops the save. The form stays open, so the 12 entered
  // next can be saved.
  await enter('扣率%', '120')
  await press('保存')
  expect(await news()).toEqual(['扣率必须介于0~100之间'])
  await enter('扣率%', '12')
  await press('保存')
  expect(await answer).toMatchObject({ ItemCode: '777', ItemName: '手工麻花', PurcPrice: 6 })
  // Such goods have no stock to be kept within limits.
  expect(sent('createv2')).toMatchObject({ BusinessWay: 2, UpperStock: 0, JointRate: 12 })

  // As after a reload of the page, when no document waits.
  relaunch(EDITOR, { ...ask, item: { ...item, ItemCode: '778' } })
  await vi.waitUntil(() => valueOf('货号') === '778')
  await enter('售价', '9.9')
  await enter('扣率%', '12')
  await press('保存')
  // With nobody waiting for the goods, the save ends on the success screen as for any new goods.
  await isOn(SUCCESS)
})

test('goods whose answer got lost are filed once, and still go into the document', async () => {
  const answer = pick('newGoods', { search: '777' })
  await vi.waitUntil(() => valueOf('货号') === '777')
  await enter('品名', '手工麻花')
  await enter('进价', '6')
  await enter('售价', '9.9')
  await chooseSupplier('宁波晨光食品批发有限公司')
  // The first save reaches the backend and only its answer is lost. The second must find the goods
  // already on file and hand its id to the document, not fail on a code that is taken.
  loseAnswers('createv2', 1)
  await press('保存')
  expect(await news()).toEqual(['网络错误'])
  await press('保存')
  expect(await answer).toMatchObject({ ItemCode: '777', ItemId: (await onFile('777'))?.Id })
})

test('photographed goods cost members what others pay, and are traded as their supplier does', async () => {
  const supplier = { VendorId: 3, VendorName: '宁波晨光', BusinessWay: 2, JointRate: 12 }
  // The item brings no member price, so the 9.9 expected below can only come from the sale price.
  const item = { ItemCode: '777', ItemName: '手工麻花', PurcPrice: 6, SalePrice: 9.9, ...supplier }
  void pick('newGoods', { from: 'OCRItemAdd', item })
  await shown('经营方式: 联营')
  await press('保存')
  await vi.waitUntil(() => sent('createv2'))
  const traded = { BusinessWay: 2, IsStock: 'N', JointRate: 12 }
  expect(sent('createv2')).toMatchObject({ SalePrice: 9.9, VipPrice: 9.9, ...traded })
})

test('a picture belongs to the goods that it was chosen for', async () => {
  // Gives the test control over when an upload ends and with what answer, so it can look at the
  // screen in between.
  let finish: (body: string) => void = () => undefined
  const abort = vi.fn<() => void>()
  const upload = ({ onProgress }: HttpUpload) => ({
    answer: new Promise<{ status: number; body: string }>((resolve) => {
      finish = (body) => resolve({ status: 200, body })
      // Progress is reported a moment later, after `upload` has returned, as a real transfer would
      // do.
      void Promise.resolve(50).then(onProgress)
    }),
    abort,
  })
  const choose = vi.fn(async () => [{ path: 'blob:1', type: 'image/heic', mark: '' }])
  const { platform } = await import('@/common/wxp')
  usePlatform({
    pictures: { ...platform.pictures, choose, compress: async (path) => path },
    http: { ...platform.http, upload },
  })
  const picture = () => document.querySelector('.picture-field img')?.getAttribute('src')

  await openEditor({ code: WATER, id: 1 }, '商品编辑')
  const stored = picture()
  const chooseAnother = async () => {
    document.querySelector<HTMLElement>('.picture-field button')?.click()
    await vi.waitFor(() => expect(choose).toHaveBeenCalled())
    await nextTick()
  }
  await chooseAnother()
  expect(await news()).toEqual(['图片必须是png或者jpg格式'])
  choose.mockResolvedValue([{ path: 'blob:1', type: 'image/png', mark: '' }])
  await chooseAnother()
  await vi.waitUntil(() => picture() === 'blob:1')
  await press('保存')
  // A save during the upload sends nothing, as the goods would be stored without its new picture.
  expect(sent('editv2')).toBeUndefined()
  // A refused upload brings back the picture that was stored before. A successful one, below,
  // replaces the local preview by the path from the answer.
  finish('{"Code":1}')
  await vi.waitUntil(() => picture() === stored)
  await chooseAnother()
  await vi.waitUntil(() => picture() === 'blob:1')
  finish('{"Code":0,"Data":"/new.png"}')
  await vi.waitUntil(() => picture() === '/new.png')

  await chooseAnother()
  await vi.waitUntil(() => picture() === 'blob:1')
  expect(abort).not.toHaveBeenCalled()
  // Leaving the editor ends the upload that is still running, so its picture can't reach a goods
  // opened later.
  relaunch('pages/home/home')
  await vi.waitUntil(() => abort.mock.lastCall)
})

// The parts may be separated by dots or by #. The third is the operator and the last the goods:
// with 1001 the editor opens, with 1003 the login comes first and receives both.
test.each([
  ['80001.80001.1001.6901000001001', EDITOR],
  ['x#80001#1003#6901000001001', 'pages/login/login'],
])('the code on a shelf %s leads to %s', async (scene, route) => {
  open(EDITOR, { scene })
  await isOn(route)
  if (route !== EDITOR) {
    expect(topScreen()?.options).toMatchObject({ OperatorCode: '1003', ItemCode: WATER })
  } else await shown('商品编辑')
})
