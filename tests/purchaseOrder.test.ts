import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, openCart, openPhone, tap, usePhones } from './phone'

usePhones()

/** The scanner of a handheld terminal types the code and ends with Enter. */
async function scan(page: Page, code: string) {
  await page.keyboard.type(code)
  await page.keyboard.press('Enter')
}

/** "name quantity" of each line that the order's detail shows. */
async function linesOf(page: Page) {
  await page.getByText('订单详情').waitFor()
  const lines = await page.locator('.qv-order-item:visible').allInnerTexts()
  return lines.map((line) => `${line.split('\n')[0]} ${/x([\d.]+)/.exec(line)?.[1]}`)
}

test.each([
  ['newer', '80001'],
  ['older', '80004'],
])('an order is raised, edited, approved and found again on the %s back end', async (_, tenant) => {
  const page = await openPhone()
  await logIn(page, '1001', tenant)
  await openCart(page)

  const more = page.getByRole('button', { name: '增加' })
  await more.nth(0).click()
  await more.nth(2).click()
  await scan(page, '6901000005009')
  const quantity = page.getByRole('textbox', { name: '数量', exact: true })
  await quantity.fill('12')
  // This one waits until the dialog closes, and leaves its field alone.
  await scan(page, '6901000005009')
  await tap(page, '确定')
  await page.getByText('共3项').waitFor()
  await expect.poll(() => quantity.getAttribute('placeholder')).toBe('12')
  await tap(page, '取消')
  await tap(page, '保存单据')
  const scanned = '清源天然矿泉水柠檬味550ml 12'
  const typed = ['清源天然矿泉水原味350ml 1', '清源天然矿泉水原味1.5L 1']
  expect(await linesOf(page)).toEqual([...typed, scanned])

  await tap(page, '编辑单据')
  await page.getByRole('button', { name: '减少' }).nth(0).click()
  await more.nth(1).click()
  await tap(page, '保存单据')
  // The cart says the same until it has gone.
  await page.getByText('订单详情').waitFor()
  await page.getByText('共2项14件').waitFor()
  expect(await linesOf(page)).toEqual(['清源天然矿泉水原味1.5L 2', scanned])
  // Lists write the number with dashes, where this screen may not.
  const number = (await page.locator('.value:visible').first().innerText()).slice(-5)

  await tap(page, '审核单据')
  await tap(page, '确定')
  await page.getByText('审核成功').waitFor()
  // To the order, to the form where it began, to the list.
  for (let steps = 0; steps < 3; steps++) await tap(page, '返回')
  await page.getByRole('tab', { name: '已审核' }).click()
  await page.getByPlaceholder('请输入单号').fill(number)
  await tap(page, '搜索')
  await page
    .getByText(new RegExp(`^PO.*${number}$`))
    .and(page.locator(':visible'))
    .click()
  expect(await linesOf(page)).toEqual(['清源天然矿泉水原味1.5L 2', scanned])
  await page.getByRole('button', { name: '返回首页' }).waitFor()
})
