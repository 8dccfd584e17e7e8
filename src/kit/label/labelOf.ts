/*
 * Turns a line of the cart into the texts that a label prints. Small readers fetch the fields by
 * name and format them as text, day or price. A line with an `ItemDisCountCode` then gets its
 * reduction, any other its style, so a label never has both.
 */
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { isClothIndustry, isOnlyVarsen } from '@/common/edition'
import type { LabelData } from '@/common/labelData'
import { formatFloat, formatFloatOfNum } from '@/common/numberFormat'
import { dayOf } from '@/utils/date'
import { isDiscounted, type MarkedLine } from './markdown'

/** What a label can say of the line: its goods, their style, and for how much less they sell. */
export function labelOf(line: DocumentLine): LabelData {
  // A copy with loose types, so that fields can be read by name whether or not `DocumentLine`
  // declares them.
  const goods: Record<string, unknown> = { ...line }
  // A missing or null field becomes an empty text; without the fallback the label would read
  // "undefined" or "null".
  const text = (field: string) => String(goods[field] ?? '')
  const day = (field: string) => dayOf(text(field))
  const price = (field: string) => priceText(goods[field])
  // The spread has to stay last: for goods at a special price, the `specPrice` of `reductionOf`
  // replaces the one read from `SpecialPrice`.
  return {
    name: text('Name'),
    code: line.ItemCode,
    price: price('SalePrice'),
    unitName: text('UnitName'),
    specification: text('Specification'),
    validityDays: text('ValidityDays'),
    vipPrice: price('VipPrice'),
    vipPrice2: price('VipPrice2'),
    vipPrice3: price('VipPrice3'),
    vipPrice4: price('VipPrice4'),
    vipPrice5: price('VipPrice5'),
    productionDate: day('ProductionDate'),
    vendorCode: text('VendorCode'),
    specPrice: price('SpecialPrice'),
    sPriceStartDate: day('BeginDate'),
    sPriceEndDate: day('EndDate'),
    produceArea: text('Producer'),
    tradePrice: price('TradePrice'),
    measureFlag: text('MeasureFlag'),
    qty: line.Qty,
    ...(line.ItemDisCountCode ? reductionOf(line as MarkedLine) : styleOf(text, price)),
  }
}

type Told = (field: string) => string

const priceText = (value: unknown) => formatFloat(toNumber(value))

function styleOf(text: Told, price: Told): LabelData {
  // The style needs both edition checks and a style code; otherwise the label gets none of these
  // fields, not even empty ones.
  if (!isOnlyVarsen() || !isClothIndustry() || !text('StyleCode')) return {}
  return {
    styleCode: text('StyleCode'),
    styleName: text('StyleName'),
    colorName: text('ColorName'),
    sizeName: text('SizeName'),
    labelPrice: price('LabelPrice'),
    material: text('Material'),
    lining: text('Lining'),
    fabric: text('Fabric'),
    safetyStandard: text('SafetyStandard'),
    executiveStandard: text('ExecutiveStandard'),
    description: text('Description'),
  }
}

/**
 * `DisCount` is the percentage that is left, told in tenths: 85 gives 8.5折. Other reductions show
 * the line's price instead. The weight, with three decimals, and the original price and amount
 * come only with a line that has a `Weight`.
 */
const reductionOf = (line: MarkedLine): LabelData => ({
  disCountOrPriceCode: line.ItemDisCountCode,
  amount: priceText(line.ReducedAmount),
  ...(isDiscounted(line)
    ? { discount: `${formatFloatOfNum(toNumber(line.DisCount) / 10)}折` }
    : { specPrice: priceText(line.Price) }),
  ...(line.Weight !== undefined && {
    weight: formatFloat(line.Weight, 3),
    oringinFreshPrice: priceText(line.OriginalPrice),
    oringinAmount: priceText(line.OriginalAmount),
  }),
})
