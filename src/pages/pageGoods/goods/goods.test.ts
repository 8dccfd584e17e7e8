/*
 * Drives the page of goods warnings through a real screen stack against a test backend. The stack
 * is mounted once for all tests, while each test gets a newly logged-in backend and its grants.
 * The helpers read rows, ticks and the total from the document and answer dialogs; the tests tap,
 * wait and then compare rows, messages, requests or the screen on top. As screens and dialogs
 * change asynchronously, each step has to wait for its sign before the next tap.
 */
import { createApp, defineComponent, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { goodsOf } from '../../../../backend/goods'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend } from '../../../../backend/testing'
import type { Tenant } from '../../../../backend/world'
import { TenantType } from '@/common/enums'
import { money } from '@/common/numberFormat'
import { usePicker } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { session } from '@/common/session'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches, refreshGrant } from '@/kit/home/operatorData'
import { dialogState } from '@/platform/browser/dialogs'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import BuyOrderCommit from '../../pagePOSheet/buyOrderCommit/buyOrderCommit.vue'
import Goods from './goods.vue'

const WARNINGS = 'pages/pageGoods/goods/goods'
const supplier = { Id: 3, Code: 'G0002', Name: '宁波晨光' }

let backend: Backend

beforeAll(() => {
  // Stands in for the supplier picker and answers during its setup, so the order test gets its
  // supplier without a tap.
  const Supplier = defineComponent(() => {
    usePicker<'supplier'>().answer(supplier)
    return () => null
  })
  const files = {
    [WARNINGS]: async () => ({ default: Goods }),
    'pages/pagePOSheet/buyOrderCommit/buyOrderCommit': async () => ({ default: BuyOrderCommit }),
    [pickerRoutes.supplier]: async () => ({ default: Supplier }),
  }
  registerScreens({}, files, () => undefined)
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
})

beforeEach(async () => {
  // The dialog state outlives a test, so a question still open from the last one is declined here
  // before it can catch an answer meant for another.
  dialogState.modal?.answer(false)
  backend = await loggedInBackend()
  // Has to follow the login, since the grants belong to the operator who is logged in.
  await refreshGrant()
})

const names = () => textsOf('.qv-order-item .name')
/**
 * Matches names and checkboxes by position, which holds as long as every row has exactly one
 * checkbox.
 */
const ticked = () => {
  const marks = [...document.querySelectorAll('.qv-order-item [role=checkbox]')]
  return names().filter((_, row) => marks[row]?.getAttribute('aria-checked') === 'true')
}
/**
 * Takes the first run of digits. Without any the result is NaN, which equals no number, so a wait
 * for a certain total simply goes on.
 */
const total = () => Number(/\d+/.exec(textsOf('.total')[0] ?? '')?.[0])

/**
 * Waits for at least one row, so it can't be used for a type of warning that has no goods.
 */
async function show(warningType: string) {
  relaunch(WARNINGS, { warningType })
  await nextTick()
  await vi.waitUntil(() => names().length > 0)
}

/**
 * Accepts the dialog once its text contains `content`. Plain notices are closed in the same way as
 * questions.
 */
async function asked(content: string) {
  await vi.waitUntil(() => dialogState.modal?.content.includes(content))
  dialogState.modal?.answer(true)
}

/** A question that is answered leaves the screen deaf for a moment. */
const hears = () => vi.waitUntil(() => !document.querySelector('[inert].screen'))

test('what the rows show as chosen is what is eliminated, on further pages too', async () => {
  await show('5')
  const all = total()
  expect(all).toBeGreaterThan(20)
  await tap('淘汰')
  await asked('请先选择需淘汰商品！')
  await hears()
  await tap('全选')
  await vi.waitUntil(() => ticked().length > 0)
  // One goods is taken out after choosing all. The rows that come with the next page must then be
  // ticked too, although they weren't on the screen when all were chosen.
  const [kept = ''] = names()
  await tap(kept)
  // Nothing scrolls in this test, so the hooks for the end of the page are called directly.
  for (const reach of topScreen()?.hooks.reachBottom ?? []) reach()
  await nextTick()
  expect(ticked()).toEqual(names().slice(1))

  await tap('淘汰')
  await asked('确定要淘汰吗')
  // All but one are eliminated, so the message counts `all - 1` and the total falls to 1.
  await asked(`已淘汰 ${all - 1} 个商品`)
  await vi.waitUntil(() => total() === 1)
  expect(names()).toEqual([kept])

  // Nothing of what was eliminated comes back.
  await hears()
  await tap('全选')
  await vi.waitUntil(() => ticked().length === 1)
  // With everything chosen, the same button takes the choice back.
  await tap('全选')
  expect(ticked()).toEqual([])
})

test('goods of a branch whose successor could not be loaded are no longer chosen', async () => {
  await refreshBranches()
  await show('5')
  await tap(names()[0] ?? '')
  // Only the list request fails, so the branch does change while its goods don't arrive. The
  // choice made in the old branch must not survive that.
  backend.trouble = { status: 404, path: 'GetItemWarningList' }
  await tap('.branch-bar .row')
  await tap('文三路店')
  await vi.waitUntil(() => textsOf('.load-failed').length > 0)
  await tap('淘汰')
  await asked('请先选择需淘汰商品！')
  await hears()

  backend.trouble = {}
  await tap('重新加载')
  await vi.waitUntil(() => names().length > 0)
  const store = session.controlBranchs.find(({ Name }) => Name === '文三路店')
  // The retry has to ask for the branch chosen last, not for the one whose goods were shown
  // before.
  expect(backend.received.at(-1)?.params.SelectBranchId).toBe(store?.Id)
})

test('a price adjustment begins with the chosen goods, for the branch that was warned', async () => {
  await refreshBranches()
  await show('1')
  const [first = ''] = names()
  await tap(first)
  await tap('调价')
  expect(topScreen()).toMatchObject({
    route: 'pages/pageAdjust/addProduct/addProduct',
    options: {
      addAdjustType: 2,
      selectedBranches: [{ BranchId: session.selectBranchId }],
      goods: [{ ItemName: first, SalePrice: expect.any(Number) }],
    },
  })
})

test('an order begins with the chosen goods at the prices they are bought at', async () => {
  await show('6')
  const [first = ''] = names()
  await tap(first)
  await tap('订货')
  // The warnings page stays in the document beneath the cart, so the selectors are limited to the
  // last screen.
  const cart = '.screen:last-of-type'
  await vi.waitUntil(() => topScreen()?.route !== WARNINGS)
  await vi.waitUntil(() => textsOf(`${cart} .qv-order-item .name`).includes(first))
  expect(textsOf(`${cart} .qv-order-item .prices`)).toEqual(['￥1.44/瓶'])
  expect(topScreen()?.options.header).toMatchObject({
    BranchId: session.selectBranchId,
    VendorId: supplier.Id,
  })
})

test('who may not begin an order hears so before choosing a supplier', async () => {
  // Replaces the backend from `beforeEach` with one for another operator, whose grants must be
  // fetched again before the page opens.
  backend = await loggedInBackend('varsen', '1003')
  await refreshGrant()
  await show('6')
  await tap(names()[0] ?? '')
  await tap('订货')
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('暂无订货权限')
})

test.each([
  ['1', ['调价', '淘汰'], '暂无调价权限'],
  ['4', ['淘汰'], '确定要淘汰吗'],
  ['6', ['订货', '淘汰'], '暂无订货权限'],
])('warnings of type %s offer %j', async (type, buttons, answer) => {
  // Both rights are taken away, so the first button of types 1 and 6 must refuse. Type 4 begins
  // with elimination, which needs neither and asks for confirmation.
  Object.assign(session, { priceAdjustAuthority: false, purchaseOrderAuthority: false })
  await show(type)
  expect(textsOf('.foot-bar .qv-button')).toEqual(buttons)
  await tap(names()[0] ?? '')
  await tap(buttons[0] ?? '')
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe(answer)
})

test('the retail price shows where lists usually show the wholesale price', async () => {
  session.tenantType = TenantType.dalvo
  await show('5')
  const { goods } = goodsOf(backend.world.tenants[0] as Tenant)
  // Rows show no id, so the goods is looked up by its name in the data of the backend.
  const first = goods.find(({ Name }) => Name === names()[0])
  expect(textsOf('.qv-order-item .prices')[0]).toContain(money(first?.SalePrice))
})

test('more than a hundred goods are chosen one by one', async () => {
  const { goods } = goodsOf(backend.world.tenants[0] as Tenant)
  // 101 goods get a stock of 0 in the chosen branch, one more than the hundred in the title. It
  // must happen before `show`, which fetches the list.
  for (const one of goods.slice(0, 101)) one.Stock[session.selectBranchId] = 0
  await show('5')
  await tap('全选')
  await asked('数据太多了，请手动选择商品')
  // The refusal must leave nothing ticked, not even the rows already on the screen.
  expect(ticked()).toEqual([])
})
