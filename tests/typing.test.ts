/*
 * Checks in a phone's browser where typed characters go in number fields. The first tap or click
 * on a field makes the next digits replace its number, while a second tap keeps the number and
 * continues it.
 */
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone, usePhones } from './phone'

usePhones()

/** A hand's pace. */
const delay = 200

/** Fingers land before the digits, which stand further right. */
async function tapBefore(field: Locator) {
  // Taps five pixels inside the left edge, at half the height. A field without a box falls back to
  // zeros, so the tap would land at 5, 0.
  const { x, y, height } = (await field.boundingBox()) ?? { x: 0, y: 0, height: 0 }
  await field.page().touchscreen.tap(x + 5, y + height / 2)
}

test('what is typed replaces a number, and after another tap goes on with it', async () => {
  const page = await openPhone('#/pages/pageGallery/gallery/gallery?only=form-rows')
  const points = page.getByRole('textbox', { name: '积分' })
  await tapBefore(points)
  await page.keyboard.type('24', { delay })
  expect(await points.inputValue()).toBe('24')
  await tapBefore(points)
  await page.keyboard.type('5', { delay })
  expect(await points.inputValue()).toBe('245')
  await tapBefore(points)
  await tapBefore(page.getByRole('textbox', { name: '可抵用' }))
  await page.keyboard.type('1250', { delay })
  // Two steps back from the end of 1250 put the caret after 12. The Chinese full stop has to
  // arrive as a decimal point, and the 3 follows it: 12.350.
  for (let steps = 0; steps < 2; steps++) await page.keyboard.press('ArrowLeft')
  await page.keyboard.insertText('。')
  await page.keyboard.type('3')
  expect(await page.getByRole('textbox', { name: '可抵用' }).inputValue()).toBe('12.350')
})

test('a click replaces a number, also one that was left by Tab', async () => {
  const page = await openPhone('#/pages/pageGallery/gallery/gallery?only=form-rows')
  const worth = page.getByRole('textbox', { name: '可抵用' })
  await worth.click()
  await page.keyboard.press('Tab')
  await worth.click()
  await page.keyboard.type('24')
  expect(await worth.inputValue()).toBe('24')
})
