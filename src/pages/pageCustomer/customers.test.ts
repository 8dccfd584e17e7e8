/*
 * Drives the customer screens on a simulated backend, from the form and the list to agreed prices,
 * the mall code and the picker. The screens are registered by route once, before the tests, and
 * each test that opens one logs in first. Input goes in by field label or button text, as an
 * operator would do it; results are read from messages, drawn texts, recorded requests or the
 * promise of a picker.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { partnersOf } from '../../../backend/partners'
import { loggedInBackend, loseAnswers, type tenants } from '../../../backend/testing'
import { pick } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { session } from '@/common/session'
import { pause, platform, relaunch, topScreen } from '@/common/wxp'
import { confirmMessage, showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, enter, field, openScreen, sentTo, shown } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import CustomerType from '../customerType/customerType.vue'
import GoodsSelect from '../pageGoods/goodsSelect/goodsSelect.vue'
import CustomerAppointPrice from './customerAppointPrice/customerAppointPrice.vue'
import CustomerDetail from './customerDetail/customerDetail.vue'
import CustomerList from './customerList/customerList.vue'
import OrderingMallCode from './orderingMallCode/orderingMallCode.vue'
import { maskedContact, maskedPhone } from '@/kit/masked'
import AddCustomerType from '../addCustomerType/addCustomerType.vue'

const EDITOR = 'pages/addCustomerType/addCustomerType'
const LIST = 'pages/pageCustomer/customerList/customerList'
const PRICES = 'pages/pageCustomer/customerAppointPrice/customerAppointPrice'
const MALL = 'pages/pageCustomer/orderingMallCode/orderingMallCode'

beforeAll(() =>
  showScreens({
    [EDITOR]: AddCustomerType,
    [LIST]: CustomerList,
    'pages/pageCustomer/customerDetail/customerDetail': CustomerDetail,
    [PRICES]: CustomerAppointPrice,
    [MALL]: OrderingMallCode,
    [pickerRoutes.goodsSelect]: GoodsSelect,
    [pickerRoutes.customer]: CustomerType,
  }),
)

type Edition = keyof typeof tenants

/**
 * Entries that the form accepts, keyed by field label. A test overrides or adds one, so a refusal
 * can only come from that one.
 */
const right = { 编码: 'K100', 名称: '江边烧烤', 联系电话: '13900001111' }

async function enterNew(entries: object) {
  await openScreen(EDITOR, {}, '保存')
  // An overriding entry keeps its place in the order, and a label that is not in the valid set is
  // filled in last.
  for (const [label, text] of Object.entries({ ...right, ...entries })) await enter(label, text)
  await tap('保存')
}

const rate = '【折扣/加点】率(%)'
const wrongRate = '【折扣/加点】率必须输入大于等于80且小于等于1000的整数'

test.each<[Edition, entries: object, message: string]>([
  ['varsen', { 编码: '' }, '编码字段是必需的，请填写'],
  ['varsen', { 编码: 'K-1' }, '编码只能输入字母和数字'],
  ['varsen', { 联系电话: '0571-8800123' }, '联系电话只能输入数字'],
  ['varsen', { 联系电话: '139000011112' }, '请输入正确的联系电话！'],
  ['varsen', { 编码: 'K001' }, '客户编码已存在，请重新输入'],
  ['dalvo', { [rate]: '79' }, wrongRate],
  ['dalvo', { [rate]: '1001' }, wrongRate],
])('a new customer on %s with %j is refused', async (edition, entries, message) => {
  await loggedInBackend(edition)
  // The limit is the lower bound named in the message, so 79 and 1001 are the nearest whole
  // numbers outside the range.
  session.discountLimit = 80
  await enterNew(entries)
  expect(await confirmed()).toBe(message)
  // A refusal must leave the form open with what was typed.
  expect(field('名称').value).toBe(right.名称)
})

test('a tenant without areas hears where to add them', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { terse: true, path: 'SelectAreaList' }
  await enterNew({})
  expect(await confirmed()).toMatch('请先到后台-》区域管理添加信息')
})

// A rate of 99.5 goes out as the whole number 100. A credit line of 0 is sent as 0, while a field
// left empty sends none.
test.each<[Edition, entries: object, terms: object]>([
  ['dalvo', { [rate]: '99.5' }, { Discount: 100, SettlementMethod: 0 }],
  ['varsen', {}, {}],
  ['varsen', { 信用额度: '0' }, { CreditLine: 0 }],
  ['quaden', {}, {}],
])('on %s a new customer with %j has the terms %j', async (edition, entries, terms) => {
  const backend = await loggedInBackend(edition)
  await enterNew(entries)
  await vi.waitUntil(() => textsOf('.screen').length === 1)
  const [{ Customer } = {}] = sentTo(backend, 'WholesalePre/Save')
  const { Discount, SettlementMethod, CreditLine } = Customer as Record<string, unknown>
  // For toEqual a property that is undefined equals a missing one, so empty terms demand that none
  // of the three has a value.
  expect({ Discount, SettlementMethod, CreditLine }).toEqual(terms)
  expect(Customer).toMatchObject({ Id: 0, Code: 'K100', AreaId: 1, AreaName: '市区', Status: 'Y' })
})

test('after a save without an answer, the list shows whether it was made', async () => {
  const backend = await loggedInBackend()
  // A long list draws only what is near the view.
  for (const tenant of backend.world.tenants) partnersOf(tenant).customers.splice(5)
  await openScreen(LIST, {}, '向阳小卖部')
  await tap('新增')
  await shown('保存')
  for (const [label, text] of Object.entries(right)) await enter(label, text)
  // The backend makes the customer, but the form doesn't hear of it and can't tell whether it may
  // send again.
  loseAnswers('WholesalePre/Save', 1)
  await tap('保存')
  await vi.waitUntil(() => dialogState.modal?.content.includes('提交结果未知'))
  // Declining keeps the form open with its entries, and nothing is sent a second time.
  await confirmMessage(false)
  expect(field('名称').value).toBe(right.名称)
  expect(sentTo(backend, 'WholesalePre/Save')).toHaveLength(1)
  // The row shows up in the list below although the form is still open, so the operator can see
  // that the save went through.
  await vi.waitUntil(() => textsOf('.record-row').some((row) => row.includes(right.名称)))
})

test('an edited customer keeps code, branch and unlimited credit, and shows the change in detail and list', async () => {
  const backend = await loggedInBackend()
  const [tenant] = backend.world.tenants
  const customer = tenant && partnersOf(tenant).customers[0]
  // Changes the record in the backend itself, before any screen has loaded it. An undefined credit
  // line stands for unlimited credit.
  Object.assign(customer ?? {}, { BranchId: 800012, CreditLine: undefined })
  await openScreen(LIST, {}, '向阳小卖部')
  await tap('.record-row')
  await shown('业务状态')
  await tap('[aria-label=编辑]')
  await shown('保存')
  await enter('名称', '向阳超市')
  await tap('保存')
  expect(await confirmed()).toBe('保存成功')
  const [sent] = sentTo(backend, 'WholesalePre/Save')
  expect(sent).toMatchObject({
    BranchId: 800012,
    Customer: { Id: 1, Code: 'K001', Name: '向阳超市' },
  })
  // The untouched field must be left out: any number in its place would end the unlimited credit.
  expect(sent?.Customer).not.toHaveProperty('CreditLine')
  // Once a limit has been typed, erasing it is a change too: the empty text is sent as 0 and not
  // left out as before.
  for (const line of ['500', '']) {
    await enter('信用额度', line)
    await pause(600)
    await tap('保存')
    expect(await confirmed()).toBe('保存成功')
    expect(sentTo(backend, 'WholesalePre/Save').at(-1)?.Customer).toMatchObject({
      CreditLine: Number(line),
    })
  }
  // The form stays open after saving, and both screens below it have taken over the new name by
  // then.
  await vi.waitUntil(() => textsOf('.record-row')[0]?.includes('向阳超市'))
  expect(textsOf('h2')).toContain('【K001】向阳超市')
  // What has been saved is no reason to stay.
  await tap('[aria-label=返回]')
  await shown('业务状态')
})

test('whoever is about to leave goods without a price can stay', async () => {
  await loggedInBackend()
  await openScreen(PRICES, { customerId: 1, branchId: 800010 }, '共6件商品')
  await tap('新增')
  await shown('选中20件商品')
  await tap('确认')
  await shown('未保存')
  // A closed dialog can remain in the document as inert, so only one without that attribute counts
  // as a question.
  const question = () => document.querySelector('[role=dialog]:not([inert])')?.textContent
  await tap('[aria-label=返回]')
  expect(question()).toContain('确认退出吗？')
  await tap('取消')
  // After declining, the question is gone and the screen with the unsaved goods is still on top.
  expect(question()).toBeUndefined()
  expect(topScreen()?.route).toBe(PRICES)
})

// A number of six or more digits keeps its first three and last three around five stars, so 123456
// becomes 123*****456. Five digits or a number with a hyphen stay as they are, and null becomes an
// empty text.
test('the list masks contacts', () => {
  const phones = ['13905710900', '123456', '0571-8800123', '12345', null]
  expect(phones.map(maskedPhone)).toEqual([
    '139*****900',
    '123*****456',
    '0571-8800123',
    '12345',
    '',
  ])
  expect(['欧阳文', '王', null].map(maskedContact)).toEqual(['欧**', '王', ''])
})

test("the mall's code goes into the album, with the account while it is new", async () => {
  await loggedInBackend('dalvo')
  await openScreen(MALL, { customerId: 2 }, '保存图片')
  // The second customer gets the code without any account lines; the first, opened next, has them.
  expect(textsOf('.mall-code p')).toEqual([])
  await openScreen(MALL, { customerId: 1 }, '登录用户名：13905710900')
  // The album refuses once, which leads to the message; the spy still records what was handed
  // over, an image as a data URL.
  const save = vi.spyOn(platform.album, 'save').mockRejectedValueOnce(new Error('denied'))
  await tap('保存图片')
  await vi.waitUntil(() => dialogState.toast === '图片保存失败')
  expect(save).toHaveBeenCalledWith(expect.stringMatching(/^data:image\/png;base64,iVBOR/))
})

const clerk = { Id: 8000103, Name: '王小燕' }
const owner = { Id: 8000101, Name: '林晓梅' }

// Without a salesman on the document, or with the customer's own, nothing is asked. Another one
// raises the question, and the answer decides, unless noChangeWorker keeps him unasked.
test.each<[given: object | undefined, answer: boolean | undefined, worker: object]>([
  [undefined, undefined, owner],
  [owner, undefined, owner],
  [clerk, true, owner],
  [clerk, false, clerk],
  [{ ...clerk, noChangeWorker: true }, undefined, clerk],
])(
  'a document with salesman %j, asked and told %s, goes on with %j',
  async (given, yes, worker) => {
    await loggedInBackend()
    relaunch('pages/home/home')
    // The pick isn't awaited here, since it settles only after the choice on the screen that it
    // opens.
    const answer = { of: pick('customer', { workerObj: given as typeof clerk | undefined }) }
    await shown('四季便利店')
    // No row is tapped, so the confirmation takes the customer that is chosen from the start.
    await tap('确定')
    if (yes !== undefined) {
      await vi.waitUntil(() => dialogState.modal)
      expect(dialogState.modal?.content).toBe('是否替换当前业务员？')
      dialogState.modal?.answer(yes)
    }
    expect(await answer.of).toMatchObject({ Name: '向阳小卖部', workerObj: worker })
  },
)

test('a customer whom a colleague has just added can be searched', async () => {
  const backend = await loggedInBackend()
  relaunch('pages/home/home')
  const answer = { of: pick('customer') }
  await shown('四季便利店')
  // The customer is added after the picker has loaded its list, so filtering the loaded rows would
  // not find it: the search has to ask the backend.
  for (const tenant of backend.world.tenants) {
    const { customers } = partnersOf(tenant)
    customers.push(...customers.slice(0, 1).map((one) => ({ ...one, Id: 900, Name: '诸暨饭店' })))
  }
  await enter('[type=search]', '诸暨')
  await tap('搜索')
  await shown('诸暨饭店')
  await tap('确定')
  expect(await answer.of).toMatchObject({ Id: 900 })
})
