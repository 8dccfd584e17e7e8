/*
 * Checks how values become text with fixed decimals, and how many decimals each mask gives. The
 * masks come from the shared `session`, or from `olderSetting` while it has none, so the session
 * is reset after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { resetSession, session } from '@/common/session'
import { platform, usePlatform } from '@/platform/platform'
import { setSysSetting } from '../sysSetting'
import { GetDecimalPrecision, handleSheetFormat } from './sheetFormat'

afterEach(resetSession)

const tenant = {
  PriceFormat: '#,###,###,##0.0000',
  QtyFormat: '#,###,###,##0.000',
  AmountFormat: '#########0',
  Type: 'standard',
} as const

// Text that is no number counts as 0 under a mask. `Qty` names no mask, so its value comes back
// unchanged, with 4 as its precision.
test.each([
  ['PriceFormat', 12.34567, '12.3457', 4],
  ['PriceFormat', 'abc', '0.0000', 4],
  ['QtyFormat', 2.5, '2.500', 3],
  ['QtyFormat', '', '0.000', 3],
  ['AmountFormat', '1234.5', '1235', 0],
  ['Qty', 'abc', 'abc', 4],
])('%s of %j is %j', (type, value, text, decimals) => {
  session.sysSetting = { ...tenant }
  expect(handleSheetFormat({ type, value })).toBe(text)
  expect(GetDecimalPrecision(type)).toBe(decimals)
})

// One mask is null and the other is absent from the reply; both must end at four decimals.
test('a tenant without masks keeps four decimals', async () => {
  await loggedInBackend()
  const body = '{"Code":0,"Data":{"QtyFormat":null}}'
  usePlatform({ http: { ...platform.http, send: async () => ({ status: 200, body }) } })
  await setSysSetting()
  expect(handleSheetFormat({ type: 'QtyFormat', value: 0.125 })).toBe('0.1250')
  expect(handleSheetFormat({ type: 'AmountFormat', value: 0.125 })).toBe('0.1250')
})

test('before the masks are known, those of the older back end hold', () => {
  expect(handleSheetFormat({ type: 'PriceFormat', value: 1 })).toBe('1.0000')
  // Halves follow the stored number, not its decimal text.
  expect(handleSheetFormat({ type: 'QtyFormat', value: 2.675 })).toBe('2.67')
})
