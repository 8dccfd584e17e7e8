/*
 * Opens the workplace with the parameters of a link from another app, and checks on which screen
 * and with which tenant the operator ends up. Each case starts logged in, then varies the password
 * and the answer to the question about switching accounts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { encrpyt } from '@/common/scramble'
import { session } from '@/common/session'
import { showScreen } from '@/kit/home/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { relaunch, topScreen } from '@/platform/screens/stack'
import Workplace from './workplace.vue'

const HOME = 'pages/workplace/workplace'
const link = { from: 'storeManage', TenantCode: '80002', OperatorCode: '1002' }

beforeEach(() => {
  // A question left open by the last case would be taken for that of the next.
  dialogState.modal?.answer(false)
  relaunch(HOME)
})

test.each([
  ['a login', encrpyt('demo'), HOME, '80002'],
  ['a login that the operator declines', encrpyt('demo'), HOME, '80001', false],
  ['a wrong password', encrpyt('wrong'), 'pages/login/login', '80001'],
  ['a damaged password', '%%%', 'pages/login/login', '80001'],
  // As after a restart.
  ['no password any more', undefined, HOME, '80001'],
])('another app hands over %s', async (_, Password, route, tenantCode, isWanted = true) => {
  const { received } = await loggedInBackend()
  showScreen(Workplace, { ...link, Password })
  // Even a damaged password brings up the question first; only a missing one skips it.
  if (Password) await vi.waitUntil(() => dialogState.modal?.title === '切换账号')
  dialogState.modal?.answer(isWanted)
  // Either another screen comes on top, or the workplace stays and asks for the rights. Waiting
  // for a change of route alone would time out in the cases that stay.
  const isSettled = () =>
    topScreen()?.route !== HOME || received.some(({ path }) => path.endsWith('GetOperatorGrant'))
  await vi.waitUntil(isSettled)
  expect(topScreen()?.route).toBe(route)
  expect(session.tenantCode).toBe(tenantCode)
})
