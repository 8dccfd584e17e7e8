/*
 * Drives the floating button through made-up pointer events and checks two things: what counts as
 * a tap, and where the button rests. A tap must open the assistant and store nothing; a drag or
 * long press must do the reverse. The second group starts from a stored place instead.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { handleAICustomer } from '@/bll/aiEntries'
import { showWidget } from '@/components2/shared/testing'
import FloatingWindow from './FloatingWindow.vue'

vi.mock(import('@/bll/aiEntries'))
vi.useFakeTimers()

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  // The middle is half of this width, 180: 330 - 149 = 181 still rests at the right, 330 - 150 =
  // 180 goes left.
  Object.defineProperty(document.body, 'clientWidth', { value: 360, configurable: true })
})

/** Presses the button at its right edge, and moves by so many pixels within that time. */
function drag(right: number, down: number, milliseconds: number) {
  const button = document.querySelector('button')
  const point = (type: string, clientX: number, clientY: number) =>
    button?.dispatchEvent(new PointerEvent(type, { clientX, clientY }))
  point('pointerdown', 330, 400)
  point('pointermove', 330 + right, 400 + down)
  vi.advanceTimersByTime(milliseconds)
  point('pointerup', 330 + right, 400 + down)
  // Dispatched pointer events bring no click of their own, so the one a browser sends after the
  // release is added by hand. After a drag it must have no effect.
  button?.click()
}

const storedPlace = () =>
  JSON.parse(localStorage.getItem('floating_window_position') ?? 'null') as object | null

test.each([
  ['a tap that slips', -6, 4, 100, null],
  ['a short drag', -6, 5, 100, { x: 300, isLeft: false }],
  ['a long press', 0, 0, 250, { x: 300, isLeft: false }],
  ['a drag just short of the middle', -149, 0, 500, { x: 300, isLeft: false }],
  ['a drag to the middle', -150, 0, 500, { x: 0, isLeft: true }],
])('%s', (_, right, down, milliseconds, place) => {
  showWidget(FloatingWindow)
  drag(right, down, milliseconds)
  expect(handleAICustomer).toHaveBeenCalledTimes(place ? 0 : 1)
  if (place) expect(storedPlace()).toMatchObject(place)
  else expect(storedPlace()).toBeNull()
})

// A place that lacks a part and text that isn't JSON must both leave the button where it stands by
// default.
test.each([
  ['{"x":0,"y":200,"isLeft":true}', '200px', true],
  ['{"y":200}', '', false],
  ['{', '', false],
])('begins where %s was stored', (stored, top, isLeft) => {
  localStorage.setItem('floating_window_position', stored)
  showWidget(FloatingWindow)
  const button = document.querySelector('button')
  expect(button?.style.getPropertyValue('--y')).toBe(top)
  expect(button?.classList.contains('left')).toBe(isLeft)
})
