import { shallowRef } from 'vue'
import type { LabelData } from '@/common/labelData'
import type { LabelPrintDevice, LabelViewConfig } from '@/common/labelTemplate'
import { log } from '@/common/log'
import {
  platform,
  showActionSheet,
  showMessage,
  showModal,
  type LowEnergyDevice,
} from '@/common/wxp'
import { encodeGb18030 } from '@/platform/gb18030'
import { connBluetooth, connected, write } from './bleBluetooth'
import { getLabelPrintDevice, getLabelViewConfig } from './labelConfig'
import { commandsInOne, faultsOf, labelCommands, LINE_END } from './labelLayout'
import { reasonOf } from './ticketPrint/bluetooth'

/** The label that is being printed, as "2/12"; it may be that of a screen closed since. */
export const progress = shallowRef('')

const tellBusy = () => showMessage('正在打印，请稍候')

/** For the operator's choice. Another printer would get the rest of what is being printed. */
export async function connect(device: LowEnergyDevice): Promise<LabelPrintDevice | undefined> {
  if (progress.value) return void tellBusy()
  const printer = await connBluetooth(device)
  if (printer) void showMessage('连接蓝牙成功')
  return printer
}

/** The labels of the last job, if it broke off, and the one that failed. */
let broken: { job: string; at: number } | undefined

/** Prints the labels one by one, up to the first that fails; the next time may go on from there. */
export const labelPrint = (labels: LabelData[]) =>
  print(
    labels,
    (template) =>
      labels.flatMap((label) => {
        const copies = Math.max(0, Math.ceil(label.qty || 1))
        return Array<string>(copies).fill(labelCommands(label, template))
      }),
    (template) => beginningOf(labels, template),
  )

/** Sends all labels at once, to try what a printer makes of that. */
export const labelPrint2 = (labels: LabelData[]) =>
  print(labels, (template) => [commandsInOne(labels, template)])

/** The label to begin with; nothing when the operator thinks better of it. */
async function beginningOf(labels: LabelData[], template: LabelViewConfig) {
  if (broken?.at && broken.job === JSON.stringify(labels)) {
    const label = `第${broken.at + 1}张标签`
    const choice = await showActionSheet(
      [`从${label}继续`, '全部重新打印'],
      `上次打印在${label}中断`,
    )
    if (choice !== 1) return choice === 0 ? broken.at : undefined
  }
  const faults = labels.flatMap((label) =>
    faultsOf(label, template).map((fault) => ({ ...fault, label })),
  )
  if (faults.length === 0) return 0
  const told = [...new Set(faults.map(({ reason }) => reason))].map((reason) => {
    const found = faults.filter((fault) => fault.reason === reason)
    const names = [...new Set(found.map(({ label }) => label))].map(({ name }) => name)
    const which = names.length > 1 ? `${names[0]}等${names.length}个商品` : names[0]
    const captions = [...new Set(found.map(({ caption }) => caption))].join('、')
    return `${which}的“${captions}”${reason}。`
  })
  const content = `${told.join('')}是否继续打印？`
  return (await showModal({ content, confirmText: '继续打印' })) ? 0 : undefined
}

/**
 * Resolves with true once all have been printed. One job at a time: two would mix their commands on
 * the printer.
 */
async function print(
  labels: LabelData[],
  commandsOf: (template: LabelViewConfig) => string[],
  begin: (template: LabelViewConfig) => Promise<number | undefined> = async () => 0,
) {
  const template = getLabelViewConfig()
  const chosen = getLabelPrintDevice()
  // Links bring texts.
  if (!Array.isArray(labels)) return showMessage('打印时传入数据格式错误')
  if (progress.value) return tellBusy()
  if (!template) return showMessage('请选择标签模板')
  if (!chosen) return showMessage('请选择打印机')
  const jobs = commandsOf(template)
  const job = JSON.stringify(labels)
  if (jobs.length === 0) return showMessage('没有要打印的标签')
  let letSleep: (() => void) | undefined
  try {
    progress.value = `1/${jobs.length}`
    const start = await begin(template)
    const printer = start === undefined ? undefined : await reach(chosen)
    if (!printer) return undefined
    // In the dark, a page's clock ticks once a second, and each piece of a label waits for it.
    letSleep = platform.system.keepAwake()
    for (const [index, commands] of [...jobs.entries()].slice(start)) {
      broken = { job, at: index }
      progress.value = `${index + 1}/${jobs.length}`
      log.info('打印标签', commands)
      await write(printer, encodeGb18030(commands))
    }
    broken = undefined
    return true
  } catch (error) {
    // The operator has to know where to go on.
    void showMessage(reasonOf(error), `第${progress.value}张标签打印失败`)
  } finally {
    letSleep?.()
    progress.value = ''
  }
  return undefined
}

/** One that is connected may have gone to sleep meanwhile, and takes nothing until it is connected anew. */
async function reach(printer: LabelPrintDevice) {
  const awake = connected.value
  if (awake?.deviceId !== printer.deviceId) return connBluetooth(printer)
  return write(awake, encodeGb18030(LINE_END)).then(
    () => awake,
    () => connBluetooth(printer),
  )
}
