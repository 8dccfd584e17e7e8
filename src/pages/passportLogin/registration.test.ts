/*
 * Opens the screen that follows a registration twice, with the password once among the options of
 * a link and once sent as an event, and checks where its button leads and who is logged in.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { connectBackend } from '../../../backend/testing'
import { resetSession, session } from '@/common/session'
import { currentRoute, relaunch, topScreen } from '@/common/wxp'
import { showScreens, tap } from '@/components2/shared/testing'
import { shown } from '@/kit/testing'
import RegisterSuccess from './registerSuccess.vue'

const SUCCESS = 'pages/passportLogin/registerSuccess'
const account = { TenantCode: '80002', OperatorCode: '1001' }

beforeAll(() => showScreens({ [SUCCESS]: RegisterSuccess }))

test('only the registration itself logs the new account in: a link leads to the login', async () => {
  connectBackend()
  resetSession()
  relaunch(SUCCESS, { ...account, Password: 'demo' })
  await shown('80002')
  await tap('进入工作台')
  await vi.waitUntil(() => currentRoute() === 'pages/login/login')
  // The login screen gets both codes but not the password from the link.
  expect(topScreen()?.options).toEqual(account)
  expect(session.operatorId).toBe(0)

  relaunch(SUCCESS, account).emit('password', 'demo')
  await shown('80002')
  await tap('进入工作台')
  await vi.waitUntil(() => currentRoute() === 'pages/workplace/workplace')
  expect(session).toMatchObject({ tenantCode: '80002', operatorCode: '1001' })
})
