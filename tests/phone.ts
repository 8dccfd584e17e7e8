import { chromium, type Browser, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { findChromium } from '../tools/chromium.mjs'

let browser: Browser | undefined

/** Gives the tests of a file a browser, and each `openPhone` a phone of its own. */
export function usePhones() {
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath: findChromium() })
  })
  afterAll(() => browser?.close())
}

export async function openPhone(path = ''): Promise<Page> {
  if (!browser) throw new Error('Call usePhones() first')
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  context.setDefaultTimeout(5000)
  const page = await context.newPage()
  await page.goto(inject('address') + path)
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

/** Taps the button of exactly this name on the screen in view. */
export async function tap(page: Page, name: string) {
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
