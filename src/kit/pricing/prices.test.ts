/*
 * Checks which prices a sheet offers for its `AdjustType`, how a line begins at its old prices,
 * and how change and margin are worked out. The tests share the session, which is set anew before
 * each, since one of them takes the grant away.
 */
import { beforeEach, expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { resetSession, session } from '@/common/session'
import { beginLine, changeOf, kindsOf, marginOf, retailKinds } from './prices'

beforeEach(() => {
  resetSession()
  // `marginOf` answers only where `isVarsen` holds, and the purchase price is offered only with
  // the grant.
  Object.assign(session, { tenantType: TenantType.varsen, hasInPriceGrant: true })
})

const line = (fields: object) => ({ Id: 1, ItemId: 1, ItemCode: '', ItemName: '', ...fields })
const names = (AdjustType: number) => kindsOf(AdjustType).map(({ name }) => name)

test('a sheet shows the prices of its bits, and the purchase price only to some', () => {
  expect(names(2 ** 15 - 1)).toHaveLength(15)
  // The bits 0, 1, 4, 8 and 14 pick the entries at these places in `retailKinds`, so reordering
  // that list would change what stored sheets mean.
  expect(names(1 + 2 + 16 + 256 + 16_384)).toEqual([
    '进货价',
    '零售价',
    '会员价2',
    '批发价',
    '扣率%',
  ])
  session.hasInPriceGrant = false
  expect(names(3)).toEqual(['零售价'])
})

// A price of null is dropped and gets no old price either, while a rate of 0 counts as told and is
// kept.
test('a goods begins at its old prices, without those that it does not tell', () => {
  const told = { Id: 9, ItemId: 9, SalePrice: 12.5, MinPrice: null, NewJointRate: 0 }
  expect(beginLine(told, retailKinds)).toEqual({
    Id: 0,
    ItemId: 9,
    SalePrice: 12.5,
    OrgSalePrice: 12.5,
    NewJointRate: 0,
    NewOrgJointRate: 0,
  })
})

// The change is measured against the old price, the margin against the new one: (12 - 10) / 10 is
// 20 %, (12 - 9) / 12 is 25 %. Where the divisor would be 0, the result is 0.
test.each([
  { before: 10, now: 12, purchase: 9, change: 20, margin: 25 },
  { before: 8, now: 8, purchase: 10, change: 0, margin: -25 },
  { before: 8, now: 0, purchase: 5, change: -100, margin: 0 },
  { before: 0, now: 6, purchase: 6, change: 0, margin: 0 },
])('from $before to $now: a change of $change %, a margin of $margin %', (row) => {
  const prices = line({ OrgSalePrice: row.before, SalePrice: row.now, PurcPrice: row.purchase })
  const kinds = kindsOf(3)
  const [purchase, sale] = kinds
  if (!purchase || !sale) throw new Error('The kinds are missing')
  expect(changeOf(prices, sale)).toBe(row.change)
  expect(marginOf(prices, sale, kinds)).toBe(row.margin)
  // Nobody learns it where the purchase price isn't shown, and it has none itself.
  expect(marginOf(prices, sale, [sale])).toBeUndefined()
  expect(marginOf(prices, purchase, kinds)).toBeUndefined()
})
