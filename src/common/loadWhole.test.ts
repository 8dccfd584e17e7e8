/*
 * Runs `loadWhole` on a paged list that changes once, between its first two pages.
 */
import { expect, test } from 'vitest'
import { loadWhole } from './loadWhole'
import type { PageQuery } from './pages'

/** A list of 25 goods, by tens. `meanwhile` happens after the first page has been told. */
function createShop(meanwhile: (order: number[]) => void) {
  const order = Array.from({ length: 25 }, (_, index) => index + 1)
  let isFirst = true
  return async ({ PageIndex }: PageQuery) => {
    const rows = order.slice(PageIndex * 10, PageIndex * 10 + 10).map((Id) => ({ Id }))
    if (isFirst) meanwhile(order)
    isFirst = false
    return { Code: rows.length > 0 ? 0 : 1, Data: null, rows }
  }
}

test('while one goods overtakes another, none is lost and none counts twice', async () => {
  // Swaps 10 and 11 once page 0 has given 1 to 10, so page 1 brings 10 again and lacks 11: 19
  // distinct rows, not 20, which starts the second try.
  const load = createShop((order) => order.splice(9, 2, 11, 10))
  const ids = (await loadWhole(load))?.rows.map(({ Id }) => Id) ?? []
  expect([ids.length, new Set(ids).size]).toEqual([25, 25])
})

test('a page that fails leaves no part of the list', async () => {
  // Only ten goods remain, so page 1 is empty and its Code 1 answer replaces the rows gathered.
  const load = createShop((order) => order.splice(10))
  expect(await loadWhole(load)).toMatchObject({ Code: 1, rows: [] })
})
