/*
 * Runs the document services against a test back end and checks that callers get the same results
 * from both generations. Each test logs in first, since that sets up the session and back end
 * which the calls then use; some tests then swap the HTTP `send` for a canned answer. Queries
 * start from one that finds everything and are narrowed by spreading changes over it. The last
 * tests load an order, try a forbidden action on it and load it again.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import { platform, usePlatform } from '@/platform/platform'
import { getCostPriceAdjustSheetDetails } from './costAdjust'
import { querySheetDetail } from './crSheet'
import { getQuerySheet } from './inventoryBatch'
import { getIncomeOrExpendDetails, getIncomeOrExpendList } from './otherFunds'
import { getVendorList } from './partner'
import { getRefPOSheetDetails } from './piSheet'
import {
  approvePOSheet,
  deletePOSheet,
  editPOSheet,
  getPOSheetDetails,
  getPOSheetList,
  queryPOItems,
  type StoredOrder,
} from './poSheet'
import { getPriceAdjustSheetDetail } from './product'
import { getPmtDetail } from './promotion'
import { getQueryYhSheetDetail } from './requireSheet'
import type { SheetListQuery } from './sheetCalls'
import { GetIOSheetList } from './stockAdjustSheet'
import { transferPickingReciveDetile } from './transferOrder'
import { QueryTransferScaleSheet, QueryTransferScaleSheetDetail } from './transferScale'
import { getRefSESheetList } from './wholesaleSale'

const generations = ['varsen', 'rt'] as const

/**
 * Gives a fresh query on each call. `BranchId: 0` is not the same as leaving it out: `sheetCalls`
 * fills in a branch of the session only for undefined or null.
 */
const everything = (): SheetListQuery => ({
  PageIndex: 0,
  SheetNo: '',
  Status: -1,
  begin: '2020-01-01',
  end: '2099-12-31',
  VendorId: 0,
  BranchId: 0,
})

// The conditions are functions because this table is built before any login, when the session
// doesn't yet hold the ids that they read.
test.each([
  ['state', () => ({ Status: 1 }), { Status: 1 }],
  ['supplier', () => ({ VendorId: 1 }), { VendorName: '自采供应商' }],
  ['branch', () => ({ BranchId: session.branchId + 1 }), { BranchName: '文三路店' }],
  ['maker', () => ({ OperId: session.operatorId + 2 }), { OperName: '王小燕' }],
  ['approver', () => ({ ApproverId: session.operatorId }), { ApproverName: '林晓梅' }],
])('orders are found by %s in both generations', async (_, condition, found) => {
  for (const edition of generations) {
    await loggedInBackend(edition)
    const reply = await getPOSheetList({ ...everything(), ...condition() })
    const rows = reply?.rows ?? []
    // Without this an empty answer would pass, as the next check would compare two empty arrays.
    expect(rows.length).toBeGreaterThan(0)
    expect(rows).toMatchObject(rows.map(() => found))
  }
})

// With no `Data` in the answer, `saveCall` falls back on the id in the record sent: `Id` first,
// then `Master.Id`, then 0 for a new document.
test.each([
  ['varsen', { Id: 7 }, 7],
  ['rt', { Master: { Id: 7 } }, 7],
  ['varsen', {}, 0],
] as const)('%s: an answer that says only that %j was stored means document %i', async (...row) => {
  const [edition, sent, SheetId] = row
  await loggedInBackend(edition)
  const send = async () => ({ status: 200, body: '{"Code":0}' })
  // Comes after the login and replaces `send` alone, keeping the rest of the platform that is then
  // in place.
  usePlatform({ http: { ...platform.http, send } })
  expect(await editPOSheet(sent)).toMatchObject({ Code: 0, Data: { SheetId } })
})

/**
 * Functions again, so that each list loads under the edition of the running test. Their order here
 * is the order of the names in the expected text.
 */
const lists = {
  orders: () => getPOSheetList(everything()),
  'goods in': () => GetIOSheetList(everything()),
  'prices for scales': () => QueryTransferScaleSheet(everything()),
  income: () => getIncomeOrExpendList({ ...everything(), TransNo: 'FI' }),
  'orders to be sold': () => getRefSESheetList({ ...everything(), BranchId: session.branchId }),
}

test.each<['varsen' | 'rt', withTime: string]>([
  ['varsen', 'orders, goods in, prices for scales, income'],
  ['rt', ''],
])('on %s, the lists that tell the time of a document: %s', async (edition, withTime) => {
  await loggedInBackend(edition)
  const found: string[] = []
  for (const [name, load] of Object.entries(lists)) {
    const [sheet] = (await load())?.rows ?? []
    // Only the first row is looked at, and a colon is taken as the sign of a time. An empty list
    // counts as one that tells none.
    if (sheet?.OperDate?.includes(':')) found.push(name)
  }
  expect(found.join(', ')).toBe(withTime)
})

test.each<[string, () => Promise<{ Code: number; Message?: string } | undefined>]>([
  ['an order', () => getPOSheetDetails({ SheetId: 1 })],
  ['a requisition', () => getQueryYhSheetDetail({ SheetId: 1 })],
  ['a transfer', () => transferPickingReciveDetile({ SheetId: 1 })],
  ['a count sheet', () => getQuerySheet({ SheetId: 1 })],
  ['an older count sheet', () => querySheetDetail({ SheetId: 1 })],
  ['a price sheet', () => getPriceAdjustSheetDetail({ Id: 1 })],
  ['a sheet of costs', () => getCostPriceAdjustSheetDetails({ Id: 1 })],
  ['a promotion', () => getPmtDetail({ Id: 1 })],
  ['a price list for scales', () => QueryTransferScaleSheetDetail({ SheetId: 1, BranchId: 1 })],
  ['a sheet of income', () => getIncomeOrExpendDetails({ Master: { Id: 1 } })],
])('%s that comes without its lines is damaged, in both generations', async (_, load) => {
  // The header stands in every place where a reader may look for it, at the top level and inside
  // `Data`, so that the lines are what is lacking.
  const headers = { Master: { Id: 1 }, QvToolStockSheetModel: { Id: 1 } }
  const body = JSON.stringify({ Code: 0, ...headers, Data: { Id: 1, ...headers } })
  for (const edition of generations) {
    await loggedInBackend(edition)
    usePlatform({ http: { ...platform.http, send: async () => ({ status: 200, body }) } })
    expect(await load()).toMatchObject({ Message: '加载失败' })
  }
})

test('orders come by pages, and by day, number and own branch', async () => {
  for (const edition of generations) {
    await loggedInBackend(edition)
    const count = async (query: Partial<SheetListQuery>) => {
      const reply = await getPOSheetList({ ...everything(), ...query })
      // A failed call gives its message instead of a count, so the failing check shows the reason.
      return reply?.Code === 0 ? reply.rows.length : reply?.Message
    }
    expect([await count({ PageIndex: 0 }), await count({ PageIndex: 2 })]).toEqual([20, 8])
    expect(await count({ end: '2020-01-02' })).toBe(0)
    // The undefined overrides the 0 of `everything`, so the list falls back on the session's
    // branch and finds fewer orders.
    expect(await count({ BranchId: undefined })).toBe(12)
    const [first] = (await getPOSheetList(everything()))?.rows ?? []
    // Searches with the number as lists show it, dashes included.
    expect(await count({ SheetNo: first?.SheetNoFormat })).toBe(1)
  }
})

test('what nobody chose is asked for all the same', async () => {
  const { received } = await loggedInBackend()
  await getPOSheetList({ ...everything(), VendorId: undefined })
  await getPOSheetDetails({ SheetId: 7 })
  await getRefPOSheetDetails({ Id: 7, SheetNoFormat: 'PO000-1' })
  // `toMatchObject` wants arrays of equal length, so exactly these three requests may have been
  // received. The undefined supplier must not overwrite the default 0, and "PO000-1" must travel
  // as "PO0001".
  expect(received.map(({ params }) => params)).toMatchObject([
    { VendorId: 0 },
    { SheetId: '7' },
    { SheetNo: 'PO0001', BranchId: session.selectBranchId },
  ])
})

test('goods are those that the supplier sells', async () => {
  for (const edition of generations) {
    await loggedInBackend(edition)
    const suppliers = (await getVendorList({}))?.rows ?? []
    // Looked up by name in each edition. The fallback 0 would search the goods of all suppliers,
    // which the brand check below would notice.
    const VendorId = suppliers.find(({ Name }) => Name.includes('山野'))?.Id ?? 0
    const place = { BranchId: session.branchId, WarehouseId: 0 }
    const ask = { ...place, PageIndex: 0, Query: '', CategoryIds: [], BrandIds: [] }
    // `query` is spread last, so a search can replace the supplier as well.
    const search = async (query: object) => {
      const reply = await queryPOItems({ ...ask, VendorId, ...query })
      expect(reply?.Code).toBe(0)
      return reply?.rows
    }
    // Goods without a brand field give false, which makes the comparison of the sets fail.
    const brands = (await search({}))?.map((goods) => 'BrandName' in goods && goods.BrandName)
    expect(brands).toHaveLength(10)
    expect(new Set(brands)).toEqual(new Set(['山野']))
    expect(await search({ Query: '6901000001001', isPrecise: true })).toEqual([])
    // The same code is found once the supplier is 0, which shows that the empty answer above came
    // from the supplier and not from an unknown code.
    expect(await search({ Query: '6901000001001', isPrecise: true, VendorId: 0 })).toHaveLength(1)
  }
})

/** The order as the edition saves it, with these changes to its header. */
function record(order: StoredOrder, changes: object) {
  // The changes come last, so they win over the loaded header, even over its `ModifiedCount`.
  const header = { ...order.header, ...changes }
  // Depends on the edition logged in at the time of the call. The other shape lists all lines as
  // modified, though none has changed.
  return isVarsen()
    ? { ...header, StockSheetDetails: order.lines }
    : { Master: header, AddedItems: [], ModifiedItems: order.lines, DeletedItems: [] }
}

const CHANGED = '单据已被其他人修改，请退出重试'
const APPROVED = '单据已被其他人审核'
/**
 * `saveCall` puts this in place of the database's own words about truncated text. The case below
 * sends 65 characters, one more than allowed.
 */
const TOO_LONG = '备注文字不能超过64个字符，请重新编辑后保存'

type Act = (order: StoredOrder) => Promise<{ Message?: string } | undefined>
/**
 * Takes the changes when the table is built, and the order only once the test has loaded it.
 */
const edit =
  (changes: object): Act =>
  (order) =>
    editPOSheet(record(order, changes))
/**
 * Sends just what identifies the order and its state; `changes` can pretend an older count.
 */
const approve =
  (changes = {}): Act =>
  ({ header: { Id, ModifiedCount, BranchId } }) =>
    approvePOSheet({ Id, ModifiedCount, BranchId, ...changes })
const remove: Act = ({ header: { Id } }) => deletePOSheet({ Id })

// The number is the status of the order to try the action on, 0 unapproved or 1 approved. The last
// column names another operator to log in as, and is left out where the default one will do.
test.each<[string, number, Act, string, string?]>([
  ['a change to an older state', 0, edit({ ModifiedCount: 7 }), CHANGED],
  ['an approval of an older state', 0, approve({ ModifiedCount: 7 }), CHANGED],
  ['a change of an approved order', 1, edit({ Memo: '' }), APPROVED],
  ['the deletion of an approved order', 1, remove, APPROVED],
  ['a memo that is too long', 0, edit({ Memo: '备'.repeat(65) }), TOO_LONG],
  ["a clerk's approval", 0, approve(), '您没有审核单据的权限', '1003'],
])('%s is refused, and changes nothing', async (_, Status, act, message, operator) => {
  for (const edition of generations) {
    await loggedInBackend(edition, operator)
    const [row] = (await getPOSheetList({ ...everything(), Status }))?.rows ?? []
    const load = () => getPOSheetDetails({ SheetId: row?.Id ?? 0 })
    const order = await load()
    // Stops here with a clear reason, and lets the compiler treat `order` as present below.
    if (!order) throw new Error('The order is missing')
    expect((await act(order))?.Message).toBe(message)
    // Compares the whole order, header and lines, so a refusal that had still stored something
    // would show.
    expect(await load()).toEqual(order)
  }
})
