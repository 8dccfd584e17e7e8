import { expect, test } from 'vitest'
import { logIn, openPhone, tap, usePhones } from './phone'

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

test('a restart on a screen gives no rights that the operator lacks', async () => {
  const page = await openPhone()
  await logIn(page, '1003')
  await tap(page, '应用')
  await tap(page, '订货')
  for (const step of ['opened', 'restarted']) {
    if (step === 'restarted') await page.reload()
    await page.getByText('未审核').nth(1).waitFor()
    await page.waitForLoadState('networkidle')
    expect(await page.getByRole('button', { name: '删除' }).count(), step).toBe(0)
  }
})
