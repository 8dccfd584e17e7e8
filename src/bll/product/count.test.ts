/*
 * Tests the quantity dialog through its accessors, the way bound inputs use it. A test opens the
 * dialog on a line, assigns to one or more inputs, and compares the numbers that follow on the
 * dialog's own copy. The quantity format comes from the session, which is therefore reset before
 * each test. Messages are mocked, so that a refusal can be read from the calls.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { resetSession, session } from '@/common/session'
import { showMessage, showToast } from '@/common/wxp'
import { Count } from './count'
import type { DocumentLine } from './line'

// The rest of the module stays real for whatever else imports it.
vi.mock(import('@/common/wxp'), async (original) => ({
  ...(await original()),
  showMessage: vi.fn(),
  showToast: vi.fn(),
}))

// Only Date is faked, so timers run as usual. The time has no zone and is read as local, so today
// is 10 March wherever the tests run.
beforeEach(() => {
  resetSession()
  vi.clearAllMocks()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-10T12:00:00') })
})

/**
 * The 12 pieces make exactly 2 boxes of 6; a missing PackageFactor counts as 1.
 */
const goods: DocumentLine = {
  ItemId: 21,
  ItemCode: '6901000021',
  ItemName: '牧歌风味酸奶原味100g',
  Qty: 12,
  Price: 2.5,
  SalePrice: 4,
  PackFactor: 6,
  ExtraCount: '',
}

function edit(line: Partial<DocumentLine> = {}) {
  const count = reactive(new Count())
  count.editItem({ ...goods, ...line })
  return count
}

// The columns are the name, changes to `goods`, what is entered, and the fields expected after it.
// For the quantity, 9 pieces are 9 / 6 = 1.5 boxes and 9 / 4 = 2.25 packages. With 4 pieces per
// box the 2 full boxes stay, so Qty becomes 8. The weight comes to 0.7 × 1.15 = 0.805, which must
// round up to 0.81. An amount of 50 without quantity gives 50 / 12.5 = 4 pieces. A box size of
// 0.001 rounds to 0 and so falls back to 1.
test.each<[string, Partial<DocumentLine>, Partial<Count>, Partial<DocumentLine>]>([
  [
    'quantity',
    { PackageFactor: 4 },
    { countItemCountValue: '9' },
    { Qty: 9, BoxesCount: 1.5, PackageQty: 2.25, subTotalPrice: 22.5, subTotalSalePrice: 36 },
  ],
  ['a weight', { Price: 1.15 }, { countItemCountValue: '0.7' }, { subTotalPrice: 0.81 }],
  ['no number as quantity', {}, { countItemCountValue: 'abc' }, { Qty: 0, subTotalPrice: 0 }],
  [
    'an add-on',
    { Qty: 3 },
    { countItemextraCountValue: '2' },
    { Qty: 3, ExtraCount: 2, subTotalPrice: 12.5, subTotalSalePrice: 20 },
  ],
  ['boxes', {}, { boxesCountValue: '3' }, { Qty: 18, BoxesCount: 3, subTotalPrice: 45 }],
  ['pieces per box', {}, { packFactorValue: '4' }, { Qty: 8, BoxesCount: 2, PackFactor: 4 }],
  ['no pieces per box', {}, { packFactorValue: '' }, { Qty: 2, PackFactor: 1 }],
  ['hardly any pieces per box', {}, { packFactorValue: '0.001' }, { PackFactor: 1 }],
  ['fractions per box', {}, { packFactorValue: 2.675 }, { PackFactor: 2.67 }],
  ['packages', { PackageFactor: 10 }, { packageCountValue: 2 }, { Qty: 20, BoxesCount: 3.33 }],
  ['a package size', { PackageFactor: 12 }, { packageFactorValue: 5 }, { Qty: 5, PackageQty: 1 }],
  ['no package size', {}, { packageFactorValue: 0 }, { Qty: 12, PackageFactor: 1 }],
  ['a price', {}, { priceValue: '3.5' }, { Price: 3.5, subTotalPrice: 42 }],
  ['a price being typed', {}, { priceValue: '' }, { Price: '', subTotalPrice: 0 }],
  ['no number as price', {}, { priceValue: '3..' }, { Price: 2.5 }],
  ['gifts', {}, { countItemOtherQty: '1.239' }, { OtherQty: 1.24, Qty: 12 }],
  [
    'an amount',
    {},
    { subTotalPriceValue: '42' },
    { Price: 3.5, Qty: 12, subTotalPrice: 42, Amount: 42 },
  ],
  ['a price after an amount', { Amount: 42 }, { priceValue: '3' }, { Amount: undefined }],
  [
    'an amount without quantity',
    { Qty: 0, Price: 12.5 },
    { subTotalPriceValue: 50 },
    { Qty: 4, Price: 12.5, BoxesCount: 0.67, subTotalPrice: 50, subTotalSalePrice: 16 },
  ],
  [
    'an amount without quantity or price',
    { Qty: 0, Price: 0 },
    { subTotalPriceValue: 50 },
    { Qty: 0, Price: 0, subTotalPrice: 50 },
  ],
  [
    'a production date',
    { ValidityDays: 30 },
    { productionDateValue: '2024-01-01' },
    { ValidityDate: '2024-01-31' },
  ],
  [
    'no production date',
    { ProductionDate: '2024-01-01', ValidityDate: '2024-01-31' },
    { productionDateValue: '' },
    { ProductionDate: '', ValidityDate: '' },
  ],
  [
    'a shelf life',
    { ProductionDate: '2024-01-01' },
    { validityDaysValue: '10000' },
    { ValidityDays: 9999, ValidityDate: '2051-05-18' },
  ],
  [
    'an expiry date',
    { ValidityDays: 30 },
    { validityDateValue: '2024-01-31' },
    { ProductionDate: '2024-01-01' },
  ],
  ['a memo', {}, { memoValue: '长'.repeat(70) }, { Memo: '长'.repeat(64) }],
])('entering %s keeps the line in step', (_, line, entries, expected) => {
  const count = edit(line)
  // Object.assign writes by plain assignment, so it runs the setters.
  Object.assign(count, entries)
  expect(count.countItem).toMatchObject(expected)
})

/**
 * Quantities without decimals make most box counts inexact, which is the case that setPackSize
 * treats apart.
 */
const wholeNumbers = {
  PriceFormat: '',
  QtyFormat: '#########0',
  AmountFormat: '',
  Type: 'standard',
} as const

// 5 pieces in boxes of 12 round to 0 boxes, and 0 × 12 is not 5, so the pieces stay and are
// counted anew: 5 / 5 = 1 box. 24 pieces are exactly 2 boxes, so the boxes stay and 10 per box
// gives 20 pieces.
test.each<[string, Partial<DocumentLine>, string[], Partial<DocumentLine>]>([
  ['make a full box', { Qty: 5, PackFactor: 12 }, ['5'], { Qty: 5, BoxesCount: 1 }],
  ['are fewer than a box', { Qty: 4, PackFactor: 12 }, ['1', '10'], { Qty: 4, BoxesCount: 0 }],
  ['filled no boxes', { Qty: 18, PackFactor: 12 }, ['6'], { Qty: 18, BoxesCount: 3 }],
  ['filled 2 boxes', { Qty: 24, PackFactor: 12 }, ['1', '10'], { Qty: 20, BoxesCount: 2 }],
])('pieces that %s, with new pieces per box', (_, line, keys, expected) => {
  // Comes before the dialog opens, because editItem already counts the boxes in this format.
  session.sysSetting = wholeNumbers
  const count = edit(line)
  for (const typed of keys) count.packFactorValue = typed
  expect(count.countItem).toMatchObject(expected)
})

test('an amount typed digit by digit gives the same as one entered at once', () => {
  const count = edit({ Qty: 0, Price: 12.5 })
  // The "5" alone makes 5 / 12.5 = 0.4 pieces. Had the "50" started from there, the price would
  // have become 50 / 0.4 = 125; `take` puts the old line back first.
  for (const typed of ['5', '50', '500', '50']) count.subTotalPriceValue = typed
  expect(count.countItem).toMatchObject({ Qty: 4, Price: 12.5 })
  // Once the quantity has been entered it stands, and be it the same.
  count.countItemCountValue = '4'
  // The same 4 changed no number, but it made another input the last one. This amount therefore
  // starts from a line with 4 pieces, and the price follows: 40 / 4 = 10.
  count.subTotalPriceValue = '40'
  expect(count.countItem).toMatchObject({ Qty: 4, Price: 10 })
})

test('an input that gets its old value back leaves the line as it was', () => {
  // 3 × 3.33 is 9.99, not 10, so reckoning the line anew could not bring this amount back; only
  // the remembered numbers can.
  const line = { Qty: 3, Price: 3.33, subTotalPrice: 10, PackFactor: 12, BoxesCount: 0.25 }
  const count = edit(line)
  const inputs = ['countItemCountValue', 'priceValue', 'subTotalPriceValue', 'packFactorValue']
  for (const input of inputs as 'priceValue'[]) {
    const old = count[input]
    for (const typed of ['6', '69', old]) count[input] = typed
    expect(count.countItem, input).toMatchObject(line)
  }
})

test('editing works on a copy, and confirming folds the add-on in', () => {
  const line = { ...goods, Qty: 5 }
  const count = reactive(new Count())
  count.editItem(line)
  expect([count.countItemCountLabel, count.showExtraCount]).toEqual(['覆盖数量', true])
  count.countItemCountValue = '3'
  // No price with four decimals makes 1300 pieces come to 100.
  count.countItemextraCountValue = '1297'
  // The price is rounded to 0.0769, and 1300 times that is 99.97. Confirming must keep the amount
  // entered instead of multiplying again.
  count.subTotalPriceValue = '100'
  count.updateCountValues()
  expect(count.countItem).toMatchObject({ Qty: 1300, ExtraCount: 0, subTotalPrice: 100 })
  count.closeCount()
  // BoxesCount is still missing on the caller's line, though opening the dialog counted the boxes
  // on the copy.
  expect([line.Qty, line.BoxesCount, count.showCount]).toEqual([5, undefined, false])

  // The callback has to reset showExtraCount, which is still true from the first opening.
  count.editItem({ ...goods, Qty: 0, Price: '' }, () => (count.showExtraCount = false))
  expect([count.countItemCountLabel, count.showExtraCount]).toEqual(['数量', false])
  count.updateCountValues()
  expect(count.countItem).toMatchObject({ Qty: 0, Price: 0, subTotalPrice: 0 })
})

// With one piece per box, boxes and pieces are the same number, so one expected value serves both
// inputs.
test.each([
  [0, '', ''],
  [-3, '', -3],
])('a quantity of %j shows as %j, and as %j where negatives are allowed', (Qty, usual, allowed) => {
  const count = edit({ Qty, PackFactor: 1 })
  expect([count.countItemCountValue, count.boxesCountValue]).toEqual([usual, usual])
  count.enableNagative()
  expect([count.countItemCountValue, count.boxesCountValue]).toEqual([allowed, allowed])
})

// An undefined complaint means that the line is accepted. The limit applies to the quantity with
// its add-on: 998 + 2 = 1000 is over 999. 0.1 + 0.2 is slightly above 0.3 in binary, and passes
// only because wholeQty rounds first.
test.each<[string, Partial<DocumentLine>, (count: Count) => boolean, string | undefined]>([
  ['a high price', { Price: 1_000_000 }, (count) => count.isLegalPrice(), '商品价格不能高于999999'],
  ['the highest price', { Price: 999_999 }, (count) => count.isLegalPrice(), undefined],
  ['no price', { Price: '' }, (count) => count.isLegalPrice(), undefined],
  ['too many', { Qty: 998, ExtraCount: 2 }, (count) => count.isLegalNum(), '商品数量不能高于999'],
  ['the most', { Qty: 999 }, (count) => count.isLegalNum(), undefined],
  ['a fraction', { Qty: 0.1, ExtraCount: 0.2 }, (count) => count.isLegalNum(0.3), undefined],
  [
    'less than none',
    { Qty: 1, ExtraCount: -2 },
    (count) => count.isNagativeCount(),
    '数量不能为负数',
  ],
  ['none', { Qty: 0 }, (count) => count.isNagativeCount(), undefined],
])('%s is checked', (_, line, check, complaint) => {
  expect(check(edit(line) as Count)).toBe(complaint === undefined)
  // isNagativeCount reports by toast and the other checks by message, so both are gathered; an
  // accepted line must cause neither.
  const said = [...vi.mocked(showMessage).mock.calls, ...vi.mocked(showToast).mock.calls]
  expect(said.map(([text]) => text)).toEqual(complaint ? [complaint] : [])
})

test('picked dates may not mean goods from the future', () => {
  const count = edit({ ValidityDays: 10 })
  // This is tomorrow, and the expiry date after it less 10 days is tomorrow too, so both are
  // refused and leave the line alone. 20 March means goods made today, which is still allowed.
  count.onProductionDateChange('2026-03-11')
  count.onValidityDateChange('2026-03-21')
  expect(count.productionDateValue).toBe('')
  expect(showToast).toHaveBeenCalledTimes(2)
  count.onValidityDateChange('2026-03-20')
  expect(count.productionDateValue).toBe('2026-03-10')
  count.onProductionDateChange('2026-03-09')
  expect(count.validityDateValue).toBe('2026-03-19')
})

test('the chosen package size is named, and the margin shown', () => {
  const count = edit({ SalePrice: 10, Price: 7.5 })
  expect([count.packageUnitName, count.packageFactorValue]).toEqual(['包装', 1])
  count.itempackageDetails = [{ Code: '16901', UnitName: '箱', Factor: 12, checked: true }]
  // The checked size's factor shows only while this is set, and only then does the setter below
  // copy its code and unit to the line.
  count.showItempackageDetail = true
  expect(count.packageFactorValue).toBe(12)
  count.packageFactorValue = 12
  expect(count.packageUnitName).toBe('箱')
  expect(count.countItem).toMatchObject({
    PackageCode: '16901',
    PackageUnit: '箱',
    PackageFactor: 12,
  })
  // The margin is a share of the sale price, (10 − 7.5) / 10; a sale price of 0 must give 0%
  // instead of a division by zero.
  expect(count.rateValue).toBe('25.00%')
  count.countItem.SalePrice = 0
  expect(count.rateValue).toBe('0%')
})
