import { showImagePreview } from 'vant'
import { log } from './log'
import { back, backTo, findScreen, goHome, open, redirect, type Options } from './wxp'

export { goHome, goHome as toFistPage }

/**
 * Goes back to the open screen of this route, after its `initData`; where none is open, opens
 * it, with mode 1 in the place of the current screen. Without a route it leaves ten screens.
 */
export function redirectToBack(route?: string, mode: 0 | 1 = 0, options?: Options) {
  const screen = route ? findScreen(route) : undefined
  if (!route) back(10)
  else if (screen) {
    screen.operations.initData?.()
    backTo(screen)
  } else if (mode === 1) redirect(route, options)
  else open(route, options)
}

/** Shows an outside page within the app. */
export function toWebView({ url, title }: { url: string; title: string }) {
  if (url) open('/pages/webview/webview', { url, title })
  else log.warn('url链接为空', title)
}

export interface PrintRequest {
  printData: unknown
  templateVersion: number
}

/** Opens the ticket printer's settings, and prints there when given something to print. */
export function toPrintSetting(data?: PrintRequest) {
  open('/pages/pageLabelPrint/ticketPrint/printSetting', data && { data })
}

/** Shows a picture as large as the screen. */
export function previewImage(path: string) {
  showImagePreview([path])
}
