import { shallowRef } from 'vue'
import type { LabelData } from '@/common/labelData'
import type { LabelPrintDevice, LabelViewConfig } from '@/common/labelTemplate'
import { log } from '@/common/log'
import { showMessage, type LowEnergyDevice } from '@/common/wxp'
import { encodeGb18030 } from '@/platform/gb18030'
import { connBluetooth, connected, write } from './bleBluetooth'
import { getLabelPrintDevice, getLabelViewConfig } from './labelConfig'
import { commandsInOne, labelCommands } from './labelLayout'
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

/** Prints the labels one by one, up to the first that fails. */
export const labelPrint = (labels: LabelData[]) =>
  print(labels, (template) =>
    labels.flatMap((label) => {
      const copies = Math.max(0, Math.ceil(label.qty || 1))
      return Array<string>(copies).fill(labelCommands(label, template))
    }),
  )

/** Sends all labels at once, to try what a printer makes of that. */
export const labelPrint2 = (labels: LabelData[]) =>
  print(labels, (template) => [commandsInOne(labels, template)])

/**
 * Resolves with true once all have been printed. One job at a time: two would mix their commands on
 * the printer.
 */
async function print(labels: LabelData[], commandsOf: (template: LabelViewConfig) => string[]) {
  const template = getLabelViewConfig()
  const chosen = getLabelPrintDevice()
  // Links bring texts.
  if (!Array.isArray(labels)) return showMessage('打印时传入数据格式错误')
  if (progress.value) return tellBusy()
  if (!template) return showMessage('请选择标签模板')
  if (!chosen) return showMessage('请选择打印机')
  const jobs = commandsOf(template)
  if (jobs.length === 0) return showMessage('没有要打印的标签')
  try {
    progress.value = `1/${jobs.length}`
    const printer = await reach(chosen)
    if (!printer) return undefined
    for (const [index, commands] of jobs.entries()) {
      progress.value = `${index + 1}/${jobs.length}`
      log.info('打印标签', commands)
      await write(printer, encodeGb18030(commands))
    }
    return true
  } catch (error) {
    // The operator has to know where to go on.
    void showMessage(reasonOf(error), `第${progress.value}张标签打印失败`)
  } finally {
    progress.value = ''
  }
  return undefined
}

const reach = async (printer: LabelPrintDevice) =>
  connected.value?.deviceId === printer.deviceId ? connected.value : connBluetooth(printer)
