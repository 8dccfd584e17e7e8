/*
 * Tests hasMemberGrant one second before its cutoff, exactly on it, and on it with the programme
 * bought.
 */
import { expect, test } from 'vitest'
import { session } from '@/common/session'
import { hasMemberGrant } from './modules'

test.each([
  ['2023-05-31 23:59:59', [], true],
  ['2023-06-01 00:00:00', [], false],
  ['2023-06-01 00:00:00', ['MemberProgramCode'], true],
])('a tenant registered on %s that bought %o has members: %s', (registerDate, bought, has) => {
  // Both inputs are replaced for each row, so nothing carries over.
  Object.assign(session, { registerDate, functionGrants: bought })
  expect(hasMemberGrant()).toBe(has)
})
