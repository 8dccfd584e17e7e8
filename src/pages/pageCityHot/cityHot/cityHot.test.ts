/*
 * Checks how the strip of hot sellers grows and shrinks in pages of 20. A failed refresh must
 * leave the list alone, scrolling to the far end adds goods, and scrolling back to the start cuts
 * the list to the first page.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { tap, textsOf } from '@/components2/shared/testing'
import { showScreen } from '@/kit/home/testing'
import CityHot from './cityHot.vue'

const names = () => textsOf('li')

/** Scrolls the strip, 1000 pixels long, to this place. */
function scrollTo(left: number) {
  // The sizes are set by hand: of 1000 pixels 300 are visible, so 700 is the far end.
  const strip = document.querySelector('ul')
  if (!strip) throw new Error('No strip')
  Object.defineProperties(strip, { scrollWidth: { value: 1000 }, clientWidth: { value: 300 } })
  strip.scrollLeft = left
  strip.dispatchEvent(new Event('scroll'))
}

/**
 * Gives -1 while nothing is pressed.
 */
const current = () => names().indexOf(textsOf('li [aria-pressed=true]')[0] ?? '')

test('after a failed refresh the list stays, and goes on where it ended', async () => {
  const backend = await loggedInBackend()
  const { hooks } = showScreen(CityHot)
  await vi.waitUntil(() => names().length === 20)
  const first = names()

  backend.trouble = { status: 404 }
  await Promise.all([...hooks.pullDownRefresh].map((refresh) => refresh()))
  expect(names()).toEqual(first)

  backend.trouble = {}
  scrollTo(700)
  await vi.waitUntil(() => names().length > 20)
  expect(names().slice(0, 20)).toEqual(first)
  // A page that was loaded twice would repeat names.
  expect(new Set(names()).size).toBe(names().length)

  await tap(names().at(-1) ?? '')
  await vi.waitUntil(() => current() === names().length - 1)
  scrollTo(0)
  await vi.waitUntil(() => names().length === 20)
  // The chosen goods were cut off, so the choice falls to the last that are left, at index 19.
  expect(current()).toBe(19)
})
