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

test.each([
  ['', 0],
  [', also under new ids', 100],
])('what was counted here stands in a document that others have changed%s', (_, shift) => {
  const count = (quantities: Record<number, number>): DocumentLine[] =>
    Object.entries(quantities).map(([id, Qty]) => {
      const ItemId = Number(id)
      return { Id: 70 + ItemId, ItemId, ItemCode: '', ItemName: '', Qty, Price: 1 }
    })
  const stored = count({ 1: 5, 2: 5, 3: 5, 4: 5, 5: 5 })
  // Changed here, there and by both; removed here, and there counted anew.
  const lines = [...count({ 1: 6, 2: 5, 3: 6 }), ...linesOf('8/8 9/9')]
  const now = count({ 1: 5, 2: 7, 3: 7, 4: 5, 5: 7, 6: 7, 9: 7 })
  for (const line of now) line.Id = Number(line.Id) + shift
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

const line = (fields: Partial<DocumentLine> = {}): DocumentLine => ({
  Id: 71,
  ItemId: 1,
  ItemCode: '',
  ItemName: '',
  Qty: 4,
  Price: 10,
  subTotalPrice: 40,
  PackFactor: 12,
  PackageFactor: 1,
  ProductionDate: '2026-01-01',
  ValidityDays: 30,
  ...fields,
})

test.each<[string, ...Partial<DocumentLine>[]]>([
  [
    'a price, where others have changed the quantity',
    { Price: 9, subTotalPrice: 36 },
    { Qty: 6, subTotalPrice: 60 },
    { Qty: 6, Price: 9, subTotalPrice: 54 },
  ],
  [
    'a quantity, with its package',
    { Qty: 5, subTotalPrice: 50 },
    { Qty: 12, PackageFactor: 12, PackageUnit: '箱', Memo: '急', subTotalPrice: 120 },
    { Qty: 5, PackageFactor: 1, PackageUnit: undefined, Memo: '急', subTotalPrice: 50 },
  ],
  [
    'an amount, with its quantity and price',
    { Price: 8, Amount: 32, subTotalPrice: 32 },
    { Qty: 6, subTotalPrice: 60, OtherQty: 1 },
    { Qty: 4, Price: 8, subTotalPrice: 32, OtherQty: 1 },
  ],
  [
    'a shelf life, with its day',
    { ValidityDays: 60 },
    { ProductionDate: '2026-02-02', subTotalPrice: 39 },
    { ProductionDate: '2026-01-01', ValidityDays: 60, subTotalPrice: 39 },
  ],
  ['nothing', { OtherQty: 0, Memo: '', StockQty: 3 }, { OtherQty: 2 }, { OtherQty: 2, Qty: 4 }],
])('%s goes onto a line as it is now', (_, here, now, expected) => {
  const [merged] = countedOnto([line(now)], { lines: [line(here)], stored: [line()] })
  expect(merged).toMatchObject(expected)
})

test('a count that began at 0 is still there, unless somebody has counted', () => {
  const lines = (...quantities: number[]) =>
    quantities.map((Qty, index) => line({ Id: 71 + index, ItemId: index, Qty }))
  const sheet = { lines: lines(0, 5, 0, 0), stored: lines(5, 5, 5, 5) }
  const now = lines(5, 7, 7, 5).map((one, row) => ({
    ...one,
    Price: 9,
    Memo: row === 3 ? '齐' : '',
  }))
  const merged = countedOnto(now, sheet, lines(0, 0, 0, 0))
  expect(merged.map(({ Qty }) => Qty)).toEqual([0, 5, 7, 5])
})

test('what was entered for one of two lines stays with it, even if others have removed it', () => {
  const stored = [line(), line({ Id: 72, Qty: 12 })]
  const lines = [line({ Qty: 5 }), line({ Id: 72, Qty: 12 })]
  const merged = countedOnto(stored.slice(1), { lines, stored })
  expect(merged.map(({ Id, Qty }) => [Id, Qty])).toEqual([
    [72, 12],
    [undefined, 5],
  ])
})
