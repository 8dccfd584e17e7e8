/*
 * Holds the rules for a clothing style from the stored record to the one that is saved. styleFrom
 * and defaultStyle fill the form, reckon keeps prices, rates and tag price in step during typing,
 * styleFaults tells what forbids saving, and styleRecord turns typed texts into numbers. When the
 * stored style has changed in the meantime, styleOnto puts the local edits onto it and settles the
 * rates with reckon. Only reckon changes the style that it is given; the others return new values.
 * The grant for purchase prices is read from the session at each call.
 */
import {
  commissionFaults,
  hasEmoji,
  hasSpecialCharacter,
  isBlank,
  isCode,
  isOutside,
  type Check,
} from '@/bll/goodsFile/checks'
import { commissions, isYes, known, shownCommission } from '@/bll/goodsFile/file'
import { commission, numberOrNull } from '@/bll/goodsFile/record'
import { changedOnto, type Together } from '@/common/changedOnto'
import { formatFloat, times, type Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { ItemStyle, StyleDetail } from '@/services/itemStyle'
import type { GoodsSettings } from '@/services/product'

/** A clothing style while it is edited. Numbers stay as they were typed until it is saved. */
export type Style = Omit<StyleDetail, 'Id'> & { Id?: number }

/**
 * Being a function, it gives each style lists of its own. Its keys also decide what styleFrom
 * takes over: a field that is missing here is dropped from a stored style.
 */
export const blankStyle = (): Style => ({
  Id: undefined,
  Code: '',
  Name: '',
  CategoryId: 0,
  CategoryCode: '',
  CategoryName: '',
  BrandId: 0,
  BrandName: '',
  UnitId: 0,
  UnitName: '',
  VendorId: 0,
  VendorName: '',
  PurcPrice: '',
  SalePrice: '',
  MinPrice: '',
  VipPrice: '',
  TradePrice: '',
  LabelPrice: '',
  SaleRate: '',
  PurcRate: '',
  DeductType: 'N',
  DeductValue: '',
  ColorList: [],
  SizeList: [],
  ImagePath: '',
  IsScore: true,
  IsDiscount: true,
  ScoreValue: '',
  SeasonId: 0,
  SeasonName: '',
  YearId: 0,
  YearName: '',
  MaterialId: 0,
  MaterialName: '',
  Producer: '',
  SafetyStandard: '',
  ExecutiveStandard: '',
  Fabric: '',
  Lining: '',
  Description: '',
  Status: '0',
})

/** A style that is on file, or what is known of a new one. */
export function styleFrom(stored: Partial<StyleDetail>): Style {
  // Null and undefined give way to the blank value, while 0, false and '' are kept.
  const fields = Object.entries(blankStyle()).map(([field, blank]) => [
    field,
    stored[field as keyof StyleDetail] ?? blank,
  ])
  const style = Object.fromEntries(fields) as Style
  return {
    ...style,
    IsScore: isYes(style.IsScore),
    IsDiscount: isYes(style.IsDiscount),
    DeductType: String(known(commissions, style.DeductType)),
    DeductValue: shownCommission(stored, 2),
  }
}

/**
 * These fields have the same name in the settings and in a style. AllowDiscount is called
 * IsDiscount here and is therefore taken over separately.
 */
const defaultFields = [
  'CategoryId',
  'CategoryCode',
  'CategoryName',
  'BrandId',
  'BrandName',
  'UnitId',
  'UnitName',
  'VendorId',
  'VendorName',
  'PurcPrice',
  'SalePrice',
  'MinPrice',
  'VipPrice',
  'TradePrice',
  'DeductType',
  'DeductValue',
  'IsScore',
] as const

/** What the tenant wants a new style to begin with. */
export function defaultStyle({ DefaultValue, ItemStyleDefaultValue }: GoodsSettings): Style {
  // Colours and sizes are taken out because they need another shape. The rest is spread over the
  // defaults for goods, so a field set for styles wins, even with null, which styleFrom then turns
  // into the blank.
  const { ItemStyleColors, ItemStyleSizes, ...texts } = ItemStyleDefaultValue ?? {}
  const goods = defaultFields.map((field) => [field, DefaultValue?.[field]])
  return styleFrom({
    ...Object.fromEntries(goods),
    IsDiscount: DefaultValue?.AllowDiscount as boolean | undefined,
    ...texts,
    // A colour or size that has been deleted since has no id any more.
    ColorList: (ItemStyleColors ?? []).flatMap(({ ItemColorId: Id, Name }) =>
      Id ? { Id, Name } : [],
    ),
    SizeList: (ItemStyleSizes ?? []).flatMap(({ ItemSizeId: Id, Name }) =>
      Id ? { Id, Name } : [],
    ),
  })
}

/**
 * The sale price has to come first: without the grant reckon keeps only the first entry, and
 * purchase price and rate stay untouched.
 */
const sides = [
  { price: 'SalePrice', rate: 'SaleRate' },
  { price: 'PurcPrice', rate: 'PurcRate' },
] as const

/**
 * What follows from a price, a rate or the price on the tag that has just been entered. A new price
 * on the tag leaves alone a rate below 100 %, and else the price.
 */
export function reckon(style: Style, entered: keyof Style) {
  // A blank tag and '0' both give 0, and a text such as '5o9' gives NaN. All three are falsy,
  // which keeps them out of the sums and the division below.
  const tag = Number(style.LabelPrice)
  for (const { price, rate } of session.hasInPriceGrant ? sides : sides.slice(0, 1)) {
    const isReduced = !isBlank(style[rate]) && Number(style[rate]) < 100
    // With a new tag of 200, a rate of 80 leads and makes the price 160.00. A rate of 120 or a
    // blank one does not lead; then a price of 150 does, and the rate becomes 75.00. If another
    // field was entered, it leads only on its own side.
    const leading = entered === 'LabelPrice' ? (isReduced ? rate : price) : entered
    if (leading === rate && tag && !isBlank(style[rate])) {
      style[price] = formatFloat(times(Number(style[rate]), tag) / 100)
    }
    if (leading === price && tag && !isBlank(style[price])) {
      style[rate] = formatFloat((100 * Number(style[price])) / tag)
    }
    // A price entered beside a tag of 0 has no rate, so the old one is cleared. A blank tag leaves
    // the rate as it is.
    if (entered === price && !tag && !isBlank(style.LabelPrice)) style[rate] = ''
  }
}

/**
 * The fields of a row describe one choice. An id from one version beside the name from another
 * would show something that nobody chose, so they are merged as a unit.
 */
const together: Together<Style> = [
  ['CategoryId', 'CategoryCode', 'CategoryName'],
  ['BrandId', 'BrandName'],
  ['UnitId', 'UnitName'],
  ['VendorId', 'VendorName'],
  ['SeasonId', 'SeasonName'],
  ['YearId', 'YearName'],
  ['MaterialId', 'MaterialName'],
  ['DeductType', 'DeductValue'],
]

/** What was changed here, put into the style as it is `now`. */
export function styleOnto(now: Style, here: Style, opened: Style): Style {
  // The lists are merged by the ids of their entries, and the results replace what changedOnto
  // gives for them.
  const listOf = (list: 'ColorList' | 'SizeList') =>
    enteredOnto(now[list], here[list], opened[list], ({ Id }) => Id)
  const style = {
    ...changedOnto(now, here, opened, together),
    ColorList: listOf('ColorList'),
    SizeList: listOf('SizeList'),
  }
  // Price and tag may now come from different versions, so each rate is checked against the merged
  // pair. If one side made the price 60 and the other the tag 200, neither rate fits, and reckon
  // makes it 30.
  for (const { price, rate } of sides) {
    // Compares as numbers, since a typed '60' and a stored 60 are the same price.
    const hasRate = (one: Style) =>
      Number(one[price]) === Number(style[price]) &&
      Number(one.LabelPrice) === Number(style.LabelPrice)
    if (hasRate(now)) continue
    // Where one of them has changed the price and the other the tag, no rate fits any more.
    if (hasRate(here)) style[rate] = here[rate]
    else reckon(style, price)
  }
  return style
}

/**
 * A blank rate is allowed, as the field is optional; 101 is refused.
 */
const isNoRate = (rate: Numeric) => !isBlank(rate) && isOutside(rate, 0, 100)

/**
 * Pairs each condition with its message, true meaning that the style is wrong. The order matters
 * to whoever shows only the first fault. An id of 0 counts as not chosen, whereas a price of 0
 * passes, since only a blank one is refused. Purchase price and rate are checked only with the
 * grant, because the form hides them from the others.
 */
export function styleFaults(style: Style): Check[] {
  const { hasInPriceGrant } = session
  const name = style.Name.trim()
  return [
    [isBlank(style.Code), '款号字段是必需的，请填写'],
    [!isCode(style.Code), '款号 只能是数字、字母或包含字符"_-"，但不能以"_"或"-"开头'],
    [hasEmoji(name), '款式不能包含emoji表情符号，请重新填写'],
    [hasSpecialCharacter(name), '款式不能包含特殊字符“\\”，请重新填写'],
    [isBlank(name), '款式字段是必需的，请填写'],
    [!style.CategoryId, '类别不能为空'],
    [!style.BrandId, '品牌不能为空'],
    [!style.UnitId, '单位不能为空'],
    [hasInPriceGrant && isBlank(style.PurcPrice), '进货价字段是必需的，请填写'],
    [isBlank(style.SalePrice), '零售价字段是必需的，请填写'],
    [style.ColorList.length === 0, '花色不能为空'],
    [style.SizeList.length === 0, '尺码不能为空'],
    ...commissionFaults(style),
    [isNoRate(style.SaleRate), '零售价折扣率必须介于0~100之间'],
    [hasInPriceGrant && isNoRate(style.PurcRate), '进货价折扣率必须介于0~100之间'],
  ]
}

/** As it is saved, but for its colours and sizes. */
export const styleRecord = (style: Style): ItemStyle => ({
  Code: style.Code,
  Name: style.Name.trim(),
  CategoryId: Number(style.CategoryId),
  BrandId: Number(style.BrandId),
  UnitId: Number(style.UnitId),
  PurcPrice: Number(style.PurcPrice),
  SalePrice: Number(style.SalePrice),
  MinPrice: Number(style.MinPrice),
  DeductType: style.DeductType,
  DeductValue: commission(style, style.DeductType === 'R' ? 4 : 2) ?? 0,
  ImagePath: style.ImagePath || null,
  VipPrice: Number(style.VipPrice),
  TradePrice: Number(style.TradePrice),
  LabelPrice: numberOrNull(style.LabelPrice),
  PurcRate: numberOrNull(style.PurcRate),
  SaleRate: numberOrNull(style.SaleRate),
  IsScore: style.IsScore,
  AllowDiscount: style.IsDiscount,
  ScoreValue: numberOrNull(style.ScoreValue),
  SeasonId: Number(style.SeasonId),
  YearId: Number(style.YearId),
  MaterialId: Number(style.MaterialId),
  Producer: style.Producer,
  SafetyStandard: style.SafetyStandard,
  ExecutiveStandard: style.ExecutiveStandard,
  Fabric: style.Fabric,
  Lining: style.Lining,
  Description: style.Description,
  Status: String(style.Status),
  VendorId: Number(style.VendorId),
  Season: style.SeasonName,
  Year: style.YearName,
  Material: style.MaterialName,
})
