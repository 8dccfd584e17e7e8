/*
 * Runs the app in an old Chromium, and skips every test where that browser can't run. One test
 * works through an order and collects uncaught errors on the way, one compares the page with and
 * without its scripts, and one asks the browser itself which of the app's styles it supports.
 */
import { expect, test } from 'vitest'
import { runsOldChromium } from '../tools/oldChromium.mjs'
import { fillLogin, launchOldChromium, openCart, openPhone, tap, usePhones } from './phone'

// Without the old browser nothing is launched, and `runIf` skips the tests that would need a
// phone.
if (runsOldChromium) usePhones(launchOldChromium)
const oldTest = test.runIf(runsOldChromium)

oldTest('an order is raised and approved in the oldest browser that the app works in', async () => {
  const page = await openPhone('#/pages/pageOCR/OCRUploadImg/OCRUploadImg?from=OCRProductAdd')
  const mistakes: Error[] = []
  page.on('pageerror', (mistake) => mistakes.push(mistake))
  await fillLogin(page)
  await tap(page, '开始使用')
  // The wait starts before the tap, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '相册选图')
  await chooser
  // It never tells that no picture was chosen.
  await tap(page, '首页')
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

oldTest("the app's name is there before its scripts, where the start screen has it", async () => {
  const page = await openPhone()
  const name = page.getByText('Velmo管家', { exact: true })
  // Measured while the app runs, then compared with the bare page, so the name must not move when
  // the scripts take over.
  const place = await name.boundingBox()
  await page.route('**/*.js', (route) => route.abort())
  await page.reload()
  expect(await name.boundingBox()).toEqual(place)
  await expect(page.locator('.start').count()).resolves.toBe(0)
})

/** Names of the styles that screens are laid out by. The others only please, or have a substitute. */
const LAYOUT =
  /^(display|position|inset|top|right|bottom|left|((min|max)-)?(width|height)|(margin|padding|flex|grid|align|justify|place)(-.*)?|gap|font-size|transform|translate|rotate|scale):/

oldTest('it knows all styles that screens are laid out by', async () => {
  const page = await openPhone()
  const [known, unknown] = await page.evaluate(async () => {
    // The import map names the style sheets, including those of screens that haven't been opened.
    const map = document.querySelector('script[type=importmap]')?.textContent ?? ''
    const files = map.match(/[^"]+\.css(?="[,}])/g) ?? []
    const sheets = await Promise.all(files.map(async (file) => (await fetch(file)).text()))
    // A value ends before `!important`, because `CSS.supports` rejects a value that contains it.
    // From `{gap:4px;top:0}` this takes `gap:4px` and `top:0`.
    const styles = sheets.join('').matchAll(/(?<=[{;])([\w-]+):([^;{}!]+)(?=[;}!])/g)
    const lists: [string[], string[]] = [[], []]
    for (const [style, name = '', value = ''] of styles) {
      // In flex boxes it ignores this one, whatever it says.
      const isIgnored = /^(align|justify|place)-/.test(name) && /(^| )end/.test(value)
      lists[CSS.supports(name, value) && !isIgnored ? 0 : 1].push(style)
    }
    return lists
  })
  // `constant()` is an early spelling of `env()` that Chromium doesn't know, so it would always be
  // reported.
  const matters = (style: string) => LAYOUT.test(style) && !style.includes('constant(')
  expect(known.filter(matters)).not.toEqual([])
  expect(unknown.filter(matters)).toEqual([])
})
