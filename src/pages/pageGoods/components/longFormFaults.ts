/*
 * Builds the lists of checks for a goods file and for an application to create one. A check pairs
 * a condition, true when something is wrong, with the message for it. Both lists are put together
 * from shared groups for main fields, further prices, partners and rates, so a change to a group
 * affects both.
 */
import {
  commissionFaults,
  isBlank,
  isCode,
  isOutside,
  jointRateFaults,
  mnemonicFaults,
  nameFaults,
  type Check,
} from '@/bll/goodsFile/checks'
import { keepsNoStock, type GoodsFile } from '@/bll/goodsFile/file'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'

/**
 * A blank code passes here; where one is required, needed has to stand beside it.
 */
const codeFault = (name: string, code: string): Check => [
  !isBlank(code) && !isCode(code.trim()),
  `${name} 只能是数字、字母或包含字符"_-"，但不能以"_"或"-"开头`,
]

const needed = (value: unknown, name: string): Check => [
  isBlank(value),
  `${name}字段是必需的，请填写`,
]

/**
 * The category goes through Number, so that 0, '0' and an empty text all count as not chosen.
 */
const mainFaults = (file: GoodsFile): Check[] => [
  needed(file.Name, '商品名称'),
  ...(isVarsen() ? [codeFault('自编码', file.SelfCode)] : []),
  ...nameFaults(file, '“\\”'),
  ...mnemonicFaults(file),
  [!Number(file.CategoryId), '商品类别字段是必需的，请选择'],
  needed(file.SalePrice, '售价'),
  needed(file.PurcPrice, '进货价'),
]

/**
 * Without the grant the delivery price is not asked for, so a missing one cannot block saving.
 */
const furtherPriceFaults = (file: GoodsFile): Check[] => [
  needed(file.VipPrice, '会员价'),
  ...(session.hasDeliveryPriceGrant ? [needed(file.DistributionPrice, '配送价')] : []),
]

/**
 * A supplier is required only for ways 1, 2 and 3, and a brand only in one edition.
 */
const partnerFaults = (file: GoodsFile): Check[] => [
  [[1, 2, 3].includes(file.BusinessWay) && !Number(file.VendorId), '供应商不能为空'],
  [isVarsen() && !Number(file.BrandId), '品牌不能为空'],
]

const rateFaults = (file: GoodsFile): Check[] => [
  ...jointRateFaults(file),
  ...commissionFaults(file),
]

/** What keeps a goods file from being saved, the most urgent first. */
export const goodsFaults = (file: GoodsFile): Check[] => [
  needed(file.Code, '商品货号'),
  ...mainFaults(file),
  needed(file.MinPrice, '最低售价'),
  ...furtherPriceFaults(file),
  ...partnerFaults(file),
  [!keepsNoStock(file.BusinessWay) && !(Number(file.UpperStock) > 0), '库存高位必须大于0'],
  ...rateFaults(file),
]

/** The same of an application, which may leave the code to the head office. */
export const applicationFaults = (file: GoodsFile): Check[] => [
  codeFault('货号', file.Code),
  ...mainFaults(file),
  needed(file.PurchaseTax, '进项税率'),
  needed(file.SaleTax, '销项税率'),
  [isOutside(file.PurchaseTax, 0, 1), '进项税率必须介于0~1之间'],
  [isOutside(file.SaleTax, 0, 1), '销项税率必须介于0~1之间'],
  needed(file.MinPrice, '最低售价'),
  [Number(file.MinPrice) > Number(file.SalePrice), '最低售价不能大于零售价'],
  ...furtherPriceFaults(file),
  ...partnerFaults(file),
  [!keepsNoStock(file.BusinessWay) && isBlank(file.UpperStock), '库存高位必须大于0'],
  ...rateFaults(file),
]
