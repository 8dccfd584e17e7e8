/*
 * Runs the cloud printer screen against a test back end, once for each of three kinds of printer.
 * The tests tap and type as an operator would, then compare the messages told, the saved selection
 * and what the back end holds. Requests are answered later, so each step waits for its visible
 * result before the next begins.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../../backend/testing'
import { eventEmit } from '@/common/broadcast'
import { PrintPaper } from '@/common/enums'
import { pause, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import { getCloudPrintDevice, setCloudPrintDevice } from '@/pagejs/printFormat'
import CloudPrint from './cloudPrint.vue'

const CLOUD = 'pages/pagePrint/xpyun/cloudPrint/cloudPrint'
const WEB = 'pages/webview/webview'
const { cloudType, cloudDSType, cloudYMType } = PrintPaper.printType
const { told } = runScreens({ [CLOUD]: CloudPrint, [WEB]: undefined })

const confirmDialog = () => tap('[role=dialog]:not([inert]) footer .right')

/** Fills the dialog's fields and confirms, and waits for the answer to it. */
async function enter(texts: string[], answer: () => boolean) {
  // Dialogs that are inert stay in the document, so only the active one's fields may be filled.
  // The texts go in by position: name first, then serial number.
  const fields = document.querySelectorAll<HTMLInputElement>('[role=dialog]:not([inert]) input')
  for (const [index, text] of texts.entries()) {
    const field = fields[index] as HTMLInputElement
    field.value = text
    // Setting a value from code fires no event, so without this the screen would not notice the
    // text.
    field.dispatchEvent(new Event('input'))
  }
  await confirmDialog()
  await vi.waitUntil(answer)
  // The next one can begin only once this one has ended.
  await pause(0)
}

/**
 * Gives a check to be polled. It looks at the latest message only, so an older one can't end the
 * wait too soon.
 */
const hears = (message: string) => () => told().at(-1) === message

async function press(name: string) {
  const rows = [...document.querySelectorAll('.printer-row')]
  const row = rows.find(({ textContent }) => textContent.trim() === name)
  // The press is held until the question appears, and let go only then.
  row?.dispatchEvent(new Event('pointerdown'))
  await vi.waitUntil(() => told().includes('是否删除此打印机'))
  row?.dispatchEvent(new Event('pointerup'))
}

test("the first maker's printers are added at the service too, ticked, and deleted", async () => {
  const backend = await loggedInBackend()
  relaunch(CLOUD, { printType: cloudType })
  await shown('收银台 58mm')
  await tap('新增')
  await enter(['', 'XP80-0005'], hears('请输入设备名称'))
  await enter(['后门', 'XP58-0001'], hears('打印机【收银台 58mm】已在列表中'))
  await enter(['后门', 'nonsense'], hears('设备编号(SN)无效'))
  // The service knows this one already.
  await enter(['后门', ' XP80-0005 '], () => textsOf('.printer-row').includes('后门'))

  // The printer is put in the saved selection first, so that its deletion has something to clear
  // there.
  setCloudPrintDevice([{ Id: 1, name: '收银台 58mm', sn: 'XP58-0001' }])
  await press('收银台 58mm')
  await vi.waitUntil(() => told().includes('删除成功'))
  expect(backend.world.cloudPrinters.has('XP58-0001')).toBe(false)
  expect(getCloudPrintDevice()).toEqual([])
  await tap('后门')
  await tap('办公室 80mm')
  await tap('.qv-button-wrapper button')
  // Saved in the order of the list, not of the taps: 后门 was tapped first but had been added at the
  // end.
  expect(getCloudPrintDevice().map(({ name }) => name)).toEqual(['办公室 80mm', '后门'])
})

test('a document is printed in the chosen format, once for each time it is handed over', async () => {
  const backend = await loggedInBackend()
  const document = { sheetId: 7, sheetNo: 'PO', printFormatType: 'posheet ' }
  relaunch(CLOUD, { printType: cloudDSType, ...document })
  await shown('前台针式打印机')
  await tap('前台针式打印机')
  await shown('三联采购订单')
  await confirmDialog()
  await shown('前台针式打印机-三联采购订单')
  await tap('.qv-button-wrapper button')
  await isOn(WEB)
  expect(topScreen()?.options.title).toBe('得实云打印')
  // Handed over twice in a row, before the first printing has been answered; a single printout may
  // come of it.
  eventEmit('getDsCloudPrintHtmlContent', '<p>7</p>')
  eventEmit('getDsCloudPrintHtmlContent', '<p>7</p>')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['打印成功'])
  expect(backend.world.printouts.map(({ lines }) => lines)).toEqual([['<p>7</p>']])
})

test('without formats the screen says so, and after a failure it loads them again', async () => {
  const backend = await loggedInBackend()
  // Only the request for formats fails, so the printers still load and one can be tapped.
  backend.trouble = { status: 404, path: 'PrintTemplate' }
  relaunch(CLOUD, { printType: cloudYMType, sheetId: 7, sheetNo: 'BS', printFormatType: 'frmloss' })
  await shown('财务室打印机')
  await tap('财务室打印机')
  await shown('获取打印格式失败')
  // With the trouble gone, loading again succeeds and finds no formats, which has a message other
  // than the failure's.
  backend.trouble = {}
  await tap('重新加载')
  await shown('没有自定义打印格式')
})
