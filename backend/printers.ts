/*
 * Plays the phone's Bluetooth and the receipt printers around it. Print calls decode their bytes
 * to text and add the result to the world's printouts, which a web page then shows. The world's
 * isBluetoothOff flag is shared: the page's button and the turnOn call change it, and the calls
 * wrapped in byBluetooth are refused while it is set.
 */
import { showPaper, printOn } from './paper'
import { ok, refuse, type Answer, type Area, type Ask } from './server'

interface Printer {
  btAddress: string
  btName: string
  columns: number
  /** The phone knows it already. */
  isPaired?: boolean
  /**
   * Such a printer still turns up in the paired list and in a search, but connecting to it is
   * refused.
   */
  isOff?: boolean
}

/** The receipt printers within reach of the phone. */
const inReach: Printer[] = [
  { btAddress: '00:58:00:00:00:01', btName: '测试打印机 58mm', columns: 32, isPaired: true },
  { btAddress: '00:80:00:00:00:02', btName: '测试打印机 80mm', columns: 48, isPaired: true },
  {
    btAddress: '00:58:00:00:00:03',
    btName: '测试打印机（已关机）',
    columns: 32,
    isPaired: true,
    isOff: true,
  },
  { btAddress: '00:58:00:00:00:04', btName: '测试打印机（未配对）', columns: 32 },
]

/**
 * Keeps the width and the state flags out of replies.
 */
const tell = ({ btAddress, btName }: Printer) => ({ btAddress, btName })

/** A call that needs the phone's Bluetooth. */
const byBluetooth =
  <Own>(answer: (ask: Ask<Own>) => Answer) =>
  (ask: Ask<Own>) =>
    ask.world.isBluetoothOff ? refuse('蓝牙未打开') : answer(ask)

function connect({ params }: Ask<Printer>) {
  const printer = inReach.find(({ btAddress }) => btAddress === params.btAddress)
  return printer && !printer.isOff ? ok() : refuse('打印机没有响应')
}

/**
 * No connection is remembered between calls, so the address in the request alone picks the
 * printer.
 */
function print({ params, world }: Ask<{ btAddress?: string; bytes: number[] }>) {
  const printer = inReach.find(({ btAddress }) => btAddress === params.btAddress)
  if (!printer) return refuse('尚未连接设备')
  // The bytes arrive as plain numbers. A malformed sequence decodes to replacement characters
  // instead of throwing.
  const text = new TextDecoder('gb18030').decode(Uint8Array.from(params.bytes))
  world.printouts.push(printOn({ ...printer, name: printer.btName }, text))
  return ok()
}

function showPrintouts({ world }: Ask): Response {
  // The button names the opposite of the present state, because pressing it flips the flag.
  const [state, change] = world.isBluetoothOff ? ['已关闭', '打开'] : ['已打开', '关闭']
  const head = `<form method="post" action="bluetooth/toggle">手机蓝牙${state} <button>${change}</button></form>`
  return new Response(showPaper(world.printouts, head), {
    headers: { 'content-type': 'text/html; charset=utf-8' },
  })
}

function toggleBluetooth({ world }: Ask): Response {
  world.isBluetoothOff = !world.isBluetoothOff
  // With 303 the browser fetches the paper page by GET, so reloading that page doesn't toggle
  // again. The path climbs one level because this call lies under bluetooth/.
  return new Response(null, { status: 303, headers: { location: '../paper' } })
}

export const printers: Area = {
  calls: {},
  openCalls: {
    paper: showPrintouts,
    'bluetooth/toggle': toggleBluetooth,
    'bluetooth/turnOn'({ world }: Ask) {
      // Sets the flag rather than flipping it, so repeated calls do no harm.
      world.isBluetoothOff = false
      return ok()
    },
    'bluetooth/paired': byBluetooth(() => ok(inReach.filter(({ isPaired }) => isPaired).map(tell))),
    'bluetooth/search': byBluetooth(() => ok(inReach.map(tell))),
    'bluetooth/connect': byBluetooth(connect),
    'bluetooth/print': byBluetooth(print),
  },
}
