/*
 * Plays an application that fails and is then repeated with success. The letter, which is the
 * article element, has to outlast the failure, and the mini program may open only once. Its opener
 * is a mock, so the test sees the arguments and nothing is started.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { tap } from '@/components2/shared/testing'
import { showScreen } from '@/kit/home/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import BusinessEAdv from './businessEAdv.vue'

const PATH = 'FqActivity/GetInfoForApplet'

const hasLetter = () => document.querySelector('article') !== null

test('the letter stays open until the partner can be reached, and then its program opens', async () => {
  // Only Date is faked; timers go on as usual.
  vi.useFakeTimers({ toFake: ['Date'] })
  const backend = await loggedInBackend()
  const open = vi.fn(async () => undefined)
  usePlatform({ miniPrograms: { open } })
  showScreen(BusinessEAdv)
  await tap('立即申请')
  backend.trouble = { status: 404, path: PATH }
  await tap('同意')
  await vi.waitUntil(() => dialogState.modal)
  dialogState.modal?.answer(true)
  expect(hasLetter()).toBe(true)

  backend.trouble = {}
  // Lets two seconds pass by the clock between the two taps, without waiting for them.
  vi.setSystemTime(Date.now() + 2000)
  await tap('同意')
  await vi.waitUntil(() => !hasLetter())
  expect(open).toHaveBeenCalledExactlyOnceWith('wx0000000000000000', 'pages/apply/apply')
})
