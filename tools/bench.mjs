// Measures the app on a slow phone, each figure beside what was aimed at or what a bare page with
// the same framework takes. It prints a table and judges nothing.
import { gzipSync } from 'node:zlib'
import { growApp } from './bench/grownApp.mjs'
import {
  closePhones,
  newPhone,
  scrollThrough,
  tap,
  untilPainted,
  untilTappable,
} from './bench/phone.mjs'
import { releaseSize } from './bench/release.mjs'
import { installChromium } from './chromium.mjs'
import { buildApp, serveApp } from './serve.mjs'

/**
 * An odd number, so that the median of all rounds is a figure that was really measured.
 */
const ROUNDS = 5
const FURTHER_AREAS = 10
const ROWS = 1000

installChromium()
/**
 * Builds before it serves, and each call is awaited, so the three builds follow one another.
 * Without a root, the app itself is meant.
 */
const served = async (root) => {
  await buildApp(root)
  return serveApp(root)
}
const app = await served()
const floor = await served(new URL('bench/floor', import.meta.url).pathname)
const grown = await served(growApp(FURTHER_AREAS))
const results = []

/**
 * Sorts a copy, so the caller's order stays. Of an even number it takes the upper middle one: of
 * four figures, the third.
 */
const median = (numbers) => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
/** The very longest ones are those in which the browser collects garbage. */
const nearlyLongest = (frames) => frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.99)]
/**
 * Keeps one decimal, so 12.34 becomes 12.3. The aim is only text for the table and is compared
 * with nothing.
 */
const report = (what, figure, unit, aim) =>
  results.push({ what, measured: `${Math.round(figure * 10) / 10} ${unit}`, aim })

/**
 * Rounds run one after another, since at once they would slow each other down. The measure gets
 * the number of its round, from 0.
 */
async function repeat(measure) {
  const figures = []
  for (let round = 0; round < ROUNDS; round++) figures.push(await measure(round))
  return figures
}

/**
 * Stops at the login form. The tap on its button is left to the callers, as some of them measure
 * from there.
 */
async function logIn(page) {
  await page.goto(app.address)
  await page.locator('.start').click()
  await page.getByRole('textbox', { name: '密码' }).waitFor()
}

/**
 * When the first screen was painted, and the bytes that had come by then. Before it, the page shows
 * the app's name.
 */
async function firstScreen(address) {
  const { page, close } = await newPhone()
  const sizes = new Map()
  // Bodies are compressed here, so the sizes don't depend on how the server sends them. One that
  // can't be read counts as empty.
  page.on('response', async (response) => {
    const body = await response.body().catch(() => '')
    sizes.set(response.url(), gzipSync(body).length)
  })
  // Has to be in place before the page loads. It looks once per frame, and the timeout puts the
  // mark behind the frame in which the start button was found, so that its painting is included.
  await page.addInitScript(() => {
    const look = () => {
      if (document.querySelector('.start')) setTimeout(() => performance.mark('first screen'))
      else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })
  await page.goto(address)
  await page.locator('.start').waitFor()
  // The quiet network also gives the mark and the last bodies time to arrive before they are read
  // below.
  await page.waitForLoadState('networkidle')
  const { painted, files } = await page.evaluate(() => {
    const [{ startTime }] = performance.getEntriesByName('first screen')
    const loaded = ['navigation', 'resource'].flatMap((kind) => performance.getEntriesByType(kind))
    // With the mark at 850 ms, a file that ended at 840 counts and one that ended at 900 doesn't.
    const before = loaded.filter(({ responseEnd }) => responseEnd <= startTime)
    return { painted: startTime, files: before.map(({ name }) => name) }
  })
  await close()
  const bytes = files.reduce((sum, file) => sum + (sizes.get(file) ?? 0), 0)
  return { kilobytes: bytes / 1024, painted }
}

async function measureFirstScreen() {
  // Both pages take turns within a round, so a machine that slows down midway affects both medians
  // alike.
  const runs = await repeat(async () => ({
    bare: await firstScreen(floor.address),
    own: await firstScreen(app.address),
  }))
  const middle = (which, figure) => median(runs.map((run) => run[which][figure]))
  const [bareSize, ownSize] = [middle('bare', 'kilobytes'), middle('own', 'kilobytes')]
  const [barePaint, ownPaint] = [middle('bare', 'painted'), middle('own', 'painted')]
  // Measured once, unlike the others. If the app takes 100 kB and the grown one 105, each of the
  // ten further areas adds 0.5 kB.
  const { kilobytes } = await firstScreen(grown.address)
  const aimed = (figure, unit) => `${Math.round(figure * 1.5)} ${unit} (1.5 × a bare page)`
  report('first screen, bytes (gzip)', ownSize, 'kB', aimed(bareSize, 'kB'))
  report('which each further area adds', (kilobytes - ownSize) / FURTHER_AREAS, 'kB', '0 kB')
  report('first screen, painted', ownPaint, 'ms', aimed(barePaint, 'ms'))
}

async function measureHome() {
  const { page, close } = await newPhone()
  const sent = []
  await logIn(page)
  // Listens only after the form is there, so requests of the start aren't counted. Address and
  // body together tell requests apart: 12 sent with 10 different ones make 2 repeated.
  page.on('request', (request) => {
    if (request.url().includes('/backend')) sent.push(`${request.url()} ${request.postData()}`)
  })
  const login = await untilPainted(page, { selector: 'button', text: '^登录$' }, '.turnover', '\\d')
  await page.waitForLoadState('networkidle')
  const twice = sent.length - new Set(sent).size
  report('login to the workplace with its figures', login, 'ms', '1500 ms')
  report('requests sent twice meanwhile', twice, '', '0')
  const open = async (text, wanted) => {
    // Nobody taps before having looked.
    await page.waitForTimeout(500)
    return untilPainted(page, { selector: '.ta-bar button', text }, ...wanted)
  }
  // Each round ends on the home tab, where the next one starts. The first opening is kept apart
  // from the later ones, whose median is reported.
  const [first, ...again] = await repeat(async () => {
    const opened = await open('应用', ['.tile', '商品档案'])
    await open('首页', ['.turnover', '\\d'])
    return opened
  })
  report('tap on a tab to its painted screen, first', first, 'ms', '100 ms')
  report('the same, again', median(again), 'ms', '100 ms')
  await close()
}

/** The answers that hold a list, in which field, and the number of its first page. */
const lists = [
  { path: /sheet\/po\/(queryselectitem|index)/, field: 'Data', firstPage: 0 },
  { path: /QueryItemProfit/, field: 'ProfitList', firstPage: 1 },
]

/** Lists answer as if they had more rows: those of their first page over and over. */
async function lengthenLists(page) {
  // Keeps the first answer for each address, because later pages may hold fewer rows or none. All
  // pages are then cut from the same rows.
  const samples = new Map()
  const lengthen = ({ path, field, firstPage }) =>
    page.route(path, async (route) => {
      const { PageIndex, PageSize } = route.request().postDataJSON()
      const response = await route.fetch()
      const json = await response.json()
      const url = route.request().url()
      if (!samples.has(url)) samples.set(url, json.Data[field])
      // With pages of 20 that count from 1, page 3 starts at row 40. Beyond the last row the slice
      // is empty, which tells the list that it has ended.
      const start = (PageIndex - firstPage) * PageSize
      json.Data[field] = manyOf(samples.get(url), ROWS).slice(start, start + PageSize)
      await route.fulfill({ response, json })
    })
  await Promise.all(lists.map(lengthen))
}

/**
 * Rows repeat but their ids don't: with 3 samples, index 7 copies the second one and gets id 8.
 */
const manyOf = (rows, count) =>
  Array.from({ length: count }, (_, index) => ({
    ...rows[index % rows.length],
    Id: index + 1,
    ItemId: index + 1,
  }))

/** Goes to the end of a list, on to another screen and back, as operators do. */
async function measureList(page, { name, row, leave }) {
  const frames = await scrollThrough(page)
  report(
    `99 of 100 frames while scrolling through ${ROWS} ${name}, at most`,
    nearlyLongest(frames),
    'ms',
    '50 ms',
  )
  await leave()
  // While the old rows are still visible, the wait for their return would be over at once.
  await page.locator(row).first().waitFor({ state: 'hidden' })
  const returned = await untilPainted(page, { selector: '[aria-label="返回"]' }, row)
  report(`back to these ${name}`, returned, 'ms', '100 ms')
}

async function measureOrders() {
  const { page, hurry, close } = await newPhone()
  await lengthenLists(page)
  await hurry(() => openOrders(page))
  await measureList(page, {
    name: 'orders',
    row: '.com-order-row article',
    leave: () => tap(page, '查询'),
  })
  await close()
}

async function openOrders(page) {
  await logIn(page)
  await tap(page, '登录')
  await tap(page, '应用')
  await tap(page, '订货')
  await page.locator('.com-order-row').getByText('未审核').first().waitFor()
}

/** The answer to a cart's order is stretched to so many lines. */
async function openCart(page, lines) {
  // The digits limit this to a single order's answer; the list's own request has a word in that
  // place.
  await page.route(/sheet\/po\/\d+/, async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    json.Data.StockSheetDetails = manyOf(json.Data.StockSheetDetails, lines)
    await route.fulfill({ response, json })
  })
  await openOrders(page)
  await page.locator('.com-order-row').getByText('未审核').first().click()
  await tap(page, '编辑单据')
  // The button names the number of lines, which proves that the stretched answer has been taken
  // in.
  await page.getByRole('button', { name: `共${lines}项` }).waitFor()
}

async function measureCart() {
  const { page, hurry, close } = await newPhone()
  await hurry(() => openCart(page, 300))
  const times = await repeat(async (index) => {
    // The bar's total is read anew in each round: from 12 pieces, the tap has to lead to 13. The
    // index picks another line's plus button each time.
    const before = await page.locator('.qv-cart-bar:visible').innerText()
    const count = Number(/([\d.]+)\s*件商品/.exec(before.replaceAll('\n', ''))[1])
    const plus = { selector: '[aria-label="增加"]', index }
    return untilPainted(page, plus, '.qv-cart-bar', `${count + 1}\\s*件商品`)
  })
  report('one more piece in a cart of 300 lines', median(times), 'ms', '50 ms')

  // Only now, as the search for goods is among the answers that it lengthens.
  await lengthenLists(page)
  await page.getByRole('searchbox').fill('水')
  await page.keyboard.press('Enter')
  await page.waitForTimeout(2000)
  await measureList(page, {
    name: 'goods',
    row: '.qv-order-item',
    async leave() {
      await tap(page, 'AI录入')
      await page.getByText('语音录入').click()
    },
  })
  await close()
}

/** Reports are opened from their tab. */
async function measureReports() {
  const { page, hurry, close } = await newPhone()
  await lengthenLists(page)
  const open = async (name, wanted, answer) => {
    // Nobody taps before having looked.
    await page.waitForTimeout(500)
    return untilPainted(page, { selector: 'button', text: `^${name}$` }, wanted, '', answer)
  }
  await hurry(async () => {
    await logIn(page)
    await tap(page, '登录')
    await tap(page, '报表')
    await page.getByRole('button', { name: '商品毛利', exact: true }).waitFor()
  })
  // Given the name of a request, the time runs from its answer, so the server's share stays out.
  // The calls below name none.
  const chart = await open('时段销售', '.curve-chart', 'QueryTimeslotSummary')
  report('a chart painted, from its answer on', chart, 'ms', '100 ms')
  await tap(page, '返回')
  await open('营业分析', '.curve-chart')
  const changed = await open('Pos金额', '.chart-card', '')
  report('the same, from the tap that changes it', changed, 'ms', '100 ms')
  await tap(page, '返回')
  await open('商品毛利', '.report-table')
  const frames = await scrollThrough(page)
  report(
    `99 of 100 frames while scrolling through a report of ${ROWS} rows, at most`,
    nearlyLongest(frames),
    'ms',
    '50 ms',
  )
  await close()
}

async function measureHeap() {
  const { page, hurry, heap, close } = await newPhone()
  const openAndClose = async (times) => {
    for (let round = 0; round < times; round++) {
      await tap(page, '查询')
      await tap(page, '返回')
    }
  }
  await hurry(async () => {
    await openOrders(page)
    // Until then the browser's own stores fill.
    await openAndClose(60)
    // Both readings are taken after the same screen was closed, so what differs is what 60 further
    // rounds left behind.
    const before = await heap()
    await openAndClose(60)
    report('heap grown over a further 60 screens', (await heap()) - before, 'MB', '0 MB')
  })
  await close()
}

/** Where each round trip takes long. */
async function measureBasement() {
  const { page, hurry, goBelow, close } = await newPhone()
  await hurry(() => logIn(page))
  // The code of the workplace has come while the operator typed.
  await page.waitForTimeout(3000)
  await goBelow()
  const login = await untilPainted(page, { selector: 'button', text: '^登录$' }, '.turnover', '\\d')
  report('login to figures in a basement', login, 'ms', '1300 ms')
  await tap(page, '应用')
  await tap(page, '订货')
  const row = '.com-order-row article'
  const times = await repeat(async () => {
    await page.locator(row).first().click()
    await page.getByText('订单详情').waitFor()
    // Nothing loads any more.
    await page.waitForTimeout(2000)
    // Waits for a row that takes a tap, not just a painted one. The next round also needs this, as
    // it begins with a click on that row.
    return untilTappable(page, '[aria-label="返回"]', row)
  })
  report('back to a list until a tap works, there', median(times), 'ms', '300 ms (a double tap)')
  await close()
}

async function measureRelease() {
  report('bytes of a release of one changed line', await releaseSize(), 'kB', '')
}

/**
 * They run in this order, one at a time, so that none competes with another for the processor.
 */
const measures = [
  measureFirstScreen,
  measureHome,
  measureOrders,
  measureCart,
  measureReports,
  measureHeap,
  measureBasement,
  measureRelease,
]
for (const measure of measures) {
  // A measure that fails becomes a row with the first line of its error, and the others still run.
  await measure().catch((error) =>
    results.push({ what: measure.name, measured: String(error).split('\n')[0], aim: '' }),
  )
}
await closePhones()
await Promise.all([app, floor, grown].map(({ close }) => close()))
// oxlint-disable-next-line no-console
console.table(results)
// Ends the process even if something still keeps it busy.
process.exit()
