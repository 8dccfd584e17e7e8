/*
 * Checks that toMp3 rejects when decoding never settles. The encoder is mocked, and fake timers
 * pass a whole minute at once, well beyond the limit of ten seconds.
 */
import { expect, test, vi } from 'vitest'
import { toMp3 } from './mp3'

vi.mock(import('./mp3Encoder'), () => ({ createMp3Encoder: vi.fn() }))

test('nobody waits forever for a recording that the browser never reads', async () => {
  vi.useFakeTimers()
  const decodeAudioData = () => new Promise(() => undefined)
  vi.stubGlobal(
    'OfflineAudioContext',
    vi.fn(function () {
      return { decodeAudioData }
    }),
  )
  const outcome = toMp3(new Blob()).catch(() => 'told')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await outcome).toBe('told')
})
