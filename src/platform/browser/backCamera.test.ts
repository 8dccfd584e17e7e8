/*
 * Checks which cameras are opened, and in what order, on a simulated phone. The fake
 * `getUserMedia` and `enumerateDevices` work from `labels`, `areNamed` and `isLent`, and `opened`
 * notes the cameras that were asked for. A test sets the labels first and then compares what
 * `open` returns.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const FRONT = 'camera2 1, facing front'
const WIDE = 'camera2 2, facing back'
const MAIN = 'camera2 0, facing back'
const BROKEN = 'camera2 3, facing back'
const [NEAR, FAR] = ['Back Ultra Wide Camera', 'Back Camera']

let labels: string[] = []
/** Older web views name only a camera that is open. */
let areNamed = true
let opened: string[] = []
let isLent = false

/** A phone that lends one camera at a time, and the last at the back unless told otherwise. */
async function getUserMedia({ video }: { video: MediaTrackConstraints }) {
  if (isLent) throw new DOMException('In use', 'NotReadableError')
  // A known id gets its own camera. Any other gets the last label, so the order of `labels`
  // decides what the phone gives by itself.
  const label = labels.find((name) => name === video.deviceId) ?? labels.at(-1) ?? ''
  opened.push(label)
  // By now it is noted in `opened` but not lent, so the next camera can still be had.
  if (label === BROKEN) throw new DOMException('Broken', 'NotReadableError')
  isLent = true
  const track = { label, getSettings: () => ({ deviceId: label }), stop: () => (isLent = false) }
  return { getTracks: () => [track], getVideoTracks: () => [track] }
}

const enumerateDevices = async () =>
  labels.map((name) => ({ kind: 'videoinput', deviceId: name, label: areNamed ? name : '' }))

beforeEach(() => {
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia, enumerateDevices } })
  localStorage.clear()
  // The next import starts with fresh variables, so only `localStorage` can carry the camera over.
  vi.resetModules()
})

/** Opens the camera as a screen does that closes again, and tells which it took. */
async function open(signal = new AbortController().signal) {
  opened = []
  const { openBackCamera, stopStream } = await import('./backCamera')
  stopStream(await openBackCamera(signal))
  return opened
}

// In the second row the phone gives WIDE. As the list has no names, FRONT, BROKEN and MAIN are
// tried in turn until an open one proves to be number 0. In the fourth, no name fits, so WIDE is
// opened again, and the next time there is no search.
test.each([
  ['named', [FRONT, MAIN, WIDE], true, [WIDE, MAIN], [MAIN]],
  ['not named', [FRONT, BROKEN, MAIN, WIDE], false, [WIDE, FRONT, BROKEN, MAIN], [MAIN]],
  ['what the phone gives', [FRONT, WIDE, MAIN], true, [MAIN], [MAIN]],
  ['not there', [FRONT, WIDE], true, [WIDE, WIDE], [WIDE]],
  ['not numbered', [FAR, NEAR], true, [NEAR], [NEAR]],
])('the main camera is looked for once, where it is %s', async (...row) => {
  const [, all, isNamed, first, later] = row
  labels = all
  areNamed = isNamed
  expect(await open()).toEqual(first)
  expect(await open()).toEqual(later)
})

test('it is known when the app starts again, unless the search for it was broken off', async () => {
  labels = [FRONT, MAIN, WIDE]
  areNamed = false
  // This search stops at FRONT, the first camera it tries, and doesn't count as done, so the next
  // one still gets to MAIN.
  const brokenOff = open(AbortSignal.abort())
  expect(await open()).toContain(MAIN)
  await brokenOff
  vi.resetModules()
  expect(await open()).toEqual([MAIN])
})
