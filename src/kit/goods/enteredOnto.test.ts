/*
 * Checks how enteredOnto merges lines entered here with the lines as they are now, both judged
 * against what they were before.
 */
import { expect, test } from 'vitest'
import { enteredOnto } from './enteredOnto'

const pricesOf = (prices: Record<string, number>) =>
  Object.entries(prices).map(([goods, price]) => ({ goods, price }))

test('what was entered here stands in lines that others have changed, and so do their lines', () => {
  // Untouched here, theirs takes the 7 and droppedThere goes. Left out here, dropped stays out
  // although it is 7 now.
  const before = pricesOf({ mine: 5, theirs: 5, both: 5, dropped: 5, droppedThere: 5 })
  const entered = pricesOf({ added: 6, mine: 6, theirs: 5, both: 6, droppedThere: 5 })
  const now = pricesOf({ mine: 5, theirs: 7, both: 7, dropped: 7, addedThere: 7, added: 7 })
  expect(enteredOnto(now, entered, before, ({ goods }) => goods)).toEqual(
    pricesOf({ added: 6, mine: 6, theirs: 7, both: 6, addedThere: 7 }),
  )
})

test('a line that both have changed has the changes of both', () => {
  // Sale and trade were changed here, so 6 and 2 win, even over the other trade of 1.
  const before = [{ goods: 1, sale: 5, member: 4, trade: 3 }]
  const entered = [{ goods: 1, sale: 6, member: 4, trade: 2 }]
  const now = [{ goods: 1, sale: 5, member: 3, trade: 1 }]
  const merged = enteredOnto(now, entered, before, ({ goods }) => goods)
  expect(merged).toEqual([{ goods: 1, sale: 6, member: 3, trade: 2 }])
})
