/*
 * Checks how edits are merged into a record that others have changed meanwhile.
 */
import { expect, test } from 'vitest'
import { changedOnto } from './changedOnto'

test('what was changed here lies over what others have made of the record, with all that belongs to it', () => {
  type Goods = Record<string, unknown>
  const opened: Goods = { name: '可乐', price: 5, cost: 3, supplier: 1, way: '经销', tags: ['a'] }
  const here = { ...opened, price: '5', cost: 4, supplier: 2, memo: '', tags: ['a', 'b'] }
  const now = { ...opened, name: '雪碧', price: 9, cost: 8, way: '联营', tags: [], memo: '急' }
  // Price '5' equals 5 as text, so 9 stays; an empty memo equals none. The changed supplier brings
  // its `way` along.
  expect(
    changedOnto(now, here, opened, [
      ['supplier', 'way'],
      ['name', 'price'],
    ]),
  ).toEqual({
    name: '雪碧',
    price: 9,
    cost: 4,
    supplier: 2,
    way: '经销',
    tags: ['a', 'b'],
    memo: '急',
  })
})
