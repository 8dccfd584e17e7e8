/*
 * These tests write recognised tables as plain rows and check which lines come out of them.
 * `tablesOf` turns the rows into what a back end would send, and `read` then takes the way of the
 * screens: headings are found, fields bound to them, cells collected and rows read. What is
 * expected covers units, prices with their doubts, and rows left out for want of a code.
 */
import { expect, test } from 'vitest'
import { columnsOf, fileFields, headingFor, headingsOf, receiptFields } from './OCRBind/binding'
import { getOCRResultTables, readRows, rowsWithoutCode } from './ocr'

type Cell = string | { words: string; columns: number[] }

/** Tables, each by its rows. Cells that cover several columns name them. */
const tablesOf = (...tables: Cell[][][]) =>
  getOCRResultTables({
    words_region_list: tables.map((rows) => ({
      type: 'table',
      words_block_list: rows.flatMap((cells, row) =>
        cells.map((cell, column) => ({
          rows: [row],
          // Back ends leave out what is empty.
          ...(typeof cell === 'string' ? { words: cell || undefined, columns: [column] } : cell),
        })),
      ),
    })),
  }) ?? []

/** What is read where nobody binds anything by hand. */
function read(tables: ReturnType<typeof tablesOf>, fields = receiptFields) {
  // Headings come first, as both the binding and the unit of each column rest on them.
  const headings = headingsOf(tables)
  const columns = columnsOf(
    tables,
    fields.flatMap((field) => {
      const heading = headingFor(field, headings)
      // A field without a heading is dropped, so `readRows` sees no column for it, which is not
      // the same as an empty one.
      return heading ? [[field.key, heading.columns]] : []
    }),
  )
  return { headings, rows: readRows(columns), leftOut: rowsWithoutCode(columns, tables) }
}

test('the first row names the columns of all tables, and every other row is a line', () => {
  const { headings, rows, leftOut } = read(
    tablesOf(
      [
        ['货号', '品名', '数量', '数量', '单价'],
        ['690 123', '可乐', '12件', '1', '-3.50'],
        ['A-01_x', '雪碧', '-2', '1', '1.2.3'],
        ['模糊！', '果汁', '5', '1', '4'],
        ['合 计', '', '5', '1', ''],
      ],
      [['6905', '红茶', '1,200', '1', '']],
    ),
  )
  // Five rows below the heading give three lines, since "模糊！" and "合 计" are no codes. "690 123"
  // loses its blank, and a price loses its minus while a quantity keeps it.
  expect(rows).toMatchObject([
    { ItemCode: '690123', ItemName: '可乐', Qty: 12, UnitName: '件', Price: 3.5 },
    // These have to be corrected: the operator sees no quantity that nobody wrote.
    { ItemCode: 'A-01_x', Qty: -2, Price: undefined },
    { ItemCode: '6905', Qty: undefined },
  ])
  // Only the "模糊！" row counts. The total has numbers and no code either, but is known by its first
  // word once the blank is gone.
  expect(leftOut).toBe(1)
  // Whichever of the two is chosen, it brings the other.
  const [boxes] = headingsOf(tablesOf([['箱数', '瓶数']]))
  // Both headings come down to "数" and each names a unit, so they are joined as one quantity.
  expect(boxes?.columns).toMatchObject([{ unit: '箱' }, { unit: '瓶' }])
  // Each of two columns of one name can be chosen.
  const twins = headings.filter(({ Name }) => Name === '数量')
  // Without units the two can't be told apart as parts of one quantity, so each keeps its own
  // column.
  expect(twins.map(({ columns }) => columns)).toMatchObject([[{ at: 2 }], [{ at: 3 }]])
})

/**
 * Has to stand last in its row: a plain cell after it would take column 2 from its position and
 * collide with it.
 */
const both = { words: '数量', columns: [1, 2] }

// A zero gives way to the other column, so "0" and "6" are 6 bottles, while "5" and "6" leave the
// quantity open. A smudged price is reckoned from the amount, 84 / 24 = 3.5. A price for a kilo is
// halved for 斤: 9 becomes 4.5. The narrow heading takes in column 2, because "散瓶" stands below and
// no heading above, and ends before "单价".
test.each<[what: string, table: Cell[][], row: object]>([
  [
    'a unit',
    [
      ['货号', '计量单位', '数 量'],
      ['1', '箱', '2'],
    ],
    { Qty: 2, UnitName: '箱' },
  ],
  [
    'a unit in the heading',
    [
      ['货号', '数量（箱）'],
      ['1', '2'],
    ],
    { Qty: 2, UnitName: '箱' },
  ],
  [
    'a unit behind a stroke',
    [
      ['货号/条码', '数量/箱', '单价/箱'],
      ['1', '2', '36'],
    ],
    { Qty: 2, UnitName: '箱', Price: 36 },
  ],
  [
    'a unit beside the price alone',
    [
      ['货号', '数量', '单价', '金额￥'],
      ['1', '2', '36/箱', '72'],
    ],
    { Qty: 2, UnitName: '箱', Price: 36, Doubts: {} },
  ],
  [
    'an amount',
    [
      ['货号', '数量', '金 额(元)'],
      ['1', '2', '99.00'],
    ],
    { Amount: 99 },
  ],
  [
    'boxes',
    [
      ['货号', both],
      ['', '箱', '瓶'],
      ['1', '5', ''],
    ],
    { Qty: 5, UnitName: '箱' },
  ],
  [
    'bottles',
    [
      ['货号', both],
      ['', '箱', '瓶'],
      ['1', '0', '6'],
    ],
    { Qty: 6, UnitName: '瓶' },
  ],
  [
    'boxes and bottles below a narrow heading',
    [
      ['货号', '数量', '', '单价'],
      ['', '整件', '散瓶', ''],
      ['1', '', '6', '2'],
      ['2', '5', '6', '2'],
    ],
    { Qty: 6, UnitName: '散瓶', Price: 2 },
  ],
  [
    'boxes and bottles',
    [
      ['货号', both],
      ['', '箱', '瓶'],
      ['1', '5', '6'],
    ],
    { Qty: undefined },
  ],
  [
    'both by name',
    [
      ['货号', '数量(箱)', '数量(瓶)'],
      ['1', '5', '6'],
    ],
    { Qty: undefined },
  ],
  [
    'thousands',
    [
      ['货号', '数量', '单价'],
      ['1', '2', '1,200'],
    ],
    { Price: 1200, Doubts: {} },
  ],
  [
    'a smudged price',
    [
      ['货号', '数量', '单价'],
      ['1', '24', '3.5O'],
      ['2', '1', '4'],
    ],
    { Price: undefined, Doubts: { Price: 'unread' } },
  ],
  [
    'a smudged price beside an amount',
    [
      ['货号', '数量', '单价', '金额'],
      ['1', '24', '3.5O', '84'],
    ],
    { Price: 3.5, Doubts: { Price: 'reckoned' } },
  ],
  [
    'no prices at all',
    [
      ['货号', '数量', '单价'],
      ['1', '24', '-'],
    ],
    { Price: undefined, Doubts: { Price: 'unprinted' } },
  ],
  [
    'amounts alone',
    [
      ['货号', '数量', '金额'],
      ['1', '24', '84'],
    ],
    { Price: 3.5, Doubts: { Price: undefined } },
  ],
  [
    'amounts alone, one of them smudged',
    [
      ['货号', '数量', '金额'],
      ['1', '24', '8A'],
      ['2', '24', '84'],
    ],
    { Price: undefined, Doubts: { Price: 'unread' } },
  ],
  [
    'bottles at the price of a box',
    [
      ['货号', '数量', '单价'],
      ['1', '24瓶', '36.00/箱'],
    ],
    { Price: undefined, Doubts: { Price: 'unread' } },
  ],
  [
    'pounds at the price of a kilo',
    [
      ['货号', '数量', '单价(元/公斤)'],
      ['1', '5斤', '9'],
    ],
    { Price: 4.5 },
  ],
])('%s', (_, table, row) => {
  // Only the first line is compared. Further rows are there for what they say about the column,
  // such as a readable price beside a smudged one.
  expect(read(tablesOf(table)).rows[0]).toMatchObject(row)
})

test('lists of new goods may tell the unit beside the price alone', () => {
  // There is no column for quantity or unit. The heading gives "kg", the cell becomes "9.8/kg",
  // and the unit of the line is taken from that price.
  const table = [
    ['货号', '品名', '售价(元/kg)'],
    ['1', '苹果', '9.8'],
  ]
  const { rows } = read(tablesOf(table), fileFields)
  expect(rows).toMatchObject([{ UnitName: 'kg', SalePrice: 9.8, Doubts: { SalePrice: undefined } }])
})

// A field's own name goes before all others, so "进价" beats "单价" for `PurcPrice`. Among the others
// the last in the field's list wins, wherever it stands on the paper: for `Price` that is "单价",
// which is listed after "进价".
test.each([
  ['Price', receiptFields, ['进价', '单价'], '单价'],
  ['SalePrice', fileFields, ['零售价', '特价'], '特价'],
  ['PurcPrice', fileFields, ['单价', '进价'], '进价'],
  ['Code', fileFields, ['名称'], undefined],
] as const)('%s is found under what papers call it', (key, fields, names, expected) => {
  // One row is enough, as headings are read from the first row alone.
  const headings = headingsOf(tablesOf([[...names]]))
  const field = fields.find((one) => one.key === key)
  expect(field && headingFor(field, headings)?.Name).toBe(expected)
})
