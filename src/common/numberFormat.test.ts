/*
 * Pins down rounding, masks and character checks, mostly with values where binary fractions, signs
 * or empty input would give a wrong text. The tables feed the same value to related functions, so
 * that these can't drift apart.
 */
import { expect, test } from 'vitest'
import {
  checkNum,
  checkNumOrLetter,
  formatFloat,
  formatFloatOfNum,
  getDecimalPrecision,
  handleFormat,
  money,
  sum,
  times,
} from './numberFormat'

test.each([
  [1520, 2, '1520.00'],
  ['8.5', 2, '8.50'],
  [1.005, 2, '1.01'],
  [-1.005, 2, '-1.01'],
  [1.4949999999999999, 2, '1.49'],
  [-2.5, 0, '-3'],
  [-0.001, 2, '0.00'],
  [1e-7, 2, '0.00'],
  ['1e-7', 7, '0.0000001'],
  [4331712127882408, 2, '4331712127882408.00'],
  [1.5e21, 1, '1500000000000000000000.0'],
  [null, 2, '0.00'],
  ['', 2, '0.00'],
])('formatFloat(%j, %j) is %j', (value, decimals, text) => {
  expect(formatFloat(value, decimals)).toBe(text)
  // `toBe` tells -0 from 0, so the row with -0.001 also proves that no negative zero comes back.
  expect(formatFloatOfNum(value, decimals)).toBe(Number(text))
})

// Text that isn't a number throws in `formatFloat`, counts as 0 in `sum` and passes through
// `handleFormat` unchanged.
test.each([undefined, NaN, 'abc', '1,234', Infinity])('%s is no number', (value) => {
  expect(() => formatFloat(value as number)).toThrow('this param is invalid Number')
  expect(sum(value, 1.2)).toBe(1.2)
  expect(handleFormat(value, '#,###,###,##0.00')).toBe(value)
})

test.each([
  [14085.3, '￥14,085.30'],
  ['21.6', '￥21.60'],
  [0.1 + 0.2, '￥0.30'],
  [-1234.5678, '￥-1,234.5678'],
  [undefined, '￥0.00'],
  ['**', '￥**'],
])('money: %j', (value, text) => {
  expect(money(value)).toBe(text)
})

test('sum rounds before and after adding', () => {
  expect(sum(0.1, 0.2)).toBe(0.3)
  // Each 1.004 is rounded to 1 first; adding before rounding would give 2.01.
  expect(sum('1.004', 1.004)).toBe(2)
  // -2.0005 becomes -2.001 before adding; rounding the total alone would give -1.
  expect(sum(1.0004, -2.0005, 3)).toBe(-1.001)
})

test('products are exact, whatever their size', () => {
  expect(times(1.15, 0.7)).toBe(0.805)
  expect(times(99_999_999.99, 0.333)).toBe(33_299_999.99667)
})

// A mask with `#` right before the point drops the leading zero, so 0.495 becomes `.50`.
test.each([
  ['#########0', '1234', '0', 0],
  ['#########0.00', '1234.50', '0.50', 2],
  ['#,###,###,##0', '1,234', '0', 0],
  ['#,###,###,##0.0000', '1,234.4950', '0.4950', 4],
  ['#,###,###,###.00', '1,234.50', '.50', 2],
  ['#,###,###,###.000', '1,234.495', '.495', 3],
  // Unknown masks write 3 decimals, but count as 4.
  ['#,##0.0', '1234.495', '0.495', 4],
  [undefined, '1234.495', '0.495', 4],
])('the mask %j', (mask, large, small, decimals) => {
  expect(handleFormat(1234.495, mask)).toBe(large)
  expect(handleFormat(-1234.495, mask)).toBe(`-${large}`)
  expect(handleFormat('0.495', mask)).toBe(small)
  // Unlike `formatFloat`, which writes null as 0.00, a mask leaves it null.
  expect(handleFormat(null, mask)).toBeNull()
  expect(getDecimalPrecision(mask)).toBe(decimals)
})

// Empty text passes both checks. `null` and `['1']` would pass as strings, so they are refused by
// type.
test.each([
  ['0123', true, true],
  [42, true, true],
  ['', true, true],
  ['aZ9', false, true],
  [-1, false, false],
  [1.5, false, false],
  ['１２', false, false],
  ['12\n', false, false],
  [null, false, false],
  [['1'], false, false],
])('%j: only digits %j, only digits and letters %j', (value, isDigits, isPlain) => {
  expect(checkNum(value)).toBe(isDigits)
  expect(checkNumOrLetter(value)).toBe(isPlain)
})
