/*
 * Checks how `catchUp` merges three states of a document: what is stored now, what the cart began
 * with, and what it holds. A quantity changed here wins; one left alone here follows the store.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { catchUp } from './catchUp'

const line = (Id: number | undefined, ItemId: number, Qty: number): DocumentLine => ({
  Id,
  ItemId,
  ItemCode: '',
  ItemName: '',
  Price: 1,
  Qty,
})
const began = [line(71, 1, 5), line(72, 2, 5), line(73, 3, 5)]

// In the first case goods 3 began with 5 and were changed on both sides, to 8 there and 7 here, so
// 7 stays. In the last, both added goods 6: the line takes the stored `Id` 74 and the cart's
// quantity 2, not the sum of 3.
test.each<[string, now: DocumentLine[], cart: DocumentLine[], [number?, number?, number?][]]>([
  [
    'each keeps what they have entered',
    [line(71, 1, 5), line(72, 2, 8), line(73, 3, 8)],
    [line(71, 1, 6), line(72, 2, 5), line(73, 3, 7)],
    [
      [71, 1, 6],
      [72, 2, 8],
      [73, 3, 7],
    ],
  ],
  [
    'goods that were added here or there stay, and those that were taken out here go',
    [...began, line(74, 4, 1)],
    [line(71, 1, 5), line(73, 3, 5), line(undefined, 6, 2)],
    [
      [71, 1, 5],
      [73, 3, 5],
      [74, 4, 1],
      [undefined, 6, 2],
    ],
  ],
  [
    'goods that were taken out there go, unless they were counted here since',
    [line(71, 1, 5)],
    [line(71, 1, 5), line(72, 2, 5), line(73, 3, 9)],
    [
      [71, 1, 5],
      [73, 3, 9],
    ],
  ],
  [
    'goods that both have added are one line',
    [...began, line(74, 6, 1)],
    [...began, line(6, 6, 2)],
    [
      [71, 1, 5],
      [72, 2, 5],
      [73, 3, 5],
      [74, 6, 2],
    ],
  ],
])('%s', (_, now, cart, expected) => {
  const lines = catchUp(now, began, cart)
  expect(lines.map(({ Id, ItemId, Qty }) => [Id, ItemId, Qty])).toEqual(expected)
})
