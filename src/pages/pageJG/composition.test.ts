/*
 * Checks how components are reckoned from a composition and how the unit cost is rounded. Both are
 * called directly, without screens or a backend; the precision they round to comes from the
 * session, which is therefore reset before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { resetSession, session } from '@/common/session'
import type { Component } from '@/services/packageSplitSheet'
import { componentsFor, unitCost } from './composition'

beforeEach(resetSession)

const goods = (ItemId: number) => ({ ItemId, ItemCode: `${ItemId}`, ItemName: `商品${ItemId}` })
const component = (ItemId: number, RecipeQty: number): Component => ({
  ...goods(ItemId),
  RecipeQty,
  Qty: RecipeQty,
  CostPrice: 4,
  Price: '',
})
const line = (ItemId: number, Qty: number): DocumentLine => ({
  ...goods(ItemId),
  Qty,
  Price: 3,
  Memo: '切片',
})

// Each row gives the lines already there, the number made, and the expected ItemId, Qty, Price and
// Memo. Making 5 at 0.5 apiece gives 2.5. Lines already there come first, in their order, and new
// ones follow.
test.each<[string, DocumentLine[], made: number, lines: unknown[]]>([
  [
    'new lines cost what the goods costs',
    [],
    3,
    [
      [1, 1.5, 4, ''],
      [2, 6, 4, ''],
    ],
  ],
  [
    'lines keep price and memo, and stay without a place in the composition',
    [line(9, 1), line(1, 1)],
    5,
    [
      [9, 1, 3, '切片'],
      [1, 2.5, 3, '切片'],
      [2, 10, 4, ''],
    ],
  ],
])('%s', (_, lines, made, expected) => {
  const components = componentsFor([component(1, 0.5), component(2, 2)], lines, made)
  expect(components.map(({ ItemId, Qty, Price, Memo }) => [ItemId, Qty, Price, Memo])).toEqual(
    expected,
  )
})

test('quantities round like decimals, and nothing made has no cost', () => {
  // Rounding takes its number of decimals from these masks, here two.
  session.sysSetting = {
    PriceFormat: '#########0.00',
    QtyFormat: '#########0.00',
    AmountFormat: '#########0.00',
    Type: 'standard',
  }
  // As a number 1.005 lies below the half.
  expect(componentsFor([component(1, 0.335)], [], 3)[0]?.Qty).toBe(1.01)
  // 10 / 3 is cut to 3.33; a division by zero would give Infinity, so zero made is answered with
  // 0.
  expect([unitCost(10, 3), unitCost(10, 0)]).toEqual([3.33, 0])
})
