/*
 * Tests the supplier editor, list and detail against a simulated back end whose stored suppliers
 * can be changed directly. Most tests prepare a stored supplier through `edit`, type into the
 * form, confirm, and then look at either the message shown or the request sent. Each has to log in
 * before `tenantOf` can find the tenant by the session.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import { partnersOf } from '../../../backend/partners'
import type { Backend } from '../../../backend/server'
import { dialogState } from '@/platform/browser/dialogs'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { session } from '@/common/session'
import { pause, platform } from '@/common/wxp'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, enter, field, openScreen, sentTo, shown } from '@/kit/testing'
import AddSupplierType from './addSupplierType/addSupplierType.vue'
import SupplierDetail from './supplierDetail/supplierDetail.vue'
import SupplierList from './supplierList/supplierList.vue'

const EDITOR = 'pages/pageSupplier/addSupplierType/addSupplierType'
const LIST = 'pages/pageSupplier/supplierList/supplierList'

beforeAll(() =>
  showScreens({
    [EDITOR]: AddSupplierType,
    [LIST]: SupplierList,
    'pages/pageSupplier/supplierDetail/supplierDetail': SupplierDetail,
  }),
)

type Edition = keyof typeof tenants

/**
 * Returns the tenant of the simulated world itself, so changes made to it are changes to what is
 * stored. The error points to a test that skipped the login.
 */
const tenantOf = ({ world }: Backend) => {
  const tenant = world.tenants.find(({ id }) => id === session.tenantId)
  if (!tenant) throw new Error('Nobody is logged in')
  return tenant
}

/**
 * New and edited suppliers are both saved by this one call.
 */
const sent = (backend: Backend) => sentTo(backend, '/CreateVendor')

/** Opens the editor on the first supplier but one, stored with these changes. */
async function edit(edition: Edition, changes: object) {
  const backend = await loggedInBackend(edition)
  // Changes the stored supplier in place and opens the editor on that same object, so form and
  // back end start out agreeing. A change to undefined counts too: it blanks the stored value.
  const supplierObj = Object.assign(partnersOf(tenantOf(backend)).suppliers[1] ?? {}, changes)
  await openScreen(EDITOR, { supplierObj }, '确定')
  return backend
}

test.each<[Edition, object]>([
  ['varsen', { Status: 'Y' }],
  ['quaden', { Status: '0' }],
])('a new supplier on %s gets a free code and the usual terms, once', async (edition, own) => {
  const backend = await loggedInBackend(edition)
  await openScreen(EDITOR, {}, '确定')
  // The code is filled in later, not by the tap itself, hence the wait.
  await tap('生成')
  await vi.waitUntil(() => field('编码').value === 'G0074')
  await enter('名称', ' 宁波海产 ')
  // The answer takes 700 ms and the second tap comes after 600, while the first request is still
  // under way. It must not create a second supplier.
  backend.trouble = { delay: 700, path: 'CreateVendor' }
  await tap('确定')
  await pause(600)
  await tap('确定')
  // A single screen remains once the editor has closed.
  await vi.waitUntil(() => textsOf('.screen').length === 1)
  const terms = { DeliveryCycle: '7', SettlementMethod: 0, SettlementCycle: '30', AppointPrice: 0 }
  const states = { AccountStatus: 'Y', ...own }
  const named = { Id: 0, Code: 'G0074', Name: '宁波海产', OperId: session.operatorId, Type: 0 }
  // The list must hold exactly one request, and the name arrives without its blanks.
  expect(sent(backend)).toEqual([
    expect.objectContaining({ ...named, ...terms, ...states, JointRate: '' }),
  ])
  // The minimum is left out for a supplier of type 0.
  expect(sent(backend)[0]).not.toHaveProperty('MinAmount')
})

// The cases sit close to the limits. A rate of 0.004 is too low, though 0.005 is accepted further
// down as 0.01, and 100.005 is too high. The phone number is one digit short of one that passes.
// Salesman 7 and type 4 are stored, yet they are refused as if nothing had been chosen.
test.each<[Edition, stored: object, entries: Record<string, string>, message: string]>([
  ['varsen', {}, { 名称: '' }, '名称字段是必需的，请填写'],
  ['varsen', {}, { 送货周期: '' }, '送货周期字段是必需的，请填写'],
  ['varsen', { SettlementMethod: 1 }, { 结算账期: '' }, '结算账期是必需的，请填写'],
  ['varsen', { SettlementMethod: 3 }, { 结算日期: '' }, '结算日期是必需的，请填写'],
  ['varsen', { OperId: 7 }, {}, '业务员字段是必需的，请填写'],
  ['varsen', { Type: 4 }, {}, '经营方式字段是必需的，请填写'],
  ['varsen', {}, { 联系电话: '0571-880012' }, '请输入正确的手机号'],
  ['varsen', { Code: '000' }, {}, '供应商[自采供应商]为系统内置供应商，无法编辑与删除！'],
  ['morvel', { Type: 3 }, { '默认扣率%': '0.004' }, '默认扣率必须介于0.01~100之间'],
  ['morvel', { Type: 3 }, { '默认扣率%': '100.005' }, '默认扣率必须介于0.01~100之间'],
  ['rt', {}, { 助记码: ' ' }, '助记码字段是必需的，请填写'],
  ['rt', {}, { 助记码: 'A-1' }, '助记码只能为数字或字母'],
])('on %s, stored as %j, %j is refused', async (edition, stored, entries, message) => {
  const backend = await edit(edition, stored)
  for (const [label, text] of Object.entries(entries)) await enter(label, text)
  await tap('确定')
  expect(await confirmed()).toBe(message)
  // The refusal must come before any request goes out.
  expect(sent(backend)).toEqual([])
})

// The text can be submitted in two ways, by the button or by leaving and choosing to save, and
// both have to run the same check.
test.each([[['确定']], [['[aria-label=返回]', '保存']]])(
  'a text that its field refuses is neither saved nor lost by %j',
  async (steps) => {
    const backend = await edit('varsen', {})
    await enter('送货周期', '1.2.3')
    // Cleared so that the message awaited below can only come from these steps.
    dialogState.toast = ''
    for (const step of steps) await tap(step)
    await vi.waitUntil(() => dialogState.toast === '送货周期只能输入数字')
    // The cursor goes back to the refused field, so the operator can correct it there.
    expect(document.activeElement).toBe(field('送货周期'))
    expect(sent(backend)).toEqual([])
  },
)

test('whoever leaves changes behind may save them first', async () => {
  const backend = await edit('rt', {})
  await enter('联系人', '王小燕')
  await tap('[aria-label=返回]')
  await tap('保存')
  await vi.waitUntil(() => textsOf('.screen').length === 1)
  expect(sent(backend)).toMatchObject([{ Contacts: '王小燕' }])
})

test('a code that is taken is refused, and what was typed stays', async () => {
  await loggedInBackend()
  await openScreen(EDITOR, {}, '确定')
  await enter('编码', 'G0001')
  await enter('名称', '宁波海产')
  await tap('确定')
  expect(await confirmed()).toBe('供应商编码已存在，请重新输入')
  expect([field('编码').value, field('名称').value]).toEqual(['G0001', '宁波海产'])
})

// What is typed is tidied before it is saved: 0.005 is rounded to 0.01, and a phone number loses
// its blanks, its invisible direction marks and its full-width digits. On rt a changed name yields
// a new mnemonic without the brackets, AQJNSCA1, unless one was typed. Entering the same name
// again leaves the stored AQ alone.
test.each<[Edition, stored: object, entries: Record<string, string>, saved: object]>([
  ['morvel', { Type: 3 }, { '默认扣率%': '0.005' }, { JointRate: 0.01 }],
  ['varsen', {}, { 联系电话: '0571-8800123' }, { Phone: '0571-8800123' }],
  ['varsen', {}, { 联系电话: '\u202A１３９ 0571 8123\u202C' }, { Phone: '13905718123' }],
  ['varsen', { Type: 2, MinAmount: 500 }, {}, { MinAmount: 500 }],
  // What is stored isn't known, so it must not become 0.
  ['varsen', { Type: 2, MinAmount: undefined }, {}, { MinAmount: undefined }],
  ['varsen', { Type: 2, MinAmount: undefined }, { 保底销售额: '80' }, { MinAmount: '80' }],
  ['rt', { Status: '2' }, {}, { Status: '2' }],
  ['rt', {}, { 名称: '阿强（江南）水产A1', 助记码: 'A Q1' }, { Mnemonic: 'AQ1' }],
  ['rt', {}, { 名称: '阿强（江南）水产A1' }, { Mnemonic: 'AQJNSCA1' }],
  ['rt', { Name: '阿强水产', Mnemonic: 'AQ' }, { 名称: '阿强水产' }, { Mnemonic: 'AQ' }],
])('on %s, stored as %j, with %j it saves %j', async (edition, stored, entries, saved) => {
  const backend = await edit(edition, stored)
  for (const [label, text] of Object.entries(entries)) await enter(label, text)
  await tap('确定')
  await vi.waitUntil(() => sent(backend).length > 0)
  // The round trip through JSON drops undefined fields, as happens to a request; otherwise
  // `toMatchObject` would insist on the key. The next line then checks that an unknown minimum
  // really is absent.
  expect(sent(backend)[0]).toMatchObject(JSON.parse(JSON.stringify(saved)) as object)
  expect(sent(backend)[0]?.MinAmount).toBe((saved as { MinAmount?: unknown }).MinAmount)
})

test('a rate and a minimum that two people change are both stored', async () => {
  const backend = await edit('morvel', { Type: 2, JointRate: 12.5, MinAmount: 100 })
  await enter('默认扣率%', '10')
  // Someone else raises the minimum from 100 to 500 while the editor is open. Saving must send the
  // new rate of 10 without putting the old 100 back.
  Object.assign(partnersOf(tenantOf(backend)).suppliers[1] ?? {}, { MinAmount: 500 })
  await tap('确定')
  await vi.waitUntil(() => sent(backend).length > 0)
  const [terms] = sent(backend)
  // `Number` evens out values that may be sent as text or as numbers.
  expect([terms?.JointRate, terms?.MinAmount].map(Number)).toEqual([10, 500])
})

test('without the salesmen there is nothing to save', async () => {
  const backend = await loggedInBackend()
  // Without the list of salesmen the form isn't shown at all, so there is no button to save with.
  backend.trouble = { status: 400, path: 'GetOperatorList' }
  await openScreen(EDITOR, {}, '加载失败')
  expect(textsOf('.screen button')).not.toContain('确定')
  backend.trouble = {}
  await tap('重新加载')
  await shown('确定')
})

test('a scanned goods leads to its supplier, whose changes show in detail and list', async () => {
  const backend = await loggedInBackend()
  const tenant = tenantOf(backend)
  const [goods, orphan] = goodsOf(tenant).goods
  if (!goods || !orphan) throw new Error('No goods')
  Object.assign(goods, { VendorCode: 'G0003' })
  Object.assign(orphan, { VendorCode: '' })
  // The spy still calls the real method and records the listener. `scan` looks up the latest one
  // each time, so it reaches whichever screen listened last.
  const listen = vi.spyOn(platform.scanner, 'listen')
  const scan = (code: string) => listen.mock.lastCall?.[0](code)
  await openScreen(LIST, {}, '【000】')
  // Without a listener `scan` would do nothing and raise no error, so the list has to be listening
  // first.
  await vi.waitUntil(() => listen.mock.calls.length > 0)
  scan(orphan.Code)
  expect(await confirmed()).toBe('该商品档案内未保存供应商信息，请核实！')
  scan(goods.Code)
  // The scan narrows the list to the one supplier of these goods.
  await vi.waitUntil(() => textsOf('.record-row').length === 1)

  await tap('.record-row')
  await shown('账款状态')
  // Replaced so that no call is started; only the address handed over matters.
  const call = vi.spyOn(platform.system, 'openUrl').mockReturnValue()
  await tap('.call-head button')
  expect(call).toHaveBeenCalledWith('tel:13905710004')
  await tap('[aria-label=编辑]')
  await shown('确定')
  await enter('联系电话', '')
  await enter('联系人', '新联系人')
  await tap('确定')
  // The editor has closed and the detail already shows the emptied phone number as unknown. The
  // list underneath has to follow as well, with its own wording for a missing number.
  await shown('未知')
  await vi.waitUntil(() => textsOf('.record-row')[0]?.includes('新联系人'))
  expect(textsOf('.record-row')[0]).toContain('电话：暂无')
})

// Operator 1003 works in a store, where the asterisk in the list marks a supplier of the head
// office.
test.each<[Edition, isShown: boolean]>([
  ['varsen', false],
  ['rt', true],
])("a store on %s may edit the head office's suppliers: %s", async (edition, isShown) => {
  await loggedInBackend(edition, '1003')
  await openScreen(LIST, {}, '【000】')
  expect(textsOf('.record-row')[0]).toContain('*【000】')
  await tap('.record-row')
  // The detail has to be loaded first, or the missing edit button would prove nothing.
  await shown('备注')
  expect(document.querySelector('[aria-label=编辑]') !== null).toBe(isShown)
})
