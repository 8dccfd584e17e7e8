/*
 * Feeds the Android scanner through broadcasts and typed codes, and checks which of them reach the
 * listener and when the notice about the maker's program appears. The bridge is real but spied on;
 * with no phone connected its questions go nowhere, so the test calls the news callback itself.
 */
import { expect, test, vi } from 'vitest'
import { dialogState } from '../browser/dialogs'
import { keyboardScanner } from '../browser/scanner'
import { ask } from './bridge'
import { androidScanner } from './scanner'

vi.mock('./bridge', { spy: true })

test('a code that a terminal both broadcasts and types counts once', () => {
  let type: (code: string) => void = () => undefined
  vi.spyOn(keyboardScanner, 'listen').mockImplementation((heard) => {
    type = heard
    return () => undefined
  })
  const heard: string[] = []
  const stop = androidScanner('L2s').listen((code) => heard.push(code))
  const [, about, broadcast] = vi.mocked(ask<'hearBroadcasts'>).mock.lastCall ?? []
  expect(about).toEqual({ action: 'com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED' })
  const scan = (code: string) => broadcast?.({ data: code, time: '0' })

  // The first '1' counts and the typed one cancels it, so the next typed '1' is new and the
  // broadcast after it is the echo. Both broadcasts of '2' count, and each typed '2' cancels one.
  scan('1')
  type('1')
  type('1')
  scan('1')
  scan('2')
  scan('2')
  type('2')
  type('2')
  stop()
  expect(heard).toEqual(['1', '1', '2', '2'])
})

test('the one terminal that needs its maker’s program says so once, where somebody scans', async () => {
  vi.useFakeTimers()
  const scanner = androidScanner('V8120')
  const listen = async (milliseconds: number) => {
    const stop = scanner.listen(() => undefined)
    await vi.advanceTimersByTimeAsync(milliseconds)
    stop()
    await vi.advanceTimersByTimeAsync(5000)
    const { modal } = dialogState
    modal?.answer(true)
    return modal?.content
  }
  // After 500 ms the stop clears the timer of 3000 ms, so nothing is said. After 5000 ms the
  // notice is up, and the last round stays silent because it was already given.
  expect(await listen(500)).toBeUndefined()
  expect(await listen(5000)).toContain('请使用相机扫码')
  expect(await listen(5000)).toBeUndefined()
  vi.useRealTimers()
})
