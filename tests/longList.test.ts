import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, openPhone, tap, usePhones } from './phone'

usePhones()

const FIRST = '清源天然矿泉水原味350ml'
const LAST = '丝语洗发水修护750ml'

const body = (page: Page) => page.locator('.screen:visible > .body')

/** Scrolls the screen in view to the end of its list, and answers how far down that is. */
const toEnd = (page: Page) =>
  body(page).evaluate(async (element) => {
    // Rows are drawn a few at a time: there are more to come until nothing grows for some frames.
    for (let still = 0; still < 10; still++) {
      const before = element.scrollHeight
      element.scrollTop = before
      await new Promise(requestAnimationFrame)
      if (element.scrollHeight > before || !element.textContent.includes('没有更多了')) still = 0
    }
    return element.scrollTop
  })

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
  const end = await toEnd(page)
  await goods(LAST).waitFor()
  await goods(FIRST).waitFor({ state: 'detached' })

  await tap(page, 'AI录入')
  await page.getByText('语音录入').click()
  await goods(LAST).waitFor({ state: 'hidden' })
  await page.locator('.screen:visible .bar').getByRole('button', { name: '返回' }).click()
  await goods(LAST).waitFor()
  expect(await body(page).evaluate(({ scrollTop }) => scrollTop)).toBe(end)

  await body(page).evaluate((element) => element.scrollTo(0, 0))
  await goods(FIRST).waitFor()
  await goods(LAST).waitFor({ state: 'detached' })
  expect(await toEnd(page)).toBe(end)
  await goods(LAST).waitFor()
})
