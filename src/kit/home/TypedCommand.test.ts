/*
 * Presses Enter in one textarea as an input method would, twice, and then as a plain key. A single
 * spy counts them all, so the silent presses have to come first.
 */
import { expect, test, vi } from 'vitest'
import { showWidget } from '@/components2/shared/testing'
import TypedCommand from './TypedCommand.vue'

test('Enter sends, unless it ends the choice of a word, which Safari tells by 229 alone', () => {
  const onSend = vi.fn()
  showWidget(TypedCommand, { onSend })
  const press = (how: KeyboardEventInit) =>
    document
      .querySelector('textarea')
      ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', ...how }))
  press({ isComposing: true })
  press({ keyCode: 229 })
  expect(onSend).not.toHaveBeenCalled()
  press({ keyCode: 13 })
  expect(onSend).toHaveBeenCalledTimes(1)
})
