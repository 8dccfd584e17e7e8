import { shallowRef } from 'vue'
import { toNothing } from '@/common/failures'
import type { LabelPrintDevice } from '@/common/labelTemplate'
import {
  BLUETOOTH_OFF,
  pause,
  platform,
  showLoading,
  showMessage,
  showReason,
  showToast,
  type LowEnergyDevice,
} from '@/common/wxp'
import { reasonOf } from './ticketPrint/bluetooth'

/** The most bytes that such a device takes at once, and what it needs to digest them. */
const PIECE = 20
const PIECE_PAUSE = 50
const HINT_DELAY = 10_000
const UNKNOWN = '未知设备'

/** All that have been found since the app was started. */
export const devices = shallowRef<LowEnergyDevice[]>([])
/** The printer that is connected. */
export const connected = shallowRef<LabelPrintDevice>()

let search: AbortController | undefined

export const stopFindBluetooth = () => search?.abort()

/** Searches until a printer is chosen, or the screen that searches has closed. */
export async function findBluetooth() {
  // Of too many new searches within half a minute, Android ignores the last without a word.
  if (search?.signal.aborted === false) return showToast('正在搜索中，请勿重复点击')
  search = new AbortController()
  const { signal } = search
  const hint = setTimeout(() => showMessage('若未找到设备，请重启蓝牙'), HINT_DELAY)
  signal.addEventListener('abort', () => clearTimeout(hint))
  showToast('正在搜索蓝牙设备,请稍等...')
  try {
    await platform.lowEnergy.search(remember, signal)
  } catch (error) {
    if (signal.aborted) return
    stopFindBluetooth()
    const reason = reasonOf(error)
    await showReason(reason === BLUETOOTH_OFF ? '设备蓝牙未打开，请打开蓝牙' : reason)
  }
}

function remember(device: LowEnergyDevice) {
  const isKnown = devices.value.some(({ deviceId }) => deviceId === device.deviceId)
  if (device.name && device.name !== UNKNOWN && !isKnown) devices.value = [...devices.value, device]
}

/** Resolves with the printer, or else with nothing when the operator has been told why. */
export async function connBluetooth({ deviceId, name }: LowEnergyDevice) {
  const release = showLoading('连接中...')
  // Some phones can't connect while they search.
  stopFindBluetooth()
  connected.value = undefined
  try {
    const services = await platform.lowEnergy.connect(deviceId)
    for (const service of services) {
      const entry = service.characteristics.find(({ reads, writes }) => writes && !reads)
      if (entry) {
        connected.value = { deviceId, name, servcieId: service.uuid, characterId: entry.uuid }
        return connected.value
      }
    }
    await platform.lowEnergy.close()
    void showMessage('该蓝牙设备不支持写入数据')
  } catch (error) {
    void showReason(reasonOf(error))
  } finally {
    release()
  }
  return undefined
}

/** Sends all of it to the printer that is connected. Where that fails, the connection is given up. */
export async function write({ servcieId, characterId }: LabelPrintDevice, bytes: Uint8Array) {
  try {
    for (let start = 0; start < bytes.length; start += PIECE) {
      const piece = bytes.slice(start, start + PIECE)
      await platform.lowEnergy.write(servcieId, characterId, piece)
      await pause(PIECE_PAUSE)
    }
  } catch (error) {
    connected.value = undefined
    await platform.lowEnergy.close().catch(toNothing)
    throw error
  }
}
