/*
 * Checks both ends of relabelling a weighed pack, without a screen: the scales' barcode is read
 * into weight, price and amount or refused with a message, and a new barcode is built after the
 * markdown. The cases override single fields of the shared `settings`, `goods` and `line`, so a
 * row shows just what sets it apart.
 */
import { expect, test } from 'vitest'
import { DISCOUNT, SPECIAL_PRICE } from '@/kit/label/markdown'
import { packMarkdown } from './packMarkdown'
import { readPack, scaleCodeFault } from './scaleCode'

const settings = {
  BlanceWeightBarcodeType: '0',
  DOWN_PluFreshNo: '21',
  DOWN_PosPluFreshQty: '3',
  DOWN_PosPluFreshCount: '0',
  DOWN_PluFreshEan13Chk: 'Y',
}
const goods = {
  ItemId: 23,
  ItemCode: '10023',
  ItemName: '香蕉',
  Qty: 1,
  Price: 10,
  SalePrice: 10,
  SpecialPrice: 8,
  MeasureFlag: 'Z',
}

// `2110023012008` splits into mark `21`, item `10023`, value `01200` and check digit `8`. Read as
// a weight, the value is 1.2, and at a price of 10 the amount is 12. Read as an amount it is 12,
// and 12 / 10 gives the weight, which is why a price of 0 leaves the weight at 0. Codes of 18
// digits hold two values, and the third follows from them.
test.each([
  ['weighed', '0', '2110023012008', {}, [1.2, 10, 12]],
  ['at its special price', '0', '2110023012008', { special: true }, [1.2, 8, 9.6]],
  ['counted', '0', '2110023000033', { MeasureFlag: 'S' }, [3, 10, 30]],
  ['by its amount', '1', '2110023012008', {}, [1.2, 10, 12]],
  ['without a price', '1', '2110023012008', { SalePrice: 0 }, [0, 0, 12]],
  ['by amount and weight', '2', '211002301200015006', {}, [1.5, 8, 12]],
  ['by price and weight', '3', '211002300800015006', {}, [1.5, 8, 12]],
  ['in an unknown way', '7', '2110023012008', {}, [0, 0, 0]],
])('a pack %s', (_, type, code, { special = false, ...own }: Record<string, unknown>, expected) => {
  const asked = {
    ...settings,
    BlanceWeightBarcodeType: type,
    IsSpecialPricedDownElectronicScale: special ? '1' : '0',
  }
  const { OriginalWeight, OriginalPrice, OriginalAmount } = readPack(
    code,
    { ...goods, ...own },
    asked,
  )
  expect([OriginalWeight, OriginalPrice, OriginalAmount]).toEqual(expected)
})

// An expected `undefined` means that the code is accepted. The wrong check digit 7 is refused
// under `Y` and passes under `N`.
test.each([
  ['21100230120AB', {}, '条码只能为数字'],
  ['211002301200', {}, '请输入13位的重量码'],
  ['2110023012008', { BlanceWeightBarcodeType: undefined }, undefined],
  ['211002301200', { BlanceWeightBarcodeType: '1' }, '请输入13位的金额码'],
  ['2110023012008', { BlanceWeightBarcodeType: '2' }, '请输入18位的金额重量码'],
  ['2110023012008', { BlanceWeightBarcodeType: '3' }, '请输入18位的价格重量码'],
  ['2210023012008', {}, '商品条码标识和后台设置的不一致'],
  ['2110023012008', { DOWN_PluFreshNo: undefined }, '商品条码标识和后台设置的不一致'],
  ['2110023012007', {}, '商品条码校验位和后台设置的不一致'],
  ['2110023012007', { DOWN_PluFreshEan13Chk: 'N' }, undefined],
])('%s under %j: %s', (code, own, fault) => {
  expect(scaleCodeFault(code, { ...settings, ...own })).toBe(fault)
})

const line = { ...goods, OriginalWeight: 1.2, OriginalPrice: 10, OriginalAmount: 12, Weight: 1.2 }
const special = { ...line, DisCountType: SPECIAL_PRICE }

test('a new barcode holds how much of the price is left, the amount and the weight', () => {
  const { amountOf, codeOf, priceOf } = packMarkdown({})
  const discounted = { ...line, DisCountType: DISCOUNT, DisCount: 85 }
  const cheap = { ...special, Price: 7.5, Weight: 1.5 }
  const light = { ...special, Price: 3.33, Weight: 0.125 }
  // The first code splits into `34`, `08500`, `01020`, `01200`, `10023` and `4`: 85 percent, 10.20
  // to pay, 1200 grams, the item and the check digit. For the light pack 3.33 × 0.125 is rounded
  // to 0.42; dividing back would give 3.36, so the entered price is returned.
  expect(
    [discounted, cheap, light].map((one) => [amountOf(one), priceOf(one), codeOf(one)]),
  ).toEqual([
    [10.2, 8.5, '34085000102001200100234'],
    [11.25, 7.5, '34075000112501500100236'],
    [0.42, 3.33, '34033300004200125100238'],
  ])
  // Half a cent counts, though binary numbers fall short of it.
  expect(amountOf({ ...discounted, OriginalAmount: 1.15, DisCount: 90 })).toBe(1.04)
  // 1.15 × 0.7 is 0.805, which must round up.
  expect(amountOf({ ...special, Price: 1.15, Weight: 0.7 })).toBe(0.81)
})

// The limit is the original price of 10, or 999.99 where that is 0. In the last case price and
// weight are both within range, but 500 × 2 makes 1000, which is over the limit for the amount.
test.each([
  [{ Price: 10 }, undefined],
  [{ Price: 10.01 }, '请输入大于0小于等于10的价格'],
  [{ Price: 0.004 }, '请输入大于0小于等于10的价格'],
  [{ Price: 999.99, OriginalPrice: 0, Weight: 1 }, undefined],
  [{ Price: 5, Weight: 0 }, '重量必须大于0小于等于99.999'],
  [{ Price: 10, Weight: 100 }, '重量必须大于0小于等于99.999'],
  [{ Price: 500, OriginalPrice: 500, Weight: 2 }, '金额必须大于0小于等于999.99'],
])('a special price of %j: %s', (own, fault) => {
  expect(packMarkdown({}).fault({ ...special, ...own })).toBe(fault)
})
