/*
 * Runs the picker screens against a test backend and checks what their openers are answered.
 * Before each test the app goes back to the home screen, logs in afresh and reloads the branches,
 * so recent picks and backend trouble start anew. `choose` opens a picker, does the given taps and
 * yields the answer; `openPicker` and `pick` leave the screen open, for tests that look at it or
 * interfere midway. The cases cover defaults, searches, recent picks, failed loading and suppliers
 * created while the picker is open.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { partnersOf } from '../../../backend/partners'
import type { Backend } from '../../../backend/server'
import { loggedInBackend, tenants } from '../../../backend/testing'
import { login } from '@/bll/account'
import { eventEmit } from '@/common/broadcast'
import { setCache } from '@/common/newCache'
import { pick } from '@/common/pick'
import type { Pickers } from '@/common/pickers'
import { session } from '@/common/session'
import { pause, platform, relaunch } from '@/common/wxp'
import { confirmMessage, tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { choose, marked, openPicker, recent, showPickers } from '@/kit/picker/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { operatorBack } from '@/platform/screens/stack'
import BranchList from '../pageUser/branchList/branchList.vue'
import SaleMan from '../saleMan/saleMan.vue'
import UserType from '../userType/userType.vue'
import SupplierType from './supplierType.vue'

let backend: Backend

// One component serves both `supplier` and `suppliers`, so a change to it has to hold for a single
// answer and for a list.
beforeAll(() => {
  showPickers({
    supplier: SupplierType,
    suppliers: SupplierType,
    operator: UserType,
    salesman: SaleMan,
    branch: BranchList,
  })
})

beforeEach(async () => {
  relaunch('pages/home/home')
  backend = await loggedInBackend()
  await refreshBranches()
})

/**
 * Id and name must agree with a supplier of the backend: the tests tap the name and compare the
 * Id.
 */
const ningbo = { Id: 3, Name: '宁波晨光食品批发有限公司' }
/**
 * Id 0 stands for nothing chosen yet. The picker then marks a default, the supplier with code 000.
 */
const none = { Id: 0, Name: '' }
const isListed = ({ path }: Backend['received'][number]) => path.endsWith('GetVendorList')

// Answers are compared with `toMatchObject`, so a row names just the fields it cares about;
// `undefined` means that confirming yields nothing. With no taps listed, 确定 alone is tapped and
// the marked default is the answer. An Id of '3' finds the supplier with Id 3 and comes back as a
// number, with the fields of the list. Several come in an order other than that of the taps:
// 自采供应商, tapped last, precedes the one chosen before. Tapping a supplier after 全部 leaves that
// supplier alone.
test.each<[keyof Pickers, object, taps: string[], answer: unknown]>([
  ['supplier', { current: none }, [], { Id: 1, Code: '000' }],
  ['supplier', { current: { ...ningbo, Id: '3' } }, [], { ...ningbo, Type: 0, JointRate: 0 }],
  // Whoever only looks takes nothing else in place of what isn't on offer any more.
  ['supplier', { current: ningbo, VenderType: '3' }, [], undefined],
  ['supplier', { VenderType: '3' }, [], { Id: 21, Type: 3, JointRate: 12.5 }],
  ['supplier', { current: none, showAllItem: true }, [], { Id: 0, Name: '全部' }],
  ['supplier', {}, [ningbo.Name], ningbo],
  ['operator', { current: none }, [], { Name: '林晓梅' }],
  ['operator', {}, ['陈志强'], { Name: '陈志强' }],
  ['operator', { current: { Id: 7, Name: '前同事' } }, [], undefined],
  ['salesman', {}, [], { Id: 2, Name: '马超' }],
  ['branch', { current: { Id: 800011, Name: '文三路店' } }, [], { Name: '文三路店', Type: 'S' }],
  ['suppliers', {}, [ningbo.Name], [ningbo]],
  ['suppliers', { current: [ningbo] }, ['自采供应商'], [{ Code: '000' }, ningbo]],
  ['suppliers', { showAllItem: true }, ['全部', ningbo.Name], [ningbo]],
])('%s asked with %j, after tapping %j', async (kind, ask, taps, answer) => {
  const { tenantId, branchId, operatorId } = session
  // The salesman row expects Id 2 without a tap, and gets it from this entry. The key is made of
  // the session, so it can be written only after the login, and has to be there before the picker
  // opens.
  setCache({ id: `salemancacheid-${tenantId}-${branchId}-${operatorId}`, value: { Id: 2 } })
  const given = await choose(kind, ask, ...taps, '确定')
  // `toMatchObject` takes no `undefined`, so the rows without an answer need a check of their own.
  if (answer) expect(given).toMatchObject(answer)
  else expect(given).toBeUndefined()
})

test('what is chosen already is no news', async () => {
  const confirm = async (answer: Promise<unknown>) => {
    // Until the list has come nothing is marked, and a tap on 确定 would confirm nothing.
    await vi.waitUntil(() => marked().length > 0)
    await tap('确定')
    return answer
  }
  expect(await confirm(pick('supplier', { current: ningbo }))).toBeUndefined()
  expect(await confirm(pick('suppliers', { current: [ningbo] }))).toBeUndefined()
  // Here the default differs from what the opener had, Id 0, so confirming it is an answer.
  expect(await confirm(pick('supplier', { current: none }))).toMatchObject({ Code: '000' })
})

test('a search leaves nothing to be chosen out of sight', async () => {
  const { answer } = await openPicker('supplier', { current: none })
  const search = async (text: string) => {
    const input = document.querySelector<HTMLInputElement>('.screen:not([inert]) [type=search]')
    // Setting the value from a script fires no event, so the input event has to be sent by hand.
    if (input) input.value = text
    input?.dispatchEvent(new Event('input'))
    await tap('确定')
  }
  // Two suppliers at least match 晨光, and the default that was marked is not among them. Confirming
  // must ask for a choice instead of answering with the hidden default.
  await search('晨光')
  expect(dialogState.modal?.content).toBe('请选择供应商')
  await confirmMessage()
  // The button takes a moment between two taps.
  await pause(1600)
  // This leaves one match, which is taken without being tapped.
  await search('宁波晨光')
  expect(await answer).toMatchObject(ningbo)
})

test('of several, those that are not on offer stay', async () => {
  // No supplier of the backend has this Id, so the operator can't see it in the list, nor take it
  // away unknowingly. A picker for one answers `undefined` in such a case.
  const closed = { Id: 999, Name: '已停用供应商' }
  const several = await choose('suppliers', { current: [closed] }, ningbo.Name, '确定')
  expect(several).toMatchObject([closed, ningbo])
})

test('several suppliers begin with none, and end with one at least', async () => {
  await openPicker('suppliers')
  expect(marked()).toEqual([])
  await tap('确定')
  expect(dialogState.modal?.content).toBe('请选择至少一个供应商')
  await confirmMessage()
})

test('recent picks are those of the tenant and the label, as far as they are on offer', async () => {
  // Picked in this order, they are listed the other way round below: the latest comes first.
  for (const name of ['杭州晨光食品批发有限公司', ningbo.Name]) {
    await choose('supplier', {}, name, '确定')
  }
  await choose('supplier', { showAllItem: true }, '全部', '确定')
  // A tap on a recent pick answers at once, without 确定, and with the full supplier. Picked again,
  // it is still listed once; 全部, picked just before, isn't listed at all.
  expect(await choose('supplier', {}, '.recent button')).toMatchObject({ ...ningbo, Type: 0 })
  await choose('operator', { name: '经手人' }, '陈志强', '确定')

  await openPicker('supplier')
  expect(recent()).toEqual([ningbo.Name, '杭州晨光食品批发有限公司'])
  operatorBack()
  // Neither recent supplier is on offer for this type, so none is shown.
  await openPicker('supplier', { VenderType: '3' })
  expect(recent()).toEqual([])
  operatorBack()
  await openPicker('operator', { name: '经手人' })
  expect(recent()).toEqual(['陈志强'])
  operatorBack()
  // Without the label 经手人 the same picker has a list of its own, still empty.
  await openPicker('operator')
  expect(recent()).toEqual([])
  operatorBack()

  // The same operator number at another tenant must not see the picks made above.
  await login('1001', 'demo', tenants.morvel)
  await openPicker('supplier')
  expect(recent()).toEqual([])
})

test('only the opener hears the answer, and leaving answers nothing', async () => {
  const { answer: left } = await openPicker('operator')
  operatorBack()
  expect(await choose('operator', {}, '陈志强', '确定')).toMatchObject({ Name: '陈志强' })
  // Awaited last, to show that the first opener got neither a promise without end nor the answer
  // of the second picker.
  expect(await left).toBeUndefined()
})

test('a list that could not be loaded says so, and can be loaded again', async () => {
  // Set before the picker opens, as that is when the list is asked for.
  backend.trouble = { status: 400, path: 'GetVendorList' }
  const answer = pick('supplier')
  const failure = '加载失败服务器错误（400）'
  await vi.waitUntil(() => textsOf('.screen:not([inert]) .load-failed p').includes(failure))
  // It needs no dialog besides.
  await pause(0)
  expect(dialogState.modal).toBeNull()
  backend.trouble = {}
  await tap('重新加载')
  await vi.waitUntil(() => marked().length > 0)
  await tap('确定')
  // The promise from before the failure is the one that gets the answer.
  expect(await answer).toMatchObject({ Code: '000' })
})

test.each<[keyof Pickers, object, names: string[]]>([
  ['supplier', { current: ningbo }, ['新供应商']],
  ['suppliers', { current: [ningbo] }, [ningbo.Name, '新供应商']],
])('a supplier created on the way is chosen (%s)', async (kind, ask, names) => {
  await openPicker(kind, ask)
  // An older answer arrives last.
  const { send } = platform.http
  // Holds back the answer to the next request alone, by 200 ms. It is made before the new supplier
  // exists but arrives after the list that has it.
  const late = vi.spyOn(platform.http, 'send').mockImplementationOnce(async (message) => {
    const answer = await send(message)
    await pause(200)
    return answer
  })
  eventEmit('refershSuppliers')
  // One request came from opening the picker, the other is the one held back. The supplier may be
  // added only once both have reached the backend, or the old list would contain it too.
  await vi.waitUntil(() => backend.received.filter(isListed).length === 2)

  const [tenant] = backend.world.tenants
  if (!tenant) throw new Error('No tenant')
  const { suppliers } = partnersOf(tenant)
  const [first] = suppliers
  if (first) suppliers.splice(5, 0, { ...first, Id: 900, Code: 'G0900', Name: '新供应商' })
  // The event carries the code, not the Id, and the picker marks the supplier that has it.
  eventEmit('refershSuppliers', 'G0900')
  await vi.waitUntil(() => marked().includes('新供应商'))
  // Waits for the old list, and a little longer for the screen to deal with it. Checked earlier,
  // the marks would be right even if the old list went on to undo them.
  await late.mock.results[0]?.value
  await pause(50)
  expect(marked()).toEqual(names)
})
