/*
 * Drives the app's pages for ticket and label printing in a browser, while a simulated phone plays
 * Bluetooth, permissions and printer. The tests set the phone's state with `tell`, tap as a user
 * would or ask the phone past the app, reply to its questions with `answer`, and take what it did
 * from `heard`. Its state carries over from step to step, so the order of the steps matters: a
 * printer setting holds until another replaces it.
 */
import { expect, test } from 'vitest'
import { tap } from '../../tests/phone'
import { endPage, openScreen, startPhone, startWork } from './phone'
import { askPhone } from './webView'

/** The last one that needs to know where the phone is before it searches. */
const ANDROID_11 = 30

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

test('tickets are printed, and a lost connection is told', async () => {
  const phone = await startWork('Phone')
  const { page, answer, tell, heard } = phone
  const route = 'pages/pageLabelPrint/ticketPrint/printSetting'
  await openScreen(page, route, { data: { printData, templateVersion: 4 } })
  await page.getByText('蓝牙打印机').click()
  await tap(page, '选择')
  // Without a version given, the phone asks for the Bluetooth permission here; on Android 11, in
  // the label test below, the search asks for the location instead.
  expect(await answer('permission', true)).toBe('android.permission.BLUETOOTH_CONNECT')
  await tap(page, '搜索')
  await page.getByText('搜索完成').waitFor()
  await page.getByText('Printer').click()
  await page.getByText('已连接').waitFor()
  await tap(page, '关闭')
  await tap(page, '打印')
  // The bytes come as base64. One piece is enough here, as the shop's name has to be in the first
  // that is heard.
  const bytes = Buffer.from(String(await heard('printed')), 'base64')
  expect(new TextDecoder('gb18030').decode(bytes)).toContain('晨光超市')
  const sent = page.getByText('打印数据已发送')
  await sent.waitFor()

  const printAgain = async (text: string) => {
    // A second tap on a button counts for nothing so soon.
    await page.waitForTimeout(1500)
    await tap(page, '打印')
    await page.getByText(text).waitFor()
  }
  tell({ printer: 1500 })
  await printAgain('打印中断，小票可能不完整')
  // A connection that broke off has to be let go as well, not just one whose page has gone.
  await heard('released')
  await tap(page, '确定')
  await page.getByText('选择指定蓝牙打印机').waitFor()
  tell({ bluetooth: false })
  await printAgain('是否要开启蓝牙?')
  await tap(page, '确定')
  // Agreeing in the app isn't enough: Android's own request to switch Bluetooth on has to follow.
  expect(await answer('result', true)).toContain('REQUEST_ENABLE')

  // The printer that was connected last is connected again, and let go once the page has gone.
  tell({ bluetooth: true })
  tell({ printer: 100_000 })
  // The note on the first ticket.
  await sent.waitFor({ state: 'hidden' })
  await printAgain('打印数据已发送')

  // It takes the phone a while to miss a printer that has been switched off.
  tell({ printerOn: false })
  // While the last note still shows, the next wait for the same text would be met at once, without
  // a ticket.
  await sent.waitFor({ state: 'hidden' })
  await printAgain('打印数据已发送')
  // One ticket was still told as sent to the printer that is off; the one after this must fail.
  tell({ printer: 0 })
  await printAgain('尚未连接设备')
  tell({ printerOn: true })
  tell({ printer: 100_000 })
  await tap(page, '取消')
  await printAgain('打印数据已发送')
  await endPage(phone)
  await heard('released')
})

test('neither an attempt to connect nor a ticket gets in the way of the next one', async () => {
  const { page, tell, answer } = await startPhone('Phone')
  await page.locator('.start').waitFor()
  const connect = (id: number) => askPhone(page, id, 'connectPrinter', { btAddress: '1' })
  tell({ printer: -1 })
  // Not awaited yet, since the permission has to be answered and a second attempt made first.
  const waiting = connect(9000)
  await answer('permission', true)
  await page.waitForTimeout(500)
  tell({ printer: 1_000_000 })
  // The later attempt wins and the earlier one is told that it failed, so neither question stays
  // open. `askPhone` picks replies by id, which is why the ids differ.
  expect(await connect(9001)).toEqual({ id: 9001, answer: null })
  expect(await waiting).toEqual({ id: 9000, error: '连接失败' })
  const tickets = Array.from({ length: 300 }, (_, index) =>
    askPhone(page, index + 10_000, 'print', { bytes: 'AAAA' }),
  )
  expect((await Promise.all(tickets)).filter(({ error }) => error)).toEqual([])
})

test('labels are printed, and whatever prevents it is told', async () => {
  const phone = await startWork('Phone', {}, ANDROID_11)
  const { page, answer, tell, heard } = phone
  const data = [{ name: '苏打水', price: '3.50' }]
  await openScreen(page, 'pages/pageLabelPrint/printSet/printSet', { data })
  await page.getByText('货架价签').click()
  const told = async (text: string) => {
    await page.getByText(text).waitFor()
    await tap(page, '确定')
  }

  await tap(page, '搜索')
  expect(await answer('permission', false)).toBe('android.permission.ACCESS_FINE_LOCATION')
  await tap(page, '去设置')
  expect(await heard('opened')).toContain('APPLICATION_DETAILS_SETTINGS')
  tell({ location: false })
  await tap(page, '搜索')
  // Permission and location are two hurdles: with the permission given, the search still fails
  // while the location is switched off.
  await answer('permission', true)
  await told('请先打开手机的位置信息')
  tell({ location: true })
  await tap(page, '搜索')
  tell({ printer: 0 })
  const printer = page.getByRole('radio', { name: 'Label printer' })
  await printer.click()
  await told('连接蓝牙失败')
  // The search has ended for it.
  await tap(page, '搜索')
  tell({ bluetooth: false })
  await told('设备蓝牙未打开')

  tell({ bluetooth: true })
  tell({ printer: 10_000 })
  await printer.click()
  await told('连接蓝牙成功')
  // Collects pieces until the closing command has arrived, and decodes only then, as a piece may
  // end in the middle of a character.
  const printed = async () => {
    await tap(page, '打印')
    let label = Buffer.alloc(0)
    while (!label.includes('PRINT 1,1')) {
      label = Buffer.concat([label, Buffer.from(String(await heard('printed')), 'base64')])
    }
    return new TextDecoder('gb18030').decode(label)
  }
  // The `s` flag lets `.*` run across lines, so other commands may come before the name and the
  // price, but `PRINT` has to follow the price at once.
  expect(await printed()).toMatch(
    /^\r\n\r\nSIZE 40 mm,30 mm\r\n.*"苏打水"\r\n.*"3\.50"\r\nPRINT 1,1/s,
  )

  tell({ printer: 50 })
  await tap(page, '打印')
  await page.getByText('第1/1张标签打印失败').waitFor()
  await told('蓝牙未连接')
  await heard('released')

  // Others may want to print once the page has gone. It comes back with all that it was given.
  tell({ printer: 10_000 })
  await printer.click()
  await told('连接蓝牙成功')
  await endPage(phone)
  await heard('released')
  // Nobody picks the printer again here, so the page that came back has to connect by itself
  // before it prints.
  expect(await printed()).toContain('苏打水')
})

test('nobody has to touch the phone for a long job, or to hurry it for a search', async () => {
  const { page, answer, tell, heard } = await startWork('Phone')
  const data = [{ name: '苏打水', price: '3.50', qty: 3 }]
  await openScreen(page, 'pages/pageLabelPrint/printSet/printSet', { data })
  await page.getByText('货架价签').click()
  tell({ printerOn: false })
  // Six impatient taps, yet one permission is answered, and a printer that is switched on only
  // afterwards must still be found.
  for (let taps = 0; taps < 6; taps++) await tap(page, '搜索')
  await answer('permission', true)
  tell({ printerOn: true })
  await page.getByRole('radio', { name: 'Label printer' }).click()
  await page.getByText('连接蓝牙成功').waitFor()
  await tap(page, '确定')

  await tap(page, '打印')
  // The first piece only shows whether the printer is awake.
  await heard('printed')
  await heard('printed')
  tell({ untouched: true })
  expect(await heard('dark')).toBe(false)
  // Waiting for the button marks the end of the job: before it the untouched screen had to stay
  // on, after it the screen has to go dark. `exact` keeps longer names with the same word from
  // matching.
  await page.getByRole('button', { name: '打印', exact: true }).waitFor()
  tell({ untouched: true })
  expect(await heard('dark')).toBe(true)
})
