/*
 * Follows a goods through its editing: names, codes, prices and pack factors are checked or
 * limited, a stored goods becomes a file, and the file becomes one of three records. The session
 * decides the edition and the price maximum, so it is reset before each test, and a test sets what
 * it needs before it calls. The round trip compares what was stored with what would be sent, which
 * shows where a field gets lost.
 */
import { beforeEach, expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { resetSession, session } from '@/common/session'
import { firstFault, isCode, nameFaults } from './checks'
import { componentFault } from './components'
import { blankFile, fileFrom, type StoredGoods } from './file'
import { goodsRecord, longRecord, olderRecord } from './record'
import { grossMargin, limitPackFactor, limitPrice } from './rules'
import { libraryGoods } from './sources'

beforeEach(() => {
  resetSession()
  session.tenantType = TenantType.varsen
})

/**
 * The rest of the file stays blank, so that just the name differs between the cases.
 */
const faultOf = (Name: string) => firstFault(nameFaults({ ...blankFile(), Name }, '"\\"'))

test.each([
  ['可乐500ml（罐）', undefined],
  ['可乐®', 'emoji'],
  ['①号', 'emoji'],
  ['可乐🥤', 'emoji'],
  ['可乐"', '特殊字符'],
  ['可\\乐', '特殊字符'],
])('the name %s is refused for %s', (name, reason) => {
  if (reason) expect(faultOf(name)).toContain(reason)
  else expect(faultOf(name)).toBeUndefined()
})

test('codes are made of letters, digits, "-" and "_", which may not come first', () => {
  // The accented letter shows that just the plain ones count, and the empty text that a code needs
  // at least one character.
  expect(['6901', 'A-1_b', '-1', '_1', 'é', 'a b', ''].filter(isCode)).toEqual(['6901', 'A-1_b'])
})

// Text in the last column is what limitPrice put in place of a number. Way 1 just warns, way 2
// holds to 1000, and way 0 leaves the general maximum of 99999999.
test.each([
  [1, 1500, 1500],
  [2, 1500, '1000'],
  [2, 999, 999],
  [0, 1500, 1500],
  [0, 123_456_789, '99999999'],
  [2, '.', '.'],
  [2, '', ''],
])('with prompt way %d the price %s becomes %s', (way, price, limited) => {
  session.sysSetting = {
    PriceFormat: '',
    QtyFormat: '',
    AmountFormat: '',
    Type: 'interna',
    ItemPriceMaxValue: 1000,
    PriceGreaterThanMaxValuePromptWay: way,
  }
  expect(limitPrice(price)).toBe(limited)
})

test('margins and pack factors', () => {
  const margin = (SalePrice: string, PurcPrice: string) => grossMargin({ SalePrice, PurcPrice })
  // (10 - 8) / 10 is 20 %. A sale price of 0 gives "0" instead of a division by zero, and a lone
  // point is no number.
  expect([margin('10', '8'), margin('0', '8'), margin('.', '8')]).toEqual(['20.00', '0', ''])
  // An empty text counts as 0 and becomes "1". Within the range the factor comes back as a number,
  // above it as the text of the maximum.
  expect(['', '0', '2.50', '123456'].map(limitPackFactor)).toEqual(['1', '1', 2.5, '99999.99'])
})

/** The records below have no place for them. */
const unsent =
  /^((Unit|Category|Brand|Vendor)Name|CategoryCode|StockQty|CostPrice|InitialStock|IsDiscount)$/

test('a stored goods goes back as it came', () => {
  // BatchFlag is sent in this edition alone; in another the test would report it as lost.
  session.tenantType = TenantType.morvel
  // Counting from 11 leaves no field at 0, which fileFrom would replace by the default.
  const stored: StoredGoods = {
    // A value that no other field has tells where it has gone.
    ...Object.fromEntries(Object.keys(blankFile()).map((name, index) => [name, 11 + index])),
    Name: '可乐',
    MeasureFlag: 'Z',
    BusinessWay: '3',
    IsScore: true,
    DeductType: 'R',
    DeductValue: 0.125,
    ProductionDate: '2027-01-02',
  }
  const file = fileFrom(stored)
  // Names the fields that a record lacks or holds otherwise. Both sides are compared as text,
  // since a BusinessWay of '3' comes back as the number 3.
  const missingIn = (record: Record<string, unknown>) =>
    Object.entries(stored).flatMap(([name, value]) =>
      String(record[name]) === String(value) || unsent.test(name) ? [] : name,
    )
  expect(missingIn(goodsRecord(file, false))).toEqual(['ProductionDate', 'PurchaseCycle'])
  expect(missingIn(longRecord(file, false))).toEqual([
    'IsDailyClear',
    'IsJuicing',
    'IsHighWorth',
    'IsEndShiftCheck',
    'IsSerialNumberManagement',
  ])
})

test('0 is an answer where goods come from their supplier, or are free of tax', () => {
  const file = fileFrom({ UnifiedWay: 0, SaleTax: 0.13, PurchaseTax: 0, IsScore: 'Y' })
  expect(file).toMatchObject({ UnifiedWay: 0, IsScore: true })
  // goodsRecord leaves out a rate of 0, while longRecord leaves out just an empty one.
  expect(goodsRecord(file, false)).not.toHaveProperty('PurchaseTax')
  expect(longRecord(file, false)).toMatchObject({ SaleTax: 0.13, PurchaseTax: 0 })
})

test('what a record is sent with', () => {
  const Name = ` ${'长'.repeat(40)} `
  const typed = {
    ScoreValue: '-5',
    UnitId: '',
    CategoryId: '3',
    ValidityDays: '0012',
    PackFactor: '0',
  }
  const file = { ...blankFile(), Name, ...typed }
  // -5 loses its sign, the empty unit is null rather than 0, and a pack factor of 0 becomes 1.
  expect(goodsRecord({ ...file, StockQty: '4' }, true)).toMatchObject({
    Name: Name.trim(),
    ShortName: '长'.repeat(32),
    ScoreValue: 5,
    UnitId: null,
    CategoryId: 3,
    ValidityDays: 12,
    PackFactor: 1,
    DeductValue: 0,
    StockQty: 4,
  })
  // An empty commission is null here, where goodsRecord sends 0 for it.
  expect(longRecord({ ...file, JointRate: '12.345' }, false)).toMatchObject({
    JointRate: 12.35,
    DeductValue: null,
    ProductionDate: null,
  })

  session.tenantType = TenantType.dalvo
  const wholesale = { ...file, TradePrice: '8' }
  expect(goodsRecord(wholesale, false).SalePrice).toBe('8')
  expect(goodsRecord({ ...wholesale, Id: 1 }, false).SalePrice).toBe('0')

  session.tenantType = TenantType.rt
  const { Item, ...beside } = olderRecord({ ...file, VendorId: 3, JointRate: '5' }, false)
  // The older record keeps the blanks around the name, and the rate as text.
  expect(Item).toMatchObject({ Name, vendorId: 3, JointRate: '5.00', ProductionDate: '' })
  expect(Object.keys(Item)).not.toContain('VipPrice2')
  expect(beside).toMatchObject({ VipPrice2: '0', TradePrice5: '0' })
})

test('where the library knows nothing better, the defaults hold', () => {
  const defaults = { CategoryId: 3, CategoryName: '饮料', BrandId: 1, UnitId: 5, VendorId: 9 }
  const found = { Id: 99, CategoryId: 1, CategoryName: '未分类', BrandId: 4, BrandName: '山野' }
  // Category and vendor bear placeholder names, so the defaults win over the ids found with them.
  // The brand is known and stays 4.
  expect(libraryGoods({ ...found, VendorName: '自采供应商', VendorId: 1 }, defaults)).toMatchObject(
    {
      CategoryId: 3,
      CategoryName: '饮料',
      BrandId: 4,
      UnitId: 5,
      VendorId: 9,
    },
  )
  // Silence about the category is not the same as 未分类: the default of 3 isn't used.
  expect(libraryGoods({ Name: '可乐' }, defaults)).toMatchObject({ CategoryId: 0, BrandId: 0 })
})

const line = (Qty: string, ConversionRetio = '0') => ({
  ItemId: 1,
  ItemCode: '1',
  ItemName: '',
  Qty,
  ConversionRetio,
})

// Kind M is judged by its rates and not by quantities: 28.6 + 35.7 + 35.7 makes 100, while 50 + 40
// falls short.
test.each([
  ['P', [line('2'), line('0')], '明细商品数量不能为0'],
  ['P', [line('abc')], '明细商品数量不能为0'],
  ['Z', [line('2')], '自动转货类型的成份商品，数量必须为1'],
  ['W', [line('0'), line('0')], '按个销售只允许设置单个明细商品'],
  ['M', [line('0', '100'), line('0')], '生成率不能为0'],
  ['M', [line('0', '50'), line('0', '40')], '生成率总和必须为100'],
  ['M', [line('0', '28.6'), line('0', '35.7'), line('0', '35.7')], undefined],
  ['M', [], undefined],
  ['W', [line('0')], undefined],
])('components of kind %s: %j', (kind, lines, fault) => {
  expect(componentFault(kind, lines)).toBe(fault)
})
