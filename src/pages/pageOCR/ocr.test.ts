import { expect, test } from 'vitest'
import { columnsOf, fileFields, headingFor, headingsOf, receiptFields } from './OCRBind/binding'
import { getOCRResultTables, readRows, rowsWithoutCode, type FieldKey } from './ocr'

/** Tables, each by its rows. */
const tablesOf = (...tables: string[][][]) =>
  getOCRResultTables({
    words_region_list: tables.map((rows) => ({
      type: 'table',
      words_block_list: rows.flatMap((texts, row) =>
        texts.map((words, column) => ({ words, rows: [row], columns: [column] })),
      ),
    })),
  }) ?? []

test('the first row names the columns of all tables, and every other row is a line', () => {
  const tables = tablesOf(
    [
      ['货号', '品名', '数量', '数量', '单价'],
      ['690 123', '可乐', '12件', '1', '-3.50'],
      ['A-01_x', '雪碧', '-2', '1', '1.2.3'],
      ['模糊！', '果汁', '5', '1', '4'],
    ],
    [['6905', '红茶', '1,200', '1', '']],
  )
  const headings = headingsOf(tables)
  const places = receiptFields.map((field): [FieldKey, number | undefined] => [
    field.key,
    headingFor(field, headings)?.column,
  ])
  const columns = columnsOf(tables, places)
  expect(readRows(columns)).toMatchObject([
    { ItemCode: '690123', ItemName: '可乐', Qty: 12, UnitName: '件', Price: 3.5 },
    // These have to be corrected: the operator sees no quantity that nobody wrote.
    { ItemCode: 'A-01_x', Qty: -2, Price: undefined },
    { ItemCode: '6905', Qty: undefined },
  ])
  expect(rowsWithoutCode(columns)).toBe(1)
  // Each of two columns of one name can be chosen.
  expect(headings.filter(({ Name }) => Name === '数量').map(({ column }) => column)).toEqual([2, 3])
})

test('what a paper says of a line stays with it, and its total is no line', () => {
  const tables = tablesOf([
    ['货号', '金额'],
    ['6901', '99.00'],
    ['合计', '99.00'],
  ])
  const columns = columnsOf(tables, [
    ['Code', 0],
    ['Amount', 1],
  ])
  expect(readRows(columns)).toMatchObject([{ ItemCode: '6901', Amount: 99 }])
  expect(rowsWithoutCode(columns)).toBe(0)
})

test.each([
  ['Price', receiptFields, ['进价', '单价'], '单价'],
  ['SalePrice', fileFields, ['零售价', '特价'], '特价'],
  ['PurcPrice', fileFields, ['单价', '进价'], '进价'],
  ['Code', fileFields, ['名称'], undefined],
] as const)('%s is found under what papers call it', (key, fields, names, expected) => {
  const headings = headingsOf(tablesOf([[...names]]))
  const field = fields.find((one) => one.key === key)
  expect(field && headingFor(field, headings)?.Name).toBe(expected)
})
