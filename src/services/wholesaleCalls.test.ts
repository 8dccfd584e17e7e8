/*
 * Checks prices, imports and the sales summary of the wholesale calls against the test back end.
 * Each test logs in first, then makes its calls. The expected prices follow from `atRate`: the
 * customer's own price times `Discount` / 100, with the price before the rate kept in
 * `OriginalPrice`.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { handleNoneItemsByType } from '@/bll/noneItems'
import { session } from '@/common/session'
import { getDate } from '@/utils/date'
import { querySESelectItem, SEImportItem } from './wholesaleOrder'
import { SRImportItem } from './wholesaleReturn'
import { getWholesaleSummary } from './report'
import { approveSWSheet, createSWSheet, SWImportItem } from './wholesaleSale'

/**
 * Without a match all three values are undefined, so a missing product fails the comparison
 * instead of throwing.
 */
const find = async (Discount?: number, CustomerId = 2) => {
  const ask = { Query: '6901000001001', CategoryIds: [], BrandIds: [], PageIndex: 0 }
  const reply = await querySESelectItem({ ...ask, CustomerId, Discount })
  const [goods] = reply?.rows ?? []
  return [goods?.Price, goods?.OriginalPrice, goods?.Discount]
}

test('goods cost what was agreed with the customer, at the rate of the document', async () => {
  const backend = await loggedInBackend('rt')
  expect(await find()).toEqual([1.7, 1.7, undefined])
  expect(await find(undefined, 1)).toEqual([1.53, 1.53, undefined])
  // A rate of 100 leaves the price as it is but is still noted on the line, unlike no rate at all.
  expect(await find(100)).toEqual([1.7, 1.7, 100])
  expect(await find(95)).toEqual([1.615, 1.7, 95])
  // Rates above 100 raise the price: 1.53 * 120 / 100 = 1.836.
  expect(await find(120, 1)).toEqual([1.836, 1.53, 120])
  expect(backend.received[0]?.params).toMatchObject({ BusinessWay: -1, IsStock: '', PageSize: 20 })
})

test('a code that no goods has is answered with none', async () => {
  await loggedInBackend()
  const ask = { Query: '6999', CategoryIds: [], BrandIds: [], PageIndex: 0, CustomerId: 1 }
  const reply = await querySESelectItem(ask)
  expect(reply).toMatchObject({ Code: 0, rows: [] })
  expect(handleNoneItemsByType(reply ?? {}, ask.Query, false)).toBe(true)
})

test('recognised goods become lines, at the rate of the document unless their price was read', async () => {
  await loggedInBackend()
  const Items = [{ Id: 1, Code: '', Qty: 2, Price: 0 }]
  // A `Price` of 0 counts as not read, so the customer's 1.53 is filled in.
  for (const importItem of [SEImportItem, SWImportItem, SRImportItem]) {
    const reply = await importItem({ CustomerId: 1, Items })
    expect(reply?.Data).toMatchObject([{ ItemCode: '6901000001001', Qty: 2, Price: 1.53 }])
  }
  const tell = async (Price: number) => {
    const ask = { CustomerId: 1, Discount: 150, Items: [{ Id: 1, Code: '', Qty: 2, Price }] }
    const [line] = (await SWImportItem(ask))?.Data ?? []
    return [line?.Price, line?.Amount]
  }
  // 1.53 * 150 / 100 = 2.295, and `Amount` is dropped because it was reckoned before the rate.
  expect(await tell(0)).toEqual([2.295, undefined])
  // A price that was read ignores the rate and keeps its amount, 2 * 1.8 = 3.6.
  expect(await tell(1.8)).toEqual([1.8, 3.6])
})

test('an approved sale counts for its customer', async () => {
  await loggedInBackend()
  const today = getDate()
  const sold = async () => {
    const days = { StartDate: today, EndDate: `${today} 23:59:59` }
    const reply = await getWholesaleSummary({ ...days, BranchId: 0, PageIndex: 0, PageSize: 100 })
    // A customer without a row in the summary counts as 0.
    return Number(reply?.rows.find(({ Id }) => Id === 2)?.Amount ?? 0)
  }
  const before = await sold()
  const WhslesaleSheetDetails = [{ ItemId: 1, Qty: 10, Price: 2, Amount: 20 }]
  const header = { BranchId: session.branchId, CustomerId: 2, WorkerId: 0, WarehouseId: 0 }
  const saved = await createSWSheet({ ...header, WhslesaleSheetDetails })
  // Saving alone must not move the total; only the approval below adds the 20.
  expect(await sold()).toBe(before)
  await approveSWSheet({ Id: Number(saved?.Data?.SheetId), ModifiedCount: 0 })
  expect(await sold()).toBeCloseTo(before + 20)
})
