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

/** With these the app looks a little better, or they are for other browsers. */
const DISPENSABLE = /^(-webkit-|scrollbar-width|field-sizing|overflow)|constant\(/

test('it knows all styles but those that the app can do without', async () => {
  const page = await openPhone()
  const unknown = await page.evaluate(async () => {
    const map = document.querySelector('script[type=importmap]')?.textContent ?? ''
    const files = map.match(/[^"]+\.css(?="[,}])/g) ?? []
    const sheets = await Promise.all(files.map(async (file) => (await fetch(file)).text()))
    const rules = sheets.join('').replace(/@font-face{[^}]*}/g, '')
    const styles = rules.matchAll(/(?<=[{;])([\w-]+):([^;{}!]+)(?=[;}!])/g)
    const missed = [...styles].filter(([, name = '', value = '']) => !CSS.supports(name, value))
    return { files: files.length, names: [...new Set(missed.map(([style]) => style))] }
  })
  expect(unknown.files).toBeGreaterThan(100)
  expect(unknown.names.filter((name) => !DISPENSABLE.test(name))).toEqual([])
})
