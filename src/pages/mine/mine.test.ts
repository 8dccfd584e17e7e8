/*
 * Checks which entries the personal screen shows by edition and by operator, and that the agent's
 * details are requested just where their entry is shown. The backend is logged in as varsen
 * throughout; the edition is then overridden in the session and the grant is read again before the
 * screen opens.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { textsOf } from '@/components2/shared/testing'
import { refreshGrant } from '@/kit/home/operatorData'
import { showScreen } from '@/kit/home/testing'
import MinePage from './mine.vue'

const AGENT = '授权服务商'

test.each([
  ['varsen', '1001', ['多账号切换', '系统设置', '商户资料', AGENT]],
  ['varsen', '1003', ['多账号切换', AGENT]],
  ['pb', '1003', ['多账号切换']],
] as const)('on %s, operator %s finds %j', async (edition, operator, entries) => {
  const { received } = await loggedInBackend('varsen', operator)
  session.tenantType = TenantType[edition]
  await refreshGrant()
  showScreen(MinePage)
  expect(textsOf('li button')).toEqual(entries)
  // By the time this one has been answered, the screen's own requests have arrived.
  await refreshGrant()
  const asksForAgent = received.some(({ path }) => path.endsWith('GetAgentHonorInfo'))
  expect(asksForAgent).toBe(entries.some((entry) => entry === AGENT))
})
