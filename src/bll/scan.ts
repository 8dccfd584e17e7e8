import { log } from '@/common/log'
import { session } from '@/common/session'
import { platform } from '@/common/wxp'

/** A scanned code, in the one shape that scanners, scan buttons and the in-page camera share. */
export interface ScanEvent {
  detail: { ScanResultData: string }
  /** From a camera that reads on: as long as a code is in view, it comes again every second. */
  repeats?: boolean
}

type ScanHandler = (scan: ScanEvent) => void

/** The phone's own settings. */
export type DeviceSetting =
  | 'scanAdd'
  | 'scanEAN'
  | 'isCheckInventory'
  | 'isGenerateAdjustment'
  | 'isShowSalePrice'
  | 'isReadQty'
  | 'isShijin'
  | 'productImageShow'

const START_DELAY = 50
/** No hand scans the same code again so soon. */
const SHORTEST_PAUSE = 50

const handlers = new Set<ScanHandler>()
let stopScanner: (() => void) | undefined

/** Starts the terminal's scanner. Of several handlers, the last one given hears the codes. */
export function initAppScan(handler: ScanHandler) {
  handlers.delete(handler)
  handlers.add(handler)
  stopScanner ??= startScanner()
}

/** Without a handler, nobody hears the scanner any more. */
export function closeAppScan(handler?: ScanHandler) {
  if (handler) handlers.delete(handler)
  else handlers.clear()
  if (handlers.size > 0) return
  stopScanner?.()
  stopScanner = undefined
}

function startScanner() {
  let stop: () => void
  const start = setTimeout(() => {
    stop = platform.scanner.listen(hear)
  }, START_DELAY)
  stop = () => clearTimeout(start)
  return () => stop()
}

let lastReport = { code: '', time: 0 }

/** What was scanned while the phone was busy arrives at once, so only the scanner knows what repeats. */
function hear(code: string, time?: number) {
  if (time !== undefined) {
    const pause = Math.abs(time - lastReport.time)
    if (code === lastReport.code && pause < SHORTEST_PAUSE) return
    lastReport = { code, time }
  }
  const latest = [...handlers].at(-1)
  latest?.(scanEvent(restoreEAN(code)))
}

/** Scans with the full-screen camera; nothing when the operator left it or it failed. */
export async function scanCode(): Promise<string | undefined> {
  try {
    const code = await platform.camera.scanCode()
    return code && restoreEAN(codeFromCamera(code))
  } catch (error) {
    log.warn('扫码失败了', error)
    return undefined
  }
}

export function scanEvent(code: string): ScanEvent {
  return { detail: { ScanResultData: code } }
}

/**
 * Cameras read all 13 digits of an EAN-13 code. Without the setting, one that begins with 0 goes by
 * the 12 that the terminal's scanner reports.
 */
export function codeFromCamera(code: string): string {
  return getSessionConfig('scanEAN') ? code : code.replace(/^0(?=\d{12}$)/, '')
}

/** Scanners leave out the 0 that an EAN-13 code may begin with. */
function restoreEAN(code: string): string {
  return code.length === 12 && getSessionConfig('scanEAN') ? `0${code}` : code
}

/** What the operator chose on this phone, else the session's own value. */
export function getSessionConfig(key: DeviceSetting, storageKey: string = key): boolean {
  const stored = platform.storage.get(storageKey)
  return stored ? stored === 'true' : session[key]
}

export function setSessionConfig(key: DeviceSetting, value: boolean, storageKey: string = key) {
  session[key] = value
  platform.storage.set(storageKey, String(value))
}
