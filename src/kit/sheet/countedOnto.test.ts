/*
 * Checks how a stored document and a cart merge after both have moved on from known states: which
 * lines stay, which entries win, and which counts may need adding up. Small builders turn numbers,
 * or texts such as "71:3 72:1", into lines, and results are reduced to ids and quantities again
 * for comparison.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { countedOnto, countedTwice, hasArrived, totalOf } from './countedOnto'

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
  const lines = [
    ...count({ 1: 6, 2: 5, 3: 6 }),
    ...count({ 8: 1, 9: 1 }).map((line) => ({ ...line, Id: line.ItemId })),
  ]
  const now = count({ 1: 5, 2: 7, 3: 7, 4: 5, 5: 7, 6: 7, 9: 7 })
  for (const line of now) line.Id = Number(line.Id) + shift
  const merged = countedOnto(now, lines, [stored])
  // Goods 4, removed here and stored with its known 5, goes; goods 5 stays because its stored 7 is
  // new. Goods 9, added on both sides, becomes one line with the 1 from here. Goods 8 stands only
  // in the cart and comes last.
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
    'a package, but no quantity that others have changed',
    { PackageFactor: 12, PackageUnit: '箱' },
    { Qty: 1, subTotalPrice: 10 },
    { Qty: 1, PackageFactor: 12, PackageUnit: '箱', subTotalPrice: 10 },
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
  // The known state is the untouched line of 4 at 10, so differences from it show who changed
  // what. In the first case 9 from here meets 6 from there, and the subtotal becomes 6 × 9 = 54.
  const [merged] = countedOnto([line(now)], [line(here)], [[line()]])
  expect(merged).toMatchObject(expected)
})

test('goods that are new on both sides keep what only one has entered', () => {
  const here = line({ Id: 1, Qty: 1, Price: 9, Memo: '', OtherQty: 0 })
  // Without a known line to compare with, an empty memo and a 0 from here must not wipe out what
  // is stored. The merged line keeps the stored id 71.
  const [merged] = countedOnto([line({ Memo: '易碎', OtherQty: 2 })], [here], [[]])
  expect(merged).toMatchObject({ Id: 71, Qty: 1, Price: 9, Memo: '易碎', OtherQty: 2 })
})

/** "71:3 72:1" are line 71 with 3 of a goods, and line 72 with 1 of the same. */
const linesOf = (text: string) =>
  text.split(' ').flatMap((part) => {
    const [Id, Qty] = part.split(':').map(Number)
    // An empty text splits into one empty part, whose number is 0, so it yields no lines.
    return Id ? line({ Id, Qty }) : []
  })
const textOf = (lines: DocumentLine[]) => lines.map(({ Id, Qty }) => `${Id}:${Qty}`).join(' ')

test.each([
  ['one is counted here and removed there', ['71:4 72:12'], '72:12', '71:5 72:12', '72:12 71:5'],
  ['one is removed here, and the other one there', ['71:5', '71:5 72:5'], '72:5', '71:5', ''],
  [
    'both are counted here and removed there',
    ['71:3 72:1', '71:1 72:1'],
    '',
    '71:1 72:2',
    '71:1 72:2',
  ],
  [
    'one is removed here, and both are put in anew there',
    ['71:3 72:4'],
    '81:3 82:4',
    '72:4',
    '82:4',
  ],
  [
    'one is removed here, as was sent in vain, and both are put in anew there',
    ['71:3 72:4', '72:4'],
    '81:3 82:4',
    '72:4',
    '82:4',
  ],
  [
    'one is removed here, as was stored unheard, and the other one is put in anew there',
    ['72:4', '71:3 72:4'],
    '82:4',
    '72:6',
    '82:6',
  ],
])('of two lines of one goods, %s', (_, known, now, here, due) => {
  // Lines of one goods must not be confused: in the second case 72 goes as removed here and 71 as
  // removed there, which leaves nothing.
  const told = [linesOf(now), linesOf(here), known.map(linesOf)] as const
  expect(textOf(countedOnto(...told))).toBe(due)
  expect(countedTwice(...told)).toEqual([])
})

// Both lines were 0 and were sent as 1 and 7. A stored 1 shows that they arrived, a stored 0 that
// they didn't, and 2 and 4 match neither.
test.each([
  [[0, 4], false],
  [[1, 4], true],
  [[2, 4], undefined],
])('two lines of one goods that are stored as %j tell of what was sent: %j', (stored, due) => {
  const count = (quantities: number[]) => quantities.map((Qty, row) => line({ Id: 71 + row, Qty }))
  expect(hasArrived(count([1, 7]), count([0, 0]), count(stored))).toBe(due)
})

/** What stands on the one line that there is; nothing for none. */
type Count = number | { uncounted: number } | { agreed: number }

const counted = (count?: Count, AskedQty?: number) => {
  if (count === undefined) return []
  if (typeof count === 'number') return [line({ Qty: count, AskedQty })]
  return 'agreed' in count
    ? [line({ Qty: count.agreed, Amount: 9.9 })]
    : [line({ Qty: count.uncounted, isUncounted: true, AskedQty })]
}

// Without a `sum`, no double count may be reported. In the second row both began with 2, 6 is
// stored and 3 was counted here: 3 is due, and together they make 6 + 3 - 2 = 7.
test.each<[known: (Count | undefined)[], now?: Count, here?: Count, due?: number, sum?: number]>([
  [[2], 6, 2, 6],
  [[2], 6, 3, 3, 7],
  [[2], 3, 3, 3, 4],
  [[2, 3], 3, 2, 2],
  [[2, 3], 2, 3, 3],
  // Whoever comes in between has gone on from what was sent.
  [[3, 2], 5, 3, 3, 5],
  [[{ uncounted: 10 }], 10, 10, 10],
  [[{ uncounted: 3 }], 1, 3, 3, 4],
  [[{ uncounted: 3 }], { uncounted: 3 }, 2, 2],
  // What was counted to just what was asked for.
  [[2, 3], { uncounted: 3 }, 4, 4],
  [[2], { uncounted: 3 }, 4, 4, 5],
  [[3], 5, undefined, 5],
  [[3], undefined, 3, undefined],
  [[3], undefined, 4, 4],
  [[undefined], 5, 1, 1, 6],
  // None has come, say some.
  [[{ uncounted: 0 }], 4, 0, 0, 4],
  // For an amount that was agreed here.
  [[4], 6, { agreed: 4 }, 4, 6],
  [[4, { agreed: 4 }], 4, { agreed: 4 }, 4],
  // Both have corrected it.
  [[4], 1, 1, 1],
  [[9], 2, 3, 3],
])(
  'of what is known as %j, stored as %j and counted here as %j, %j is due',
  (known, now, here, due, sum) => {
    const [begun] = known
    // What was asked for comes from a first state that is uncounted, and goes onto the cart's
    // line, where `countedTwice` reads it. With 10 asked for and 10 on both sides, no sum is
    // reported.
    const asked = typeof begun === 'object' && 'uncounted' in begun ? begun.uncounted : undefined
    // Given to `map` directly, `counted` would take the index for `AskedQty`.
    const states = known.map((count) => counted(count))
    const [stored, cart] = [counted(now), counted(here, asked)]
    const merged = countedOnto(stored, cart, states)
    expect(merged.map(({ Qty }) => Qty)).toEqual(due === undefined ? [] : [due])
    const twice = countedTwice(stored, cart, states)
    expect(twice.map(totalOf)).toEqual(sum === undefined ? [] : [sum])
  },
)
