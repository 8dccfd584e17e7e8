/*
 * Runs the turnover report screens against a test back end and checks what a user reads on them. A
 * test logs in, opens a screen with `relaunch`, waits until its figures stand, then taps and
 * compares texts. Several tests also look at `backend.received`, to prove which requests were made
 * and which were not. Answers are altered before the screen opens, while a failure is switched on
 * between two loads.
 */
import { expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend, type tenants } from '../../../backend/testing'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { enter, isOn, runScreens, shown, shows } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'
import CategorySales from './categorySales/categorySales.vue'
import Othermd from './othermd/othermd.vue'
import Otherml from './otherml/otherml.vue'
import Salesfx from './salesfx/salesfx.vue'
import TradingAnalyse from './tradingAnalyse/tradingAnalyse.vue'
import WeakJoinQuery from './weakJoinQuery/weakJoinQuery.vue'

type Edition = keyof typeof tenants

const categories = 'pages/pageReports/categorySales/categorySales'
const takings = 'pages/pageReports/salesfx/salesfx'
const profit = 'pages/pageReports/otherml/otherml'
const stores = 'pages/pageReports/othermd/othermd'
const tickets = 'pages/pageReports/tradingAnalyse/tradingAnalyse'
const joined = 'pages/pageReports/weakJoinQuery/weakJoinQuery'
const { told } = runScreens({
  [categories]: CategorySales,
  [takings]: Salesfx,
  [profit]: Otherml,
  [stores]: Othermd,
  [tickets]: TradingAnalyse,
  [joined]: WeakJoinQuery,
})

const days = { startDate: '2026-12-01', endDate: '2026-12-07', rangeName: '2026-12-01~2026-12-07' }
const branch = { Id: 0, Name: '全部门店' }
/** The figure in large type. */
const headline = () => textsOf('.chart-card strong')[0]
/**
 * Waits for the list of figures to be in the page. Reading `figure` or `headline` before that
 * gives undefined.
 */
const isLoaded = () => vi.waitUntil(() => document.querySelector('.figure-rows'))
/**
 * Finds the row that starts with the name and returns the rest of its text: the row "客单价￥0.00"
 * asked for "客单价" gives "￥0.00". The name must match from the first character, and letter case
 * counts.
 */
const figure = (name: string) =>
  textsOf('.figure-rows li')
    .find((row) => row.startsWith(name))
    ?.slice(name.length)

test.each<[Edition, number]>([
  ['varsen', 7],
  ['morvel', 6],
  ['quaden', 6],
  ['rt', 6],
  ['dalvo', 7],
])('%s has %d figures of its takings, and asks once for all', async (edition, count) => {
  const backend = await loggedInBackend(edition)
  relaunch(takings, { days, branch })
  await isLoaded()
  // Counted after the first load. The same count at the end proves that changing the measure and
  // opening the explanation send no request.
  const asked = backend.received.length
  expect(textsOf('.type-buttons [role=radio]')).toHaveLength(count)
  await tap('.type-buttons [role=radio]:nth-of-type(5)')
  // Ties the fifth button to the row of the same measure, so a changed order of the buttons fails
  // here.
  expect(headline()).toBe(`￥${figure('充值金额')}`)
  // From the first day to the last, without the year.
  expect(textsOf('.curve-chart .bounds').at(-1)).toBe('12-0112-07')
  await tap('.chart-card button')
  await shown('不包括充值赠送金额')
  expect(backend.received).toHaveLength(asked)
})

test('takings lead to the categories that they come from', async () => {
  await loggedInBackend()
  relaunch(takings, { days, branch })
  await isLoaded()
  // Read before the taps, because the row belongs to the takings screen and the total is compared
  // on the next one.
  const total = figure('Pos金额')
  await tap('Pos金额')
  await tap('.figure-rows button')
  await isOn(categories)
  expect(topScreen()?.options).toMatchObject({ days, branch, type: 'SaleAmount' })
  await shown(`总金额￥${total}`)
})

test('after a failure no old figures stand under the new days', async () => {
  const backend = await loggedInBackend('rt')
  relaunch(profit, { days, branch })
  await isLoaded()
  await tap('毛利率')
  const rate = headline()
  expect(rate).toMatch(/^\d\d\.\d\d%$/)

  // Switched on only now, so that the first load succeeds and there is an old rate that could
  // wrongly stay in place.
  backend.trouble = { status: 500, path: 'QvGross' }
  await tap('.report-head .days')
  await tap('上月')
  await tap('确认')
  // The request layer offers another line.
  await vi.waitUntil(() => dialogState.sheet)
  // The sheet has to be answered before the test can wait for the failure text.
  dialogState.sheet?.answer(-1)
  await shown('加载失败')
  // `headline` takes the first match, so undefined means that the large figure is gone, not that
  // it reads zero.
  expect(headline()).toBeUndefined()
  backend.trouble = {}
  await tap('重新加载')
  await isLoaded()
  expect(headline()).toMatch(/%$/)
  // The other period has another rate in the test data. An equal rate would mean that the old
  // figures had come back.
  expect(headline()).not.toBe(rate)
})

test.each<[Edition, string, string[]]>([
  ['varsen', '1001', ['总部', '文三路店', '城西银泰城旗舰体验店（地下一层）', '滨江加盟店']],
  ['rt', '1001', ['总部', '文三路店', '城西银泰城旗舰体验店（地下一层）', '滨江加盟店']],
  ['varsen', '1002', ['文三路店']],
  ['rt', '1002', ['文三路店']],
])('%s: %s compares the open stores that concern them', async (edition, operator, names) => {
  await loggedInBackend(edition, operator)
  relaunch(stores, { days })
  await isLoaded()
  expect(textsOf('.column-chart li > p')).toEqual(names)
  // Strips the currency sign and the thousands separators, so "￥1,234.50" becomes 1234.5. A
  // missing text counts as 0.
  const numberOf = (text = '') => Number(text.replaceAll(/[￥,]/g, ''))
  for (const measure of [1, 4]) {
    await tap(`.measures button:nth-child(${measure})`)
    // Adds up the labels of the columns. With 0 digits `toBeCloseTo` accepts a difference below
    // 0.5, which leaves room for rounding in the labels.
    const sum = textsOf('.column span').reduce((all, text) => all + numberOf(text), 0)
    expect(numberOf(headline())).toBeCloseTo(sum, 0)
  }
  const [taken, sold, returned] = ['Pos金额', '销售金额', '退货金额'].map((name) =>
    numberOf(figure(name)),
  )
  // Without a second argument the difference must stay below 0.005, so this sum has to agree to
  // the cent.
  expect(taken).toBeCloseTo((sold ?? 0) - (returned ?? 0))
})

test('a store that has sold nothing has earned 0 %', async () => {
  await loggedInBackend('rt')
  // Changes the first store within the answer itself. A profit of -5 on sales of 0 would divide to
  // minus infinity, which is the case that the screen must turn into 0.00%.
  alterAnswers<{ BranchInfoList: object[] }>('QVBranchAnalysis', ({ BranchInfoList: [first] }) =>
    Object.assign(first ?? {}, { GrossSaleAmount: 0, GrossProfit: -5 }),
  )
  relaunch(stores, { days })
  await isLoaded()
  expect(figure('毛利率')).toBe('0.00%')
})

test('stores that have closed are left out, and none behind them', async () => {
  await loggedInBackend()
  type Store = Record<string, unknown>
  alterAnswers<{ Data: { BranchInfoList: Store[] } }>(
    'BranchAnalysis',
    ({ Data }, { PageIndex, PageSize }) => {
      const chain = Array.from({ length: 25 }, (_, index) => ({
        ...Data.BranchInfoList[0],
        BranchId: index + 1,
        Name: `${index + 1}号店`,
        Status: index === 3 ? '已停业' : '营业中',
      }))
      // However many stores are asked for, a page holds 20 at most. Page 1 gives stores 1 to 20
      // and page 2 gives 21 to 25, so waiting for the 25th proves that the screen went on to a
      // second page.
      const size = Math.min(Number(PageSize), 20)
      Data.BranchInfoList = chain.slice((Number(PageIndex) - 1) * size, Number(PageIndex) * size)
    },
  )
  relaunch(stores, { days })
  await shown('25号店')
  expect(shows('4号店')).toBe(true)
})

test('tickets are counted between whole amounts, the lower one first', async () => {
  const backend = await loggedInBackend()
  // Evaluated anew at each call, so it counts the requests made up to that moment.
  const asked = () => backend.received.filter(({ path }) => path.endsWith('UnitPriceInfo'))
  relaunch(tickets, { days, branch: { Id: 800011, Name: '文三路店' } })
  await shown('90-100元')
  const [start, end] = ['起始金额', '结束金额'].map((name) => `[aria-label=${name}]`) as [
    string,
    string,
  ]
  await enter(end, '80.5')
  await tap('刷新')
  await enter(end, '')
  await tap('刷新')
  await enter(start, '200')
  await enter(end, '100')
  await tap('刷新')
  // The fraction, the empty end and the reversed range together led to these two messages. The
  // single request is the one from opening the screen, so none of the three refreshes reached the
  // back end.
  expect(told()).toEqual(['请输入均分区间', '均分区间的起始金额不能高于结束金额'])
  expect(asked()).toHaveLength(1)

  await enter(start, '50')
  await tap('刷新')
  await shown('50-55元')
  // The range is cut into ten equal steps: 0 to 100 ends with 90-100, and 50 to 100 begins with
  // 50-55.
  expect(asked().map(({ params }) => [params.start, params.end])).toEqual([
    [0, 100],
    [50, 100],
  ])
})

test('tenants that have joined come in pages, and tell their sales when opened', async () => {
  const backend = await loggedInBackend()
  relaunch(joined, { days })
  const heads = () => textsOf('.fold-head')
  await vi.waitUntil(() => heads().length === 20)
  // Nothing scrolls here, so the hooks for the end of the page are called by hand. The second page
  // brings the remaining 7 of 27.
  for (const loadMore of topScreen()?.hooks.reachBottom ?? []) loadMore()
  await vi.waitUntil(() => heads().length === 27)
  const pages = backend.received.filter(({ path }) => path.endsWith('Tenants'))
  expect(pages.map(({ params }) => params.PageIndex)).toEqual([0, 1])

  // The third keeps its figures to itself, and the fourth hasn't sold anything.
  await tap(heads()[2] ?? '')
  // The message is awaited before the next tap, so that it surely belongs to the third tenant.
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['该商户未开放数据'])
  await tap(heads()[3] ?? '')
  await isLoaded()
  expect(textsOf('.figure-rows li')).toEqual(['POS销售金额￥0.00', '销售笔数0', '客单价￥0.00'])
})
