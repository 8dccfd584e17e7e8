import type { CDPSession, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, openPhone, tap, usePhones } from './phone'

usePhones()

/** A finger on the middle of the screen that pulls it down, and stays there. */
async function pullDown(session: CDPSession) {
  const touch = (type: 'touchStart' | 'touchMove', y: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: 160, y }] })
  await touch('touchStart', 200)
  for (let y = 220; y <= 360; y += 20) await touch('touchMove', y)
}

const topOf = async (page: Page, selector: string) =>
  (await page.locator(selector).boundingBox())?.y

test('everything stays in reach on the smallest phone with a home indicator', async () => {
  const page = await openPhone()
  await page.setViewportSize({ width: 320, height: 568 })
  const session = await page.context().newCDPSession(page)
  const insets = { top: 47, bottom: 34 }
  await session.send('Emulation.setSafeAreaInsetsOverride', { insets })
  await logIn(page)

  // The first tap takes the tip away.
  await page.getByText('快速寻找').waitFor()
  await page.mouse.click(160, 300)
  await page.getByText('添加应用').click()
  await page.getByRole('button', { name: '保存' }).waitFor()
  await page.goBack()
  await page.getByText('添加应用').waitFor()

  await tap(page, '应用')
  await page.getByText('待办').waitFor()
  const [header, tabs] = [await topOf(page, '.cover'), await topOf(page, '.ta-bar')]
  await pullDown(session)
  await page.getByText('释放即可刷新').waitFor()
  expect(await topOf(page, '.cover')).toBeGreaterThan((header ?? 0) + 50)
  expect(await topOf(page, '.ta-bar')).toBe(tabs)
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })

  await tap(page, '订货')
  // The form's own button comes up where this one was.
  await page.getByText('新增', { exact: true }).dblclick({ delay: 100 })
  await page.getByText('请选择供应商').click()
  await page.getByRole('radio', { name: '杭州晨光食品批发有限公司' }).click()
  await tap(page, '确定')
  await tap(page, '手工录入')
  await page.getByRole('button', { name: '增加' }).first().click()

  // Nobody has to wait for an answer that never comes, though they are asked before they leave.
  await page.route(/po\/queryselectitem/, () => undefined)
  await tap(page, '搜索')
  await page.getByText('加载中').waitFor()
  await tap(page, '返回')
  await tap(page, '退出')
  await page.unroute(/po\/queryselectitem/)
  await tap(page, '手工录入')
  await page.getByRole('button', { name: '增加' }).first().click()
  await tap(page, '购物车')
  await page.getByText('清空').waitFor()

  // Its lines are there while it still slides in, and not only the first time.
  await tap(page, '关闭')
  await tap(page, '购物车')
  expect(await page.getByRole('dialog').locator('.qv-order-item').count()).toBe(1)
  await tap(page, '关闭')

  // Android doubles all letters for those who ask for it.
  await page.addStyleTag({ content: '.sums * { font-size: 24px !important }' })
  const total = await page.locator('.qv-cart-bar .price').boundingBox()
  expect((total?.y ?? 0) + (total?.height ?? 0)).toBeLessThanOrEqual(568 - insets.bottom)

  await page.setViewportSize({ width: 800, height: 568 })
  expect(await page.locator('body').boundingBox()).toMatchObject({ x: 160, width: 480 })
})
