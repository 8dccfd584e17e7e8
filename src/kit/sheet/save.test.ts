/*
 * Checks how `diffLines` parts a cart into added, modified and deleted lines. Carts go in as short
 * texts and the results are turned back into such texts, so the order within each list counts too.
 * Quantity and price are the same everywhere, so a line that stays is expected among the modified
 * even when nothing in it differs.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { diffLines } from './save'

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
  // Each case names just the lists that it fills, and the others must be empty.
  expect(changes).toEqual({ added: '', modified: '', deleted: '', ...expected })
})
