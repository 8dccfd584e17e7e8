/*
 * Holds the speech button for a given time, slides the finger and checks whether the recording is
 * heard. Fake timers drive the clock, so the limits are tested to the millisecond.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePlatform } from '@/platform/platform'
import { useSpeech } from './useSpeech'

vi.mock(import('@/common/wxp'), async (load) => ({ ...(await load()), onHide: () => undefined }))
vi.useFakeTimers()

const hear = vi.fn(async () => undefined)
beforeEach(() => {
  hear.mockClear()
  usePlatform({
    recorder: {
      // As with a real recorder, `file` settles at the end: with a path if stopped, with nothing
      // if cancelled.
      record() {
        let end: (path?: string) => void = () => undefined
        const file = new Promise<string | undefined>((resolve) => (end = resolve))
        return { file, stop: () => end('1.mp3'), cancel: () => end() }
      },
    },
  })
})

// `way` is how far above the start, at 300, the finger gets. More than 50 cancels; only below 30
// does recording go on, so 40 is still cancelled.
test.each<[what: string, milliseconds: number, way: number[], heard: number]>([
  ['half a second', 500, [], 1],
  ['less', 499, [], 0],
  ['a slide up', 2000, [51], 0],
  ['one that is not far enough', 2000, [50], 1],
  ['a slide up, and not all the way back', 2000, [51, 40], 0],
  ['a slide up and back', 2000, [51, 29], 1],
])('held for %s', async (_, milliseconds, way, heard) => {
  const scope = effectScope()
  const speech = scope.run(() => useSpeech(hear)) as ReturnType<typeof useSpeech>
  void speech.press(300)
  await vi.advanceTimersByTimeAsync(milliseconds)
  for (const distance of way) speech.move(300 - distance)
  speech.lift()
  await vi.advanceTimersByTimeAsync(100)
  expect(hear).toHaveBeenCalledTimes(heard)
  expect(speech.phase.value).toBe('resting')
  scope.stop()
})
