/*
 * Runs five report screens against a test back end and checks both the requests they send and the
 * texts they show. Each test logs in, relaunches a screen with the options it is to open with, and
 * then waits for texts or recorded requests, because loading goes on in the background. Tests
 * about dates fake the Date alone and give it back when they finish.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { tenants } from '../../../backend/testing'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import { back, open, pause, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, openScreen, runScreens, shown, shows } from '@/kit/testing'
import { platform, usePlatform } from '@/platform/platform'
import { setAppVisible } from '@/platform/screens/stack'
import { END_OF_DAY } from '@/utils/periods'
import BrandSales from './brandSales/brandSales.vue'
import CategorySales from './categorySales/categorySales.vue'
import ItemGrossProfit from './itemGrossProfit/itemGrossProfit.vue'
import Salesph from './salesph/salesph.vue'
import TimeSale from './timeSale/timeSale.vue'

const categories = 'pages/pageReports/categorySales/categorySales'
const ranking = 'pages/pageReports/salesph/salesph'
const brands = 'pages/pageReports/brandSales/brandSales'
const profits = 'pages/pageReports/itemGrossProfit/itemGrossProfit'
const hours = 'pages/pageReports/timeSale/timeSale'
runScreens({
  [categories]: CategorySales,
  [ranking]: Salesph,
  [brands]: BrandSales,
  [profits]: ItemGrossProfit,
  [hours]: TimeSale,
})

const days = { startDate: '2026-12-01', endDate: '2026-12-07', rangeName: '2026-12-01~2026-12-07' }
const branch = { Id: 0, Name: '全部门店' }
/**
 * Where a report has rows, the first of these texts is the column heading. A loaded report
 * therefore has more than one, and the first real name is at index 1.
 */
const rows = () => textsOf('.row .isName')

/** The levels of the categories on the way to the goods. */
test.each([
  ['varsen', ['大类', '中类']],
  ['morvel', ['一级类别', '二级类别', '三级类别']],
  ['quaden', ['一级类别', '二级类别', '三级类别']],
  ['rt', ['大类', '中类']],
  ['dalvo', ['大类', '中类']],
] satisfies [keyof typeof tenants, string[]][])(
  '%s: categories lead down to their goods',
  async (edition, levels) => {
    await loggedInBackend(edition)
    relaunch(categories, { days, branch })
    let Name: string | undefined
    for (const level of levels) {
      // The heading tells which level is on screen. Without this wait the name and the tap could
      // still hit the level before.
      await vi.waitUntil(() => rows()[0] === level)
      // Overwritten at each level, so after the loop it holds the last category tapped, the one
      // whose goods are ranked.
      Name = rows()[1]
      await tap('.row[tabindex]')
    }
    await isOn(ranking)
    await shown('返回上一级')
    await vi.waitUntil(() => textsOf('.row[tabindex]').length > 0)
    // What was tapped is what opens.
    expect(topScreen()?.options).toMatchObject({ days, branch, category: { Name } })
  },
)

// Three requests are expected in all: one on opening, one after the tap on a heading, one after
// the drawer is confirmed.
test('a report asks anew for whatever is changed, and when its drawer is confirmed', async () => {
  const backend = await loggedInBackend()
  const asked = () => backend.received.filter(({ path }) => path.endsWith('QueryItemProfit'))
  relaunch(profits, { days })
  await vi.waitUntil(() => asked().length > 0 && rows().length > 1)
  // The end date goes out with END_OF_DAY appended, while the start date stays as it is.
  expect(asked()[0]?.params).toMatchObject({
    StartDate: days.startDate,
    EndDate: days.endDate + END_OF_DAY,
    PageIndex: 1,
    Sortoptions: { Column: 'ItemCode', direction: 1 },
  })

  await tap('金额')
  await vi.waitUntil(() => asked().length === 2)
  expect(asked()[1]?.params.Sortoptions).toEqual({ Column: 'SaleAmount', direction: 0 })

  await tap('高级')
  await tap('确定')
  await vi.waitUntil(() => asked().length === 3)
  // Nothing was changed in the drawer, so the third request equals the second, its sorting
  // included. Confirming asks again all the same.
  expect(asked()[2]?.params).toEqual(asked()[1]?.params)
})

test('whoever looks into today at midnight keeps it until the app comes back', async () => {
  // Timers stay real, so the waits below still work, while the faked date stands still until it is
  // set again.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime('2026-12-07 23:59')
  onTestFinished(() => void vi.useRealTimers())
  const backend = await loggedInBackend()
  const daysAsked = () =>
    backend.received
      .filter(({ path }) => path.endsWith('QueryItemProfit'))
      .map(({ params }) => params.StartDate)
  const comeBack = () => {
    setAppVisible(false)
    setAppVisible(true)
  }
  // Without days in its options the report opens on today.
  relaunch(profits)
  await shown('2026-12-07 ~ 2026-12-07')
  await vi.waitUntil(() => rows().length > 1)
  open(hours)
  await isOn(hours)
  // This return happens before midnight and while another screen lies on top, so it must not
  // change the day of the report beneath.
  comeBack()
  vi.setSystemTime('2026-12-08 00:01')
  back()
  // Sorting after midnight sends a new request, and that one still has to ask for 7 December.
  await tap('金额')
  await vi.waitUntil(() => daysAsked().length > 1)
  comeBack()
  await shown('2026-12-08 ~ 2026-12-08')
  comeBack()
  // Leaves room for a surplus request to be recorded before they are counted.
  await pause(0)
  // The three days belong to the opening, the sorting after midnight, and the first return on the
  // new day. The second return on that day adds none.
  expect(daysAsked()).toEqual(['2026-12-07', '2026-12-07', '2026-12-08'])

  vi.setSystemTime('2026-12-09 08:00')
  // A restart finds what the report was opened with.
  relaunch(profits, {
    days: { startDate: '2026-12-08', endDate: '2026-12-08', rangeName: '今天' },
  })
  await shown('2026-12-09 ~ 2026-12-09')
})

const may = { startDate: '2026-05-01', endDate: '2026-05-31', rangeName: '本月' }
const chosen = (startDate: string, endDate: string) => ({
  startDate,
  endDate,
  rangeName: `${startDate}~${endDate}`,
})

// The clock moves from 8 to 9 May. A month that ends on the 31st includes the new day, and a range
// up to the 8th was still running when it was loaded, so both may have changed. A range up to the
// 7th was complete already.
test.each([
  ['a month that goes on', true, may],
  ['days that were over', false, chosen('2026-05-01', '2026-05-07')],
  ['days that were not', true, chosen('2026-05-01', '2026-05-08')],
])('on the next day, %s are asked for anew: %s', async (_, isAnew, own) => {
  // Months count from 0 here, so 4 is May.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 8, 12) })
  onTestFinished(() => void vi.useRealTimers())
  const backend = await loggedInBackend()
  const asked = () => backend.received.filter(({ path }) => path.endsWith('QueryItemProfit'))
  relaunch(profits, { days: own })
  await vi.waitUntil(() => asked().length > 0 && rows().length > 1)
  vi.setSystemTime(new Date(2026, 4, 9, 8))
  // A phone that has slept may find its network a little later.
  const network = vi.spyOn(platform.network, 'type').mockReturnValueOnce('none')
  // The first look at the network finds none, so a single return could miss the reload. Three
  // returns give it another chance, and also show that it is not repeated.
  for (let returns = 0; returns < 3; returns++) {
    setAppVisible(false)
    setAppVisible(true)
    await pause(50)
  }
  network.mockRestore()
  // Two means the opening and exactly one reload, however often the app came back.
  expect(asked()).toHaveLength(isAnew ? 2 : 1)
})

test('a range that the back end refuses shows no old figures', async () => {
  await loggedInBackend()
  // Only the start is moved, which stretches the range to more than eleven months.
  relaunch(hours, { days: { ...days, startDate: '2026-01-01' }, branch })
  await shown('请设定查询时间范围在1个月之内！')
  expect(rows()).toEqual([])
})

test('the hours of today open on the last one with takings', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime('2026-12-07 12:30')
  onTestFinished(() => void vi.useRealTimers())
  await loggedInBackend()
  relaunch(hours)
  await shown('今天营业额')
  // The figure picked out on the chart carries the same text as the last row of the list.
  expect(textsOf('.curve-chart strong')[0]).toBe(rows().at(-1))
})

// The blank row adds one to each count. 45 rows in pages of 20 come as 20, 20 and 5, so the third
// page ends it. 20 rows that ignore the page size come again in full for page 2, and the total
// must still be 19 times 100.
test.each([
  ['in pages', 44, 20, [1, 2, 3], '￥4,400.00'],
  ['all at once, whatever is asked for', 19, 999, [1, 2], '￥1,900.00'],
])(
  'a report has all rows where they come %s, and one is blank',
  async (_, count, most, pages, total) => {
    await loggedInBackend()
    const sold = Array.from({ length: count }, (_row, BrandId) => ({
      BrandId,
      BrandName: `品牌${BrandId}`,
      SaleAmount: '100.00',
    }))
    const told = [null, ...sold]
    const { http } = platform
    const asked: number[] = []
    const send: typeof http.send = async (message) => {
      // Other requests go to the http that was taken before the replacement below, so only the
      // brand report is made up.
      if (!message.url.endsWith('ByBrand')) return http.send(message)
      const { pageIndex } = JSON.parse(message.body ?? '') as { pageIndex: number }
      asked.push(pageIndex)
      // The first brand costs 100 on page 1 and 101 on page 2. When page 2 repeats it, the total
      // of 1,900 holds only if the row that came first is kept and the repeat dropped.
      const [first] = sold
      // Its sales go on meanwhile.
      if (first) first.SaleAmount = `${99 + asked.length}.00`
      const Details =
        most > told.length ? told : told.slice((pageIndex - 1) * most, pageIndex * most)
      return { status: 200, body: JSON.stringify({ Code: 0, Data: { Details } }) }
    }
    usePlatform({ http: { ...http, send } })
    relaunch(brands, { days, branch })
    await shown(total)
    expect([asked, shows('其他'), shows('NaN')]).toEqual([pages, true, false])
  },
)

test('after a pull-down, and when it is opened again, a report’s figures are equally old', async () => {
  await loggedInBackend()
  let SaleAmount = 1
  const all = Array.from({ length: 45 }, (_, BrandId) => ({ BrandId, BrandName: `品牌${BrandId}` }))
  alterAnswers<{ Data: { Details: object[] } }>('ByBrand', ({ Data }, { pageIndex }) => {
    // Page 2 ends at 40 and so takes brands 20 to 39; page 3 gets the remaining five.
    const end = Number(pageIndex) * 20
    Data.Details = all.slice(end - 20, end).map((brand) => ({ ...brand, SaleAmount }))
  })
  relaunch(brands, { days, branch })
  await shown('￥45.00')
  SaleAmount = 2
  // Calls the hooks that a pull-down would call. Their promises are not awaited, as the new total
  // is waited for instead.
  for (const refresh of topScreen()?.hooks.pullDownRefresh ?? []) void refresh()
  // 45 brands at 2 each. Had one page of 20 kept its old price of 1, the sum would be 70.
  await shown('￥90.00')
  // The first opening fetches 45 times 3. At a price of 4 fresh figures would add up to 180, so
  // 135 on the second opening proves that all pages are the stored ones.
  for (const price of [3, 4]) {
    SaleAmount = price
    // The second time it comes from storage.
    await openScreen(brands, { days, branch }, '￥135.00')
  }
})

test('before the first sale of a day, the day before shows', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime('2026-12-07 00:00')
  onTestFinished(() => void vi.useRealTimers())
  await loggedInBackend()
  relaunch(hours)
  await shown('昨天营业额')
  expect(rows()).toEqual([])
})
