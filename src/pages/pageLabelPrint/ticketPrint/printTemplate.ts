/*
 * Turns a document into the text of a ticket and sends it to the kind of printer the operator has
 * chosen. Bluetooth gets plain text and the cloud service text with tags, while other kinds open a
 * screen that prints the document itself. Cloud printing goes to one printer or to several at
 * once, and `printOn` serves both: it returns a function that explains the failure, or nothing on
 * success.
 */
import { onlyOnceRun } from '@/common/adapter'
import { isRt } from '@/common/edition'
import { PrintPaper } from '@/common/enums'
import { toNothing } from '@/common/failures'
import type { PrintRequest } from '@/common/printData'
import { session, type PrinterChoice } from '@/common/session'
import { open, showLoading, showMessage, showModal } from '@/common/wxp'
import {
  getCloudPrintDevice,
  getIsShowSumNoPayAmount,
  getPaperConfig,
  getPrintSystemSetting,
  getPrintType,
} from '@/pagejs/printFormat'
import { xpYunAddPrinters, xpYunPrint } from '@/services/cloudPrinterService'
import { getSystemSetting } from '@/services/setting'
import { bluetoothPrint } from './bluetooth'
import { ticketText } from './ticketText'

const { printType } = PrintPaper

/** Opens the printers of a maker, where a document given along is printed in the tenant's formats. */
export function openCloudPrint(type: number, document?: PrintRequest['printData']) {
  open('/pages/pagePrint/xpyun/cloudPrint/cloudPrint', {
    printType: type,
    sheetId: document?.sheetId,
    sheetNo: document?.orderTypeCode,
    printFormatType: document?.printFormatType,
  })
}

/** Prints on what the operator has chosen, one ticket at a time. */
export const printData = (request: PrintRequest) => onlyOnceRun('printData', () => print(request))

async function print(request: PrintRequest) {
  const type = getPrintType()
  if (type === printType.NotType) await showMessage('请选择打印机类型')
  else if (type === printType.bluetoothType) await bluetoothPrint(await textOf(request))
  else if (type === printType.cloudType) await printByService(await textOf(request, true))
  else openCloudPrint(type, request.printData)
}

async function textOf({ printData: data, templateVersion }: PrintRequest, hasTags = false) {
  // The amount owed is blanked in a copy, so the caller's document keeps it for a later print with
  // another setting.
  const sumNoPayAmount = getIsShowSumNoPayAmount() ? data.sumNoPayAmount : undefined
  return ticketText(
    { printData: { ...data, sumNoPayAmount }, templateVersion },
    { columns: getPaperConfig().character, footer: await footerLines(), hasTags },
  )
}

/** Without them the ticket is printed all the same, and the next one asks again. */
async function footerLines(): Promise<string[]> {
  if (isRt() || !getPrintSystemSetting()) return []
  if (!session.printFooterInfo) {
    const reply = await getSystemSetting().catch(toNothing)
    // Only a reply with code 0 is kept in the session; after anything else the footer stays unset
    // and is asked for again.
    if (reply?.Code === 0) session.printFooterInfo = reply.Data
  }
  // An empty value turns into an empty array, which `flatMap` drops, so it leaves no blank line on
  // the ticket.
  return Object.values(session.printFooterInfo ?? {}).flatMap(({ Value }) => Value || [])
}

const NOT_ADDED = 1001
const OFF_LINE = 1003

async function printByService(content: string) {
  const printers = getCloudPrintDevice()
  const [printer] = printers
  // A single printer gets its own explanation of what went wrong, while several share one summary.
  // A request that throws counts as nothing here, so no further message follows from this
  // function.
  if (!printer?.sn) await offerPrinters('请去设置界面选择云打印机')
  else if (printers.length === 1) await (await printOn(printer, content).catch(toNothing))?.()
  else await printOnAll(printers, content)
}

/** Tells the operator why a ticket wasn't printed. */
type Failure = () => Promise<void>

/** Resolves with nothing once the ticket is printed. A printer that the service doesn't know is added. */
async function printOn(
  { name, sn }: PrinterChoice,
  content: string,
  isQuiet = false,
): Promise<Failure | undefined> {
  const send = () => xpYunPrint({ sn, content, copies: 1, mode: 0 }, isQuiet)
  let reply = await send()
  if (reply.code === NOT_ADDED) {
    const { code, data, message } = await xpYunAddPrinters({ items: [{ name, sn }] }, isQuiet)
    // Code 0 alone isn't enough: the list of added printers must also have an entry before the
    // ticket is sent again.
    const isAdded = code === 0 && data?.success?.length
    if (!isAdded) return () => showMessage(message || '打印失败，请重试')
    // The ticket is sent a second time at most. If the printer is still unknown, the last line
    // offers the choice of printers.
    reply = await send()
  }
  if (reply.code === 0) return undefined
  if (reply.code === OFF_LINE) return () => showMessage('未开启打印机')
  return () => offerPrinters(reply.message || '未添加该打印机，请重新选择或添加打印机')
}

/** Those that fail can be tried again, without a second ticket on the others. */
async function printOnAll(printers: PrinterChoice[], content: string): Promise<void> {
  const release = showLoading()
  // The requests are quiet and their explanations are never called, because one question covers
  // them all. A request that throws becomes a text, which is truthy and so counts as a failure
  // like any other.
  const failures = await Promise.all(
    printers.map((printer) => printOn(printer, content, true).catch(() => 'no answer')),
  ).finally(release)
  // `Promise.all` keeps the order of the printers, so the same index fits both lists.
  const failed = printers.filter((_, index) => failures[index])
  if (failed.length === 0) return
  // The counts cover this round only: 1 of 3 failing gives 2 and 1, and a retry of that one
  // failing again gives 0 and 1.
  const printed = printers.length - failed.length
  const outcome = `${printed}台打印成功，${failed.length}台打印失败，失败原因：打印机未开启或未添加`
  const names = failed.map(({ name }) => name).join('、')
  const isAgain = await showModal({
    content: `${outcome}\n${names}`,
    confirmText: '重新打印',
    cancelText: '关闭',
  })
  if (isAgain) await printOnAll(failed, content)
}

async function offerPrinters(content: string) {
  if (await showModal({ title: '打印失败', content })) openCloudPrint(printType.cloudType)
}
