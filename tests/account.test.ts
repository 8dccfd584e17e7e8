import { expect, test } from 'vitest'
import { logIn, openPhone, usePhones } from './phone'

usePhones()

test('an operator logs in, and is still logged in after a restart', async () => {
  const page = await openPhone()
  await logIn(page)
  await page.getByText('晨光超市连锁').waitFor()
  await page.goto('about:blank')
  await page.goBack()
  await page.getByText('晨光超市连锁').waitFor()
  expect(page.url()).toContain('workplace')
})
