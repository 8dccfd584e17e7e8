/*
 * Checks that parents are climbed to the first level, and that a loop of them still comes to an
 * end.
 */
import { expect, test } from 'vitest'
import { topCategories } from './topCategories'

test('goods stand under the first level, even where categories name each other as parent', () => {
  const parents = { 1: 0, 2: 1, 3: 2, 4: 5, 5: 4 }
  const tops = topCategories(
    Object.entries(parents).map(([id, ParentId]) => ({
      Id: Number(id),
      Code: '',
      Name: '',
      ParentId,
    })),
  )
  expect([...tops].slice(0, 3).map(([id, { Id }]) => [id, Id])).toEqual([
    [1, 1],
    [2, 1],
    [3, 1],
  ])
  // The loop of 4 and 5 must only get entries.
  expect(tops.size).toBe(5)
})
