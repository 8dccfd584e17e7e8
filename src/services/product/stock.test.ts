/*
 * Drives the stock calls, with the price and cost adjustments they depend on, against a test back
 * end and checks two things: the replies, and the path and parameters that arrived in
 * `backend.received`. Most tests log in first, which fills the shared `session` that the calls
 * take their branch from, while the shared order is fetched with only a connected back end. Some
 * tests write to `session` between calls to change the branch, so the order of those lines decides
 * what each request asks for.
 */
import { expect, test } from 'vitest'
import { connectBackend, loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { addCostPriceAdjustSheet } from '../costAdjust'
import { approveItemPriceAdjust, createItemPriceAdjust } from './pricing'
import { getQueryItemNew } from './search'
import {
  getDownSheet,
  getItemWarningList,
  getQueryStockDetail,
  getQuerystockList,
  getQVStock,
  getShelfLifeList,
  ItemWarningEliminate,
  titleSaveSheet,
  updateShelfLifeWarning,
} from './stock'

/** Both editions answer the same, though they are asked in different places. */
test.each([
  ['varsen', 'api/Report/ItemReport/ItemStock'],
  ['rt', 'qvtool/ClientQVTool/QVStock'],
] as const)('the stock report of the %s edition', async (edition, path) => {
  const backend = await loggedInBackend(edition)
  const query = { ItemCode: '矿泉水', SelectBranchId: session.branchId }
  const first = await getQVStock({ ...query, PageIndex: 0, PageSize: 4 })
  const second = await getQVStock({ ...query, PageIndex: 1, PageSize: 4 })
  // Callers count pages from 0 and the back end from 1, so `PageIndex: 1` must arrive as
  // `pageIndex: 2`.
  expect(backend.received.at(-1)).toMatchObject({ path, params: { pageIndex: 2, pageSize: 4 } })

  const rows = [...(first?.rows ?? []), ...(second?.rows ?? [])]
  // Pages of 4 hold six goods as 4 and 2. Counting distinct ids also catches a second page that
  // repeats the first.
  expect(new Set(rows.map(({ ItemId }) => ItemId)).size).toBe(6)
  const atCost = rows.reduce((sum, { TotalPrice }) => sum + TotalPrice, 0)
  // The first page alone must already tell the cost of all six goods. In the rt edition this also
  // proves that the two totals were exchanged back.
  expect(first?.Data.TotalCostAmount).toBeCloseTo(atCost)
  // A reply inside itself could be neither stored nor copied.
  expect(JSON.parse(JSON.stringify(first))).toEqual(first)
})

test.each([
  ['varsen', 1, 'qvtool/stock/querystock', 'qvtool/LabelPurchaseSheet/SaveSheet'],
  [
    'rt',
    0,
    'qvtool/ClientQVToolStock/querystock',
    'qvtool/ClientQVToolLabelPurchaseSheet/SaveSheet',
  ],
] as const)('stock and labels of the %s edition', async (edition, offset, stockPath, labelPath) => {
  // The offset in the table is what the chosen report branch adds to the branch sent: varsen
  // follows the choice, rt stays with the branch of the login.
  const backend = await loggedInBackend(edition)
  const { branchId: BranchId, tenantId: TenantId } = session
  session.reportselectBranchId = BranchId + 1
  const query = { PageIndex: 0, Search: '矿泉水' }
  const stock = await getQuerystockList(query)
  // Clearing the choice makes the second request fall back to the branch of the login in both
  // editions.
  session.reportselectBranchId = undefined
  await getQuerystockList(query)
  expect(backend.received).toMatchObject([
    {
      path: stockPath,
      params: { PageIndex: 1, PageSize: 20, BranchId: BranchId + offset },
    },
    { path: stockPath, params: { BranchId } },
  ])
  // The page number and the branch must be put on a copy, or a caller that reuses its query would
  // skip pages.
  expect(query).toEqual({ PageIndex: 0, Search: '矿泉水' })
  expect(stock?.rows.map(({ ImagePath }) => ImagePath)).toContain('')

  const Master = { BranchId, TenantId }
  const empty = { BranchId, Master, AddedItems: [] }
  const saved = await titleSaveSheet({ ...empty, AddedItems: [{ ItemId: 3, Qty: 1, Price: 5.2 }] })
  expect(saved?.Data.SheetId).toBe(1)
  // A sheet without goods is refused in the reply, by `Code` and `Message`; the call doesn't
  // throw.
  expect(await titleSaveSheet(empty)).toMatchObject({ Code: 1, Message: '单据没有商品' })
  expect(backend.received.at(-1)?.path).toBe(labelPath)
})

test('each shop tells its own prices, and what goods cost it', async () => {
  await loggedInBackend()
  const store = session.branchId + 1
  const water = { Id: 0, ItemId: 1, ItemCode: '', ItemName: '' }
  const priced = await createItemPriceAdjust({
    BranchIds: [store],
    BranchRang: 0,
    AdjustType: 2,
    TakeEffectDate: null,
    Memo: '',
    SheetType: 0,
    VoucherNo: '',
    SheetDetails: [{ ...water, SalePrice: 2.5 }],
  })
  // The new price counts only once its sheet is approved, so this must come before the stock is
  // read.
  await approveItemPriceAdjust({ Id: priced?.Data.Id ?? 0, ModifiedCount: 0 })
  // The new cost shows up in the stock detail as 20 × 1.6 = 32.
  const costs = { ...water, PurcPrice: 1.44, CostPrice: 1.44, NewCostPrice: 1.6, Qty: 20 }
  await addCostPriceAdjustSheet({
    Branchs: [store],
    CostAdjustSheetDetails: [costs],
    Memo: '',
    ApproveSheet: true,
  })
  // One row for each branch. Only the second, the adjusted shop, may differ; the others keep 2 and
  // 1.44.
  const stock = await getQueryStockDetail({ ItemId: 1, PageIndex: 0 })
  expect(stock?.rows).toMatchObject([
    { SalePrice: 2, CostPrice: 1.44 },
    { SalePrice: 2.5, CostPrice: 1.6, CostAmount: 32 },
    { SalePrice: 2, CostPrice: 1.44 },
    { SalePrice: 2, CostPrice: 1.44 },
  ])
  // The goods query names no branch, so the price of 2.5 can only be found through the session.
  session.selectBranchId = store
  const files = await getQueryItemNew({ Query: '6901000001001', PageIndex: 0 })
  expect(files?.rows).toMatchObject([{ SalePrice: 2.5, StockQty: 20 }])
})

test('warnings that were dealt with are gone', async () => {
  await loggedInBackend()
  const shelfLife = { PageIndex: 0 }
  const expiring = await getShelfLifeList(shelfLife)
  const Ids = expiring?.rows[0]?.ShelfLifeWarningInfos.map(({ Id }) => Id) ?? []
  await updateShelfLifeWarning({ Ids })
  // Once all warnings of the first goods are dealt with, its row disappears and the former second
  // row moves up.
  expect((await getShelfLifeList(shelfLife))?.rows[0]).toEqual(expiring?.rows[1])

  const query = { PageIndex: 0, WarningType: 5, SelectBranchId: session.branchId }
  const { ItemIdList = [], TotalCount = 0 } =
    (await getItemWarningList({ ...query, isAll: 1 })) ?? {}
  expect(ItemIdList).toHaveLength(TotalCount)
  // All but the first goods are eliminated, so exactly that one must be left.
  await ItemWarningEliminate({ WarningType: 5, ItemIdList: ItemIdList.slice(1) })
  const left = await getItemWarningList({ ...query, isAll: 0 })
  expect(left?.rows.map(({ ItemId }) => ItemId)).toEqual(ItemIdList.slice(0, 1))
})

test('a shared order is asked for without a login, and with nothing but its own record', async () => {
  // Connected but not logged in, as for somebody who just opens a link.
  const backend = connectBackend()
  const order = {
    Openid: 'o1',
    BranchId: 800011,
    Shopid: 80001,
    TenantId: 80001,
    OperatorId: 8000102,
    SheetNo: 'PO2401010001',
  }
  const reply = await getDownSheet(order, false, '/backend/varsen/')
  expect(reply?.Data).toContain(order.SheetNo)
  // `toEqual` rather than `toMatchObject`, so that a tenant or operator added to the request would
  // fail the test.
  expect(backend.received.at(-1)).toEqual({ path: 'qvtool/purchase/DownSheet', params: order })
})
