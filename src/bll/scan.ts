import { log } from '@/common/log'
import { session } from '@/common/session'
import {
  onScreenLoad,
  onStackChange,
  platform,
  topScreen,
  typeAhead,
  type Screen,
  type TypedAhead,
} from '@/common/wxp'

/** A scanned code, in the one shape that scanners, scan buttons and the in-page camera share. */
export interface ScanEvent {
  detail: { ScanResultData: string }
  /** From a camera that reads on: as long as a code is in view, it comes again every second. */
  repeats?: boolean
  /** The quantity that follows it. */
  ahead?: TypedAhead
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

/** No hand scans the same code again so soon. */
const SHORTEST_PAUSE = 50

const handlers = new Set<ScanHandler>()
let stopScanner: (() => void) | undefined

/** Starts the terminal's scanner. Of several handlers, the last one given hears the codes. */
export function initAppScan(handler: ScanHandler) {
  handlers.delete(handler)
  handlers.add(handler)
  followNeed()
}

/** Without a handler, nobody hears the scanner any more. */
export function closeAppScan(handler?: ScanHandler) {
  if (handler) handlers.delete(handler)
  else handlers.clear()
  followNeed()
}

function followNeed() {
  // Behind other apps, codes are meant for those.
  if (handlers.size > 0 || (isKeeping && !document.hidden)) {
    stopScanner ??= platform.scanner.listen(hear)
  } else {
    stopScanner?.()
    stopScanner = undefined
  }
}

// People who know their way tap and scan without looking: what comes while a screen opens waits until
// it can hear.
let isKeeping = false
/** Without a screen once that has closed. */
let early: { scan: ScanEvent; screen?: Screen }[] = []
/** What is still loading on these screens will hear codes. */
const expected = new Map<symbol, Screen>()

/** Codes for this screen wait until the returned function is called. */
export function expectHearer(screen: Screen): () => void {
  const hearer = Symbol('hearer')
  expected.set(hearer, screen)
  settle()
  return () => {
    if (expected.delete(hearer)) settle()
  }
}

/** Goes on to a cart, perhaps after a question. What is scanned from the tap on waits for the cart. */
export async function goToCart<T>(go: () => Promise<T>): Promise<T> {
  const screen = topScreen()
  const stop = screen && expectHearer(screen)
  return go().finally(stop)
}

/** The screen on top gets its codes. Where nobody hears them, they wait for nobody else. */
function settle() {
  const top = topScreen()
  isKeeping = top !== undefined && (!top.isReady || [...expected.values()].includes(top))
  if (isKeeping) {
    // They were scanned for whatever opens next, unless that only asks for a login.
    if (!top?.isGate) for (const code of early) code.screen = top
  } else {
    const due = early.filter(({ screen }) => screen === top)
    early = early.filter(({ screen }) => screen && screen !== top)
    for (const { scan } of due) handOn(scan)
  }
  followNeed()
}

/** At start-up: the first cart, too, opens before its own code has loaded. */
export function keepEarlyScans() {
  onStackChange(settle)
  document.addEventListener('visibilitychange', followNeed)
  onScreenLoad((screen) => {
    // Between two screens the scanner stays on.
    isKeeping = true
    // By then, whoever hears codes has begun to.
    screen.hooks.show.add(() => queueMicrotask(settle))
    screen.hooks.unload.add(() => {
      for (const code of early) if (code.screen === screen) code.screen = undefined
    })
  })
}

const handOn = (scan: ScanEvent) => [...handlers].at(-1)?.(scan)

let lastReport = { code: '', time: 0 }

/** What was scanned while the phone was busy arrives at once, so only the scanner knows what repeats. */
function hear(code: string, time?: number) {
  if (time !== undefined) {
    const pause = Math.abs(time - lastReport.time)
    if (code === lastReport.code && pause < SHORTEST_PAUSE) return
    lastReport = { code, time }
  }
  const scan = scanEvent(restoreEAN(code))
  scan.ahead = typeAhead(() => early.some((one) => one.scan === scan))
  if (handlers.size > 0) handOn(scan)
  else early.push({ scan, screen: topScreen() })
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
