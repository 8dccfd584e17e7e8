import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { countedOnto, diffLines } from './save'

/** "71/1" is line 71 with goods 1, "-/1" a line without an id. */
const linesOf = (text: string) =>
  text.split(' ').map((ids): DocumentLine => {
    const [line, goods] = ids.split('/')
    const Id = line === '-' ? undefined : Number(line)
    return { Id, ItemId: Number(goods), ItemCode: '', ItemName: '', Qty: 1, Price: 1 }
  })

const textOf = (lines: DocumentLine[]) =>
  lines.map(({ Id = '-', ItemId }) => `${Id}/${ItemId}`).join(' ')

// Goods that a search has found carry their own id in the place of a line's.
test.each([
  ['a new goods', '71/1', '71/1 2/2', { modified: '71/1', added: '-/2' }],
  ['a removed goods', '71/1 72/2', '72/2', { modified: '72/2', deleted: '71/1' }],
  ['one removed and found again', '71/1', '1/1', { modified: '71/1' }],
  ['one of two lines removed', '71/1 72/1', '72/1', { modified: '72/1', deleted: '71/1' }],
  ['the first of two found again', '71/1 72/1', '1/1 72/1', { modified: '71/1 72/1' }],
  ['a goods with the id of a line', '5/1', '5/5', { added: '-/5', deleted: '5/1' }],
])('%s', (_, loaded, cart, expected) => {
  const { added, modified, deleted } = diffLines(linesOf(loaded), linesOf(cart))
  const changes = { added: textOf(added), modified: textOf(modified), deleted: textOf(deleted) }
  expect(changes).toEqual({ added: '', modified: '', deleted: '', ...expected })
})

test('what was counted here stands in a document that others have changed, and so do their lines', () => {
  const count = (quantities: Record<number, number>): DocumentLine[] =>
    Object.entries(quantities).map(([id, Qty]) => {
      const ItemId = Number(id)
      return { Id: 70 + ItemId, ItemId, ItemCode: '', ItemName: '', Qty, Price: 1 }
    })
  const stored = count({ 1: 5, 2: 5, 3: 5, 4: 5, 5: 5 })
  // Changed here, there and by both; removed here, and there counted anew.
  const lines = [...count({ 1: 6, 2: 5, 3: 6 }), ...linesOf('8/8 9/9')]
  const now = count({ 1: 5, 2: 7, 3: 7, 4: 5, 5: 7, 6: 7, 9: 7 })
  const merged = countedOnto(now, { lines, stored })
  expect(merged.map(({ ItemId, Qty }) => [ItemId, Qty])).toEqual([
    [1, 6],
    [2, 7],
    [3, 6],
    [5, 7],
    [6, 7],
    [9, 1],
    [8, 1],
  ])
})
