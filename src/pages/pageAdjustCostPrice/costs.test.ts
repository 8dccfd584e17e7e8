/*
 * Drives the cost price screens against a test backend, from the cart through saving to the
 * success and detail screens. runScreens registers the three screens for all tests and yields the
 * modal mock, through which a test answers the question that comes before a save. Each test logs
 * in first, because the session supplies the branch and the grants. Besides the texts on the
 * screen, the tests read back what the services return or what was sent.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { relaunch } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { element, enter, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import { ALL_BRANCHES } from '@/kit/pricing/family'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { operatorBack } from '@/platform/screens/stack'
import {
  approveCostPriceAdjustSheet,
  getCostPriceAdjustSheetDetails,
  queryCostPriceAdjustSheetItem,
} from '@/services/costAdjust'
import CostAddProduct from './costAddProduct/costAddProduct.vue'
import CostAdjustPriceList from './costAdjustPriceList/costAdjustPriceList.vue'
import CostAdjustSuccess from './costAdjustSuccess/costAdjustSuccess.vue'
import { costPrices } from './family'

const { routes } = costPrices
const { modal } = runScreens({
  [routes.cart]: CostAddProduct,
  [routes.detail]: CostAdjustPriceList,
  [routes.success]: CostAdjustSuccess,
})

/**
 * Asks the goods search for one fixed query in a single branch, so that the test sees the cost
 * that the backend holds and not what a screen shows. Undefined means that no row came back.
 */
async function costIn(branchId: number) {
  const ask = { CategoryIds: [], BrandIds: [], Query: '6901000001001', PageIndex: 0 }
  const reply = await queryCostPriceAdjustSheetItem({ ...ask, BranchIds: [branchId] })
  return reply?.rows[0]?.CostPrice
}

test('an edited sheet keeps its memo, and its costs hold in its branch alone', async () => {
  await loggedInBackend()
  await getOperatorGrant()
  // Kept from before the edit, to compare the memo and the ids of the lines after the save.
  const before = (await getCostPriceAdjustSheetDetails({ Id: 1 }))?.Data
  relaunch(routes.cart, { id: 1 })
  await shown('共计：3')
  await tap('article')
  const field = await element('.qv-count [aria-label=成本价]')
  field.dispatchEvent(new Event('focus'))
  await enter('.qv-count [aria-label=成本价]', '1.2345')
  await tap('.qv-count footer button:last-child')
  await vi.waitUntil(() => !document.querySelector('.qv-count'))
  // The last of the three lines goes, which is why the first two ids are expected at the end. A
  // missing button would be passed over here, and the wait for 共计：2 would fail.
  document.querySelectorAll<HTMLElement>('[aria-label=删除]')[2]?.click()
  await shown('共计：2')
  await tap('提交成本调价单')
  await isOn(routes.success)
  await shown('再来一单')
  // The new cost arrives in the branch after that of the session, while the session's own branch
  // keeps 1.44. The wait polls, so the cost may come later than the success screen.
  await vi.waitUntil(async () => (await costIn(session.branchId + 1)) === 1.2345)
  expect(await costIn(session.branchId)).toBe(1.44)

  operatorBack()
  await isOn(routes.detail)
  await shown('现成本价：1.2345')
  const after = (await getCostPriceAdjustSheetDetails({ Id: 1 }))?.Data
  expect(after?.Memo).toBe(before?.Memo)
  expect(after?.CostAdjustSheetDetails?.map(({ Id }) => Id)).toEqual(
    before?.CostAdjustSheetDetails?.slice(0, 2).map(({ Id }) => Id),
  )
})

test('costs that nobody touched go to all branches only after a question', async () => {
  const backend = await loggedInBackend()
  await getOperatorGrant()
  relaunch(routes.cart, { selectBranch: { Id: ALL_BRANCHES, Name: '所有门店' } })
  await enter('[type=search]', '6901000001001')
  await tap('搜索')
  await element('.qv-count')
  await tap('.qv-count footer button:first-child')
  // The question is declined once. The answer has to be set before the tap that asks.
  modal.mockResolvedValueOnce(false)
  await tap('提交成本调价单')
  // Without this wait the empty list below would prove nothing, since the save might not have got
  // as far as the question.
  await vi.waitUntil(() => modal.mock.calls.length > 0)
  expect(modal.mock.lastCall?.[0].content).toContain('350ml：成本价')
  expect(sentTo(backend, 'CostAdjustSheet/create')).toEqual([])
})

test('another sheet is offered to those alone who may begin one', async () => {
  await loggedInBackend('varsen', '1003')
  await getOperatorGrant()
  relaunch(routes.success, { id: 1, isOffered: true })
  // The page has to be drawn first; on an empty page the missing button would say nothing.
  await shown('返回首页')
  expect(shows('再来一单')).toBe(false)
})

test('a sheet that somebody else approves while it is edited shows as approved', async () => {
  await loggedInBackend()
  relaunch(routes.cart, { id: 1 })
  await shown('共计：3')
  // The cart still holds the sheet as it was opened. Its save therefore meets an approved sheet
  // and must lead to the detail instead of the success screen.
  await approveCostPriceAdjustSheet({ Id: 1, ModifiedCount: 0 })
  await tap('提交成本调价单')
  await isOn(routes.detail)
})
