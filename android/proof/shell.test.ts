/*
 * Checks what the app hands over to the phone and what the phone lets a page do, from links, files
 * and updates to requests, orientation and the microphone. A test sets something off in the page,
 * or directly through `askPhone` and `tell`, then compares what `heard` gives with the intent,
 * number or flag expected. Events are awaited one after the other, so a `heard` belongs to the
 * steps just before it.
 */
import { expect, test } from 'vitest'
import { tap } from '../../tests/phone'
import { openScreen, startPhone, startWork } from './phone'
import { askPhone } from './webView'

/** The last one whose album isn't open to all. */
const ANDROID_9 = 28

test('links, texts, pictures and documents go to the phone', async () => {
  const { page, answer, heard } = await startWork('Phone')
  await tap(page, '我的')
  const picture = page.locator('img[src^="http:"]')
  const width = () => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)
  // An image has a natural width of 0 until it has loaded, so this polls until the picture from a
  // plain http address is really there.
  await expect.poll(width).toBeGreaterThan(0)
  await page.getByText('浙ICP备').click()
  expect(await heard('opened')).toBe('VIEW https://beian.miit.gov.cn/')

  await openScreen(page, 'pages/pageDebug/console/console')
  await tap(page, '复制全部')
  expect(await heard('copied')).toContain('首页')

  await openScreen(page, 'pages/pageReports/monreport/monreport')
  await tap(page, '分享')
  expect(await heard('opened')).toMatch(/^choose SEND .* https:\/\/shop.test\/#\/pages/)

  const host = 'https://shop.test/backend{route}/varsen/'
  const orderData = JSON.stringify({ host, orderCode: 'CG-1' })
  const order = new URLSearchParams({ way: '0', orderData, carts: '[]' })
  await openScreen(page, `pages/pagePOSheet/checkOrderDetail/checkOrderDetail?${order}`)
  await tap(page, '下载订单')
  // The file is named after the order code without its hyphen: CG-1 becomes CG1.csv.
  expect(await heard('opened')).toBe('VIEW content://velmo.manager.files/CG1.csv text/csv')

  await openScreen(page, 'pages/pageGoods/goodsFiles/goodsFiles')
  await tap(page, '扫码')
  expect(await answer('permission', false)).toBe('android.permission.CAMERA')
  await tap(page, '去设置')
  await heard('opened')
})

test('a poster with the picture of another host is saved to the album', async () => {
  const { page, heard, answer } = await startWork('Phone', {}, ANDROID_9)
  await openScreen(page, 'pages/pagePoster/editTemplate/editTemplate?Id=3')
  await page.getByText('点击选择商品').click()
  await tap(page, '选择商品')
  await page.locator('.browser-row', { hasText: '清源' }).first().click()
  await page.getByLabel('活动价格').fill('1')
  await tap(page, '确定')
  await tap(page, '生成海报')
  // Android 9 needs this permission for the album. A refusal leads to the settings, and the poster
  // can still be saved once a second request is granted.
  expect(await answer('permission', false)).toBe('android.permission.WRITE_EXTERNAL_STORAGE')
  await tap(page, '去设置')
  await heard('opened')
  await page.getByText('需要您授权保存相册').waitFor()
  await tap(page, '确定')
  await answer('permission', true)
  expect(await heard('picture')).toBeGreaterThan(10_000)
})

test('a new version is fetched, and handed to the installer, but no other app', async () => {
  const Data = { Version: '9.0.0', Url: 'http://shop.test/backend/velmo.apk' }
  const newest = { Code: 0, Message: '', Data }
  const answers = { 'AppVersion/GetNewest': newest, 'velmo.apk': 'evil.app' }
  const { page, heard } = await startPhone('Phone', answers)
  await page.getByText('是否更新到 9.0.0').waitFor()
  await tap(page, '确定')
  await page.getByText('新版本下载失败').waitFor()

  // Changes the object that `startPhone` was given, so it has to stay the same one; the reload
  // then makes the app ask for the newest version again.
  answers['velmo.apk'] = 'velmo.manager'
  await page.reload()
  await page.getByText('是否更新到 9.0.0').waitFor()
  await tap(page, '确定')
  expect(await heard('opened')).toBe(
    'VIEW content://velmo.manager.files/9.0.0.apk application/vnd.android.package-archive',
  )
})

test('a server that is too slow is told from one that is not there', async () => {
  const { page, tell } = await startPhone('Phone', { '/slow': undefined })
  await page.locator('.start').waitFor()
  const send = (url: string, timeout: number) =>
    askPhone(page, 9000, 'send', { url, method: 'POST', body: '{}', timeout })
  // `/slow` gets no answer, so the limit of 500 runs out and `timedOut` is told; a port where
  // nobody listens gives an `error` instead.
  expect(await send('https://shop.test/slow', 500)).toEqual({ id: 9000, timedOut: true })
  expect(await send('http://localhost:1/', 500)).toHaveProperty('error')

  // Its first address is dead, as with a broken IPv6; then the only one takes long.
  for (const addresses of [[60_000, 0], [4000]]) {
    // 60_000 lies beyond the limit of 20_000, so the first case can only succeed by way of the
    // second address. The other case has none to turn to, and 4000 has to be waited out.
    tell({ addresses })
    expect(await send('https://shop.test/', 20_000)).toHaveProperty('answer')
  }
})

test('phones stay upright, and without a web view they say what helps', async () => {
  const { page, tell, heard } = await startPhone('Phone')
  await page.locator('.start').waitFor()
  // Android's values for SCREEN_ORIENTATION_PORTRAIT and SCREEN_ORIENTATION_UNSPECIFIED.
  const [upright, asItLikes] = [1, -1]
  expect(await heard('orientation')).toBe(upright)
  tell({ narrowerSide: 600 })
  expect(await heard('orientation')).toBe(asItLikes)
  tell({ webView: false })
  tell({ crash: true })
  expect(await heard('text')).toContain('Android System WebView')
})

test('pages of others get neither the window nor the microphone', async () => {
  const { page, answer, tell, heard } = await startPhone('Phone')
  await page.locator('.start').waitFor()
  const microphone = 'android.webkit.resource.AUDIO_CAPTURE'
  // Begins with the app's own origin, so a comparison of beginnings would grant it; the whole
  // origin has to match.
  tell({ wish: microphone, origin: 'https://localhost.evil.test' })
  expect(await heard('granted')).toBe(false)
  tell({ wish: microphone, origin: 'https://localhost' })
  await answer('permission', true)
  expect(await heard('granted')).toBe(true)

  // As a form in a frame can do.
  const comesBack = page.waitForEvent('load')
  // The wait for `load` starts before this, or a quick return could be missed.
  tell({ started: 'https://evil.test/' })
  await comesBack

  // Held links don't load in the web view. The app's own pages do, and so do others inside a
  // frame; in the main frame those are held, and `tel:` goes to the dialler even from a frame.
  // Where `opened` is left out, nothing is checked about it.
  const links: [url: string, isMain: boolean, isHeld: boolean, opened?: string][] = [
    ['https://localhost/#/pages/login/login', true, false],
    ['https://localhost.evil.test/', true, true, 'VIEW https://localhost.evil.test/'],
    ['https://evil.test/', false, false],
    ['tel:057112345678', false, true, 'DIAL tel:057112345678'],
    ['intent://evil.test#Intent;end', true, true],
  ]
  for (const [url, isMain, isHeld, opened] of links) {
    tell({ follow: true, url, isMain })
    expect(await heard('held')).toBe(isHeld)
    if (opened) expect(await heard('opened')).toBe(opened)
  }
})
