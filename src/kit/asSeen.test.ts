/*
 * Checks an approval against a value that may change between the tap and the second reading.
 * `read` plays the back end: it puts the stored value on the screen, or fails and leaves the old
 * one.
 */
import { expect, test, vi } from 'vitest'
import { dialogState } from '@/platform/browser/dialogs'
import { asSeen } from './asSeen'

test.each([
  ['nothing has changed', 5, true, true, undefined],
  ['somebody else has changed it', 505, true, false, '内容已有变化，请核对后再审核'],
  ['it can not be read', 5, false, false, undefined],
])('%s', async (_, stored, canRead, isApproved, told) => {
  let shown = 5
  const read = async () => {
    if (canRead) shown = stored
    return canRead
  }
  // Remembers 5 as seen. Reading 505 then stops the approval with a message, while a failed
  // reading stops it without one.
  const isAsSeen = asSeen(() => ({ shown }), read)
  expect(await isAsSeen()).toBe(isApproved)
  if (told) await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe(told)
  dialogState.modal?.answer(true)
  // The next tap is about what shows now.
  expect(await asSeen(() => ({ shown }), read)()).toBe(canRead)
})
