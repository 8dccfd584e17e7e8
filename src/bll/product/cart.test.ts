/*
 * Tests the cart of a document together with the list of goods found, since a screen shows the
 * same line in both. The tests build lines with a helper, pass them through cart and list as a
 * screen would, and compare what is left. The session is reset before each test because a cart's
 * limit comes from it, and one test changes that setting.
 */
import { beforeEach, expect, test } from 'vitest'
import { reactive, watchEffect } from 'vue'
import { resetSession, session } from '@/common/session'
import { AllowNagativeCart, Cart, cartTotals } from './cart'
import type { DocumentLine } from './line'
import { AllowNagativeList, List } from './list'

/**
 * Without amounts of its own a line is worth Qty × 2, unless `more`, spread last, overrides the
 * price.
 */
const line = (ItemId: number, Qty: number, more: Partial<DocumentLine> = {}): DocumentLine => ({
  ItemId,
  ItemCode: `6901000${ItemId}`,
  ItemName: `商品${ItemId}`,
  Price: 2,
  Qty,
  ...more,
})
const quantities = (lines: DocumentLine[]) => lines.map(({ ItemId, Qty }) => [ItemId, Qty])

beforeEach(resetSession)

/**
 * Opens the drawer, so that a test can see it close.
 */
function cartWith(...lines: DocumentLine[]) {
  const cart = new Cart('PO')
  cart.setValue(lines)
  cart.showCartDetailPopover()
  return cart
}

// The options are `deep`, `withOtherQty` and `keepZero`, and the cart starts with 5 of goods 1.
// With Qty 0 and OtherQty 5 the total is 0 and the line is deleted, but with `withOtherQty` it is
// 5 and the line stays at Qty 0. `keepZero` concerns known lines only, so new goods 2 without
// quantity stay out in spite of it.
test.each<[string, DocumentLine, [boolean?, boolean?, boolean?], number[][]]>([
  [
    'a new line joins',
    line(2, 1),
    [],
    [
      [1, 5],
      [2, 1],
    ],
  ],
  ['a new line without quantity stays out', line(2, 0), [false, false, true], [[1, 5]]],
  ['a new negative line stays out', line(2, -1), [], [[1, 5]]],
  ['a known line may become negative', line(1, -1), [], [[1, -1]]],
  ['a known line of 0 leaves', line(1, 0), [], []],
  ['gifts alone do not hold it', line(1, 0, { OtherQty: 5 }), [], []],
  ['gifts hold it where they count', line(1, 0, { OtherQty: 5 }), [false, true], [[1, 0]]],
  ['lines of 0 may be kept', line(1, 0), [false, false, true], [[1, 0]]],
])('%s', (_, changed, options, expected) => {
  const cart = cartWith(line(1, 5))
  cart.updateCartItem(changed, ...options)
  expect(quantities(cart.carts)).toEqual(expected)
  expect(cart.showCartDetail).toBe(expected.length > 0)
})

test('a change brings quantity and amounts along, a deep one the whole line', () => {
  const cart = cartWith(line(1, 5, { Memo: '冷藏', subTotalPrice: 10 }))
  cart.updateCartItem(line(1, 6, { Memo: '', subTotalPrice: 12 }))
  expect(cart.carts[0]).toMatchObject({ Qty: 6, Memo: '冷藏', subTotalPrice: 12 })

  const edited = line(1, 7, { Memo: '常温' })
  cart.updateCartItem(edited, true)
  // The cart must hold a copy, which a later change to the caller's line can't reach.
  edited.Qty = 99
  expect(cart.carts).toEqual([line(1, 7, { Memo: '常温' })])
})

test('a document that holds the same goods twice keeps its lines apart', () => {
  const cart = cartWith(line(1, 5, { Id: 71 }), line(1, 8, { Id: 72 }))
  cart.updateCartItem(line(1, 9, { Id: 72 }), true)
  expect(quantities(cart.carts)).toEqual([
    [1, 5],
    [1, 9],
  ])

  // The row of a search shows one of them, and changes that one alone, even after it has gone.
  const list = new List()
  list.searchGoods = [line(1, 0, { Id: 1 })]
  list.fillCount(cart.carts)
  list.updateListItem(line(1, 9, { Id: 72 }))
  expect(list.searchGoods).toMatchObject([{ Id: 71, Qty: 5 }])
  for (const Qty of [0, 2]) cart.updateCartItem(line(1, Qty, { Id: list.searchGoods[0]?.Id }))
  expect(cart.carts).toMatchObject([
    { Id: 72, Qty: 9 },
    { Id: 71, Qty: 2 },
  ])
})

test('a full document takes changes, but no new line', () => {
  // Must be set before the cart is made, as the constructor reads the limit once.
  session.SheetLimitOptionList = [{ SheetType: 'PO', MaxRowNum: '2' }]
  const cart = cartWith(line(1, 1), line(2, 1))
  expect(cart.jugeMoreThanLimitBeforeAddCarts(line(2, 5))).toBe(false)
  expect(cart.jugeMoreThanLimitBeforeAddCarts(line(3, 1))).toBe(true)
  expect(new Cart().limit).toBe(300)
})

test('clearing can keep lines, closes the drawer, and an empty one does not open', () => {
  const cart = cartWith(line(12, 1), line(13, 1), line(15, 1))
  const list = new List()
  list.searchGoods = [line(13, 1), line(15, 1)]
  cart.clearCart([15, 12])
  // Unlike the cart, the list keeps its rows and only sets those not named to 0.
  list.clearList([15, 12])
  expect(quantities(cart.carts)).toEqual([
    [12, 1],
    [15, 1],
  ])
  expect(quantities(list.searchGoods)).toEqual([
    [13, 0],
    [15, 1],
  ])
  expect(cart.showCartDetail).toBe(false)
  cart.clearCart()
  cart.showCartDetailPopover()
  expect([cart.carts, cart.showCartDetail]).toEqual([[], false])
})

test('the rows found show what the cart holds', () => {
  const list = new List()
  list.searchGoods = [line(1, 0, { Memo: '旧', UnitName: '瓶' }), line(2, 0)]
  const inCart = {
    Price: 3,
    subTotalPrice: 12,
    subTotalSalePrice: 20,
    ProductionDate: '2026-01-02',
  }
  // The ItemId is text here and must still match the row's number. The row's old Memo gives way to
  // the cart line's missing one, while its UnitName stays.
  list.fillCount([{ ...line(1, 4, { ...inCart, LeastQty: 2 }), ItemId: '1' as unknown as number }])
  expect(list.searchGoods).toEqual([
    { ...line(1, 4), ...inCart, LeastQty: 2, OtherQty: 0, UnitName: '瓶' },
    line(2, 0),
  ])
  list.addQty()
  expect(list.searchGoods[0]?.Qty).toBe(5)
})

test('where any quantity is allowed, lines come and go by their mark', () => {
  const cart = new AllowNagativeCart('CH')
  const list = new AllowNagativeList()
  list.searchGoods = [line(1, 0), line(2, 3)]
  const counted = line(1, 0)
  // This sets isInCart on `counted` itself, so the cart must come before the list, which takes the
  // mark from the same object.
  cart.updateCartItem(counted)
  list.updateListItem(counted)
  list.fillCount(cart.carts)
  cart.updateCartItem(line(1, -2))
  expect(cart.carts).toEqual([line(1, -2, { isInCart: true })])
  expect(list.searchGoods).toMatchObject([{ isInCart: true }, line(2, 3)])

  cart.showCartDetailPopover()
  cart.deleteCartItem(counted)
  list.resetListItem(counted)
  expect([cart.carts, cart.showCartDetail]).toEqual([[], false])
  expect(list.searchGoods[0]).toMatchObject({ Qty: 0, isInCart: false })
})

test('totals follow the cart', () => {
  const cart = reactive(new Cart())
  const seen: number[] = []
  // With a sync flush the effect runs within the change, so `seen` shows that one added line
  // recomputes the total once: 3 × 2 = 6.
  watchEffect(() => seen.push(cartTotals(cart).totalPrice), { flush: 'sync' })
  cart.updateCartItem(line(1, 3))
  expect(seen).toEqual([0, 6])
})

test.each<[Parameters<typeof cartTotals>[1], object]>([
  [{}, { totalCount: 3.01, totalPrice: 8.02, totalPrice2: 6.02 }],
  [
    { amountName: 'subTotalPrice', amountName2: 'Amount' },
    { totalPrice: 7.5, totalPrice2: 0 },
  ],
  [{ qtyName: 'CheckQty' }, { totalCount: 2, totalPrice: 4 }],
])('totals by %j', (fields, totals) => {
  const carts = [
    line(1, 1.005, { SalePrice: 2, subTotalPrice: 7.5, CheckQty: 2 }),
    line(2, 2.004, { SalePrice: 2, Price: 3 }),
    line(3, 0, { Price: '' }),
  ]
  expect(cartTotals({ carts }, fields)).toMatchObject(totals)
})
