/*
 * Lets a second operator log in while data for the first is still being loaded, and checks that
 * the late answers leave no grant behind.
 */
import { expect, test, vi } from 'vitest'
import { login } from '@/bll/account'
import { session } from '@/common/session'
import { loggedInBackend, tenants } from '../../../backend/testing'
import { loadAhead } from './operatorData'

test('what was asked ahead for one operator gives another no rights', async () => {
  const backend = await loggedInBackend()
  // The delay keeps the loading unfinished during the second login.
  backend.trouble = { path: 'QVToolBranch', delay: 300 }
  const ahead = loadAhead().catch(() => undefined)
  await vi.waitUntil(() => session.reportCanUse)
  await login('1003', 'demo', tenants.varsen)
  await ahead
  expect(session).toMatchObject({ operatorCode: '1003', operatorGrant: null })
})
