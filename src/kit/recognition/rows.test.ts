/*
 * Drives `useRecognisedRows` as the line editor would: a row is put into `edited`, `confirm` gets
 * what was typed, and the row is compared afterwards. The cases cover when a price is reckoned
 * again, when the paper's amount is dropped, and which name and code a line ends up with. The
 * `file` callback stands for the goods files and mostly files nothing.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { useRecognisedRows, type RecognisedRow, type RowEntry } from './useRecognisedRows'

/**
 * 99 is deliberately not 2 × 3, so a kept amount can be told from a computed one. The name on file
 * ends in a blank and differs from `ReadName`.
 */
const cola: RecognisedRow = {
  ItemId: 1,
  ItemCode: '01',
  ItemName: '可乐 ',
  ReadName: '米花糖',
  Qty: 2,
  Price: 3,
  Amount: 99,
}

/**
 * With a doubted price, typing quantity 33 and leaving the price at 3 reckons 99 / 33 = 3 and
 * keeps the amount. Typing price 5 drops it.
 */
const reckoned = { ...cola, Doubts: { Price: 'reckoned' } } as const

test.each<
  [what: string, entry: Partial<RowEntry>, row: Partial<RecognisedRow>, begun?: RecognisedRow]
>([
  ['the quantity of an amount', { qty: 33 }, { Price: 3, Amount: 99, Doubts: undefined }, reckoned],
  ['the price of an amount', { price: 5 }, { Price: 5, Amount: undefined }, reckoned],
  // No field keeps the blank at the end of a name.
  ['nothing', {}, cola],
  ['a quantity', { qty: 33 }, { ...cola, Qty: 33, Amount: undefined }],
  ['an unknown code', { code: '697' }, { ItemId: 0, ItemCode: '697', ItemName: '米花糖' }],
  ['a known code', { code: '20246' }, { ItemId: 246, ItemCode: '20246', ItemName: '香蕉' }],
])('%s was typed', async (_, typed, expected, begun = cola) => {
  await loggedInBackend()
  // `confirm` writes into the row itself, so each case gets a copy and `cola` stays as it is for
  // the next one.
  const { rows, edited, confirm } = useRecognisedRows([{ ...begun }], async () => undefined)
  edited.value = rows.value[0]
  await confirm({ name: '可乐', code: '01', qty: 2, price: 3, ...typed })
  expect(rows.value).toMatchObject([expected])
})

// The second entry changes nothing, yet the line has no file and goes through the unfiled branch
// again. The third finds goods and moves the given name to `ReadName`, from where the fourth takes
// it back.
test('a line keeps the name that it was given, whatever goods it is taken for meanwhile', async () => {
  await loggedInBackend()
  const { rows, edited, confirm } = useRecognisedRows([{ ...cola }], async () => undefined)
  const names: string[] = []
  for (const entry of [
    { code: '697', name: '芝麻糖' },
    { code: '697' },
    { code: '20246' },
    { code: '698' },
  ]) {
    edited.value = rows.value[0]
    await confirm({ name: rows.value[0]?.ItemName, ...entry })
    names.push(rows.value[0]?.ItemName ?? '')
  }
  expect(names).toEqual(['芝麻糖', '芝麻糖', '香蕉', '芝麻糖'])
})

test('goods that are filed on the way bring no price that nobody said', async () => {
  const filed = { ItemId: 7, ItemCode: '07', ItemName: '米花糖', SalePrice: 9, PurcPrice: 5 }
  const { fileRow } = useRecognisedRows([], async () => filed)
  const row = { ItemId: 0, ItemCode: '', ItemName: '米花糖', Qty: 2 }
  await fileRow(row)
  expect(row).toMatchObject({ ItemId: 7, PurcPrice: 5 })
  expect(row).not.toHaveProperty('Price')
})

test.each([
  ['1001', 1],
  ['1002', 0],
])('in the shop of %s, an unknown code leads to the goods files: %i', async (operator, times) => {
  // Its stores get their goods from the head office.
  await loggedInBackend('quaden', operator)
  const file = vi.fn(async () => undefined)
  const { rows, edited, confirm } = useRecognisedRows([{ ...cola }], file)
  edited.value = rows.value[0]
  await confirm({ code: '697' })
  // `confirm` doesn't wait for the filing, but `fileRow` runs up to its first `await` at once, so
  // the call is already counted here.
  expect(file).toHaveBeenCalledTimes(times)
  expect(rows.value).toMatchObject([{ ItemId: 0, ItemCode: '697' }])
})
