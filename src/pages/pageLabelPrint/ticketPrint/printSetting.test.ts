/*
 * Checks ticket printing from the choice of a printer to the paper, over Bluetooth and through the
 * cloud service. The stored printer type decides which way `printData` takes, so a test either
 * sets it directly or picks it on the settings screen. `papers` tells which printers produced a
 * ticket and `told` what the operator read, and together they show that a failure is neither
 * silent nor counted as printed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../backend/server'
import { loggedInBackend } from '../../../../backend/testing'
import { PrintPaper } from '@/common/enums'
import type { PrintData } from '@/common/printData'
import { session } from '@/common/session'
import { platform, relaunch, TransportError } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import { getBlueToothDevice, setCloudPrintDevice, setPrintType } from '@/pagejs/printFormat'
import { trialPrinter } from '@/platform/browser/trialPrinter'
import { usePlatform } from '@/platform/platform'
import PrintSetting from './printSetting.vue'
import { printData } from './printTemplate'

const PRINT = 'pages/pageLabelPrint/ticketPrint/printSetting'
const CLOUD = 'pages/pagePrint/xpyun/cloudPrint/cloudPrint'
const { bluetoothType, cloudType } = PrintPaper.printType

/**
 * Routes without a component can be opened but show nothing; they are there so that a test can see
 * where the operator was sent.
 */
const { told, modal } = runScreens({
  [PRINT]: PrintSetting,
  [CLOUD]: undefined,
  'pages/systemSet/systemSet': undefined,
})
usePlatform({ ticketPrinter: trialPrinter })

const sale: PrintData = {
  sheetId: 1,
  orderTypeCode: 'SW',
  printFormatType: 'wholesalesalesheet',
  tenantName: '晨光超市',
  branchName: '总部',
  orderType: '批发销售: ',
  status: '单据状态：已审核',
  sheetNoFormat: 'SW-1',
  sumNoPayAmount: '累计欠款：88',
  dateName: '日期: ',
  checkDate: '2026-03-08',
  totalPrice: 5,
  totalCount: 1,
  listData: [{ ItemName: '苏打水', ItemCode: '1', Price: 5, Qty: 1, SubTotal: '5.00' }],
}
const request = { printData: sale, templateVersion: 4 }

let backend: Backend
const papers = () => backend.world.printouts.map(({ printer }) => printer)

beforeEach(async () => {
  // The trial printer is one object for all tests, and a connection left open would hide the cases
  // that need none.
  await trialPrinter.disconnect()
  backend = await loggedInBackend()
})

test('a Bluetooth printer is connected, prints as chosen, and is found again later', async () => {
  relaunch(PRINT, { data: request })
  await shown('蓝牙打印机')
  await tap('蓝牙打印机')
  await tap('80mm')
  await tap('[role=switch]')
  await tap('选择')
  await shown('测试打印机 80mm')
  await tap('测试打印机 80mm')
  await shown('已连接')
  await tap('关闭')

  await tap('打印')
  await vi.waitUntil(() => papers().length === 1)
  const [paper] = backend.world.printouts
  expect(paper?.printer).toBe('测试打印机 80mm')
  // The line fills the 48 columns of 80mm paper: 1 + 27 blanks + 8 for the price and quantity + 8
  // blanks + 4 for the amount.
  expect(paper?.lines.join('\n')).toMatch(/^1 {27}5.00 \* 1 {8}5.00$/m)
  expect(paper?.lines).toContain('累计欠款：88')
  expect(paper?.lines.join()).toContain('谢谢惠顾')

  // Printing now fails for want of a connection, which makes `bluetoothPrint` connect the
  // remembered printer and print once more, without a word to the operator.
  await trialPrinter.disconnect()
  await printData(request)
  expect(papers()).toHaveLength(2)
  expect(told()).toEqual([])
})

test('without a connection nothing counts as printed, and the operator hears why', async () => {
  await printData(request)
  setPrintType(bluetoothType)
  for (const [mayChangeSettings, route] of [
    [false, PRINT],
    [true, 'pages/systemSet/systemSet'],
  ] as const) {
    // Those who may open the system settings are sent there, the others straight to the printer
    // settings.
    session.SystemSetting = mayChangeSettings
    await printData(request)
    await isOn(route)
  }
  // Agreeing to the question turns Bluetooth on but doesn't repeat the print, hence no paper at
  // the end.
  backend.world.isBluetoothOff = true
  await printData(request)
  expect(told()).toEqual(['请选择打印机类型', '尚未连接设备', '尚未连接设备', '蓝牙未打开'])
  expect(backend.world.isBluetoothOff).toBe(false)
  expect(papers()).toEqual([])
})

test('a printer that fails to connect leaves the list usable, and the last one remembered', async () => {
  setPrintType(bluetoothType)
  relaunch(PRINT)
  await shown('选择指定蓝牙打印机')
  await tap('选择')
  await shown('测试打印机 58mm')
  await tap('测试打印机 58mm')
  await shown('已连接')
  await tap('测试打印机（已关机）')
  // The hints beside the printers must be gone before the next tap, or it would fall into the
  // attempt that is still failing.
  await vi.waitUntil(() => textsOf('small').every((hint) => !hint))
  await tap('测试打印机 80mm')
  await shown('已连接')
  expect(getBlueToothDevice()?.btName).toBe('测试打印机 80mm')
  await tap('.printers [aria-checked=true]')
  await vi.waitUntil(() => getBlueToothDevice() === null)
  expect(told()).toEqual(['当前连接蓝牙设备测试打印机 80mm，是否要断开？'])
})

const office = { Id: 2, name: '办公室', sn: 'XP80-0002' }
const off = { Id: 3, name: '仓库', sn: 'XP58-0003' }
const unknown = { Id: 4, name: '新到的打印机', sn: 'XP58-0004' }

// Each row gives the chosen printers, the serial numbers that print and the messages. An unknown
// printer is added and then prints; one that can't be added, like XX, doesn't.
test.each([
  [[], [], ['打印失败']],
  [[off], [], ['未开启打印机']],
  [[unknown], [unknown.sn], []],
  [[{ ...office, sn: 'XX' }], [], ['打印失败，请重试']],
  [
    [office, off, unknown],
    [office.sn, unknown.sn],
    ['2台打印成功，1台打印失败，失败原因：打印机未开启或未添加\n仓库'],
  ],
])('cloud printers %j', async (printers, printed, messages) => {
  setPrintType(cloudType)
  setCloudPrintDevice(printers)
  // Declining ends the round. Accepting each time would never end with a printer that stays off,
  // because what failed is offered again.
  modal.mockResolvedValue(false)
  // A second tap prints no second ticket.
  await Promise.all([printData(request), printData(request)])
  expect(papers().toSorted()).toEqual(printed.toSorted())
  expect(told()).toEqual(messages)
})

test('a ticket whose answer got lost is not sent again, and hides no other', async () => {
  setPrintType(cloudType)
  setCloudPrintDevice([office, unknown])
  modal.mockResolvedValue(false)
  const { send } = platform.http
  const lost = vi.spyOn(platform.http, 'send').mockImplementation(async (message) => {
    const answer = await send(message)
    // The ticket has already been sent on when the error is thrown, so it is on paper although the
    // caller sees a failure.
    if (message.body?.includes(office.sn)) throw new TransportError('', true)
    return answer
  })
  await printData(request)
  setCloudPrintDevice([office])
  await printData(request)
  lost.mockRestore()
  // Two calls of `printData` account for the two office tickets, one each; neither call sends its
  // ticket twice.
  expect(papers().toSorted()).toEqual([unknown.sn, office.sn, office.sn])
  expect(told()).toEqual([
    '1台打印成功，1台打印失败，失败原因：打印机未开启或未添加\n办公室',
    '网络错误',
  ])
})

test('a ticket is tried again on those printers alone that failed', async () => {
  setPrintType(cloudType)
  setCloudPrintDevice([office, off])
  // The first question is accepted and the second declined, so there is exactly one more round,
  // with the switched-off printer alone.
  modal.mockResolvedValueOnce(true).mockResolvedValue(false)
  await printData(request)
  expect(papers()).toEqual([office.sn])
  expect(told().at(-1)).toBe('0台打印成功，1台打印失败，失败原因：打印机未开启或未添加\n仓库')
})
