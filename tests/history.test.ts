/*
 * Walks through the app with the browser's own controls and compares the address with the title of
 * the visible screen. It also covers what back does while a question is open, and what shows while
 * a linked screen's scripts are still loading.
 */
import { expect, test } from 'vitest'
import { logIn, openCart, openPhone, restart, tap, usePhones } from './phone'

usePhones()

test("the browser's buttons, a reload and typed addresses lead where the address says", async () => {
  const page = await openPhone()
  await logIn(page)
  await tap(page, '应用')
  await tap(page, '订货')
  await page.getByText('查询', { exact: true }).click()
  /** The title of the screen in view, once it is the one that the address names. */
  const arrive = async (route: string) => {
    // The route must end the address or precede its query: in `buyOrder/buyOrder` only the last
    // part matches. Two screens share a title, so the address has to tell them apart.
    await page.waitForURL(new RegExp(`/${route}(\\?|$)`))
    return page.locator('.screen:visible').getAttribute('aria-label')
  }
  expect(await arrive('buyorderQuery')).toBe('订货单')
  await page.goBack()
  expect(await arrive('buyOrder')).toBe('订货单')
  await page.goBack()
  expect(await arrive('home')).toBe('应用')
  await page.goForward()
  expect(await arrive('buyOrder')).toBe('订货单')
  await restart(page)
  expect(await arrive('buyOrder')).toBe('订货单')
  await page.goBack()
  expect(await arrive('home')).toBe('应用')
  await page.goto(page.url().replace('home/home', 'mine/mine'))
  expect(await arrive('mine')).toBe('个人中心')

  await openCart(page)
  await page.getByRole('button', { name: '增加' }).first().click()
  await page.goto(page.url().replace(/#.*/, '#/pages/mine/mine'))
  const question = page.getByText('是否要保存单据')
  await question.waitFor()
  // Back only withdraws the question and keeps the cart open, so the same address has to ask
  // again.
  await page.goBack()
  await question.waitFor({ state: 'hidden' })
  await page.goto(page.url().replace(/#.*/, '#/pages/mine/mine'))
  await tap(page, '退出')
  expect(await arrive('mine')).toBe('个人中心')

  await tap(page, '退出登录')
  await page.goBack()
  await page.getByText('退出登录？').waitFor({ state: 'hidden' })
  expect(await arrive('mine')).toBe('个人中心')
})

test("until a link's screen has come, the app's name stays", async () => {
  const page = await openPhone('#/pages/login/login')
  // Those that the first one asks for.
  const scripts = /assets\/[\w-]{7}\.js/
  // The handler neither answers nor aborts, so the scripts stay pending.
  await page.route(scripts, () => undefined)
  const asked = page.waitForRequest(scripts)
  // Waiting for the load event could take forever with scripts held back.
  await page.reload({ waitUntil: 'commit' })
  await asked
  expect(await page.getByText('Velmo管家', { exact: true }).isVisible()).toBe(true)
})
