/*
 * Checks the query that toFixService hands to the other mini program, using a fake open that
 * records its arguments, and then that a refused opening ends in a dialog instead of a rejected
 * promise.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import { toFixService } from './fixService'

test('the repair service is told who reports what, or the operator why it did not open', async () => {
  await loggedInBackend('quaden', '1002')
  const open = vi.fn<(appId: string, path: string) => Promise<void>>(async () => undefined)
  usePlatform({ miniPrograms: { open } })
  session.tenantName = 'A & B'
  await toFixService({ baoxiu_txt: '打印机 100% 不出纸' })
  const query = (open.mock.calls[0]?.[1] ?? '').split('?')[1] ?? ''
  // decodeURIComponent leaves "+" as it is, so 'A & B' only comes back whole if its blanks were
  // sent as "%20".
  const told = Object.fromEntries(
    query.split('&').map((part) => part.split('=').map((text) => decodeURIComponent(text))),
  )
  expect(told).toMatchObject({
    tenantName: 'A & B',
    operatorCode: '1002',
    branchName: '文三路店',
    edition: 'quaden',
    baoxiu_txt: '打印机 100% 不出纸',
  })

  open.mockRejectedValue(new Error('浏览器无法打开小程序'))
  await toFixService()
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('浏览器无法打开小程序')
})
