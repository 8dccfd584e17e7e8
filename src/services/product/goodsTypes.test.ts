/*
 * Checks that, of the three editions tried, only quaden goes without kind "J", which leaves seven
 * kinds ending in "M".
 */
import { expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { getGoodTypes } from './goodsTypes'

test.each([
  ['varsen', 8, '自动加工'],
  ['quaden', 7, '商品混售'],
  ['rt', 8, '自动加工'],
] as const)('the %s edition has %i kinds of goods', (edition, count, last) => {
  session.tenantType = TenantType[edition]
  expect(getGoodTypes()).toHaveLength(count)
  expect(getGoodTypes().at(-1)?.name).toBe(last)
})
