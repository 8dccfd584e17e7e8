/*
 * Passes lines to functions that change them in place and return nothing, then looks at the same
 * objects again.
 */
import { expect, test } from 'vitest'
import { session } from '@/common/session'
import { formatImage, formatPrice } from '.'

test('only placeholder pictures are blanked', () => {
  // Case matters: '/Shanpin' stays.
  const paths = ['/static/shanpin/icon.png', '/Shanpin/1.png', '', undefined, null]
  const lines = paths.map((ImagePath) => ({ ImagePath }))
  formatImage(lines)
  expect(lines.map(({ ImagePath }) => ImagePath)).toEqual(['', ...paths.slice(1)])
  // Passes if nothing throws.
  for (const noList of [undefined, null, [], { ImagePath: '/shanpin/' }]) formatImage(noList)
})

// Commas from a mask must go before `Number`, or '1234.5' would end as 0. `PriceType` and `price`
// don't end in "Price" and stay.
test.each([
  [
    '#########0.0000',
    { SalePrice: 12.34567, PurcPrice: null },
    { SalePrice: 12.3457, PurcPrice: 0 },
  ],
  ['#,###,###,##0.00', { Price: '1234.5', VipPrice: 'x' }, { Price: 1234.5, VipPrice: 0 }],
  ['#########0.00', { PriceType: 'P', price: 1.234 }, { PriceType: 'P', price: 1.234 }],
])('prices are rounded by %s', (PriceFormat, line, rounded) => {
  session.sysSetting = { PriceFormat, QtyFormat: '', AmountFormat: '', Type: 'standard' }
  formatPrice([line])
  expect(line).toEqual(rounded)
})
