import type { CameraEvents, CameraView } from '../services'
import { openBackCamera, stopStream } from './backCamera'
import { createCodeReader, type CodeKind, type CodeReader } from './codeReader'
import { forgetTap } from './taps'

const PAUSE_AFTER_CODE = 1000
const PAUSE_AFTER_NOTHING = 80

/** Fills the area with the camera's picture, and reads what can be seen of it there. */
export function openView(
  area: HTMLElement,
  { heard, failed }: CameraEvents,
  kinds: CodeKind[],
): CameraView {
  const closing = new AbortController()
  const { signal } = closing
  const video = createVideo()
  area.prepend(video)
  signal.addEventListener('abort', () => video.remove())

  async function run() {
    const [read] = await Promise.all([createCodeReader(kinds), play(video, signal)])
    await readOn(video, read, heard, signal)
  }
  run().catch((error) => signal.aborted || failed(error))

  return { setTorch: (isOn) => setTorch(video, isOn), close: () => closing.abort() }
}

function createVideo(): HTMLVideoElement {
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  video.style.cssText = 'display: block; width: 100%; height: 100%; object-fit: cover'
  return video
}

async function play(video: HTMLVideoElement, signal: AbortSignal) {
  const stream = await openBackCamera(signal)
  // The view may have closed while the camera was starting.
  if (signal.aborted) return stopStream(stream)
  signal.addEventListener('abort', () => stopStream(stream))
  video.srcObject = stream
  await video.play()
}

async function readOn(
  video: HTMLVideoElement,
  read: CodeReader,
  heard: CameraEvents['heard'],
  signal: AbortSignal,
) {
  let last: string | undefined
  while (!signal.aborted) {
    const codes = await read(visiblePart(video))
    // With several codes in view, each gets its turn.
    const code = codes.find((text) => text !== last) ?? codes[0]
    if (code !== undefined && !signal.aborted) {
      // What stays in view is no new scan.
      if (code !== last) forgetTap()
      heard(code)
    }
    last = code
    await pause(code === undefined ? PAUSE_AFTER_NOTHING : PAUSE_AFTER_CODE)
  }
}

/** The video fills its box, so that two of its sides are cut off. */
function visiblePart(video: HTMLVideoElement): ImageData {
  const whole = { width: video.videoWidth, height: video.videoHeight }
  const scale = Math.max(video.clientWidth / whole.width, video.clientHeight / whole.height)
  const part = { width: video.clientWidth / scale, height: video.clientHeight / scale }
  return pictureOf(video, whole, part)
}

interface Size {
  width: number
  height: number
}

/** The middle part of a video's frame or of a photo. */
export function pictureOf(source: CanvasImageSource, whole: Size, part = whole): ImageData {
  const canvas = document.createElement('canvas')
  canvas.width = part.width
  canvas.height = part.height
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('无法读取画面')
  // Half a pixel aside, the bars of a small code would run into one another.
  const [x, y] = [part.width - whole.width, part.height - whole.height]
  context.drawImage(source, Math.round(x / 2), Math.round(y / 2))
  return context.getImageData(0, 0, canvas.width, canvas.height)
}

async function setTorch(video: HTMLVideoElement, isOn: boolean) {
  const [track] = video.srcObject instanceof MediaStream ? video.srcObject.getVideoTracks() : []
  const light = { torch: isOn } as MediaTrackConstraintSet
  await track?.applyConstraints({ advanced: [light] })
  if (track?.getSettings().torch !== isOn) throw new Error('此相机没有闪光灯')
}

function pause(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds))
}
