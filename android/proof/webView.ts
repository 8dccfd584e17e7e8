// What runs in the page, so that a browser on a desk passes for a phone's web view.
import type { Page } from 'playwright-core'

/** Hands the page a port as a web view does: in a message without a source. */
export function openPort(data: string) {
  const { port1, port2 } = new MessageChannel()
  const shell = window as unknown as Record<'toPhone' | 'fromPhone', (text: string) => void>
  port1.addEventListener('message', (message) => shell.toPhone(String(message.data)))
  port1.start()
  shell.fromPhone = (text) => port1.postMessage(text)
  dispatchEvent(new MessageEvent('message', { data, ports: [port2] }))
}

/** Asks the phone past the app, which never asks some things at once. */
export const askPhone = (page: Page, id: number, ask: string, about: object) =>
  page.evaluate(
    ([number, question]) =>
      new Promise<{ error?: string }>((resolve) => {
        const shell = window as unknown as Record<'toPhone' | 'fromPhone', (text: string) => void>
        const { fromPhone } = shell
        shell.fromPhone = (text) => {
          const reply = JSON.parse(text) as { id: number; error?: string }
          if (reply.id === number) resolve(reply)
          else fromPhone(text)
        }
        shell.toPhone(question)
      }),
    [id, JSON.stringify({ id, ask, about })] as const,
  )

/** What web views do and browsers on a desk don't: their shell decides on camera and microphone. */
export function behaveAsWebView() {
  Object.defineProperty(HTMLInputElement.prototype, 'capture', {
    set(source: string) {
      this.setAttribute('capture', source)
    },
  })
  const { mediaDevices } = navigator
  const open = mediaDevices.getUserMedia.bind(mediaDevices)
  mediaDevices.getUserMedia = async (wish) => {
    const shell = window as unknown as { isGranted(resource: string): Promise<boolean> }
    if (await shell.isGranted(wish?.video ? 'VIDEO_CAPTURE' : 'AUDIO_CAPTURE')) return open(wish)
    throw new DOMException('Permission denied', 'NotAllowedError')
  }
}

export function changeVisibility(value: string) {
  Object.defineProperty(document, 'visibilityState', { value, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}
