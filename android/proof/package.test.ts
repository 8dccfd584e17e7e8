import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { logIn, openCart, tap } from '../../tests/phone'
import { startPhone, type Phone } from './phone'

const PATIENCE = 20_000

async function scan({ page, tell, heard }: Phone, code: string) {
  // Codes that follow one another faster than any hand count as one.
  await page.waitForTimeout(200)
  tell({ broadcast: 'com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED', extra: 'data', code })
  await heard('heard')
}

/** Opens a screen with what its opener would pass, as a reload does. */
const openScreen = (page: Page, route: string, options: object = {}) =>
  page.evaluate(
    ([to, passed]) => {
      history.pushState({ route: to, options: passed }, '', `#/${to}`)
      dispatchEvent(new PopStateEvent('popstate'))
    },
    [route, options] as const,
  )

/** As a phone does that is short of memory. */
async function endPage({ page, tell }: Phone) {
  const comesBack = page.waitForEvent('load')
  tell({ crash: true })
  await comesBack
}

test('codes of the built-in scanner reach the cart, and "back" leads out of the app', async () => {
  const phone = await startPhone('L2s')
  const { page, tell, heard } = phone
  await logIn(page)
  await openCart(page)
  await scan(phone, '6901000005009')
  const quantity = page.getByRole('textbox', { name: '数量', exact: true })
  await quantity.fill('12')
  // This one waits until the dialog closes.
  await scan(phone, '6901000005009')
  await tap(page, '确定')
  await page.getByText('共1项12件').waitFor()
  await expect.poll(() => quantity.getAttribute('placeholder')).toBe('12')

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
  await heard('left')

  // The phone ends the page in the background: login and place are still known.
  await openScreen(page, 'pages/pageGoods/goodsBrand/goodsBrand')
  await page.getByText('清源').waitFor()
  await endPage(phone)
  await page.getByText('清源').waitFor()
  tell({ loseKeys: true })
  await endPage(phone)
  await page.getByRole('textbox', { name: '密码' }).waitFor()
})

test('a photo is taken and sent', async () => {
  const { page, answer } = await startPhone('Phone')
  await logIn(page)
  await page.getByText('应用', { exact: true }).waitFor()
  await openScreen(page, 'pages/pageGoods/goodsFiles/goodsFiles')
  await tap(page, '上传图片')
  await tap(page, '点击添加图片')
  expect(await answer('permission', true)).toBe('android.permission.CAMERA')
  await answer('result', 'photo')
  await expect
    .poll(() => page.getByAltText('商品图片').getAttribute('src'))
    .toContain('goods/pictures')
})

const line = { ItemName: '苏打水', ItemCode: '1', Price: 5, Qty: 1, SubTotal: '5.00' }
const printData = {
  sheetId: 1,
  orderTypeCode: 'SW',
  printFormatType: 'wholesalesalesheet',
  tenantName: '晨光超市',
  branchName: '总部',
  orderType: '批发销售: ',
  sheetNoFormat: 'SW-1',
  dateName: '日期: ',
  checkDate: '2026-03-08',
  totalPrice: 5,
  totalCount: 1,
  listData: Array.from({ length: 40 }, () => line),
}

test('links, pictures and settings open as the phone does it', async () => {
  const { page, answer, heard } = await startPhone('Phone')
  await logIn(page)
  await tap(page, '我的')
  await page.getByText('浙ICP备').click()
  expect(await heard('opened')).toBe('VIEW https://beian.miit.gov.cn/')

  await openScreen(page, 'pages/pageCustomer/orderingMallCode/orderingMallCode?customerId=1')
  await tap(page, '保存图片')
  expect(await heard('picture')).toBeGreaterThan(100)

  await openScreen(page, 'pages/pageReports/monreport/monreport')
  await tap(page, '分享')
  expect(await heard('opened')).toMatch(/^choose SEND .* https:\/\/shop.test\/#\/pages/)

  await openScreen(page, 'pages/pageGoods/goodsFiles/goodsFiles')
  await tap(page, '扫码')
  expect(await answer('permission', false)).toBe('android.permission.CAMERA')
  await tap(page, '去设置')
  expect(await heard('opened')).toContain('APPLICATION_DETAILS_SETTINGS package:velmo.manager')
})

test('tickets are printed, and a lost connection is told', async () => {
  const { page, answer, tell, heard } = await startPhone('Phone')
  await logIn(page)
  await page.getByText('应用', { exact: true }).waitFor()
  const route = 'pages/pageLabelPrint/ticketPrint/printSetting'
  await openScreen(page, route, { data: { printData, templateVersion: 4 } })
  await page.getByText('蓝牙打印机').click()
  await tap(page, '选择')
  expect(await answer('permission', true)).toBe('android.permission.BLUETOOTH_CONNECT')
  await tap(page, '搜索')
  await page.getByText('搜索完成').waitFor()
  await page.getByText('Printer').click()
  await page.getByText('已连接').waitFor()
  await tap(page, '关闭')
  await tap(page, '打印')
  const bytes = Buffer.from(String(await heard('printed')), 'base64')
  expect(new TextDecoder('gb18030').decode(bytes)).toContain('晨光超市')
  await page.getByText('打印数据已发送').waitFor()

  /** The button ignores taps that follow one another fast. */
  const printUntil = (text: string) =>
    vi.waitFor(async () => {
      await tap(page, '打印')
      await page.getByText(text).waitFor({ timeout: 1000 })
    }, PATIENCE)
  tell({ printer: 1500 })
  await printUntil('打印中断，小票可能不完整')
  await tap(page, '确定')
  await page.getByText('选择指定蓝牙打印机').waitFor()
  tell({ bluetooth: false })
  await printUntil('是否要开启蓝牙?')
  await tap(page, '确定')
  expect(await answer('result', true)).toContain('REQUEST_ENABLE')
})

test('a new version is fetched, and handed to the installer', async () => {
  const Data = { Version: '9.0.0', Url: 'https://shop.test/backend/velmo.apk' }
  const newest = { Code: 0, Message: '', Data }
  const answers = { 'AppVersion/GetNewest': newest, 'velmo.apk': 'the package' }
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
      shell.fromPhone = (text) => {
        const message = JSON.parse(text) as Record<string, unknown>
        if (message.id === 0) resolve(message)
        else fromPhone(text)
      }
    })
    const about = { url: address, method: 'POST', body: '{}', timeout: 500 }
    shell.toPhone(JSON.stringify({ id: 0, ask: 'send', about }))
    return reply
  }, url)

test('a server that is too slow is told from one that is not there', async () => {
  const { page } = await startPhone('Phone', { '/slow': undefined })
  await page.locator('.start').waitFor()
  expect(await send(page, 'https://shop.test/slow')).toEqual({ id: 0, timedOut: true })
  expect(await send(page, 'http://localhost:1/')).toHaveProperty('error')
})

test('pages of others get neither the window nor the camera', async () => {
  const { page, answer, tell, heard } = await startPhone('Phone')
  await page.locator('.start').waitFor()
  const camera = 'android.webkit.resource.VIDEO_CAPTURE'
  tell({ wish: camera, origin: 'https://localhost.evil.test' })
  expect(await heard('granted')).toBe(false)
  tell({ wish: camera, origin: 'https://localhost' })
  await answer('permission', true)
  expect(await heard('granted')).toBe(true)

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
