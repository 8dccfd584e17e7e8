// Measures the app on a phone whose processor is four times slower than this machine's, each
// figure beside what was aimed at or what a bare page with the same framework takes. It prints a
// table and judges nothing.
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { findChromium, installChromium } from './chromium.mjs'
import { serveApp } from './serve.mjs'

const SLOWDOWN = 4
const ROUNDS = 5

installChromium()
const app = await serveApp()
const floor = await serveApp(new URL('bench/floor', import.meta.url).pathname)
const browser = await chromium.launch({ executablePath: findChromium() })
const results = []

const median = (numbers) => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
const report = (what, figure, unit, aim) =>
  results.push({ what, measured: `${Math.round(figure * 10) / 10} ${unit}`, aim })

async function newPhone(slowdown = SLOWDOWN) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
  })
  const page = await context.newPage()
  page.setDefaultTimeout(30_000)
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return { page, devtools }
}

const tap = (page, name) => page.getByRole('button', { name, exact: true }).click()

async function logIn(page) {
  await page.goto(app.address)
  await page.locator('.start').click()
  await page.getByRole('textbox', { name: '密码' }).waitFor()
}

/** Milliseconds from a click on one element until another has been painted as wanted. */
function untilPainted(page, clicked, wanted, pattern = '') {
  return page.evaluate(
    async ([from, to, text]) => {
      const isThere = () => {
        const found = [...document.querySelectorAll(to)].filter((one) => one.checkVisibility())
        return found.some((one) => new RegExp(text).test(one.textContent))
      }
      const buttons = [...document.querySelectorAll(from.selector)].filter(
        (one) => one.checkVisibility() && new RegExp(from.text).test(one.textContent.trim()),
      )
      const start = performance.now()
      buttons[from.index ?? 0].click()
      while (!isThere()) {
        if (performance.now() - start > 20_000) throw new Error(`No ${to} ${text}`)
        await new Promise(requestAnimationFrame)
      }
      // The frame that shows it has ended when the next task runs.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
      return performance.now() - start
    },
    [clicked, wanted, pattern],
  )
}

async function firstScreen(address) {
  const { page } = await newPhone()
  let bytes = 0
  page.on('response', async (response) => {
    const body = await response.body().catch(() => Buffer.alloc(0))
    bytes += gzipSync(body).length
  })
  await page.goto(address)
  await page.locator('.start').waitFor()
  const painted = await page.evaluate(
    () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? 0,
  )
  await page.waitForLoadState('networkidle')
  await page.context().close()
  return { kilobytes: bytes / 1024, painted }
}

async function measureFirstScreen() {
  const measure = async (address) => {
    const runs = []
    for (let round = 0; round < ROUNDS; round++) runs.push(await firstScreen(address))
    return { kilobytes: runs[0].kilobytes, painted: median(runs.map(({ painted }) => painted)) }
  }
  const bare = await measure(floor.address)
  const own = await measure(app.address)
  const aimed = (figure, unit) => `${Math.round(figure * 1.5)} ${unit} (1.5 × a bare page)`
  report('first screen, bytes (gzip)', own.kilobytes, 'kB', aimed(bare.kilobytes, 'kB'))
  report('first screen, painted', own.painted, 'ms', aimed(bare.painted, 'ms'))
}

async function measureHome() {
  const { page } = await newPhone()
  const sent = []
  await logIn(page)
  page.on('request', (request) => {
    if (request.url().includes('/backend')) sent.push(`${request.url()} ${request.postData()}`)
  })
  const login = await untilPainted(page, { selector: 'button', text: '^登录$' }, '.turnover', '\\d')
  await page.waitForLoadState('networkidle')
  const twice = sent.length - new Set(sent).size
  report('login to the workplace with its figures', login, 'ms', '1500 ms')
  report('requests sent twice meanwhile', twice, '', '0')
  const opened = await untilPainted(
    page,
    { selector: '.ta-bar button', text: '应用' },
    '.tile',
    '商品档案',
  )
  report('tap to a painted screen', opened, 'ms', '100 ms')
  await page.context().close()
}

/** Opens the cart of an order; the back end's answers are stretched to so many lines and goods. */
async function openCart({ lines, goods }) {
  const phone = await newPhone(1)
  const { page } = phone
  const stretch = (rows, count) =>
    Array.from({ length: count }, (_, index) => ({
      ...rows[index % rows.length],
      Id: index + 1,
      ItemId: index + 1,
    }))
  await page.route(/sheet\/po\/(queryselectitem|\d+)/, async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    if (json.Data?.StockSheetDetails) {
      json.Data.StockSheetDetails = stretch(json.Data.StockSheetDetails, lines)
    } else if (json.Data?.Data) {
      json.Data.Data = stretch(json.Data.Data, goods)
    }
    await route.fulfill({ response, json })
  })
  await logIn(page)
  await tap(page, '登录')
  await tap(page, '应用')
  await tap(page, '订货')
  await page.locator('.com-order-row').getByText('未审核').first().click()
  await tap(page, '编辑单据')
  await page.getByRole('button', { name: `共${lines}项` }).waitFor()
  return phone
}

async function measureCart() {
  const { page, devtools } = await openCart({ lines: 300, goods: 2000 })
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  const times = []
  for (let round = 0; round < ROUNDS; round++) {
    const before = await page.locator('.qv-cart-bar:visible').innerText()
    const count = Number(/([\d.]+)\s*件商品/.exec(before.replaceAll('\n', ''))[1])
    const plus = { selector: '[aria-label="增加"]', text: '', index: round }
    times.push(await untilPainted(page, plus, '.qv-cart-bar', `${count + 1}\\s*件商品`))
  }
  report('one more piece in a cart of 300 lines', median(times), 'ms', '50 ms')

  await page.getByRole('searchbox').fill('水')
  await page.keyboard.press('Enter')
  await page.waitForTimeout(2000)
  const longest = await page.evaluate(async () => {
    const body = [...document.querySelectorAll('.screen > .body')].find((one) =>
      one.checkVisibility(),
    )
    let longestFrame = 0
    const start = performance.now()
    let last = start
    const isAtEnd = () => body.scrollTop + body.clientHeight > body.scrollHeight - 100
    while (!isAtEnd() && last - start < 20_000) {
      body.scrollTop += 300
      await new Promise(requestAnimationFrame)
      const now = performance.now()
      longestFrame = Math.max(longestFrame, now - last)
      last = now
    }
    return longestFrame
  })
  const rows = await page.locator('.qv-order-item:visible').count()
  report(`longest frame while scrolling through ${rows} goods`, longest, 'ms', '50 ms')
  await page.context().close()
}

async function measureHeap() {
  const { page, devtools } = await newPhone(1)
  await logIn(page)
  await tap(page, '登录')
  await tap(page, '应用')
  await tap(page, '订货')
  const heap = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
  }
  const openAndClose = async (times) => {
    for (let round = 0; round < times; round++) {
      await tap(page, '查询')
      await tap(page, '返回')
    }
  }
  await openAndClose(20)
  const before = await heap()
  await openAndClose(200)
  report('heap grown after opening and closing 200 screens', (await heap()) - before, 'MB', '0 MB')
  await page.context().close()
}

for (const measure of [measureFirstScreen, measureHome, measureCart, measureHeap]) {
  await measure().catch((error) =>
    results.push({ what: measure.name, measured: String(error).split('\n')[0], aim: '' }),
  )
}
await browser.close()
await Promise.all([app.close(), floor.close()])
// oxlint-disable-next-line no-console
console.table(results)
process.exit()
