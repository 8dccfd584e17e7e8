import { call, withList } from '@/bll/call'

type Settings = Record<string, string>
type Switch = 'Y' | 'N'

/** The tenant's system setting: number masks, the week rule, price limits. */
export const requestSysSetting = call<void, Record<string, unknown> | undefined>({
  name: '获取后台系统设置',
  key: 'getSysSetting',
  newer: 'api/v1/systemsetting',
  send: 'get',
  showLoading: false,
  // Without the masks no number could be written. Every screen waits for them.
  getLastData: true,
  timeout: 10_000,
})

/** "Y" and "N" by name. */
export const getPurchaseSettingNew = call<void, Settings>({
  name: '获取后台采购设置',
  key: 'GetPurchaseSettingNew',
  newer: 'api/v1/purchase/setting',
  send: 'get',
  showLoading: false,
})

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
  has: { Data: {} },
})

export const savePurchaseSet = call<PurchaseSet>({
  name: '保存采购设置',
  key: 'savePurchaseSet',
  newer: 'api/v1/purchase/setting/save',
  writes: true,
})

/** What the tenant allows between its branches, by code. */
export const getChainSetting = call<
  void,
  { Code: string; Value: string }[],
  { settings: Settings }
>({
  name: '获取后台连锁设置',
  key: 'GetChainSetting',
  older: 'qvtool/ClientQVTool/GetChainSetting',
  showLoading: false,
  answer: (reply) => ({
    ...reply,
    settings: Object.fromEntries((reply.Data ?? []).map(({ Code, Value }) => [Code, Value])),
  }),
})

/** The same settings from the newer back end, by code. */
export const getChainSettingNew = call<void, Settings>({
  name: '获取后台连锁设置',
  key: 'GetChainSettingNew',
  newer: 'api/v1/chain/setting',
  send: 'get',
  showLoading: false,
})

/** The lines below the tenant's tickets. */
export const getSystemSetting = call<void, Record<string, { Value: string }>>({
  name: '获取后台销售设置（小票注脚信息）',
  key: 'GetSystemSetting',
  older: 'qvtool/ClientQVToolSystemSetting/GetSystemSetting',
  showLoading: false,
})

/** How the tenant prints and reads labels of weighed and discounted goods. */
export const getPromotionPlanSetting = call<void, { Code: string; Value: string }[]>({
  name: '促销设置参数',
  key: 'getPromotionSetting',
  older: 'qvtool/clientqvtool/GetPromotionPlanSetting',
  cacheTime: 3,
  answer: withList,
})
