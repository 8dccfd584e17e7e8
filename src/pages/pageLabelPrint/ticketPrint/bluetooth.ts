import { toNothing } from '@/common/failures'
import { session } from '@/common/session'
import { toPrintSetting } from '@/common/ways'
import {
  BLUETOOTH_OFF,
  NOT_CONNECTED,
  open,
  platform,
  showModal,
  showReason,
  showToast,
} from '@/common/wxp'
import { getBlueToothDevice } from '@/pagejs/printFormat'

/** The reason that the phone gives for a failure. */
export const reasonOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

export async function offerBluetooth() {
  const isWanted = await showModal({ title: BLUETOOTH_OFF, content: '是否要开启蓝牙?' })
  if (isWanted) await platform.ticketPrinter.turnOn().catch(toNothing)
}

/** Prints on the printer that is connected, or else on the one that was connected last. */
export async function bluetoothPrint(text: string, mayConnect = true): Promise<void> {
  try {
    await platform.ticketPrinter.print(text)
    showToast('打印数据已发送', 3000)
  } catch (error) {
    const reason = reasonOf(error)
    if (reason === BLUETOOTH_OFF) await offerBluetooth()
    else if (reason !== NOT_CONNECTED) await showReason(reason, '打印异常')
    else if (mayConnect && (await reconnects())) await bluetoothPrint(text, false)
    else await offerPrinterSettings()
  }
}

async function reconnects(): Promise<boolean> {
  const printer = getBlueToothDevice()
  if (!printer) return false
  return platform.ticketPrinter.connect(printer).then(
    () => true,
    () => false,
  )
}

async function offerPrinterSettings() {
  const content = '是否要去系统设置中选择要连接的蓝牙设备？'
  if (!(await showModal({ title: NOT_CONNECTED, content }))) return
  // Not everybody may open those; printers are chosen one screen further.
  if (session.SystemSetting) open('/pages/systemSet/systemSet')
  else toPrintSetting()
}
