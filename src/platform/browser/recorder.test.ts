/*
 * Runs the recorder against a fake microphone and a fake MediaRecorder on fake time. Each case
 * ends the recording at some moment, before or after the microphone was granted, and compares what
 * the file resolves to. It also checks that recording began only if it should, and that a granted
 * microphone was given back.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Recording } from '../services'
import { browserRecorder } from './recorder'

// Node has no sound.
vi.mock(import('./mp3'), () => ({ toMp3: async () => new Blob([], { type: 'audio/mp3' }) }))
vi.useFakeTimers()

const stopTrack = vi.fn()

/** Hands its sound over a while after it was stopped, as browsers do. */
class SlowRecorder extends EventTarget {
  state = 'inactive'

  start() {
    this.state = 'recording'
    started()
  }

  stop() {
    this.state = 'inactive'
    const data = new Blob(['sound'], { type: 'audio/webm;codecs=opus' })
    // The sound comes half a second after the stop, so the track must be released and the file
    // resolved only within the second that the test still waits.
    setTimeout(() => this.dispatchEvent(Object.assign(new Event('dataavailable'), { data })), 500)
  }
}

const started = vi.fn()
const microphone = { getTracks: () => [{ stop: stopTrack }] }

/** The operator answers the question for the microphone after a second. */
function answerLater(allows: boolean) {
  const getUserMedia = async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    if (!allows) throw new DOMException('Permission denied', 'NotAllowedError')
    return microphone
  }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
}

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('MediaRecorder', SlowRecorder)
  // The address carries the type, so the expected outcome proves that the mp3 was handed out and
  // not the webm that was recorded.
  URL.createObjectURL = ({ type }: Blob) => `blob:${type}`
})

const SOUND = 'blob:audio/mp3'

// Left alone, the recorder starts at 1000 ms when the microphone is granted, reaches its limit of
// a minute at 61,000 and delivers at 61,500, before the test looks at 62,000.
test.each<[string, number, keyof Recording | '', boolean, string | undefined]>([
  ['stopped', 3000, 'stop', true, SOUND],
  ['cancelled', 3000, 'cancel', true, undefined],
  ['left alone for a minute', 61_000, '', true, SOUND],
  ['stopped during the question', 500, 'stop', true, undefined],
  ['cancelled during the question', 500, 'cancel', true, undefined],
  ['cancelled before the refusal', 500, 'cancel', false, undefined],
  ['refused', 3000, '', false, 'NotAllowedError'],
])('%s', async (_, after, end, allows, outcome) => {
  answerLater(allows)
  const recording = browserRecorder.record()
  // Caught at once, since the refusal comes while the timers advance and would otherwise count as
  // an unhandled rejection.
  const file = recording.file.catch((error: Error) => error.name)
  await vi.advanceTimersByTimeAsync(after)
  if (end === 'stop' || end === 'cancel') recording[end]()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await file).toBe(outcome)
  expect(started).toHaveBeenCalledTimes(allows && after > 1000 ? 1 : 0)
  // The phone shows that the microphone is on for as long as anybody holds it.
  expect(stopTrack).toHaveBeenCalledTimes(allows ? 1 : 0)
})
