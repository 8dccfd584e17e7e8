/*
 * Runs the goods searches against a test back end and checks both the parameters sent and the rows
 * returned. The first table fixes which path and which parameters each edition uses for a scanned
 * code. The later tests put the same question to both generations and expect the same answer, then
 * cover empty results, special fields, stock and refusals. The back end records requests only from
 * after the login, so the first one received is the search itself.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { handleNoneItemsByType } from '@/bll/noneItems'
import { session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import * as product from '.'

const WATER = '6901000001001'
const ELIMINATED = '6901000041007'

/**
 * As callers ask, with pages counted from 0.
 */
const scan = { PageIndex: 0, Query: WATER, IsPreciseQuery: true }
const delivery = { ...scan, SelectBranchId: 7, DCBranchId: 1 }

// What is sent for them.
const plain = { ...scan, PageSize: 20 }
/**
 * The older back end counts pages from 1, so page 0 is sent as 1.
 */
const older = { ...scan, PageIndex: 1, PageSize: 20, TenantId: expect.any(Number) }
/**
 * `older` has to come last: `delivery` brings a `PageIndex` of 0 that must give way to 1.
 */
const olderDelivery = { ...delivery, ...older }
const withPackages = { ...olderDelivery, isAllowPackageCodeQuery: true }
const special = { ...older, SpecialPriceMemberCategoryId: -1 }
/**
 * The newer back end keeps page 0 but takes `IsPreciseQuery` as `Precise`, and wants an order.
 */
const newer = {
  PageIndex: 0,
  PageSize: 20,
  Query: WATER,
  Precise: true,
  Sort: [{ Name: 'Code', Direction: true }],
}
/**
 * The two branches change names: `SelectBranchId` 7 goes out as `DBranchId`, `DCBranchId` 1 as
 * `BranchId`.
 */
const newerDelivery = { ...newer, LimitStatus: [3], DBranchId: 7, BranchId: 1 }
const anyKind = { ...newer, BusinessWay: -1, IsStock: '', ItemType: '' }
// For the branch of the login, whichever is chosen for work.
const switched = { ...anyKind, BranchId: 800010 }

// Each row holds the edition, a part of the path, the search, what it is asked and what it must
// send.
test.each([
  ['varsen', 'ClientQVTool/GetProductSelectItem', product.getProductSelectItem, scan, older],
  ['varsen', 'stockadjust/sheet/sa/queryselectitem', product.getStockItem, scan, anyKind],
  ['rt', 'ClientQVTool/GetProductSelectItem', product.getStockItem, scan, older],
  ['varsen', 'sheet/sw/queryselectitem', product.getSwitchProduct, scan, switched],
  ['varsen', 'yh/queryselectitem', product.getQueryeChainSheetItem, delivery, newerDelivery],
  ['rt', 'QVTool/QueryeChainSheetItem', product.getQueryeChainSheetItem, delivery, olderDelivery],
  ['varsen', 'Order/QueryeChainSheetItem', product.getDBSearchProduct, delivery, withPackages],
  ['rt', 'ChainSheet/QueryeChainSheetItem', product.getDBSearchProduct, delivery, olderDelivery],
  ['rt', 'DeliverySheetTenantItem', product.getQueryeDeliverySheetTenantItem, scan, older],
  ['varsen', 'Sheet/queryselectitem', product.queryItemPriceAdjustSheetProduct, scan, plain],
  ['varsen', 'itempackagesplit/queryselectitem', product.queryItemPackageProduct, scan, plain],
  ['varsen', 'GetProductSelectSpecialItem', product.GetProductSelectSpecialItem, scan, special],
  ['quaden', 'GetProductSelectSpecialItem', product.GetProductSelectSpecialItem, scan, older],
] as const)('%s: a scanned code is looked up at %s', async (edition, path, search, asked, sent) => {
  const backend = await loggedInBackend(edition)
  // Differs from the branch of the login, so the parameters show which of the two was used: rt
  // sends that of the login, the others this one unless `sent` has its own.
  session.selectBranchId = 800012
  // A copy, so that the last check can tell whether the search changed the query of its caller.
  const query = { ...asked }
  const reply = await search(query as never)
  const [call] = backend.received
  expect(call?.path).toContain(path)
  // Compares the whole set, so a leftover field under its old name fails too. `sent` comes last to
  // let its `BranchId` win.
  expect(call?.params).toEqual({
    Shopid: session.tenantId,
    BranchId: edition === 'rt' ? session.branchId : 800012,
    OperatorId: session.operatorId,
    ...sent,
  })
  expect(reply?.rows).toMatchObject([{ ItemId: 1, ItemCode: WATER, ItemName: /水/ }])
  expect(query).toEqual(asked)
})

// Snacks come plain as well.
const water = [{ ItemId: 1 }, { ItemId: 2 }, { ItemId: 3 }]
const box = { PackageCode: '16901000010003', PackageUnit: '箱', PackageFactor: 12 }

// Both codes of the scales have 20247 after their first two digits and lead to goods 247, whatever
// follows. The next page, at two a page, skips goods 1 and 2 and starts at 3.
test.each([
  ['a part of the name', { Query: '可乐味2L' }, [{ ItemName: '乐泡汽水可乐味2L' }]],
  ['a short code', { Query: '20253' }, [{ ItemName: '娃娃菜' }]],
  ['a further code', { Query: '6911000010002', IsPreciseQuery: true }, [{ ItemId: 10 }]],
  ['the code of a package', { Query: box.PackageCode }, [{ ItemId: 10, ...box }]],
  ['a code of the scales', { Query: '2120247012346', IsPreciseQuery: true }, [{ ItemId: 247 }]],
  ['a longer one', { Query: '212024701234056783', IsPreciseQuery: true }, [{ ItemId: 247 }]],
  ['a category, with what lies below it', { CategoryIds: [2], Query: '原味' }, water],
  ['a brand', { BrandIds: [1], Query: '原味' }, water],
  ['the next page', { PageIndex: 1, PageSize: 2 }, [{ ItemId: 3 }, { ItemId: 4 }]],
])('goods are found by %s in both generations', async (_, query, found) => {
  for (const edition of ['varsen', 'rt'] as const) {
    await loggedInBackend(edition)
    // The 0 is a default that the row for the next page overrides with 1.
    const reply = await product.getStockItem({ PageIndex: 0, ...query })
    expect(reply?.rows).toMatchObject(found)
  }
})

test('finding nothing is explained, and tells whether the goods could be created', async () => {
  for (const edition of ['varsen', 'rt'] as const) {
    await loggedInBackend(edition)
    const mayBeCreated = async (Query: string) => {
      const reply = await product.getStockItem({ PageIndex: 0, Query })
      // Both searches come back empty, so what tells them apart must be in the rest of the reply.
      expect(reply?.rows).toEqual([])
      return handleNoneItemsByType(reply ?? {}, Query, Query === ELIMINATED)
    }
    expect(await mayBeCreated('没有这个商品')).toBe(true)
    expect(await mayBeCreated(ELIMINATED)).toBe(false)
    // Left by the second call, for the goods that exists but may not be found.
    expect(dialogState.toast).toBe('商品不在查询范围内')
  }
})

test('a label shows the sale price, and goods that are new to a count have no category', async () => {
  await loggedInBackend()
  const labels = await product.GetProductSelectSpecialItem(scan)
  expect(labels?.rows).toMatchObject([{ Price: 2, SalePrice: 2, Discount: '' }])
  // The flag empties `CategoryId` to null; the field itself must still be there.
  const count = await product.getProductSelectItem({ ...scan, deleteCategoryId: true })
  expect(count?.rows).toMatchObject([{ CategoryId: null }])
})

test('the goods lists find goods in their own words', async () => {
  const backend = await loggedInBackend()
  const chosen = await product.getQueryItem({ PageIndex: 0, querystr: '薯片', CategoryIds: 0 })
  // `querystr` goes with a page field of its own, which counts from 1.
  expect(backend.received[0]?.params).toMatchObject({ pageIndex: 1, PageSize: 20 })
  const browsed = await product.getQueryItemNew({ PageIndex: 0, Query: '薯片', ParentCode: '01' })
  // A missing reply becomes an empty list, which then fails on its first row instead of being
  // passed over.
  for (const { rows = [] } of [chosen ?? {}, browsed ?? {}]) {
    expect(rows[0]).toMatchObject({ Name: /薯片/, Status: 0 })
    // Every third goods has no picture of its own.
    expect(rows.some(({ ImagePath }) => ImagePath === '')).toBe(true)
  }
})

test.each([
  ['varsen', { StockQty: 7, DStockQty: 20 }],
  // Its `StockQty` is that of the branch that asks for the goods.
  ['quaden', { StockQty: 20 }],
] as const)('%s: the path of a document tells the stock of a goods', async (edition, stock) => {
  const backend = await loggedInBackend(edition)
  const BranchId = session.branchId
  const asked = { ItemId: 1, VendorId: 0, BranchId, DBranchId: BranchId + 1 }
  // Without a path there is nothing to ask: the answer is undefined and no request goes out.
  expect(await product.queryItemInfo(asked, '')).toBeUndefined()
  expect(backend.received).toEqual([])
  const reply = await product.queryItemInfo(asked, 'api/v1/chain/sheet/yh/queryiteminfo')
  // The 20 that varsen calls `DStockQty` is what quaden gives as `StockQty`.
  expect(reply?.Data.result).toMatchObject({ ...stock, BranchType: 'Z' })
})

test('a refused search says why, and has found nothing', async () => {
  await loggedInBackend()
  // The refusal is in the body, under an HTTP status of 200, so the status alone doesn't show it.
  const refusal = { Code: 1, Message: '没有权限' }
  const send = async () => ({ status: 200, body: JSON.stringify(refusal) })
  // Replaces just `send`, and only once the login is done.
  usePlatform({ http: { ...platform.http, send } })
  // The body has no `rows`; the search adds an empty list, so callers can go through it even after
  // a refusal.
  expect(await product.getStockItem(scan)).toEqual({ ...refusal, rows: [] })
})
