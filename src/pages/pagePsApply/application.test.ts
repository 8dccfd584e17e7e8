/*
 * Walks a delivery application through its real screens against a test backend, from the form by
 * way of the cart to the detail. `apply` does the part both tests share and stops once the saved
 * sheet can be acted on. The tests differ in who logs in: the first user may approve, and the
 * requests that were sent are checked, while the second sees no prices and is refused. Each test
 * must log in before it calls `apply`.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { relaunch } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { isOn, runScreens, shown, shows } from '@/kit/testing'
import { application } from './application'
import CheckPsApplyDetail from './checkPsApplyDetail/checkPsApplyDetail.vue'
import PsApplyAdd from './psApplyAdd/psApplyAdd.vue'
import PsApplyCommit from './psApplyCommit/psApplyCommit.vue'
import PsApplySuccess from './psApplySuccess/psApplySuccess.vue'

const { routes } = application
const { told } = runScreens({
  [routes.form]: PsApplyAdd,
  [routes.cart]: PsApplyCommit,
  [routes.detail]: CheckPsApplyDetail,
  [routes.success]: PsApplySuccess,
})
async function apply() {
  relaunch(routes.form)
  await vi.waitUntil(() => shows('收货门店文三路店') && shows('下一步'))
  await tap('下一步')
  await isOn(routes.cart)
  await shown('筛选')
  const search = await vi.waitUntil(() =>
    document.querySelector<HTMLInputElement>('.qv-search input'),
  )
  search.value = '纯牛奶全脂1L'
  // Setting `value` from a script fires no event, so the input has to be announced by hand.
  search.dispatchEvent(new Event('input'))
  await tap('搜索')
  await vi.waitUntil(() => document.querySelector('.qv-count input'))
  const quantity = document.querySelector<HTMLInputElement>('.qv-count input')
  if (quantity) quantity.value = '3'
  quantity?.dispatchEvent(new Event('input'))
  await tap('确定')
  await shown('共3件商品')
  await tap('保存单据')
  await isOn(routes.detail)
  // The detail may be on screen before its buttons work, so wait until one of them is enabled.
  await vi.waitUntil(() =>
    document.querySelector('.sheet-detail .qv-cart-bar [aria-disabled=false]'),
  )
}

test('a store applies for its own, and the brand tenant is asked to deliver', async () => {
  const { received } = await loggedInBackend('morvel', '1002')
  await apply()
  await tap('审核单据')
  await shown('提交成功')
  // Takes the latest call to that path, so earlier ones do not matter.
  const sent = (path: string) => received.findLast((call) => call.path.endsWith(path))?.params
  // The store's own tenant and branch come first, then the brand tenant that is to deliver.
  const partners = { TenantId: 80002, BranchId: 800021, ToTenantId: 80001, ToBranchId: 800010 }
  // 3 pieces at 8.11 make 24.33, which is sent as text.
  expect(sent('SaveWQSheets')).toMatchObject({
    Master: { ...partners, Memo: '' },
    AddedItems: [{ ItemId: 51, Qty: 3, Price: 8.11, Amount: '24.33', PackFactor: 12 }],
  })
  // Approval names the branches the other way round: `BranchId` is now the delivering 800010 and
  // `DBranchId` the applying 800021.
  expect(sent('ApproveWQSheets')).toMatchObject({
    BranchId: 800010,
    DBranchId: 800021,
    TransNo: 'WQ',
    IsJoinTenant: true,
  })
  await tap('查看详情')
  await shown('返回首页')
  // Once approved, the sheet offers neither editing nor approving.
  expect(['编辑单据', '审核单据'].filter(shows)).toEqual([])
})

test('a clerk sees no prices, and is told that others approve', async () => {
  await loggedInBackend('morvel', '1003')
  await apply()
  expect(document.querySelector('main')?.textContent).not.toMatch(/￥\s*\d/)
  await tap('审核单据')
  // The question comes first and the refusal after it, so wait for both.
  await vi.waitUntil(() => told().length === 2)
  expect(told()).toEqual(['确认审核？', '您没有审核单据的权限'])
})
