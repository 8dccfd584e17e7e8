/*
 * Plays the Bluetooth label printers that a phone finds around it. A caller searches, connects to
 * get a device's services, then writes bytes in small pieces; write passes them to the label
 * machine of labelPaper and puts the finished labels among the world's printouts. Each world has
 * its own state for each device, which carries an unfinished command from one piece to the next.
 */
import type { LowEnergyService } from '../src/platform/services'
import { feed, newMachine, type LabelMachine } from './labelPaper'
import { ok, refuse, type Answer, type Area, type Ask } from './server'

interface LabelPrinter {
  deviceId: string
  name: string
  /** Tells things, and takes no data. */
  isMute?: boolean
  /** The connection breaks in the middle of each second label. */
  breaks?: boolean
  /**
   * Still turns up in a search, and refuses only when connecting.
   */
  isOff?: boolean
}

/** What the phone finds around it. */
const inReach: LabelPrinter[] = [
  { deviceId: '00:40:00:00:00:01', name: '测试标签打印机' },
  { deviceId: '00:40:00:00:00:02', name: '测试标签打印机（第2张中断）', breaks: true },
  { deviceId: '00:40:00:00:00:03', name: '测试体重秤（不可写入）', isMute: true },
  { deviceId: '00:40:00:00:00:04', name: '测试标签打印机（已关机）', isOff: true },
  { deviceId: '00:40:00:00:00:05', name: '未知设备' },
]

const SERVICE = '0000ff00-0000-1000-8000-00805f9b34fb'
const INPUT = '0000ff02-0000-1000-8000-00805f9b34fb'
/**
 * Each device that connects offers this one, and its second characteristic claims to take writes.
 * Write refuses it all the same, since it accepts only SERVICE with INPUT.
 */
const BATTERY: LowEnergyService = {
  uuid: '0000180f-0000-1000-8000-00805f9b34fb',
  characteristics: [
    { uuid: '00002a19-0000-1000-8000-00805f9b34fb', reads: true, writes: false },
    { uuid: '00002a00-0000-1000-8000-00805f9b34fb', reads: true, writes: true },
  ],
}
const PRINTING: LowEnergyService = {
  uuid: SERVICE,
  characteristics: [{ uuid: INPUT, reads: false, writes: true }],
}

const LONGEST_PIECE = 20
/** So much of its second label gets through. */
const BREAK_AFTER = 70

interface State {
  machine: LabelMachine
  /**
   * Labels finished since the last connect, counting copies one by one.
   */
  labels: number
  /** Bytes of the label on its way. */
  bytes: number
}

/**
 * Keyed weakly by world, so the state of its devices can be collected together with it.
 */
const states = new WeakMap<object, Map<string, State>>()

function stateOf({ world }: Pick<Ask, 'world'>, deviceId: string): State {
  const known = states.get(world) ?? new Map<string, State>()
  states.set(world, known)
  const state = known.get(deviceId) ?? { machine: newMachine(), labels: 0, bytes: 0 }
  known.set(deviceId, state)
  return state
}

/** A call that needs the phone's Bluetooth, and a device within reach. */
const byDevice =
  <Own extends { deviceId: string }>(answer: (printer: LabelPrinter, ask: Ask<Own>) => Answer) =>
  (ask: Ask<Own>) => {
    // Comes first, so with Bluetooth off even an unknown device gets this answer.
    if (ask.world.isBluetoothOff) return refuse('蓝牙未打开')
    const printer = inReach.find(({ deviceId }) => deviceId === ask.params.deviceId)
    return printer ? answer(printer, ask) : refuse('蓝牙未连接')
  }

function connect({ deviceId, isOff, isMute }: LabelPrinter, ask: Ask<{ deviceId: string }>) {
  if (isOff) return refuse('连接蓝牙失败')
  // The counts start anew, which lets a breaking printer finish one more label after each connect.
  // The machine is kept, along with any command left incomplete in it.
  Object.assign(stateOf(ask, deviceId), { labels: 0, bytes: 0 })
  return ok(isMute ? [BATTERY] : [BATTERY, PRINTING])
}

interface Piece {
  deviceId: string
  service: string
  characteristic: string
  bytes: number[]
}

function write({ deviceId, name, breaks }: LabelPrinter, ask: Ask<Piece>) {
  const { service, characteristic, bytes } = ask.params
  if (service !== SERVICE || characteristic !== INPUT || bytes.length > LONGEST_PIECE) {
    return refuse('蓝牙不支持写入数据')
  }
  const state = stateOf(ask, deviceId)
  state.bytes += bytes.length
  // With pieces of 20 bytes, the second label gets through at 20, 40 and 60; the fourth piece
  // makes 80 and is refused before it reaches the machine. As bytes only grows here, further
  // pieces fail too until the next connect.
  if (breaks && state.labels > 0 && state.bytes > BREAK_AFTER) return refuse('蓝牙未连接')
  const labels = feed(state.machine, name, bytes)
  if (labels.length > 0) Object.assign(state, { labels: state.labels + labels.length, bytes: 0 })
  ask.world.printouts.push(...labels)
  return ok()
}

export const labelPrinters: Area = {
  calls: {},
  openCalls: {
    'bluetooth/labels/search': ({ world }: Ask) =>
      world.isBluetoothOff
        ? refuse('蓝牙未打开')
        : ok(inReach.map(({ deviceId, name }) => ({ deviceId, name }))),
    'bluetooth/labels/connect': byDevice(connect),
    'bluetooth/labels/write': byDevice(write),
  },
}
