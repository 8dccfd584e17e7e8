import { isClothIndustry, isOnlyVarsen, isVarsen } from './edition'
import type { Choice } from './pickers'

const captionsOfStyles = {
  styleCode: '款号',
  styleName: '款式',
  colorName: '花色',
  sizeName: '尺码',
  labelPrice: '吊牌价',
  material: '材质',
  lining: '里料',
  fabric: '面料',
  safetyStandard: '安全标准',
  executiveStandard: '执行标准',
  description: '说明',
}

/** What a label can say of a goods, with the captions. */
export const labelCaptions = {
  name: '品名',
  code: '货号',
  price: '档案售价',
  unitName: '单位',
  specification: '规格',
  validityDays: '保质期',
  vipPrice: '会员价',
  vipPrice2: '会员价2',
  vipPrice3: '会员价3',
  vipPrice4: '会员价4',
  vipPrice5: '会员价5',
  productionDate: '生产日期',
  curDate: '当前日期',
  vendorCode: '供应商编码',
  disCountOrPriceCode: '折扣/特价条码',
  specPrice: '特价',
  sPriceStartDate: '特价开始日期',
  sPriceEndDate: '特价结束日期',
  discount: '折扣',
  weight: '重量',
  oringinFreshPrice: '原生鲜条码单价',
  oringinAmount: '原金额',
  amount: '折后金额',
  produceArea: '产地',
  tradePrice: '批发价',
  ...captionsOfStyles,
}

export type LabelField = keyof typeof labelCaptions

/** The fields that the tenant's labels can show. */
export function labelFieldCatalogue(): (Choice & { Id: LabelField })[] {
  const withheld = new Set([
    ...(isVarsen() ? [] : ['produceArea', 'tradePrice']),
    ...(isOnlyVarsen() && isClothIndustry() ? [] : Object.keys(captionsOfStyles)),
  ])
  return Object.entries(labelCaptions)
    .filter(([Id]) => !withheld.has(Id))
    .map(([Id, Name]) => ({ Id: Id as LabelField, Name }))
}

/**
 * The label of one goods, as the screen that prints labels takes it. Prices have two decimals, days
 * are yyyy-mm-dd, and `curDate` is filled in when it is printed. A field that is missing isn't
 * printed, wherever a template has it; an empty one leaves its caption.
 */
export interface LabelData extends Partial<Record<LabelField, string | number | null>> {
  /** How many to print: one unless given, and a begun one counts. */
  qty?: number
  /** "Z" is sold by weight: a template may show its prices for 500 g. */
  measureFlag?: string
}
