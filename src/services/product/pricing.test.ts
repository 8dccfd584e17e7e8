/*
 * Takes a price adjustment through draft, edit, approval and the log of price changes, then covers
 * the list of sheets, a refusal and the promotions. The sheet's state carries over from step to
 * step in the first test, so its calls can't be reordered. The other tests log in anew and stand
 * alone.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { getDate } from '@/utils/date'
import {
  adjustTodayList,
  approveItemPriceAdjust,
  createItemPriceAdjust,
  CreatePromotionOrder,
  deleteItemPriceAdjustSheet,
  editItemPriceAdjust,
  getPriceAdjustSheet,
  getPriceAdjustSheetDetail,
  getPriceAdjustSheetValidateScare,
  getPromotionList,
  type PriceAdjustSheet,
} from './pricing'

/**
 * Begin and end are the same day, so the queries look for what the tests themselves do today.
 */
const today = getDate()
const OperDate = { OperDateBegin: today, OperDateEnd: today }

const line = (ItemId: number, SalePrice: number) => ({
  Id: 0,
  ItemId,
  ItemCode: '',
  ItemName: '',
  OrgSalePrice: 2,
  SalePrice,
})

/**
 * `BranchIds` of -1 and `BranchRang` of 1 go together; the refusal test below replaces both to
 * name a single branch.
 */
const sheet: PriceAdjustSheet = {
  BranchIds: [-1],
  BranchRang: 1,
  AdjustType: 2,
  TakeEffectDate: null,
  Memo: '',
  SheetType: 0,
  VoucherNo: '',
  SheetDetails: [line(1, 2.5), line(2, 4)],
}

test('a price adjustment from the first draft to the new price', async () => {
  const backend = await loggedInBackend()
  const Id = (await createItemPriceAdjust(sheet))?.Data.Id ?? 0
  const draft = await getPriceAdjustSheetDetail({ Id })
  // The id fills the path and is sent as a parameter as well. The numbers arrive as texts here.
  expect(backend.received.at(-1)).toMatchObject({
    path: `api/v1/ItemPriceAdjustSheet/${Id}`,
    params: { Id: String(Id), TenantId: '80001', PageSize: '20' },
  })
  const [first, second] = draft?.Data?.SheetDetails ?? []
  // `line` left the name empty, so this one comes from the reply, by way of `nameGoods`.
  expect(first).toMatchObject({ ItemId: 1, ItemName: '清源天然矿泉水原味350ml' })

  // Lines are matched by their stored ids. The first gets 2.8 instead of 2.5, and the second is
  // removed by its `ItemId` of 0.
  const SheetDetails = [
    { ...line(1, 2.8), Id: first?.Id ?? 0 },
    { ...line(0, 4), Id: second?.Id ?? 0 },
  ]
  const edited = { ...sheet, SheetDetails, Id, ModifiedCount: 0 }
  expect(await editItemPriceAdjust(edited)).toMatchObject({ Code: 0 })
  // The first edit raised the sheet's count to 1, so the same request with 0 is out of date. The
  // approval below has to send 1.
  expect(await editItemPriceAdjust(edited)).toMatchObject({ Code: 1 })
  expect(await approveItemPriceAdjust({ Id, ModifiedCount: 1 })).toMatchObject({ Code: 0 })
  expect(await deleteItemPriceAdjustSheet({ Id })).toMatchObject({ Message: '单据已审核' })
  expect(await getPriceAdjustSheetValidateScare({ Id })).toMatchObject({ Code: 1 })

  // One row is expected: the removed line must leave no change behind, and 2.8 shows that the edit
  // counted, not the draft.
  const changes = await adjustTodayList({ ...OperDate, PageIndex: 0, ItemQuery: '矿泉水' })
  expect(changes?.rows).toMatchObject([
    { PriceTypeName: '零售价', OriginalPurcPrice: 2, NewPurcPrice: 2.8 },
  ])
})

test.each([
  ['varsen', 'report', 1],
  ['rt', 'login', 0],
] as const)('the %s edition lists the sheets of the %s branch', async (edition, _, offset) => {
  const backend = await loggedInBackend(edition)
  // Set for both editions. Only varsen sends it, hence the offset of 1; rt keeps to the branch of
  // the login.
  session.reportselectBranchId = session.branchId + 1
  const { branchId } = session
  const reply = await getPriceAdjustSheet({
    PageIndex: 0,
    SheetType: 0,
    SheetNo: '',
    Status: 1,
    TakeEffectStatus: -1,
    BeginDate: today,
    EndDate: today,
    Sort: [{ Name: 'OperDate', Direction: false }],
  })
  expect(reply?.rows).toMatchObject([{ Memo: '当季水果调价', BranchRang: 1 }])
  expect(backend.received.at(-1)?.params).toMatchObject({
    PageIndex: 0,
    BranchId: branchId + offset,
  })
})

test('a refusal tells which branches set their own prices', async () => {
  await loggedInBackend()
  const franchise = session.branchId + 3
  const refused = await createItemPriceAdjust({ ...sheet, BranchIds: [franchise], BranchRang: 0 })
  expect(refused).toMatchObject({ Code: 1, Data: { RemoveBranchIds: [franchise] } })
})

test('a quick special price is among the promotions of its kind', async () => {
  const backend = await loggedInBackend()
  const query = { ...OperDate, PageIndex: 0, OperDateType: -1, ItemId: 5 }
  // Nothing is there beforehand, so the row found later must be the new one. The query is the same
  // both times, so a cached first answer would fail the test.
  expect(await getPromotionList(query)).toMatchObject({ rows: [], ModelTypes: [] })
  await CreatePromotionOrder({
    ItemId: 5,
    BranchId: session.branchId,
    PromotionName: '电子海报',
    SpecialPrice: 1.5,
    StartPromotionDate: today,
    EndPromotionDate: today,
  })
  expect(await getPromotionList(query)).toMatchObject({
    rows: [{ ModeType: 20 }],
    ModelTypes: ['20'],
  })
  // This list counts pages from 1 under a name of its own: `PageIndex` 0 becomes `pageIndex` 1.
  expect(backend.received.at(-1)?.params).toMatchObject({ pageIndex: 1 })
})
