/*
 * Builds the rows of the purchase settings form from the current settings, and brings settings
 * into a consistent state. settled finds its rule names in the rows of ruleTabs, so a switch row
 * that is added or removed also changes what is normalised and saved. One invariant runs through
 * the code: unless IsMustQuotePreOrder is 'Y', the quoteRules are 'N' and their rows are locked.
 */
import { isQuaden } from '@/common/edition'
import type { FormRow } from '@/kit/form/formRow'
import type { PurchaseSet } from '@/services/setting'

/** The settings that are "Y" or "N". */
type RuleName = Exclude<
  keyof PurchaseSet,
  'PurchasePattern' | 'VendorAutoCodeLength' | 'VendorAutoCodeStep' | 'VendorAutoCodePrefix'
>
type Row = FormRow<keyof PurchaseSet>

/** These limit what may be done to a quoted order, so they need one. */
const quoteRules: RuleName[] = [
  'IsBanChangeQty',
  'IsWhenQuotePreOrderQtyNotExceed',
  'IsBanChangePrice',
]
/**
 * Comes to { IsBanChangeQty: 'N', IsWhenQuotePreOrderQtyNotExceed: 'N', IsBanChangePrice: 'N' },
 * ready to be spread over other settings.
 */
const withoutQuotes = Object.fromEntries(quoteRules.map((name) => [name, 'N']))

/** What else changes with a setting. */
export const alongWith = ({ IsMustQuotePreOrder }: Partial<PurchaseSet>): Partial<PurchaseSet> =>
  IsMustQuotePreOrder === 'N' ? withoutQuotes : {}

/**
 * The Id is the position, 0 to 2, and is what PurchasePattern stores. Reordering the names would
 * change the meaning of stored values.
 */
const modes = ['不限制', '主供应商', '约定供应商'].map((Name, Id) => ({ Id, Name }))
/**
 * Looked up by PurchasePattern, so the order must match that of modes.
 */
const modeNotes = [
  '只针对购销商品生效,其它经营方式商品按主供应商',
  '',
  '此采购模式同步开启 门店采购约定主供应商功能',
]

/**
 * settled picks its rules by the kind 'switch', so a setting that isn't "Y" or "N" must not be
 * built with this.
 */
const rule = (field: RuleName, label: string, note?: string): Row => ({
  field,
  label,
  note,
  kind: 'switch',
})

/**
 * The row of PurchasePattern is a list, which keeps it out of the "Y" or "N" handling in settled.
 */
const businessRules = ({ PurchasePattern }: PurchaseSet): Row[] => [
  rule('IsPurchaseInAutoPrice', '采购单据按输入总价和数量反算单价'),
  rule('IsAlowSheetCreateItem', '采购单据对13位条码建档'),
  rule('IsAllowZeroPurchaseIn', '采购允许0进价商品入库'),
  rule('PurchaseSheetDetailRepeat', '采购收/退货：允许商品重复录入'),
  rule('IsUpdateItemVendor', '收货单审核后更新商品档案中的供应商', '对购销商品生效'),
  {
    field: 'PurchasePattern',
    label: '购销商品采购模式',
    kind: 'list',
    list: modes,
    note: modeNotes[PurchasePattern],
  },
]

/**
 * Locks follow the settings passed in: with IsMustQuotePreOrder 'N' or unset, IsBanChangeQty is
 * locked, while IsQuoteOncePreOrder stays free.
 */
const orderRules = ({ IsMustQuotePreOrder }: PurchaseSet): Row[] =>
  [
    rule('IsQuoteOncePreOrder', '收货引用订单：仅1次'),
    rule(
      'IsMustQuotePreOrder',
      isQuaden() ? '收货必须引用采购订单|永续订单' : '收货必须引用采购订单',
    ),
    rule('IsBanChangeQty', '收货引用订单：禁止改数量'),
    rule('IsWhenQuotePreOrderQtyNotExceed', '收货引用订单：数量≤订单数量'),
    rule('IsBanChangePrice', '收货引用订单：禁止改单价'),
    rule('IsWhenReturnMustQuoteOrder', '退货：必须按收货单退货'),
    rule('IsQuoteOnceOrder', '退货引用收货单：仅1次'),
  ].map((row) => ({
    ...row,
    isLocked: IsMustQuotePreOrder !== 'Y' && quoteRules.some((name) => name === row.field),
  }))

/**
 * No row here depends on the settings. It is still a function, so that the edition is asked when
 * the rows are built and not when the module loads.
 */
const priceRules = (): Row[] => [
  rule('IsUpdateItemPurPrice', '收货单审核时更新档案进价', '注：0价格除外'),
  rule(
    'IsDailyClearItemCostFromPurcPriceInPIRO',
    '收货单审核时日清商品更新成本价=单价',
    '注：日清商品以最新进价核算，即入库时直接更新成本等单价，不再进行加权平均计算成本',
  ),
  rule('IsPriceGreaterThanItemPrice', '收货单进价不允许高于档案进价'),
  rule('IsPromptPriceGreaterThanItemPrice', '收货单进价高于档案进价：提示'),
  rule(
    'InPriceHigherThanAutoPrice',
    isQuaden() ? '订单/收货/直配单进价高于成本价：提示' : '订单/收货单进价高于成本价：提示',
  ),
  rule('OutPriceHigherThanAutoPrice', '退货单价低于成本价：提示'),
  rule('OutPriceHigherThanItemPrice', '退货单价低于档案进价：提示'),
  rule('FreshAllowInPriceHigherThanItemPrice', '生鲜商品允许进价高于档案进价'),
]

/**
 * The Ids are text, as these settings are stored, unlike the numeric Ids of modes.
 */
const lengths = ['4', '5', '6'].map((Id) => ({ Id, Name: `${Id}位` }))
const steps = Array.from({ length: 9 }, (_, index) => ({
  Id: String(index + 1),
  Name: `+${index + 1}`,
}))

/** What is stored may be none of those on offer, and then stands as it is. */
const supplierRules = ({ VendorAutoCodeLength, VendorAutoCodeStep }: PurchaseSet): Row[] => [
  rule('IsVendorAutoCode', '供应商自动编码'),
  {
    field: 'VendorAutoCodeLength',
    label: '编码位数',
    kind: 'list',
    list: lengths,
    text: VendorAutoCodeLength && `${VendorAutoCodeLength}位`,
  },
  {
    field: 'VendorAutoCodeStep',
    label: '顺序步长',
    kind: 'list',
    list: steps,
    text: VendorAutoCodeStep && `+${VendorAutoCodeStep}`,
  },
  {
    field: 'VendorAutoCodePrefix',
    label: '编码前缀',
    placeholder: '不填写不需要前缀',
    maxlength: 3,
  },
]

/** The rows by group and tab. */
export const ruleTabs = (settings: PurchaseSet): Record<string, Record<string, Row[]>> => ({
  采购设置: {
    采购业务控制: businessRules(settings),
    引用订单控制: orderRules(settings),
    单据价格控制: priceRules(),
  },
  供应商自动编码: { 供应商自动编码设置: supplierRules(settings) },
})

/** Settings whose every rule says "Y" or "N": what the tenant never set is off. */
export function settled(settings: PurchaseSet): PurchaseSet {
  // Flattens tabs, then groups, into one list of rows.
  const rows = Object.values(ruleTabs(settings)).flatMap((groups) => Object.values(groups).flat())
  // The cast holds as long as switch rows are built by rule, which accepts nothing but a RuleName.
  const rules = rows.filter(({ kind }) => kind === 'switch').map(({ field }) => field as RuleName)
  const states = rules.map((name) => [name, settings[name] === 'Y' ? 'Y' : 'N'])
  // The order of the spreads matters: withoutQuotes has to come after the states to override them.
  // A stored IsBanChangeQty of 'Y' thus becomes 'N' when IsMustQuotePreOrder is unset. The
  // remaining fields are copied by name, so a new setting that isn't a switch is lost unless it is
  // added here.
  return {
    ...(Object.fromEntries(states) as Record<RuleName, 'Y' | 'N'>),
    ...(settings.IsMustQuotePreOrder !== 'Y' && withoutQuotes),
    PurchasePattern: settings.PurchasePattern,
    VendorAutoCodeLength: settings.VendorAutoCodeLength,
    VendorAutoCodeStep: settings.VendorAutoCodeStep,
    VendorAutoCodePrefix: settings.VendorAutoCodePrefix ?? '',
  }
}
