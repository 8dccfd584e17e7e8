/*
 * Checks fetchAhead under fake timers, which skip its idle second.
 */
import { expect, test, vi } from 'vitest'
import { fetchAhead, registerScreens } from './registry'

test('screens are loaded ahead whatever conditions they will be opened with', async () => {
  vi.useFakeTimers()
  const load = vi.fn(async () => ({ default: () => null }))
  registerScreens({}, { 'pages/a/a': load })
  // The unknown route loads nothing and stops nothing; "pages/a/a?type=1" is cut to "pages/a/a".
  void fetchAhead(['pages/none/none', 'pages/a/a?type=1'])
  await vi.runAllTimersAsync()
  expect(load).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
