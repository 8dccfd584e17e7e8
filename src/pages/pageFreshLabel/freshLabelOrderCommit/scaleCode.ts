/*
 * Checks a barcode printed by a shop scale and reads weight, price and amount out of it. The
 * tenant's settings choose a layout; scaleCodeFault tests a code against it, and readPack cuts the
 * values out by position and works out what is not printed. readPack does not check the code
 * itself, so its numbers mean something only for a code in which scaleCodeFault finds no fault.
 */
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { checkNum, formatFloatOfNum, times } from '@/common/numberFormat'
import { getValidNum } from '@/kit/label/codes'
import type { PlanSettings } from '@/kit/label/usePlanSettings'

type Value = 'weight' | 'price' | 'amount'

interface Layout {
  name: string
  length: number
  /** Five digits each, behind the goods' code. */
  values: Value[]
}

/** What the shop's scales print, by the tenant's `BlanceWeightBarcodeType`. */
const layouts: Record<string, Layout> = {
  0: { name: '重量码', length: 13, values: ['weight'] },
  1: { name: '金额码', length: 13, values: ['amount'] },
  2: { name: '金额重量码', length: 18, values: ['amount', 'weight'] },
  3: { name: '价格重量码', length: 18, values: ['price', 'weight'] },
}

/**
 * An undefined setting counts as '1'. A value outside the table gives undefined: the length is
 * then not checked and readPack returns zeros.
 */
const layoutUnder = ({ BlanceWeightBarcodeType = '1' }: PlanSettings): Layout | undefined =>
  layouts[BlanceWeightBarcodeType]

export const goodsCodeIn = (code: string) => code.slice(2, 7)

/** Why this is no barcode of the shop's scales. */
export function scaleCodeFault(code: string, settings: PlanSettings): string | undefined {
  const layout = layoutUnder(settings)
  if (!checkNum(code)) return '条码只能为数字'
  if (layout && code.length !== layout.length) return `请输入${layout.length}位的${layout.name}`
  if (code.slice(0, 2) !== settings.DOWN_PluFreshNo) return '商品条码标识和后台设置的不一致'
  const isMisread = getValidNum(code.slice(0, -1)) !== Number(code.at(-1))
  if (settings.DOWN_PluFreshEan13Chk === 'Y' && isMisread) {
    return '商品条码校验位和后台设置的不一致'
  }
  return undefined
}

/** What the scale has found of a pack: two values stand in its barcode or on file, and give the third. */
export function readPack(code: string, goods: DocumentLine, settings: PlanSettings) {
  const { DOWN_PosPluFreshQty, DOWN_PosPluFreshCount, DOWN_PluFreshAmtFlag } = settings
  const values = layoutUnder(settings)?.values ?? []
  // For goods other than 'Z' the weight digits are read with the decimals set for counts.
  const isWeighed = goods.MeasureFlag === 'Z'
  const weightDecimals = Number((isWeighed ? DOWN_PosPluFreshQty : DOWN_PosPluFreshCount) ?? 2)
  const moneyDecimals = Number(DOWN_PluFreshAmtFlag ?? 2)

  function read(value: Value): number | undefined {
    const place = values.indexOf(value)
    if (place === -1) return undefined
    const decimals = value === 'weight' ? weightDecimals : moneyDecimals
    // With amount and weight printed, the amount is in characters 7 to 11 and the weight in 12 to
    // 16. '01250' at two decimals reads as 12.5.
    const digits = code.slice(7 + place * 5, 12 + place * 5)
    return formatFloatOfNum(Number(digits) / 10 ** decimals, decimals)
  }

  if (values.length === 0) return { OriginalWeight: 0, OriginalPrice: 0, OriginalAmount: 0 }
  const [weight, amount] = [read('weight'), read('amount')]
  // A code with one value needs the price on file: an amount of 10 at a price of 4 gives a weight
  // of 2.5.
  const price =
    read('price') ?? (values.length === 1 ? scalePrice(goods, settings) : ratio(amount, weight))
  return {
    OriginalWeight: weight ?? ratio(amount, price, 3),
    OriginalPrice: price,
    OriginalAmount: amount ?? formatFloatOfNum(times(price, weight ?? 0)),
  }
}

/**
 * A missing or zero divisor gives 0, not Infinity.
 */
const ratio = (value = 0, by = 0, decimals = 2) => (by ? formatFloatOfNum(value / by, decimals) : 0)

function scalePrice({ SalePrice, SpecialPrice }: DocumentLine, settings: PlanSettings): number {
  const special = settings.IsSpecialPricedDownElectronicScale === '1' ? toNumber(SpecialPrice) : 0
  return formatFloatOfNum(special > 0 ? special : toNumber(SalePrice))
}
