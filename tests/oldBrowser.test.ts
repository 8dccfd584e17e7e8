import { expect, test } from 'vitest'
import { logIn, openCart, openPhone, tap, useOldPhones } from './phone'

useOldPhones()

test('an order is raised and approved in the oldest browser that the app works in', async () => {
  const page = await openPhone()
  const mistakes: Error[] = []
  page.on('pageerror', (mistake) => mistakes.push(mistake))
  await logIn(page)
  await openCart(page)
  await page.getByRole('button', { name: '增加' }).first().click()
  await tap(page, '购物车')
  await tap(page, '关闭')
  // The drawer is still there, unseen, and takes no taps.
  await tap(page, '保存单据')
  await tap(page, '审核单据')
  await tap(page, '确定')
  await page.getByText('审核成功').waitFor()
  expect(mistakes).toEqual([])
})
