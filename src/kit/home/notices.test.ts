/*
 * Runs the notices of the home screen against a simulated back end: promotion, agreement, address
 * and adverts. Beyond what appears, the tests check when it appears, as some notices wait until
 * their screen is on top again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { publishAgreement } from '../../../backend/home'
import { membersOf } from '../../../backend/members'
import { loggedInBackend } from '../../../backend/testing'
import { settings } from '@/common/config'
import { CacheType, TenantType } from '@/common/enums'
import { setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { tap, textsOf } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import type { Screen } from '@/platform/screens/screen'
import { relaunch, topScreen } from '@/platform/screens/stack'
import { dateStrAddDays } from '@/utils/date'
import AdvertBanner from './AdvertBanner.vue'
import { findPromotion, showUnreadAgreement } from './notices'
import Notices from './Notices.vue'
import { showScreen } from './testing'

const WORKPLACE = 'pages/workplace/workplace'

// The workplace on top is the starting point by which the tests tell whether another screen was
// opened.
beforeEach(() => {
  relaunch(WORKPLACE)
})

// Both limits are tried at their edges: 30 days is still the first month and 31 is not; 2000
// members are too few and 2001 enough. A bound tenant and the newer edition get nothing, whatever
// the numbers.
test.each([
  ['rt', false, 30, 0, 1],
  ['rt', false, 31, 2000, undefined],
  ['rt', false, 31, 2001, 2],
  ['rt', true, 30, 2001, undefined],
  ['varsen', false, 30, 2001, undefined],
] as const)(
  'on %s, bound: %s, after %i days with %i members: promotion %s',
  async (edition, bindFlag, days, members, type) => {
    const { world } = await loggedInBackend(edition)
    for (const tenant of world.tenants) {
      const all = membersOf(tenant)
      // Doubles the list until it is long enough, then cuts it to size. The list must not be empty
      // when members are wanted, or the loop would never end.
      while (all.length < members) all.push(...all)
      all.length = members
    }
    // Registered a minute before midnight: the days must be counted by date, not by hours gone by.
    Object.assign(session, { bindFlag, registerDate: `${dateStrAddDays(-days)} 23:59:00` })
    expect((await findPromotion())?.type).toBe(type)
    // The member count may be kept on the phone, but no member's number.
    expect(JSON.stringify(localStorage)).not.toContain('13800138000')
  },
)

test('an unread agreement opens, unless it was opened before the login', async () => {
  const { world } = await loggedInBackend()
  const look = () => showUnreadAgreement(topScreen() as Screen)
  await look()
  expect(topScreen()?.route).toBe(WORKPLACE)

  publishAgreement(world, 'velmo.example/agreement')
  // The mark holds for one look only. The second look removes it and opens nothing, so the third
  // one opens the agreement.
  setCacheSycn({ id: 'localIsRead', type: CacheType.other, value: true })
  await look()
  expect(topScreen()?.route).toBe(WORKPLACE)
  await look()
  expect(topScreen()?.options.url).toBe('https://velmo.example/agreement')
})

test('whoever lacks an address is asked once they are back, but a new tenant is welcomed', async () => {
  const { received } = await loggedInBackend('morvel')
  const asked = () => received.some(({ path }) => path.endsWith('GetMinTenantAddress'))
  showScreen(Notices, { register: 'true' })
  expect(textsOf('[role=dialog] h2')).toEqual(['欢迎使用'])
  await tap('确定')
  expect(textsOf('[role=dialog] h2')).toEqual([])
  expect(asked()).toBe(false)

  const { hooks } = showScreen(Notices)
  // This screen isn't the top one, so a waiting show hook means that the answer is in and the
  // question is held back.
  await vi.waitUntil(() => asked() && hooks.show.size > 0)
  expect(dialogState.modal).toBeNull()
  // Plays the operator's return to the screen, which lets the question through.
  for (const show of hooks.show) show()
  await vi.waitUntil(() => dialogState.modal?.title === '温馨提示')
  dialogState.modal?.answer(true)
  await vi.waitUntil(() => topScreen()?.route === 'pages/fillAddress/fillAddress')
})

test.each([
  ['rt', '80004', 1],
  ['quaden', '80003', 2],
  ['quaden', settings.reviewAccounts[0], 0],
] as const)('on %s, tenant %s sees %i adverts', (edition, tenantCode, count) => {
  // No login is needed here: the adverts are chosen by edition and tenant code alone.
  Object.assign(session, { tenantType: TenantType[edition], tenantCode })
  showScreen(AdvertBanner)
  expect(document.querySelectorAll('img')).toHaveLength(count)
})
