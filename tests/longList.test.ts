import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, openPhone, tap, usePhones } from './phone'

usePhones()

const FIRST = '清源天然矿泉水原味350ml'
const LAST = '丝语洗发水修护750ml'

/** Scrolls the screen in view, and answers where it stands then. */
const scroll = (page: Page, by: number) =>
  page.locator('.screen:visible > .body').evaluate((body, distance) => {
    body.scrollTop += distance
    return body.scrollTop
  }, by)
const FAR = 1e6

test('a long list lets go of rows out of sight, and keeps its length and its place', async () => {
  const page = await openPhone()
  const goods = (name: string) => page.getByRole('button', { name, exact: true })
  await logIn(page)
  await tap(page, '应用')
  await tap(page, '订货')
  await page.locator('.com-order-row').getByText('未审核').first().click()
  await tap(page, '编辑单据')
  await page.getByRole('searchbox').fill('水')
  await page.keyboard.press('Enter')
  await goods(FIRST).waitFor()
  while ((await goods(LAST).count()) === 0) await scroll(page, FAR)
  await goods(FIRST).waitFor({ state: 'detached' })
  const end = await scroll(page, FAR)

  await tap(page, 'AI录入')
  await page.getByText('语音录入').click()
  await goods(LAST).waitFor({ state: 'hidden' })
  await page.locator('.screen:visible .bar').getByRole('button', { name: '返回' }).click()
  await goods(LAST).waitFor()
  expect(await scroll(page, 0)).toBe(end)

  await scroll(page, -FAR)
  await goods(FIRST).waitFor()
  await goods(LAST).waitFor({ state: 'detached' })
  expect(await scroll(page, FAR)).toBe(end)
  await goods(LAST).waitFor()
})
