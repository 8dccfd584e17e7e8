/*
 * Checks what a shipment sends to be stored: which lines keep their ids, which go and come again,
 * and how numbers are written. Lines are given and compared as short texts of ids, in the order in
 * which they are sent.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { shipmentRecord } from './shipmentRecord'

const header = { BranchId: 1, DBranchId: 2, WarehouseId: 0, Memo: '' }

/** "71/1" is line 71 with goods 1. */
const linesOf = (text: string) =>
  text.split(' ').map((ids): DocumentLine => {
    const [Id, ItemId] = ids.split('/').map(Number)
    return { Id, ItemId: ItemId ?? 0, ItemCode: '', ItemName: '', Qty: 1, Price: 1 }
  })

// Goods that a search has found carry their own id in the place of a line's.
test.each([
  ['nothing changed', '71/1 72/2', '71/1 72/2', '71/1 72/2'],
  ['one removed, another appended', '71/1 72/2 73/3', '71/1 73/3 4/4', '71/1 73/3 0/4 72/0'],
  ['one added again behind a new one', '71/1 72/2', '72/2 4/4 1/1', '72/2 0/4 0/1 71/0'],
  ['two lines of one goods', '71/1 72/1 73/3', '72/1 4/4 73/3', '72/1 0/4 0/3 71/0 73/0'],
])('the order of the lines is kept: %s', (_, stored, cart, sent) => {
  const draft = { header, stored: linesOf(stored), lines: linesOf(cart), amount: 0 }
  // In the last case 73 stands behind the new goods 4. It is sent as new, 0/3, and its old line is
  // deleted by 73/0, after 71/0 for the line that was removed.
  const { SheetDetails } = shipmentRecord(draft)
  expect(SheetDetails.map(({ Id, ItemId }) => `${Id}/${ItemId}`).join(' ')).toBe(sent)
})

test('quantities and prices travel as texts, with the decimals of the tenant', () => {
  const [line] = linesOf('1/1') as [DocumentLine]
  // 6 pieces are 6 / 12 = 0.50 large units and 6 / 4 = 1.50 packages; 6 × 3.5 makes 21.00.
  const lines = [{ ...line, Qty: 6, Price: 3.5, PackFactor: 12, PackageFactor: 4 }]
  const { SheetDetails } = shipmentRecord({ header, stored: [], lines, amount: 21 })
  expect(SheetDetails).toMatchObject([
    { Qty: '6.00', Price: '3.5000', Amount: '21.00', LargeQty: '0.50', PackageQty: '1.50' },
  ])
})
