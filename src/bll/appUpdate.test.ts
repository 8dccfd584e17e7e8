/*
 * Checks that a newer build is offered only while nothing unsaved is held, and no more after a
 * refusal. The order of the steps matters, as the refusal lasts for the whole run.
 */
import { expect, test, vi } from 'vitest'
import { alterAnswers, connectBackend } from '../../backend/testing'
import { relaunch, topScreen } from '@/common/wxp'
import { dialogState } from '@/platform/browser/dialogs'
import { offerUpdate } from './appUpdate'

test('a new version is offered whenever nothing would be lost, until it is declined', async () => {
  connectBackend()
  const Data = { Version: '9.0.0', Url: '' }
  alterAnswers('GetNewest', (reply: object) => Object.assign(reply, { Code: 0, Data }))
  relaunch('pages/workplace/workplace')

  /** Tells whether it was offered, which is left by "back" or declined. */
  async function isOffered(answer?: false) {
    let isDone = false
    const offer = offerUpdate().finally(() => (isDone = true))
    // An offer that is held back ends without a dialog, so either event stops the wait.
    await vi.waitUntil(() => isDone || dialogState.modal)
    const { modal } = dialogState
    // Only `false` declines for good; `undefined`, for "back", lets the next call offer again.
    modal?.answer(answer)
    await offer
    return modal !== null
  }
  const holdUnsaved = () => true
  const leaving = topScreen()?.hooks.leave
  leaving?.add(holdUnsaved)
  expect(await isOffered()).toBe(false)
  leaving?.delete(holdUnsaved)
  expect(await isOffered()).toBe(true)
  expect(await isOffered(false)).toBe(true)
  expect(await isOffered()).toBe(false)
})
