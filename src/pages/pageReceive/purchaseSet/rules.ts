import { isQuaden } from '@/common/edition'
import type { PurchaseSet } from '@/services/setting'

/** The settings that are "Y" or "N". */
export type RuleName = Exclude<
  keyof PurchaseSet,
  'PurchasePattern' | 'VendorAutoCodeLength' | 'VendorAutoCodeStep' | 'VendorAutoCodePrefix'
>

export interface Rule {
  name: RuleName
  label: string
  note?: string
}

export const businessRules: Rule[] = [
  { name: 'IsPurchaseInAutoPrice', label: '采购单据按输入总价和数量反算单价' },
  { name: 'IsAlowSheetCreateItem', label: '采购单据对13位条码建档' },
  { name: 'IsAllowZeroPurchaseIn', label: '采购允许0进价商品入库' },
  { name: 'PurchaseSheetDetailRepeat', label: '采购收/退货：允许商品重复录入' },
  {
    name: 'IsUpdateItemVendor',
    label: '收货单审核后更新商品档案中的供应商',
    note: '对购销商品生效',
  },
]

export const orderRules = (): Rule[] => [
  { name: 'IsQuoteOncePreOrder', label: '收货引用订单：仅1次' },
  {
    name: 'IsMustQuotePreOrder',
    label: isQuaden() ? '收货必须引用采购订单|永续订单' : '收货必须引用采购订单',
  },
  { name: 'IsBanChangeQty', label: '收货引用订单：禁止改数量' },
  { name: 'IsWhenQuotePreOrderQtyNotExceed', label: '收货引用订单：数量≤订单数量' },
  { name: 'IsBanChangePrice', label: '收货引用订单：禁止改单价' },
  { name: 'IsWhenReturnMustQuoteOrder', label: '退货：必须按收货单退货' },
  { name: 'IsQuoteOnceOrder', label: '退货引用收货单：仅1次' },
]

export const priceRules = (): Rule[] => [
  { name: 'IsUpdateItemPurPrice', label: '收货单审核时更新档案进价', note: '注：0价格除外' },
  {
    name: 'IsDailyClearItemCostFromPurcPriceInPIRO',
    label: '收货单审核时日清商品更新成本价=单价',
    note: '注：日清商品以最新进价核算，即入库时直接更新成本等单价，不再进行加权平均计算成本',
  },
  { name: 'IsPriceGreaterThanItemPrice', label: '收货单进价不允许高于档案进价' },
  { name: 'IsPromptPriceGreaterThanItemPrice', label: '收货单进价高于档案进价：提示' },
  {
    name: 'InPriceHigherThanAutoPrice',
    label: isQuaden() ? '订单/收货/直配单进价高于成本价：提示' : '订单/收货单进价高于成本价：提示',
  },
  { name: 'OutPriceHigherThanAutoPrice', label: '退货单价低于成本价：提示' },
  { name: 'OutPriceHigherThanItemPrice', label: '退货单价低于档案进价：提示' },
  { name: 'FreshAllowInPriceHigherThanItemPrice', label: '生鲜商品允许进价高于档案进价' },
]

export const supplierRules: Rule[] = [{ name: 'IsVendorAutoCode', label: '供应商自动编码' }]

/** These limit what may be done to a quoted order, so they need one. */
const quoteRules = new Set<RuleName>([
  'IsBanChangeQty',
  'IsWhenQuotePreOrderQtyNotExceed',
  'IsBanChangePrice',
])

export const isPointless = (name: RuleName, { IsMustQuotePreOrder }: PurchaseSet) =>
  IsMustQuotePreOrder !== 'Y' && quoteRules.has(name)

/** Settings whose every rule says "Y" or "N": what the tenant never set is off. */
export function settled(settings: PurchaseSet): PurchaseSet {
  const all = [...businessRules, ...orderRules(), ...priceRules(), ...supplierRules]
  const isOn = (name: RuleName) => settings[name] === 'Y' && !isPointless(name, settings)
  const rules = all.map(({ name }) => [name, isOn(name) ? 'Y' : 'N'])
  return {
    ...(Object.fromEntries(rules) as Record<RuleName, 'Y' | 'N'>),
    PurchasePattern: settings.PurchasePattern,
    VendorAutoCodeLength: settings.VendorAutoCodeLength,
    VendorAutoCodeStep: settings.VendorAutoCodeStep,
    VendorAutoCodePrefix: settings.VendorAutoCodePrefix ?? '',
  }
}
