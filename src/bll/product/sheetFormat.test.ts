import { afterEach, expect, test } from 'vitest'
import { resetSession, session } from '@/common/session'
import { GetDecimalPrecision, handleSheetFormat } from './sheetFormat'

afterEach(resetSession)

const tenant = {
  PriceFormat: '#,###,###,##0.0000',
  QtyFormat: '#,###,###,##0.000',
  AmountFormat: '#########0',
  Type: 'standard',
} as const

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

test('before the masks are known, those of the older back end hold', () => {
  expect(handleSheetFormat({ type: 'PriceFormat', value: 1 })).toBe('1.0000')
  // Halves follow the stored number, not its decimal text.
  expect(handleSheetFormat({ type: 'QtyFormat', value: 2.675 })).toBe('2.67')
})
