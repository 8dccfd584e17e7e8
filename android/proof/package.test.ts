/*
 * Runs the finished package through whole tasks of an operator: scanning into the cart, leaving
 * and coming back, recording, taking photos, sharing, and updating. Playwright works the page,
 * while tell makes things happen to the phone, answer settles its questions, and heard waits for
 * what the app does in return. Events queue up until a test takes them, and heard and answer take
 * the oldest of their kind. An event left untaken would therefore be mistaken for a later one of
 * the same kind.
 */
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { fillLogin, logIn, openCart, tap } from '../../tests/phone'
import { endPage, openScreen, startPhone, startWork, type Phone } from './phone'

const PATIENCE = 20_000

/** Tells whether the app listened. */
async function scan({ page, tell, heard }: Phone, code: string) {
  // Codes that follow one another faster than any hand count as one.
  await page.waitForTimeout(200)
  tell({ broadcast: 'com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED', extra: 'data', code })
  return heard('heard')
}

test('codes of the built-in scanner reach the cart, and "back" leads out of the app', async () => {
  const phone = await startPhone('L2s')
  const { page, tell, heard } = phone
  /** A scan that meets no code is reported all the same. */
  const listens = (is: boolean) =>
    expect.poll(() => scan(phone, ''), { timeout: PATIENCE }).toBe(is)
  await logIn(page)
  await openCart(page)
  // An empty code leaves the cart alone, so it can be sent again and again until the app listens.
  await listens(true)
  await scan(phone, '6901000005009')
  const quantity = page.getByRole('textbox', { name: '数量', exact: true })
  await quantity.fill('12')
  // This one waits until the dialog closes.
  await scan(phone, '6901000005009')
  await tap(page, '确定')
  await page.getByText('共1项12件').waitFor()
  // The second scan has opened the dialog again, and its placeholder shows the 12 already in the
  // cart.
  await expect.poll(() => quantity.getAttribute('placeholder')).toBe('12')

  // What is scanned for another program is none of ours.
  tell({ behind: true })
  // Polled, as the app may take a moment to stop listening after it goes behind.
  await listens(false)
  tell({ behind: false })
  await listens(true)

  // Waits for the screen that each press leads to, so that the next press doesn't come too early.
  // Screens kept hidden may hold the same text, hence the check for visibility.
  const back = async (seen: string) => {
    tell({ back: true })
    await page.getByText(seen).and(page.locator(':visible')).first().waitFor()
  }
  tell({ back: true })
  await quantity.waitFor({ state: 'hidden' })
  await back('是否要保存单据')
  await tap(page, '退出')
  await page.getByText('手工录入').waitFor()
  await back('未审核')
  await back('历史采购价')
  tell({ back: true })
  // With no screen left to return to, this press leaves the app.
  await heard('left')

  // The phone ends the page in the background: login and place are still known.
  await openScreen(page, 'pages/pageGoods/goodsBrand/goodsBrand')
  const brand = page.getByText('清源')
  await brand.waitFor()
  await endPage(phone)
  await brand.waitFor()
  // Once the keys are locked the login is lost but not the place: after fillLogin the brand
  // appears without openScreen.
  tell({ lockKeys: true })
  await endPage(phone)
  await fillLogin(page)
  await brand.waitFor()
  // The new login has to outlast the end of the page as the first one did.
  await endPage(phone)
  await brand.waitFor()
})

test('photos and speech come once the operator allows it', async () => {
  const { page, answer, heard } = await startWork('Phone')
  await openScreen(page, 'pages/voiceInput/voiceInput')
  // Pressing is kept apart from releasing, since the question for permission comes while the
  // button is held.
  const hold = async () => {
    await page.getByText('按住说话').hover()
    await page.mouse.down()
  }
  await hold()
  expect(await answer('permission', false)).toBe('android.permission.RECORD_AUDIO')
  await page.getByText('需要录音权限', { exact: true }).waitFor()
  await page.mouse.up()
  await tap(page, '去设置')
  await heard('opened')
  // This press serves to bring up the question again and have it granted. Recording is tried in
  // earnest below.
  await hold()
  await answer('permission', true)
  await page.mouse.up()
  // Each try records for a second and gives the reply three. If the text doesn't come, the wait
  // throws and vi.waitFor tries again, within PATIENCE as a whole.
  await vi.waitFor(async () => {
    await hold()
    await page.waitForTimeout(1000)
    await page.mouse.up()
    // The recording has come, and nobody speaks in it.
    await page.getByText('未能识别出商品信息').waitFor({ timeout: 3000 })
  }, PATIENCE)
  await tap(page, '确定')

  await openScreen(page, 'pages/pageGoods/goodsFiles/goodsFiles')
  await tap(page, '上传图片')
  await tap(page, '点击添加图片')
  expect(await answer('permission', false)).toBe('android.permission.CAMERA')
  // There is still the album.
  await answer('result', false)
  await tap(page, '去设置')
  expect(await heard('opened')).toContain('APPLICATION_DETAILS_SETTINGS package:velmo.manager')
  await tap(page, '点击添加图片')
  await answer('permission', true)
  await answer('result', 'photo')
  // The path is that of a picture on the back end, so the photo must have been uploaded, not just
  // shown.
  await expect
    .poll(() => page.getByAltText('商品图片').getAttribute('src'))
    .toContain('goods/pictures')
})

test('links, texts, pictures and documents go to the phone', async () => {
  const { page, answer, heard } = await startWork('Phone')
  await tap(page, '我的')
  await page.getByText('浙ICP备').click()
  expect(await heard('opened')).toBe('VIEW https://beian.miit.gov.cn/')

  await openScreen(page, 'pages/pageDebug/console/console')
  await tap(page, '复制全部')
  expect(await heard('copied')).toContain('首页')

  await openScreen(page, 'pages/pageReports/monreport/monreport')
  await tap(page, '分享')
  expect(await heard('opened')).toMatch(/^choose SEND .* https:\/\/shop.test\/#\/pages/)

  // No template here: {route} is passed on as it stands.
  const host = 'https://shop.test/backend{route}/varsen/'
  const orderData = JSON.stringify({ host, orderCode: 'CG-1' })
  // Encodes the JSON, whose quotes and braces would otherwise stand bare in the route.
  const order = new URLSearchParams({ way: '0', orderData, carts: '[]' })
  await openScreen(page, `pages/pagePOSheet/checkOrderDetail/checkOrderDetail?${order}`)
  await tap(page, '下载订单')
  // The file is named after the order without its hyphen: CG-1 gives CG1.csv. The app hands out a
  // content address, not a path.
  expect(await heard('opened')).toBe('VIEW content://velmo.manager.files/CG1.csv text/csv')

  await openScreen(page, 'pages/pageGoods/goodsFiles/goodsFiles')
  await tap(page, '扫码')
  expect(await answer('permission', false)).toBe('android.permission.CAMERA')
  await tap(page, '去设置')
  await heard('opened')
})

test('a poster with the picture of another host is saved to the album', async () => {
  const { page, heard } = await startWork('Phone')
  await openScreen(page, 'pages/pagePoster/editTemplate/editTemplate?Id=3')
  await page.getByText('点击选择商品').click()
  await tap(page, '选择商品')
  await page.locator('.browser-row', { hasText: '清源' }).first().click()
  await page.getByLabel('活动价格').fill('1')
  await tap(page, '确定')
  await tap(page, '生成海报')
  // The floor makes a picture that is reported but next to empty fail as well.
  expect(await heard('picture')).toBeGreaterThan(10_000)
})

test('a new version is fetched, and handed to the installer', async () => {
  const Data = { Version: '9.0.0', Url: 'https://shop.test/backend/velmo.apk' }
  const newest = { Code: 0, Message: '', Data }
  // Keys are matched against the end of the requested path, and these answers take the place of
  // the back end's own.
  const answers = { 'AppVersion/GetNewest': newest, 'velmo.apk': 'the package' }
  // No login here, as the offer to update comes without one.
  const { page, heard } = await startPhone('Phone', answers)
  await page.getByText('是否更新到 9.0.0').waitFor()
  await tap(page, '确定')
  expect(await heard('opened')).toBe(
    'VIEW content://velmo.manager.files/9.0.0.apk application/vnd.android.package-archive',
  )
})

/** Asks the phone as the page does, but past it. */
const send = (page: Page, url: string) =>
  page.evaluate(async (address) => {
    const shell = window as unknown as Record<'toPhone' | 'fromPhone', (text: string) => void>
    const { fromPhone } = shell
    const reply = new Promise<Record<string, unknown>>((resolve) => {
      // Must be in place before the question goes out. Only the reply with id 0 is caught, and the
      // others still reach the page's own handler.
      shell.fromPhone = (text) => {
        const message = JSON.parse(text) as Record<string, unknown>
        if (message.id === 0) resolve(message)
        else fromPhone(text)
      }
    })
    // Half a second, so that a silent server counts as too slow without holding up the test.
    const about = { url: address, method: 'POST', body: '{}', timeout: 500 }
    shell.toPhone(JSON.stringify({ id: 0, ask: 'send', about }))
    return reply
  }, url)

test('a server that is too slow is told from one that is not there', async () => {
  // An undefined answer keeps the connection open without a word, whereas nothing listens on port
  // 1 below.
  const { page } = await startPhone('Phone', { '/slow': undefined })
  await page.locator('.start').waitFor()
  expect(await send(page, 'https://shop.test/slow')).toEqual({ id: 0, timedOut: true })
  expect(await send(page, 'http://localhost:1/')).toHaveProperty('error')
})

test('pages of others get neither the window nor the camera', async () => {
  const { page, answer, tell, heard } = await startPhone('Phone')
  await page.locator('.start').waitFor()
  const camera = 'android.webkit.resource.VIDEO_CAPTURE'
  // Begins with the app's own origin, so a comparison of beginnings would let it through. It is
  // turned down without a question to the operator, while the true origin below leads to one.
  tell({ wish: camera, origin: 'https://localhost.evil.test' })
  expect(await heard('granted')).toBe(false)
  tell({ wish: camera, origin: 'https://localhost' })
  await answer('permission', true)
  expect(await heard('granted')).toBe(true)

  // As a form in a frame can do.
  const comesBack = page.waitForEvent('load')
  // A foreign page that has started in the window makes the app load its own again, which the wait
  // above was set up to catch.
  tell({ started: 'https://evil.test/' })
  await comesBack

  // isHeld tells that the web view must not follow the link itself. A foreign page is held in the
  // main frame and opened outside, but may load in an inner frame. A tel link is held in either
  // case and goes to the dialer.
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
