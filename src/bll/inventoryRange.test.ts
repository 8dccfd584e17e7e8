/*
 * Runs the range check on goods against picks wrapped as the JSON text a batch keeps.
 */
import { expect, test } from 'vitest'
import { checkGoodsRange } from './inventoryRange'

const goods = { CategoryCode: '0102', BrandCode: '007' }

// '02' ends '0102' but doesn't start it, so it fails. '007' equals the number 7 numerically, while
// two strings must match exactly.
test.each([
  ['a category above its own', 1, ['01'], goods, true],
  ['another category', 1, ['1001', '02'], goods, false],
  ['no category', 1, [], goods, false],
  ['its brand', 2, ['001', '007'], goods, true],
  ['its brand, told as a number', 2, ['007'], { BrandCode: 7 }, true],
  ['a brand that only looks alike', 2, ['7'], goods, false],
  ['no brand', 2, [], goods, false],
  ['a supplier', 4, ['0001'], goods, true],
])('a goods and %s', (_, range, codes, item, isInside) => {
  expect(checkGoodsRange(item, range, JSON.stringify(codes.map((Code) => ({ Code }))))).toBe(
    isInside,
  )
})

test('without picks the whole shop and single goods take everything', () => {
  // Neither range reads the picks, so the empty text is never parsed.
  expect([0, 3].map((range) => checkGoodsRange(goods, range, ''))).toEqual([true, true])
  expect(checkGoodsRange(goods, 1)).toBe(false)
})
