/*
 * Checks the order in which a search finds entries, including some without a name or code.
 */
import { expect, test } from 'vitest'
import type { Choice } from '@/common/pickers'
import { findChoices } from './findChoices'

const entries = [
  { Id: 1, Code: '301', Name: '晨光' },
  { Id: 2, Code: 'A3', Name: '3号仓' },
  { Id: 3, Name: '第3食品厂' },
  // The back end leaves some names out.
  { Id: 4, Code: '34' } as Choice,
  { Id: 5, Code: 'a', Name: '山野' },
]

// '3' is in both name and code of entry 2, which still comes once; 'A' doesn't find the code 'a'.
test.each([
  ['3', [2, 3, 1, 4]],
  ['A', [2]],
  ['', [1, 2, 3, 4, 5]],
])('%j finds names first, then codes, each entry once', (text, ids) => {
  expect(findChoices(entries, text).map(({ Id }) => Id)).toEqual(ids)
})
