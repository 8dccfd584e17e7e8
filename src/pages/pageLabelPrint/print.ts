import { shallowRef } from 'vue'
import type { LabelData } from '@/common/labelData'
import type { LabelPrintDevice } from '@/common/labelTemplate'
import { log } from '@/common/log'
import { showMessage } from '@/common/wxp'
import { encodeGb18030 } from '@/platform/gb18030'
import { connBluetooth, connected, write } from './bleBluetooth'
import { getLabelPrintDevice, getLabelViewConfig } from './labelConfig'
import { labelCommands } from './labelLayout'
import { reasonOf } from './ticketPrint/bluetooth'

/** The label that is being printed, as "2/12"; it may be that of a screen closed since. */
export const progress = shallowRef('')

/** Prints the labels one by one, up to the first that fails. */
export async function labelPrint(labels: LabelData[]) {
  // Links bring texts.
  if (!Array.isArray(labels)) return showMessage('打印时传入数据格式错误')
  const template = getLabelViewConfig()
  if (!template) return showMessage('请选择标签模板')
  return printAll(
    labels.flatMap((label) => {
      const copies = Math.max(0, Math.ceil(label.qty || 1))
      return Array<string>(copies).fill(labelCommands(label, template))
    }),
  )
}

/** One job at a time: two would mix their commands on the printer. */
export async function printAll(jobs: string[]) {
  if (progress.value) return showMessage('正在打印，请稍候')
  const chosen = getLabelPrintDevice()
  if (!chosen) return showMessage('请选择打印机')
  if (jobs.length === 0) return showMessage('没有要打印的标签')
  const tell = (number: number) => (progress.value = `${number}/${jobs.length}`)
  tell(1)
  try {
    const printer = await reach(chosen)
    if (!printer) return undefined
    for (const [index, commands] of jobs.entries()) {
      tell(index + 1)
      log.info('打印标签', commands)
      await write(printer, encodeGb18030(commands))
    }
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
