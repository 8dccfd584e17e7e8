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
  // In the dark, and behind other apps, a page's clock ticks once a second.
  const wait = window.setTimeout.bind(window)
  const slowly = (work: () => void, delay = 0, ...about: []) =>
    wait(work, document.visibilityState === 'hidden' ? Math.max(delay, 1000) : delay, ...about)
  window.setTimeout = slowly as typeof window.setTimeout
}

/** What a test says of the phone's cameras, in the page's `cameras`. */
export interface Cameras {
  /** The address of the picture that lies before them. */
  sight: string
  /** Older web views name a camera only once it is open. */
  areNamed: boolean
  /** Where the phone's services are missing, Android's detector finds nothing. */
  detector: 'reads' | 'finds nothing' | 'is missing'
  /** Those that have been opened. */
  opened: string[]
}

/** Three cameras. The first at the back sees nothing clearly that is near. */
export function playCameras() {
  const cameras: Cameras = { sight: '', areNamed: true, detector: 'finds nothing', opened: [] }
  const all = [
    { deviceId: 'front', label: 'camera2 1, facing front' },
    { deviceId: 'wide', label: 'camera2 2, facing back' },
    { deviceId: 'main', label: 'camera2 0, facing back' },
  ]
  const [width, height] = [1280, 720]
  let lent: MediaStreamTrack | undefined

  function film({ deviceId, label }: (typeof all)[number]): MediaStream {
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')
    const picture = new Image()
    const clock = setInterval(() => {
      if (lent?.readyState !== 'live') clearInterval(clock)
      if (!context) return
      if (picture.src !== cameras.sight) picture.src = cameras.sight
      context.filter = deviceId === 'wide' ? 'blur(9px)' : 'none'
      context.fillStyle = '#ddd'
      context.fillRect(0, 0, width, height)
      const [left, top] = [(width - picture.width) / 2, (height - picture.height) / 2]
      if (picture.width > 0) context.drawImage(picture, left, top)
    }, 100)
    const stream = canvas.captureStream(10)
    lent = stream.getVideoTracks()[0]
    Object.defineProperties(lent, {
      label: { value: label },
      getSettings: { value: () => ({ deviceId }) },
    })
    return stream
  }

  const { mediaDevices } = navigator
  const openOther = mediaDevices.getUserMedia.bind(mediaDevices)
  mediaDevices.enumerateDevices = async () =>
    all.map(({ deviceId, label }) => {
      const device = { kind: 'videoinput', deviceId, label: cameras.areNamed ? label : '' }
      return device as MediaDeviceInfo
    })
  mediaDevices.getUserMedia = async (wish) => {
    if (!wish?.video) return openOther(wish)
    if (lent?.readyState === 'live') throw new DOMException('In use', 'NotReadableError')
    const wanted = wish.video === true ? {} : wish.video
    const fit = ({ deviceId, label }: (typeof all)[number]) =>
      Number(deviceId === wanted.deviceId) +
      Number(label.endsWith('back') === (wanted.facingMode === 'environment'))
    const best = all.reduce((one, other) => (fit(other) > fit(one) ? other : one))
    cameras.opened.push(best.deviceId)
    return film(best)
  }
  // Android takes the camera from apps behind others.
  document.addEventListener('visibilitychange', () => document.hidden && lent?.stop())

  class Detector {
    static getSupportedFormats = async () =>
      'ean_13 upc_a ean_8 code_128 qr_code code_39 itf'.split(' ')

    async detect({ data, width: length, height: lines }: ImageData) {
      if (cameras.detector !== 'reads') return []
      const middle = length * 4 * (lines >> 1)
      const line = Array.from({ length }, (_, x) => data[middle + x * 4])
      return (window as unknown as { readLine(line: unknown): Promise<object[]> }).readLine(line)
    }
  }
  Object.defineProperty(window, 'BarcodeDetector', {
    get: () => (cameras.detector === 'is missing' ? undefined : Detector),
  })
  Object.assign(window, { cameras })
}

export function changeVisibility(value: string) {
  Object.defineProperty(document, 'visibilityState', { value, configurable: true })
  Object.defineProperty(document, 'hidden', { value: value === 'hidden', configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}
