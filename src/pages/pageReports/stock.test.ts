/*
 * Checks the reports about stock, single goods and adjustments, mostly on running screens and
 * partly by calling the services themselves. Two helpers carry most tests: one waits for a request
 * and returns its parameters, the other opens a screen and waits for its cells as well. Tests set
 * what the back end answers, how late, or with which failure, before the request in question goes
 * out. Requests add up within a test, so the expected count tells which one is meant.
 */
import { expect, test, vi } from 'vitest'
import type { tenants } from '../../../backend/testing'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import { eventEmit } from '@/common/broadcast'
import { session } from '@/common/session'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { refreshGrant } from '@/kit/home/operatorData'
import { element, enter, isOn, runScreens, shown, shows } from '@/kit/testing'
import { usePlatform } from '@/platform/platform'
import { rptStmIODetail, stockAdjustmentQuery } from '@/services/report'
import { approveStockAdjustSheet, getStockAdjustSheetIndex } from '@/services/stockAdjustSheet'
import { dateStrAddDays, getDate } from '@/utils/date'
import GrossProfitDev from './grossProfitDev/grossProfitDev.vue'
import HighStock from './highStock/highStock.vue'
import ItemQuery from './itemQuery/itemQuery.vue'
import ItemQueryDetail2 from './itemQueryDetail2/itemQueryDetail2.vue'
import { quantityMoved } from './rptStmIODetail/moves'
import RptStockAdjustmentQuery from './rptStockAdjustmentQuery/rptStockAdjustmentQuery.vue'
import StoreDetail from './storeDetail/storeDetail.vue'
import Supplycx from './supplycx/supplycx.vue'

const routeOf = (name: string) => `pages/pageReports/${name}/${name}`
const stock = routeOf('supplycx')
const goods = routeOf('itemQuery')
const sales = routeOf('itemQueryDetail2')
const adjustments = routeOf('rptStockAdjustmentQuery')
const losses = routeOf('grossProfitDev')
const tooMuch = routeOf('highStock')
const warehouses = routeOf('storeDetail')
const stockOfBranches = 'pages/pageStock/stockDetail/stockDetail'
/**
 * The stock of the branches has no component here, as the test that leads there only checks the
 * arrival. What is returned as told lets a later test wait until a failure has been reported.
 */
const { told } = runScreens({
  [stock]: Supplycx,
  [goods]: ItemQuery,
  [sales]: ItemQueryDetail2,
  [adjustments]: RptStockAdjustmentQuery,
  [losses]: GrossProfitDev,
  [tooMuch]: HighStock,
  [warehouses]: StoreDetail,
  [stockOfBranches]: undefined,
})

type Backend = Awaited<ReturnType<typeof loggedInBackend>>

/** What the latest call of this path asks, as soon as there are so many. */
async function asked({ received }: Backend, path: string, count = 1) {
  // Looked up anew at each poll, since the list grows while the screen loads. The count matters:
  // with the default of 1 an earlier request satisfies the wait, and its parameters may come back
  // before the new ones are sent.
  const calls = () => received.filter((call) => call.path.endsWith(path))
  await vi.waitUntil(() => calls().length >= count)
  return calls().at(-1)?.params
}

const cells = () => textsOf('[role=cell]')

/** Opens a report, and waits for the rows that this path brings. */
async function begin(backend: Backend, path: string, ...screen: Parameters<typeof relaunch>) {
  relaunch(...screen)
  // Waits for one request only, so opening the same path twice on one back end could return the
  // older query.
  const query = await asked(backend, path)
  await vi.waitUntil(() => cells().length > 0)
  return query
}

// The columns are edition, operator, the warehouse asked for, and the screen behind a row. An
// undefined warehouse means that the request names none; an undefined screen means that the rows
// cannot be tapped.
test.each([
  ['varsen', '1001', undefined, goods],
  ['dalvo', '1001', undefined, goods],
  // The head office begins with all warehouses, a shop with the one that it sells from.
  ['quaden', '1001', 0, warehouses],
  ['quaden', '1003', 8_000_311, warehouses],
  ['rt', '1001', undefined, undefined],
] satisfies [keyof typeof tenants, string, number | undefined, string | undefined][])(
  '%s %s: stock in warehouse %s leads on to %s',
  async (edition, operator, WarehouseId, next) => {
    const backend = await loggedInBackend(edition, operator)
    const query = await begin(backend, edition === 'rt' ? 'QVStock' : 'ItemStock', stock)
    expect(query?.WarehouseId).toBe(WarehouseId)
    // Rows carry a tabindex just where there is a screen to go to, so its absence is checked as
    // well as its presence.
    expect(document.querySelector('.row[tabindex]') !== null).toBe(next !== undefined)
    if (!next) return
    await tap('.row[tabindex]')
    await isOn(next)
    // What is told is the branch that was looked at, not that of the login.
    expect(topScreen()?.options.branchId).toBe(query?.SelectBranchId)
  },
)

test('a scanned code is looked up at once, and another category begins without it', async () => {
  const backend = await loggedInBackend()
  // Stands in for the scanner. It keeps the callback that the screen hands over, and returns a
  // function that does nothing for when listening ends.
  const listen = vi.fn<(heard: (code: string) => void) => () => void>(() => () => undefined)
  usePlatform({ scanner: { listen } })
  await begin(backend, 'ItemStock', stock, { from: 'gzh' })
  // The callback exists only once the screen has begun to listen.
  await vi.waitUntil(() => listen.mock.lastCall)
  listen.mock.lastCall?.[0]('6901000006006')
  // The second request, after that of the opening, looks for exactly this code and includes goods
  // with no stock.
  expect(await asked(backend, 'ItemStock', 2)).toMatchObject({
    ItemCode: '6901000006006',
    IsPreciseQuery: true,
    IsQueryZero: true,
  })
  // Choosing a category drops the code and the exact match with it, or the category would be
  // searched for the scanned goods only. Zero stock stays included.
  await tap('食品')
  expect(await asked(backend, 'ItemStock', 3)).toMatchObject({
    ItemCode: '',
    IsPreciseQuery: false,
    IsQueryZero: true,
  })
})

test('purchase prices stay hidden from who may not see them', async () => {
  const backend = await loggedInBackend('varsen', '1003')
  await begin(backend, 'ItemStock', stock)
  // Rows and total are both masked. A total left readable would give away what the rows hide.
  expect(cells()[1]).toBe('***')
  expect(textsOf('.total strong')).toEqual(['***'])

  await begin(backend, 'NegativeGrossItemsQuery', losses)
  expect([cells()[2], cells()[4]]).toEqual(['***', '***'])

  relaunch(goods, { id: 1 })
  // Waits for the goods to be there; on an empty screen the next check would pass without proving
  // anything.
  await shown('商品信息')
  // Filtering by what shows makes a failure name the labels that slipped through.
  expect(['进价', '毛利率', '近期采购价'].filter(shows)).toEqual([])
})

test('a branch that is chosen before the first warehouse has come stays chosen', async () => {
  const backend = await loggedInBackend('quaden', '1003')
  session.controlReportBranchs = [
    { Id: 800031, Name: '文三路店' },
    { Id: 800033, Name: '滨江加盟店' },
  ]
  // Holds back the warehouse for 300 ms, long enough to choose another branch in the drawer
  // meanwhile.
  backend.trouble = { path: 'warehouse', delay: 300 }
  relaunch(stock)
  await asked(backend, 'warehouse/query')
  // Cleared once the slow request is under way, so that later ones are not delayed.
  backend.trouble = {}
  await tap('高级')
  await tap('.branch button')
  await tap('滨江加盟店')
  await tap('确定')
  const chosen = await asked(backend, 'ItemStock')
  expect(chosen?.BranchId).toBe(800033)
  // Outlasts the 300 ms, so the late answer for the first branch has arrived before the last
  // check.
  await new Promise((resolve) => setTimeout(resolve, 400))
  // Compares by identity: the same object means that no newer stock request was sent, not merely
  // one with equal values.
  expect(await asked(backend, 'ItemStock')).toBe(chosen)
})

// Operator 1001 may ask for all branches, so 0 stays 0. Operator 1003 has a single branch, so both
// 0 and the foreign 800012 turn into 800011.
test.each([
  ['1001', 0, 0],
  ['1003', 0, 800011],
  ['1003', 800012, 800011],
])('%s asks for a goods in branch %s, and sees it in %s', async (operator, branchId, BranchId) => {
  const backend = await loggedInBackend('varsen', operator)
  const all = { Id: 0, Name: '全部门店' }
  const own = { Id: 800011, Name: '文三路店' }
  session.controlReportBranchs = operator === '1001' ? [all, own] : [own]
  relaunch(goods, { id: 1, branchId })
  expect(await asked(backend, 'QueryItemReportDetail')).toMatchObject({ BranchId })
})

test('the stock of a goods that has a code of its own leads to that of each branch', async () => {
  const backend = await loggedInBackend()
  await refreshGrant()
  relaunch(goods, { id: 1 })
  await asked(backend, 'QueryItemReportDetail')
  await element('dd .stock')
  await tap('dd .stock')
  await isOn(stockOfBranches)
})

test('a day that tells no sales leaves the others their scale', async () => {
  await loggedInBackend()
  alterAnswers<{ Data: { Details: object[] } }>('QueryItemReportDetail', ({ Data }) => {
    // Leaves the first day its date only, so its sales figures are undefined and would turn any
    // sum made with them into NaN.
    Data.Details[0] = { OperDate: '2026-12-01' }
  })
  relaunch(goods, { id: 1 })
  await shown('商品信息')
  // Only digits, points, commas and spaces pass. A single NaN among the coordinates would fail
  // here, and so would a missing line.
  expect(document.querySelector('polyline')?.getAttribute('points')).toMatch(/^[\d., ]+$/)
})

test('stock is compared with its limit, unless that is 0', async () => {
  await begin(await loggedInBackend(), 'WarningStockQuery', tooMuch)
  // Each row has four cells and the comparison is the last, so indexes 3, 7 and so on are kept.
  // The first row shows a plain 0 where dividing by its limit would have no usable result.
  const limits = cells().filter((_, index) => index % 4 === 3)
  expect(limits.slice(0, 2)).toEqual(['0', '4057.50%'])
})

test('what is approved shows among the adjustments, and is found by what is typed', async () => {
  const backend = await loggedInBackend()
  const query = { PageIndex: 0, SheetNo: '', Status: 0, begin: '', end: '', IO: '+' as const }
  const list = await getStockAdjustSheetIndex(query)
  // Status 0 lists sheets that can still be approved, and the first of them is taken.
  const [sheet] = list?.rows ?? []
  await approveStockAdjustSheet({ Id: Number(sheet?.Id), ModifiedCount: 0 })
  relaunch(adjustments)
  await enter('[type=search]', '没有这种商品')
  await tap('搜索')
  // Two requests, the opening and the search. Waiting for the second keeps the empty notice from
  // being looked for too early.
  await asked(backend, 'StockAdjustment', 2)
  await shown('暂无数据')
  // Emptying the search lifts the condition, and the approved sheet has to be found again.
  await enter('[type=search]', '')
  await tap('搜索')
  await shown(String(sheet?.SheetNoFormat))

  await tap('.card')
  await vi.waitUntil(() => textsOf('dt').includes('出入方式：'))
})

test.each([rptStmIODetail, stockAdjustmentQuery])(
  'goods that have left show as leaving',
  async (load) => {
    const backend = await loggedInBackend()
    backend.isKind = true
    const open = { PageIndex: 0, SheetNo: '', Status: 0, begin: '', end: '', IO: '+' as const }
    const [incoming] = (await getStockAdjustSheetIndex(open))?.rows ?? []
    // Approving an incoming sheet first makes sure that the period up to today holds a movement
    // inwards.
    await approveStockAdjustSheet({ Id: Number(incoming?.Id), ModifiedCount: 0 })
    const days = { StartDate: dateStrAddDays(-60), EndDate: getDate() }
    const reply = await load({ ...days, BranchId: 0, PageIndex: 0, PageSize: 500 })
    // Joins the direction with the first character of the quantity, which is its sign: 入库 with a
    // plus, 出库 with a minus.
    const ways = reply?.rows.map(
      (move) => `${move.isIncoming ? '入库' : '出库'}${quantityMoved(move)[0]}`,
    )
    // The set leaves each combination once. One incoming move with a minus, or one outgoing with a
    // plus, would add a third entry.
    expect([...new Set(ways)].toSorted()).toEqual(['入库+', '出库-'])
  },
)

test('a goods is told anew when its state changes, and stays when that fails', async () => {
  const backend = await loggedInBackend()
  relaunch(goods, { id: 41 })
  await shown('淘汰')
  // Set after the first load, so only the reload that the event sets off fails.
  backend.trouble = { path: 'QueryItemReportDetail', status: 404 }
  eventEmit('updateStatus')
  await vi.waitUntil(() => told().length > 0)
  // The goods loaded before must outlive the failed reload.
  expect(shows('商品信息')).toBe(true)
})

test('the stock of the warehouses is not said to be none while it is loading', async () => {
  const backend = await loggedInBackend('quaden')
  backend.trouble = { path: 'QueryWarehouseStockDetail', delay: 200 }
  relaunch(warehouses, { id: 5, branchId: 800031 })
  // The end of the list is drawn while the answer is still held back, which is the moment when the
  // empty notice could wrongly show.
  await vi.waitUntil(() => document.querySelector('.list-end'))
  expect(shows('暂无数据')).toBe(false)
  await shown('主仓库')
})

test('single sales are sorted from the largest at first, and summed up by the first page', async () => {
  const backend = await loggedInBackend('quaden')
  alterAnswers<{ Data: object }>('ItemSaleDetail', (reply, { pageIndex }) => {
    const isFirst = pageIndex === 1
    const rows = Array.from({ length: isFirst ? 20 : 3 }, (_, row) => ({ BillNo: `${row}` }))
    // Only page 1 carries the totals; spreading false adds nothing to page 2. Its 20 rows and the
    // 3 that follow make up the 23.
    reply.Data = { GoodsSalesInfoList: rows, ...(isFirst && { TotalQty: 23, Amount: 46 }) }
  })
  const days = { startDate: '2026-12-01', endDate: '2026-12-31', rangeName: '' }
  await begin(backend, 'ItemSaleDetail', sales, {
    id: 5,
    Name: '矿泉水',
    days,
    branch: { Id: 0, Name: '全部门店' },
  })
  await shown('销售量 23　销售额 ￥46.00')
  for (const loadMore of topScreen()?.hooks.reachBottom ?? []) loadMore()
  await shown('没有更多了')
  // Page 2 came without totals and must not wipe out those of page 1.
  expect(shows('销售量 23　销售额 ￥46.00')).toBe(true)
  // The headings stand while the rows load.
  backend.trouble = { path: 'ItemSaleDetail', delay: 100 }
  // Two pages have been asked for already, so the sorting requests are the third and fourth. The
  // first tap sends direction 1, the second turns it to 0.
  for (const [index, direction] of [1, 0].entries()) {
    await tap('数量')
    expect(await asked(backend, 'ItemSaleDetail', index + 3)).toMatchObject({
      ItemId: 5,
      SortOptions: { Column: 'Qty', direction },
    })
  }
})
