/*
 * Pins down the digits that go into a barcode: amounts cut or padded to five, and the check digit.
 */
import { expect, test } from 'vitest'
import { fiveDigits, getValidNum } from './codes'

test('a number takes five digits, whatever it is', () => {
  const written = [85, 12.5, '99.99', 999.99, 12345.678, 0.004, '', 'abc', NaN].map(fiveDigits)
  expect(written).toEqual([
    '08500',
    '01250',
    '09999',
    '99999',
    '12368',
    '00000',
    '00000',
    '00000',
    '00000',
  ])
})

// For 690123456789 the weights from the right are 3 and 1 in turn: 34 * 3 + 26 = 128, and 2 more
// make 130.
test.each([
  ['690123456789', 2],
  ['320850012345', 9],
  ['211002301200', 8],
  ['3408500010200120010023', 4],
  ['32085000A12345', 0],
])('%s ends in %d', (digits, last) => {
  expect(getValidNum(digits)).toBe(last)
})
