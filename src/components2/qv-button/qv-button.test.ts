/*
 * Clicks a mounted button at chosen moments on a fake clock, to check its throttle and its
 * disabled state. Each test mounts its own button, and the page is emptied afterwards so that the
 * next click finds the right one.
 */
import { createApp, h } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import QvButton, { type ButtonProps } from './qv-button.vue'

vi.useFakeTimers()
afterEach(() => document.body.replaceChildren())

function show(props: ButtonProps) {
  const onBtnTap = vi.fn()
  const place = document.body.appendChild(document.createElement('div'))
  createApp({ render: () => h(QvButton, { ...props, onOnBtnTap: onBtnTap }) }).mount(place)
  const tapAfter = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds)
    document.querySelector('button')?.click()
  }
  return { onBtnTap, tapAfter }
}

// The pauses add up: clicks fall at 0, 1500 and 1501 ms, and the last comes too soon to count.
test.each([
  ['taps within the interval are dropped', {}, [0, 1500, 1], 2],
  ['without the throttle every tap counts', { enableThrottle: false }, [0, 1, 1], 3],
])('%s', (_, props, pauses, taps) => {
  const { onBtnTap, tapAfter } = show(props)
  pauses.forEach(tapAfter)
  expect(onBtnTap).toHaveBeenCalledTimes(taps)
})

test('a disabled button says why, once, and does nothing else', () => {
  const disableFun = vi.fn()
  const { onBtnTap, tapAfter } = show({
    disable: true,
    disableFun,
    disableFunParams: { tip: '已审核' },
  })
  tapAfter(0)
  tapAfter(100)
  expect(disableFun.mock.calls).toEqual([[{ tip: '已审核' }]])
  expect(onBtnTap).not.toHaveBeenCalled()
})
