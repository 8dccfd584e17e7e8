/*
 * Plays presses, slides and lifts on the AI button with fake timers and a fake recorder, and
 * checks which recordings reach handleAIRoute. Recordings are numbered from 0 by their place in
 * `end`: `record` adds the function that ends its own one, and points `fail` at the one that
 * breaks it off. Since both are shared, a test can end a recording that the button has not
 * stopped.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { handleAIAdviser, handleAIRoute } from '@/bll/aiEntries'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import { useHoldToTalk, type Aim } from './useHoldToTalk'

vi.mock(import('@/bll/aiEntries'))
vi.useFakeTimers()

/** Ends the recording of this number, whatever the operator does. */
let end: ((file?: string) => void)[]
let fail: (error: Error) => void

/** A recorder that takes a second to hand its file over. */
function record() {
  const own = end.length
  const file = new Promise<string | undefined>((resolve, reject) => {
    end.push(resolve)
    fail = reject
  })
  // A stop yields a file name such as "0.mp3", a cancel yields undefined, which leaves the button
  // no command to send.
  const endLater = (path?: string) => setTimeout(() => end[own]?.(path), 1000)
  return { file, stop: () => endLater(`${own}.mp3`), cancel: () => endLater() }
}

let scope: ReturnType<typeof effectScope>

/**
 * The button registers its clean-up with onScopeDispose, which needs an active scope; stopping
 * that scope after the test clears a pending long press.
 */
function setUp() {
  scope = effectScope()
  return scope.run(useHoldToTalk) as ReturnType<typeof useHoldToTalk>
}

beforeEach(() => {
  end = []
  vi.clearAllMocks()
  usePlatform({ recorder: { record } })
})
afterEach(() => scope.stop())

test.each<[string, number, Aim[], string[], string]>([
  ['a tap', 200, [], [], 'resting'],
  ['a hold', 2000, [], ['0.mp3'], 'resting'],
  ['a slide onto "cancel"', 2000, ['edit', 'cancel'], [], 'resting'],
  ['a slide onto "cancel" and back', 2000, ['cancel', 'send'], ['0.mp3'], 'resting'],
  ['a slide onto "edit"', 2000, ['edit'], [], 'typing'],
])('after %s', async (_, milliseconds, way, commands, phase) => {
  const button = setUp()
  button.press()
  await vi.advanceTimersByTimeAsync(milliseconds)
  for (const aim of way) button.aim.value = aim
  button.lift()
  // The tap is reported in all five cases; after 200 ms the press has not reached 350, so that
  // case alone opens the adviser.
  button.tap()
  await vi.advanceTimersByTimeAsync(2000)
  expect(vi.mocked(handleAIRoute).mock.calls.flat()).toEqual(commands)
  expect(handleAIAdviser).toHaveBeenCalledTimes(milliseconds < 350 ? 1 : 0)
  expect(button.phase.value).toBe(phase)
})

test('a recording that ends by itself is carried out once, with the finger still down', async () => {
  const button = setUp()
  button.press()
  await vi.advanceTimersByTimeAsync(1000)
  end[0]?.('0.mp3')
  await vi.advanceTimersByTimeAsync(0)
  expect(button.phase.value).toBe('resting')
  button.lift()
  button.tap()
  await vi.advanceTimersByTimeAsync(2000)
  expect(vi.mocked(handleAIRoute).mock.calls).toEqual([['0.mp3']])
  expect(handleAIAdviser).not.toHaveBeenCalled()
})

test('the late end of a dropped recording leaves the next hold alone', async () => {
  const button = setUp()
  button.press()
  await vi.advanceTimersByTimeAsync(500)
  button.aim.value = 'cancel'
  button.lift()
  button.press()
  // The first recording starts at 350 ms and is cancelled at 500, so its end comes at 1500. The
  // second press, at 500, has been speaking since 850 and must still be when the clock reaches
  // 2000.
  await vi.advanceTimersByTimeAsync(1500)
  expect(button.phase.value).toBe('speaking')
  button.lift()
  await vi.advanceTimersByTimeAsync(1000)
  expect(vi.mocked(handleAIRoute).mock.calls).toEqual([['1.mp3']])
})

test.each([
  ['NotReadableError: Could not start audio source', 'toast', '录音设备被占用'],
  ['start:fail', 'toast', '录音功能暂时不可用'],
  ['unknown', 'toast', '录音失败，请重试'],
  ['fail: no permission', 'modal', '语音录入需要录音权限'],
] as const)('"%s" ends the hold with a %s', async (text, kind, message) => {
  const button = setUp()
  button.press()
  await vi.advanceTimersByTimeAsync(500)
  fail(new Error(text))
  await vi.advanceTimersByTimeAsync(0)
  expect(button.phase.value).toBe('resting')
  const { toast, modal } = dialogState
  expect(kind === 'toast' ? toast : `${toast}${modal?.content}`).toContain(message)
  modal?.answer(false)
  await vi.advanceTimersByTimeAsync(3000)
  // A rejected recording leaves no file, so no command may follow, even after the timers have run
  // on.
  expect(handleAIRoute).not.toHaveBeenCalled()
})
