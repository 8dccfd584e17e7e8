import { chromium } from 'playwright-core'
import { findChromium } from '../chromium.mjs'

/** How many times slower than this machine's the phone's processor is. */
const SLOWDOWN = 4
/** What shops in a basement have: 400 kbit/s, and 400 ms a round trip. */
const BASEMENT = { latency: 400, downloadThroughput: 50_000, uploadThroughput: 50_000 }

const browser = await chromium.launch({ executablePath: findChromium() })

export const closePhones = () => browser.close()

export async function newPhone() {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
  })
  const page = await context.newPage()
  page.setDefaultTimeout(30_000)
  const devtools = await context.newCDPSession(page)
  const setSlowdown = (rate) => devtools.send('Emulation.setCPUThrottlingRate', { rate })
  await setSlowdown(SLOWDOWN)
  return {
    page,
    /** Where nothing is measured, the phone may hurry. */
    async hurry(steps) {
      await setSlowdown(1)
      await steps()
      await setSlowdown(SLOWDOWN)
    },
    /** From now on the phone stands in a basement. */
    goBelow: () =>
      devtools.send('Network.emulateNetworkConditions', { offline: false, ...BASEMENT }),
    async heap() {
      await devtools.send('HeapProfiler.collectGarbage')
      return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
    },
    close: () => context.close(),
  }
}

export const tap = (page, name) => page.getByRole('button', { name, exact: true }).click()

/**
 * Milliseconds from a click on one element until another has been painted as wanted. With the name
 * of an answer that it waits for, they count from the end of that.
 */
export function untilPainted(page, clicked, wanted, pattern = '', awaited = '') {
  return page.evaluate(
    async ([from, to, text, answer]) => {
      const isShown = (selector, words) => (one) =>
        one.checkVisibility() && new RegExp(words).test(one.textContent.trim())
      const isThere = () => [...document.querySelectorAll(to)].some(isShown(to, text))
      const buttons = [...document.querySelectorAll(from.selector)].filter(
        isShown(from.selector, from.text ?? ''),
      )
      const start = performance.now()
      buttons[from.index ?? 0].click()
      do {
        if (performance.now() - start > 20_000) throw new Error(`No ${to} ${text}`)
        await new Promise(requestAnimationFrame)
      } while (!isThere())
      // The frame that shows it is still to be painted, and has ended when the next task runs.
      await new Promise((resolve) => setTimeout(resolve))
      const painted = performance.now()
      const isAwaited = ({ name }) => answer && name.includes(answer)
      const came = performance.getEntriesByType('resource').findLast(isAwaited)
      return painted - (came?.responseEnd ?? start)
    },
    [clicked, wanted, pattern, awaited],
  )
}

/** Milliseconds from a click on one element until taps on another reach it for good. */
export function untilTappable(page, clicked, wanted) {
  return page.evaluate(
    async ([from, to]) => {
      const isShown = (one) => one.checkVisibility()
      const isReached = () => {
        const target = [...document.querySelectorAll(to)].find(isShown)
        const { x, y, width, height } = target?.getBoundingClientRect() ?? {}
        const reached = target && document.elementFromPoint(x + width / 2, y + height / 2)
        return Boolean(reached && target.contains(reached))
      }
      const start = performance.now()
      ;[...document.querySelectorAll(from)].findLast(isShown).click()
      let last = start
      for (let now = start; now < start + 3000; now = performance.now()) {
        if (!isReached()) last = now
        await new Promise(requestAnimationFrame)
      }
      return last - start
    },
    [clicked, wanted],
  )
}

/** Scrolls to the end of a list that comes in pages, and answers the milliseconds of each frame. */
export function scrollThrough(page) {
  return page.evaluate(async () => {
    const body = [...document.querySelectorAll('.screen > .body')].find((one) =>
      one.checkVisibility(),
    )
    const isAtEnd = () =>
      body.scrollTop + body.clientHeight > body.scrollHeight - 10 &&
      [...body.querySelectorAll('p.note')].at(-1)?.textContent === '没有更多了'
    const frames = []
    let last = performance.now()
    const end = last + 120_000
    while (!isAtEnd()) {
      if (last > end) throw new Error('The list has no end')
      body.scrollTop += 300
      await new Promise(requestAnimationFrame)
      const now = performance.now()
      frames.push(now - last)
      last = now
    }
    return frames
  })
}
