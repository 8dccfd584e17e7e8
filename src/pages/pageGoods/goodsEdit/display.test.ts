/*
 * Checks which prices a row shows, and in which order, for different editions, grants and
 * settings. The cases write into the shared session, which is reset before each of them.
 */
import { beforeEach, expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { resetSession, session, type Session } from '@/common/session'
import { shownPrices } from './display'

const { varsen, dalvo, jn } = TenantType
const pictures = { productImageShow: true }
const everything = {
  settingShowSalePrice: true,
  settingShowPurcPrice: true,
  settingShowVipPrice: true,
  settingShowTradePrice: true,
}

beforeEach(resetSession)

// In the second case the purchase price would come first, so it trades places with the member
// price. Alone, as in the third, it stays.
test.each<[edition: number, given: Partial<Session>, settings: object, labels: string]>([
  [varsen, {}, everything, '售价 进价 会员 批发'],
  [varsen, {}, { ...everything, settingShowSalePrice: false }, '会员 进价 批发'],
  [varsen, {}, { settingShowPurcPrice: true }, '进价'],
  [varsen, { hasInPriceGrant: false }, { settingShowPurcPrice: true }, ''],
  [jn, {}, everything, '售价 进价 会员'],
  [varsen, pictures, everything, '售价 进价 会员'],
  // One beneath the other, the prices keep their order.
  [dalvo, pictures, everything, '进价 会员 批发'],
])('edition %d with %j shows the prices of %j', (tenantType, given, settings, labels) => {
  // The grant is given by default, and `given` comes last so that a case can withdraw it.
  Object.assign(session, { tenantType, hasInPriceGrant: true, ...given })
  const shown = shownPrices(settings).map(({ label }) => label)
  expect(shown.join(' ')).toBe(labels)
})
