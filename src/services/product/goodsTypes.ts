import { call } from '@/bll/call'
import { isMorvel } from '@/common/edition'

export interface GoodsType {
  name: string
  /** The goods' `ItemType`. Every kind but "G" is made of other goods. */
  value: string
  /** "Y" when its stock is kept. */
  isStock: 'Y' | 'N'
}

const goodsTypes: GoodsType[] = [
  { name: '普通商品', value: 'G', isStock: 'Y' },
  { name: '捆绑商品', value: 'P', isStock: 'N' },
  { name: '制单拆分', value: 'C', isStock: 'Y' },
  { name: '制单组合', value: 'U', isStock: 'Y' },
  { name: '自动转货', value: 'Z', isStock: 'Y' },
  { name: '按个销售', value: 'W', isStock: 'N' },
  { name: '商品混售', value: 'M', isStock: 'N' },
  { name: '自动加工', value: 'J', isStock: 'N' },
]

export const getGoodTypes = () => goodsTypes.filter(({ value }) => value !== 'J' || !isMorvel())

/** How the tenant prints and reads labels of weighed and discounted goods. */
export const getPromotionPlanSetting = call<void, { Code: string; Value: string }[]>({
  name: '促销设置参数',
  key: 'getPromotionSetting',
  older: 'qvtool/clientqvtool/GetPromotionPlanSetting',
  cacheTime: 3,
})

type Switch = 'Y' | 'N'

/** What the tenant allows, and is warned of, in purchase documents. */
export interface PurchaseSet {
  IsPurchaseInAutoPrice: Switch
  IsAlowSheetCreateItem: Switch
  IsAllowZeroPurchaseIn: Switch
  PurchaseSheetDetailRepeat: Switch
  IsUpdateItemVendor: Switch
  /** An index of the modes that the settings screen offers. */
  PurchasePattern: number
  IsMustQuotePreOrder: Switch
  IsQuoteOncePreOrder: Switch
  IsBanChangeQty: Switch
  IsWhenQuotePreOrderQtyNotExceed: Switch
  IsBanChangePrice: Switch
  IsWhenReturnMustQuoteOrder: Switch
  IsQuoteOnceOrder: Switch
  IsUpdateItemPurPrice: Switch
  IsDailyClearItemCostFromPurcPriceInPIRO: Switch
  IsPriceGreaterThanItemPrice: Switch
  IsPromptPriceGreaterThanItemPrice: Switch
  InPriceHigherThanAutoPrice: Switch
  OutPriceHigherThanAutoPrice: Switch
  OutPriceHigherThanItemPrice: Switch
  FreshAllowInPriceHigherThanItemPrice: Switch
  IsVendorAutoCode: Switch
  VendorAutoCodeLength: string
  VendorAutoCodeStep: string
  VendorAutoCodePrefix: string
}

export const getPurchaseSet = call<void, PurchaseSet>({
  name: '获取采购设置',
  key: 'getPurchaseSet',
  newer: 'api/v1/purchase/index',
  send: 'get',
  cacheTime: 180,
})

export const savePurchaseSet = call<PurchaseSet>({
  name: '保存采购设置',
  key: 'savePurchaseSet',
  newer: 'api/v1/purchase/setting/save',
  writes: true,
})
