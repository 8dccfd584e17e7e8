import { browserStorage } from './storage'

/** Android numbers its cameras, as in "camera2 1, facing back". The main one is number 0. */
const NUMBERED = /^camera2? \d+, facing back/
const MAIN = /^camera2? 0, facing back/

const KEPT = 'backCamera'
let main = browserStorage.get(KEPT) ?? undefined
let hasSearched = false
let last: Promise<unknown> = Promise.resolve()

/**
 * Opens the main camera at the back. Asked for any there, phones may give the wide-angle one, which
 * can't focus on a barcode at a hand's breadth.
 */
export function openBackCamera(signal: AbortSignal): Promise<MediaStream> {
  // Phones lend one at a time, and who has just closed may still be looking for it.
  const opened = last.then(() => openBest(signal))
  last = opened.catch(() => undefined)
  return opened
}

async function openBest(signal: AbortSignal): Promise<MediaStream> {
  const given = await openCamera(main)
  if (hasSearched || isMain(given) || !NUMBERED.test(trackOf(given)?.label ?? '')) return given
  const found = await findMain(given, signal)
  if (isMain(found)) {
    main = idOf(found)
    browserStorage.set(KEPT, main ?? '')
  }
  hasSearched = !signal.aborted
  return found
}

/** Where there is no main camera, the first stays. */
async function findMain(given: MediaStream, signal: AbortSignal): Promise<MediaStream> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  stopStream(given)
  for (const { kind, label, deviceId } of devices) {
    // In older web views, only an open camera has a name.
    if (kind !== 'videoinput' || (label && !MAIN.test(label))) continue
    const stream = await openCamera(deviceId).catch(() => undefined)
    if (stream && (signal.aborted || isMain(stream))) return stream
    if (stream) stopStream(stream)
  }
  return openCamera(idOf(given))
}

/** The one of this id where it is still there: phones give their cameras new ids at times. */
const openCamera = (deviceId?: string) =>
  navigator.mediaDevices.getUserMedia({
    video: {
      deviceId,
      facingMode: 'environment',
      width: { ideal: 1280 },
      height: { ideal: 720 },
    },
  })

const trackOf = (stream: MediaStream) => stream.getVideoTracks()[0]
const idOf = (stream: MediaStream) => trackOf(stream)?.getSettings().deviceId
const isMain = (stream: MediaStream) => MAIN.test(trackOf(stream)?.label ?? '')

export function stopStream(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop()
}
