/*
 * Drives the served app on phone-sized pages and checks what a login gives and what ends it.
 * Screens are reached by menu, link, typed address and restart, and each way must respect the
 * operator's rights. The tests share one back end, but each phone has storage of its own, so a
 * second phone can take over a login while the first still holds a cart.
 */
import { expect, test } from 'vitest'
import { fillLogin, logIn, loginKept, openCart, openPhone, restart, tap, usePhones } from './phone'

usePhones()

test('an operator logs in, and is still logged in after a restart', async () => {
  const page = await openPhone()
  await logIn(page)
  await page.getByText('晨光超市连锁').waitFor()
  await loginKept(page)
  // Leaving the document makes the app start again; a change of the hash alone would keep it
  // running.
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
    if (step === 'restarted') await restart(page)
    await page.getByText('未审核').nth(1).waitFor()
    // The count below doesn't wait, so whatever could still bring the button has to arrive first.
    await page.waitForLoadState('networkidle')
    expect(await page.getByRole('button', { name: '删除' }).count(), step).toBe(0)
  }
})

test('a link waits for a login, and then gives no rights that the operator lacks', async () => {
  const page = await openPhone('#/pages/pagePOSheet/buyOrder/buyOrder')
  // A link leads straight to the login form, so there is no start screen to tap as in `logIn`.
  await fillLogin(page, '1003')
  await page.getByText('未审核').nth(1).waitFor()
  await page.waitForLoadState('networkidle')
  expect(await page.getByRole('button', { name: '删除' }).count()).toBe(0)
})

test('what the menu withholds opens by no link, typed address or restart', async () => {
  const users = '#/pages/pageUser/userList/userList'
  const page = await openPhone(users)
  await fillLogin(page, '1003')
  const isRefused = async (road: string) => {
    await page.getByText('您暂无权限访问此页面！').waitFor()
    expect(await page.getByText('林晓梅').count(), road).toBe(0)
  }
  await isRefused('link')
  await restart(page)
  await isRefused('restart')
  await tap(page, '确定')
  await page.getByText('晨光超市连锁').waitFor()
  // Only the hash differs, so the running app has to refuse the address without a reload.
  await page.evaluate((address) => location.assign(address), users)
  await isRefused('address')
})

test('a cart outlives a login on another phone, and its order no logout', async () => {
  const page = await openPhone()
  const asked: string[] = []
  page.on('request', (request) => {
    if (request.method() === 'GET' && request.url().includes('/sheet/')) asked.push(request.url())
  })
  await logIn(page)
  await openCart(page)
  await page.getByRole('button', { name: '增加' }).first().click()

  // The same operator logs in here, which ends the login on the first phone while its cart is
  // unsaved.
  const other = await openPhone()
  await logIn(other)
  await other.getByText('晨光超市连锁').waitFor()
  await tap(page, '保存单据')
  await page.getByText('您的账号已在其他设备登录').waitFor()
  await tap(page, '确定')
  await fillLogin(page)
  await page.getByText('刚才的提交没有执行').waitFor()
  await tap(page, '确定')
  // No hand is back at this button so soon, and it counts no second tap.
  await page.waitForTimeout(1500)
  await tap(page, '保存单据')
  await page.getByText('订单详情').waitFor()

  await page.goto(page.url().replace(/#.*/, '#/pages/mine/mine'))
  await tap(page, '退出登录')
  await tap(page, '确定')
  await page.getByText('欢迎使用').waitFor()
  await page.goBack()
  await page.waitForTimeout(500)
  expect(await page.locator('.screen').allInnerTexts()).toEqual([
    expect.stringContaining('欢迎使用'),
  ])
  // With `only-if-cached` the browser answers from its cache or not at all, and it permits this
  // only for `same-origin`. An error status and a rejected fetch both count as not kept.
  const kept = (url: string) =>
    fetch(url, { cache: 'only-if-cached', mode: 'same-origin' }).then(
      ({ ok }) => ok,
      () => false,
    )
  // With no addresses gathered, the next check would pass without testing anything.
  expect(asked).not.toEqual([])
  expect(await Promise.all(asked.map((url) => page.evaluate(kept, url)))).not.toContain(true)
})

test('no page of another site can hold the app in a frame', async () => {
  const page = await openPhone()
  const address = new URL('/', page.url()).href
  const isStarted = async () => {
    await page.evaluate((src) => {
      const frame = document.createElement('iframe')
      frame.src = src
      document.body.replaceChildren(frame)
    }, address)
    const frame = page.frameLocator('iframe')
    await frame.getByText('Velmo管家', { exact: true }).waitFor({ state: 'attached' })
    await page.waitForLoadState('networkidle')
    return (await frame.locator('.start').count()) > 0
  }
  // The app's own origin comes first, to show that a frame can start it; only then does the
  // refusal on the other host mean something.
  expect(await isStarted()).toBe(true)
  await page.goto(address.replace('localhost', 'other.localhost'))
  expect(await isStarted()).toBe(false)
})
