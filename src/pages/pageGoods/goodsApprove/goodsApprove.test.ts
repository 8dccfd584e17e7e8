/*
 * Mounts the approval screen against a backend that records its calls, and compares what the
 * operator sees with what the server was asked. Each test begins with a fresh login and a loaded
 * list, as `beforeEach` waits for the first name to appear. The tests tick rows, tap "审核" and read
 * the outcome through `names`, `count` and `asked`. Screen stack and dialogs are shared by the
 * whole module, so the order in `beforeEach` matters: go home, log in, then open.
 */
import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend } from '../../../../backend/testing'
import { pickerRoutes } from '@/common/pickers'
import { relaunch, open, type Screen } from '@/common/wxp'
import { confirmMessage, showScreens, tap, textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { dialogState } from '@/platform/browser/dialogs'
import { back, topScreen } from '@/platform/screens/stack'
import { editApplyItemInfo, type Item } from '@/services/product'
import GoodsApprove from './goodsApprove.vue'

const SCREEN = 'pages/pageGoods/goodsApprove/goodsApprove'

let backend: Backend

// The picker is an empty component, because the last test plays its part by setting the answer
// itself.
beforeAll(() =>
  showScreens({ [SCREEN]: GoodsApprove, [pickerRoutes.goodsApplication]: () => null }),
)

beforeEach(async () => {
  relaunch('pages/home/home')
  backend = await loggedInBackend()
  await refreshBranches()
  open(SCREEN)
  await vi.waitUntil(() => names().length > 0)
})

const names = () => textsOf('.application strong')
const count = () => textsOf('.goods-approve em')[0]
/**
 * Takes the newest call to a path, and is undefined where there was none, which is how the second
 * test sees that nothing was approved.
 */
const asked = (path: string) =>
  backend.received.findLast((call) => call.path === `api/v1/ItemPrev/${path}`)?.params

test('the ticked applications are approved, and no others', async () => {
  expect(asked('Index')).toMatchObject({ BranchId: 0, ApproveStatus: 0, PageSize: 10_000 })
  await tap('审核')
  await vi.waitUntil(() => dialogState.toast === '请选择要审核的新品')

  // Rows read like "1. 山寨可乐", while the tick is labelled with the bare name, so three characters
  // are cut off. That fits numbers below ten.
  const [first = '', second = ''] = names().map((name) => name.slice(3))
  await tap(`[aria-label="${first}"]`)
  await tap(`[aria-label="${second}"]`)
  expect(count()).toBe('2')
  // A second tap takes the tick off again, which leaves id 2 alone to be approved.
  await tap(`[aria-label="${first}"]`)
  // The button takes no second tap for a while.
  await new Promise((resolve) => setTimeout(resolve, 1600))
  await tap('审核')
  await vi.waitUntil(() => dialogState.modal?.content === '审核成功')
  expect(asked('approve')).toMatchObject({ ItemIds: [2] })
  await confirmMessage()
  await vi.waitUntil(() => count() === '0' && names().length === 1)
  expect(names()[0]).toContain(first)
})

test('an application that somebody else has changed loses its tick, and none is approved', async () => {
  const [first = '', second = ''] = names().map((name) => name.slice(3))
  await tap(`[aria-label="${first}"]`)
  await tap(`[aria-label="${second}"]`)
  // Goes to the service directly, so the screen still shows the old content when "审核" is tapped.
  await editApplyItemInfo({ Id: 1, Name: '山寨可乐', Code: '6980000000019' } as Item)
  await tap('审核')
  await vi.waitUntil(() => dialogState.modal?.content === '内容已有变化，请核对后再审核')
  await confirmMessage()
  expect(names()[0]).toBe('1. 山寨可乐')
  expect(textsOf('.goods-approve [aria-checked=true]')).toHaveLength(1)
  // The untouched second application keeps its tick, yet it isn't approved either.
  expect([count(), asked('approve')]).toEqual(['1', undefined])
})

test('a corrected application changes its row alone', async () => {
  await tap('.application button')
  const screen = topScreen() as Screen
  expect(screen.options).toMatchObject({ code: '6980000000019', id: 1 })
  screen.answer = { ItemId: 1, Name: '鲜榨甘蔗汁1L', Code: '6980000000019', SelfCode: '88' }
  back()
  await vi.waitUntil(() => names()[0] === '1. 鲜榨甘蔗汁1L')
  await nextTick()
  expect(textsOf('.application span').slice(0, 2)).toEqual(['6980000000019【88】', '滨江加盟店'])
  // The one call is from opening the screen: the row took its new content from the picker's
  // answer.
  expect(backend.received.filter(({ path }) => path.endsWith('Index'))).toHaveLength(1)
})
