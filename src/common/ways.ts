import { log } from './log'
import type { PrintRequest } from './printData'
import {
  back,
  backTo,
  findScreen,
  goHome,
  hasUnsavedAbove,
  open,
  platform,
  redirect,
  showMessage,
  type Options,
} from './wxp'

export { goHome, goHome as toFistPage }

/**
 * Goes back to the open screen of this route, after its `initData`. Where none is open, or something
 * unsaved stands on the way, it opens one, with mode 1 in the place of the current screen. Without
 * a route it leaves ten screens.
 */
export function redirectToBack(route?: string, mode: 0 | 1 = 0, options?: Options) {
  const screen = route ? findScreen(route) : undefined
  if (!route) back(10)
  else if (screen && !hasUnsavedAbove(screen)) {
    screen.operations.initData?.()
    backTo(screen)
  } else if (mode === 1) redirect(route, options)
  else open(route, options)
}

/** Shows an outside page within the app, which vouches for the address: a link can't say so. */
export function toWebView({ url, title }: { url: string; title: string }) {
  if (url) open('/pages/webview/webview', { url, title, isTrusted: true })
  else log.warn('url链接为空', title)
}

/** Opens another maker's program, or says why the phone can't. */
export async function toMiniProgram(appId: string, path: string) {
  try {
    await platform.miniPrograms.open(appId, path)
  } catch (error) {
    log.warn('打开小程序失败', appId, error)
    void showMessage(error instanceof Error ? error.message : '无法打开小程序')
  }
}

/** Opens the ticket printer's settings, and prints there when given something to print. */
export function toPrintSetting(data?: PrintRequest) {
  open('/pages/pageLabelPrint/ticketPrint/printSetting', data && { data })
}

/** Shows a picture as large as the screen, until a tap or the operator's "back". */
export async function previewImage(path: string) {
  // Brings along more than all the rest of the first screens.
  const { showPicture } = await import('./showPicture')
  showPicture(path)
}
