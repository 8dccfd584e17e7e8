/*
 * Checks the dialogs around sharing: the note about a copied link must not push aside a question
 * that is already open, and a share without a recent tap must first ask for one.
 */
import { expect, test, vi } from 'vitest'
import { showModal } from '../dialogs'
import { dialogState } from './dialogs'
import { browserSharing } from './sharing'

test('the note on a copied link waits for a question that is open', async () => {
  const question = showModal({ content: '确定删除？' })
  const shared = browserSharing.share({ title: '单据' })
  await vi.waitUntil(() => dialogState.modal)
  // Gives the share time to get as far as its note; the answer below must still reach the
  // question.
  await new Promise((resolve) => setTimeout(resolve, 10))
  dialogState.modal?.answer(true)
  expect(await question).toBe(true)
  await vi.waitUntil(() => dialogState.modal?.title === '分享')
  dialogState.modal?.answer(true)
  await shared
})

test('a link that took its time is shared by another tap', async () => {
  const userActivation = { isActive: false }
  const share = vi.fn(async () => {
    // Refuses as browsers do without a recent tap, so a share tried too early would fail the test.
    if (!userActivation.isActive) throw new DOMException('', 'NotAllowedError')
  })
  vi.stubGlobal('navigator', { share, userActivation })
  const shared = browserSharing.share({ title: '单据', path: 'pages/order' })
  await vi.waitUntil(() => dialogState.modal)
  userActivation.isActive = true
  dialogState.modal?.answer(true)
  await shared
  expect(share).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})
