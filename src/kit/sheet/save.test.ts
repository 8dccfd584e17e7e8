import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { diffLines } from './save'

type Ids = [line: number | undefined, goods: number]

const linesOf = (ids: Ids[]): DocumentLine[] =>
  ids.map(([Id, ItemId]) => ({ Id, ItemId, ItemCode: '', ItemName: '', Qty: 1, Price: 1 }))

// Goods that a search has found carry their own id in the place of the line's.
test.each<
  [string, loaded: Ids[], cart: Ids[], Partial<Record<'added' | 'modified' | 'deleted', Ids[]>>]
>([
  [
    'a new goods',
    [[71, 1]],
    [
      [71, 1],
      [2, 2],
    ],
    { modified: [[71, 1]], added: [[undefined, 2]] },
  ],
  [
    'a removed goods',
    [
      [71, 1],
      [72, 2],
    ],
    [[72, 2]],
    { modified: [[72, 2]], deleted: [[71, 1]] },
  ],
  ['removed and found again', [[71, 1]], [[1, 1]], { modified: [[71, 1]] }],
  [
    'one of two lines with the same goods',
    [
      [71, 1],
      [72, 1],
    ],
    [[72, 1]],
    { modified: [[72, 1]], deleted: [[71, 1]] },
  ],
  [
    'both of them, one found again',
    [
      [71, 1],
      [72, 1],
    ],
    [
      [1, 1],
      [71, 1],
    ],
    {
      modified: [
        [72, 1],
        [71, 1],
      ],
    },
  ],
  [
    'a goods with the id of a line',
    [[5, 1]],
    [[5, 5]],
    { added: [[undefined, 5]], deleted: [[5, 1]] },
  ],
])('%s', (_, loaded, cart, expected) => {
  const changes = Object.entries(diffLines(linesOf(loaded), linesOf(cart)))
  expect(
    Object.fromEntries(
      changes.map(([kind, lines]) => [kind, lines.map(({ Id, ItemId }) => [Id, ItemId])]),
    ),
  ).toEqual({ added: [], modified: [], deleted: [], ...expected })
})
