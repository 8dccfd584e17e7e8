import { chromium, selectors, type Browser, type Page } from 'playwright-core'
import { beforeAll, expect } from 'vitest'
import { findChromium } from '../tools/chromium.mjs'
import { oldChromium } from '../tools/oldChromium.mjs'
import { serveApp } from '../tools/serve.mjs'

/** The phones share the processor with all other tests. */
const PATIENCE = 30_000

// Playwright looks for elements with a function that Chromium 89 lacks. What finds elements in a way of
// one's own is loaded beside its own code, and so can add it.
await selectors.register('old', () => {
  Element.prototype.checkVisibility ??= function isLaidOut(this: Element) {
    return this.getClientRects().length > 0
  }
  return { query: () => null, queryAll: () => [] }
})

/** The oldest browser that the app works in. */
export const launchOldChromium = () =>
  // A page that opens while it still finds out that there is no graphics card waits for one forever.
  chromium.launch({ executablePath: oldChromium, args: ['--disable-gpu'] })

let browser: Browser | undefined
let address = ''

/**
 * Gives the tests of a file a browser and a back end, and each `openPhone` a phone of its own. An
 * operator can be logged in on one of them at a time.
 */
export function usePhones(launch = () => chromium.launch({ executablePath: findChromium() })) {
  beforeAll(async () => {
    const app = await serveApp()
    address = app.address
    browser = await launch()
    return async () => {
      await browser?.close()
      await app.close()
    }
  })
}

export async function openPhone(path = ''): Promise<Page> {
  if (!browser) throw new Error('Call usePhones() first')
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  context.setDefaultTimeout(PATIENCE)
  const page = await context.newPage()
  await page.goto(address + path)
  return page
}

/** Logs in on a fresh phone: 1001 owner, 1002 manager, 1003 clerk. */
export async function logIn(page: Page, operatorCode = '1001', tenantCode = '80001') {
  await page.locator('.start').click()
  await fillLogin(page, operatorCode, tenantCode)
}

export async function fillLogin(page: Page, operatorCode = '1001', tenantCode = '80001') {
  const fill = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text)
  await fill('商户编号', tenantCode)
  await fill('账号', operatorCode)
  await fill('密码', 'demo')
  await page.keyboard.press('Enter')
}

/**
 * Waits until the browser has kept the login for the next start. It goes on with that while the first
 * screen is there already, and on a busy machine for seconds.
 */
export async function loginKept(page: Page) {
  const kept = async () => JSON.stringify(await page.context().storageState({ indexedDB: true }))
  await expect.poll(kept, { timeout: PATIENCE }).toContain('secret:password')
}

export async function restart(page: Page) {
  await loginKept(page)
  await page.reload()
}

/** Taps the button of exactly this name on the screen in view. */
export async function tap(page: Page, name: string) {
  // Without a step in between, a tap that comes so soon would count as the second half of a double one.
  await page.keyboard.press('Control')
  await page.getByRole('button', { name, exact: true }).click()
}

/** From the workplace to the empty cart of a purchase order. */
export async function openCart(page: Page) {
  await tap(page, '应用')
  await tap(page, '订货')
  await page.getByText('新增', { exact: true }).click()
  await page.getByText('请选择供应商').click()
  await page.getByRole('radio', { name: '杭州晨光食品批发有限公司' }).click()
  await tap(page, '确定')
  await tap(page, '手工录入')
}
