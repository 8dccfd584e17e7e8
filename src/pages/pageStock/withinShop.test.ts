/*
 * Covers the documents that move goods inside one shop: losses, usage, switches between warehouses
 * and, for lists and refusals, processing. The main test takes each kind from cart to detail,
 * edits the memo, approves, and compares the stock in the simulated back end before and after. The
 * smaller tests call the families directly for prices, days and refusals, so they need a login but
 * no screen.
 */
import { expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import { alterAnswers, loggedInBackend, type tenants } from '../../../backend/testing'
import { session } from '@/common/session'
import { relaunch } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import type { SheetFamily } from '@/kit/sheet/family'
import { isOn, runScreens, shown, shows } from '@/kit/testing'
import BSOrderCommit from '../pageBS/BSOrderCommit/BSOrderCommit.vue'
import BSOrderDetail from '../pageBS/BSOrderDetail/BSOrderDetail.vue'
import { lossSheet } from '../pageBS/lossSheet'
import { processing } from '../pageJG/processing'
import LSOrderCommit from '../pageLSOrder/LSOrderCommit/LSOrderCommit.vue'
import LSOrderDetail from '../pageLSOrder/LSOrderDetail/LSOrderDetail.vue'
import LSOrderSuccess from '../pageLSOrder/LSOrderSuccess/LSOrderSuccess.vue'
import { usageSheet } from '../pageLSOrder/usageSheet'
import { switchSheet } from '../pageSwitch/switchSheet'
import SwitchOrderCommit from '../pageSwitch/switchOrderCommit/switchOrderCommit.vue'
import SwitchOrderDetail from '../pageSwitch/switchOrderDetail/switchOrderDetail.vue'
import SwitchOrderSuccess from '../pageSwitch/switchOrderSuccess/switchOrderSuccess.vue'

const { told } = runScreens({
  [lossSheet.routes.cart]: BSOrderCommit,
  [lossSheet.routes.detail]: BSOrderDetail,
  [lossSheet.routes.success]: undefined,
  [usageSheet.routes.cart]: LSOrderCommit,
  [usageSheet.routes.detail]: LSOrderDetail,
  [usageSheet.routes.success]: LSOrderSuccess,
  [switchSheet.routes.cart]: SwitchOrderCommit,
  [switchSheet.routes.detail]: SwitchOrderDetail,
  [switchSheet.routes.success]: SwitchOrderSuccess,
})

const water = { ItemId: 1, ItemCode: '6901000001001', ItemName: '矿泉水', Price: 1.44, Qty: 2 }
const out = { IO: '-', WarehouseId: 0 }
const worker = { WorkerId: 8000101, VoucherNo: 'PI1' }
const between = { OutWarehouseId: 8000301, InWarehouseId: 8000302 }

interface Saved {
  [field: string]: unknown
  /** Only where receipts can be quoted. */
  VoucherNo?: string
}

// The last number is the expected change of the branch's stock. Two bottles lost or used give -2;
// a switch gives 0, because they only go from one warehouse of the branch to another. The two
// usage rows enter the same receipt number, but only quaden may send it.
test.each<[keyof typeof tenants, SheetFamily, header: object, saved: Saved, moved: number]>([
  ['morvel', lossSheet as never, {}, out, -2],
  ['varsen', usageSheet as never, worker, { ...out, WorkerId: 8000101 }, -2],
  ['quaden', usageSheet as never, worker, { ...out, ...worker }, -2],
  ['quaden', switchSheet as never, between, between, 0],
])('%s: goods move within the shop', async (edition, family, own, saved, moved) => {
  const backend = await loggedInBackend(edition)
  // The reports are about another branch.
  session.reportselectBranchId = session.branchId
  const { routes, list } = family
  const header = { BranchId: session.branchId, Memo: '', ...own }
  relaunch(routes.cart ?? '', { header, lines: [water] })
  await shown('共2件商品')
  await tap('保存单据')
  await isOn(routes.detail ?? '')
  // The detail screen is ready once a button in its bar is enabled.
  await vi.waitUntil(() => document.querySelector('.qv-cart-bar [aria-disabled=false]'))
  expect(shows('共2件商品')).toBe(true)
  const created = backend.received.find(({ path }) => path.endsWith('create'))?.params
  expect(created).toMatchObject(saved)
  // `toMatchObject` overlooks surplus fields, so this line is what catches a receipt number sent
  // by an edition that has none.
  expect(created?.VoucherNo).toBe(saved.VoucherNo)
  // Confirming the memo is what triggers the edit request examined below.
  await tap('.qv-memo')
  await tap('确定')
  await vi.waitUntil(() => told().includes('保存成功!'))
  const edited = backend.received.find(({ path }) => path.endsWith('edit'))?.params
  expect(edited).not.toHaveProperty('VoucherNo')
  // The edit has to be over before the approval is tapped, so the bar must be enabled again.
  await vi.waitUntil(() => document.querySelector('.qv-cart-bar [aria-disabled=false]'))

  const tenant = backend.world.tenants.find(({ id }) => id === session.tenantId)
  // Looks the goods up afresh at each call, so it sees what the approval did. A branch without an
  // entry counts as 0.
  const stock = () => (tenant ? goodsOf(tenant).goods[0]?.Stock[session.branchId] : undefined) ?? 0
  // Taken after saving and editing, so the difference is due to the approval alone.
  const before = stock()
  await tap('审核单据')
  await isOn(routes.success ?? '')
  expect(stock() - before).toBe(moved)
  // The wide range of days keeps the query independent of the current date; status 1 asks for
  // approved documents.
  const day = { begin: '2020-01-01', end: '2099-12-31', PageIndex: 0, SheetNo: '', Status: 1 }
  expect((await list.load(day))?.rows[0]).toMatchObject({ BranchName: '总部', Status: 1 })
})

test.each([usageSheet, switchSheet])(
  'whoever may only approve is offered no further document',
  async ({ routes }) => {
    await loggedInBackend('quaden')
    // Changed before the launch, so that the success screen learns of the one permission only.
    alterAnswers<{ Data: string[] }>('GetSheetPermission', (reply) => {
      reply.Data = ['Approve']
    })
    const sheet = { header: { SheetNo: '1' }, lines: [water] }
    relaunch(routes.success ?? '', { type: 'approve', sheet })
    // 打印单据 has to be gone before the last check, otherwise 再来一单 might be looked for too early.
    await vi.waitUntil(() => shows('查看详情') && !shows('打印单据'))
    expect(shows('再来一单')).toBe(false)
  },
)

test('goods cost what they do in the shop of their document', async () => {
  const { world } = await loggedInBackend('morvel')
  // A branch other than the operator's own: the price of 9 is found only if the search follows the
  // document's header.
  const BranchId = session.branchId + 1
  const tenant = world.tenants.find(({ id }) => id === session.tenantId)
  const [goods] = tenant ? goodsOf(tenant).goods : []
  if (goods) goods.OwnPrices[BranchId] = { PurcPrice: 9 }
  const query = { Query: water.ItemCode, CategoryIds: [], BrandIds: [], PageIndex: 0, PageSize: 20 }
  const reply = await lossSheet.lines.search?.find(query, { BranchId, WarehouseId: 0, Memo: '' })
  expect(reply?.rows[0]?.Price).toBe(9)
})

test.each([processing, usageSheet])('a list tells the day of its documents', async ({ list }) => {
  await loggedInBackend()
  const query = { begin: '2020-01-01', end: '2099-12-31', PageIndex: 0, SheetNo: '', Status: -1 }
  const days = (await list.load(query))?.rows.map(({ OperDate }) => OperDate)
  // The day alone, without a time behind it.
  expect(days?.[0]).toMatch(/^\d{4}-\d\d-\d\d$/)
})

// Losses and processing refuse goods that keep no stock; usage and switches let them through.
test.each([
  [lossSheet, true],
  [processing, true],
  [usageSheet, false],
  [switchSheet, false],
])('goods without a stock of their own are refused by some', async ({ lines }, refuses) => {
  await loggedInBackend()
  const bag = { ...water, IsStock: 'N' }
  const refusal = '该商品【6901000001001】为不管理库存商品，不支持出入库'
  expect(lines.search?.refusal?.(bag)).toBe(refuses ? refusal : undefined)
  // Goods of type P are exempt, even where the same goods without that type are refused.
  expect(lines.search?.refusal?.({ ...bag, ItemType: 'P' })).toBeUndefined()
})
