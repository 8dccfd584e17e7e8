import { onlyOnceRun } from './adapter'
import { platform, showMessage } from './wxp'

type SystemInfo = ReturnType<typeof platform.system.info>

const DESIGN_WIDTH = 750
const USUAL_WIDTH = 375
/** Handheld terminals with a scanner of their own. */
const SCANNER_MODELS = new Set(['V8120', 'L2Ks'])

let known: SystemInfo | undefined

/** Sizes in pixels and the phone's model; with `useCache`, as last read. */
export function getSystemInfoSync(useCache = false): SystemInfo | undefined {
  if (useCache && known) return known
  try {
    known = platform.system.info()
    return known
  } catch (error) {
    const text = error instanceof Error ? error.message : String(error)
    void onlyOnceRun('systemInfoError', () => showMessage(text, '获取系统参数失败'))
    return undefined
  }
}

/** A length of the design, which is 750 wide, in whole pixels: of this screen, unless another is given. */
export function toPx(length: number, screen = screenWidth()): number {
  return Math.trunc((length * screen) / DESIGN_WIDTH)
}

export function toRpx(pixels: number): number {
  return Math.trunc((DESIGN_WIDTH * pixels) / screenWidth())
}

export function isV8120App(): boolean {
  return SCANNER_MODELS.has(getSystemInfoSync(true)?.model ?? '')
}

/** What the screen's element of this class leaves of the window's height, or 0 without one. */
export function getScrollHeight(className: string): number {
  const info = getSystemInfoSync()
  const elements = [...document.getElementsByClassName(className)]
  // The screens beneath the top one are hidden, so that nothing in them has a rectangle.
  const area = elements.find((element) => element.getClientRects().length > 0)
  if (!info || !area) return 0
  return info.windowHeight - info.statusBarHeight - area.getBoundingClientRect().height
}

export function screenWidth(): number {
  return getSystemInfoSync()?.screenWidth || USUAL_WIDTH
}
