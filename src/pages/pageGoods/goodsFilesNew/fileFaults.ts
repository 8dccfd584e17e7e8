import {
  commissionFaults,
  isBlank,
  jointRateFaults,
  mnemonicFaults,
  nameFaults,
  type Check,
} from '@/bll/goodsFile/checks'
import { keepsNoStock, type GoodsFile } from '@/bll/goodsFile/file'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'

/** What this operator sees but can't change. */
export interface Locks {
  /** Category, brand, unit and self code. */
  areBasicsLocked: boolean
  isRateLocked: boolean
}

/** What is missing or wrong on the tab "基本资料" and can be put right, the most urgent first. */
export const basicFaults = (file: GoodsFile, { areBasicsLocked, isRateLocked }: Locks): Check[] => [
  [isBlank(file.Code), '商品货号字段是必需的，请填写'],
  [isBlank(file.Name), '商品名称字段是必需的，请填写'],
  ...nameFaults(file, '"\\"'),
  ...mnemonicFaults(file),
  [!areBasicsLocked && !Number(file.CategoryId), '商品类别字段是必需的，请选择'],
  [isBlank(file.SalePrice), '售价字段是必需的，请填写'],
  [isBlank(file.MinPrice), '最低售价字段是必需的，请填写'],
  [isBlank(file.VipPrice), '会员价字段是必需的，请填写'],
  [session.hasDeliveryPriceGrant && isBlank(file.DistributionPrice), '配送价字段是必需的，请填写'],
  [!Number(file.VendorId), '必须录入供应商'],
  [!areBasicsLocked && isVarsen() && !Number(file.BrandId), '品牌不能为空'],
  [isBlank(file.PackFactor), '进货规格必须大于0'],
  ...(isRateLocked ? [] : jointRateFaults(file)),
]

/** The same on the tab "更多属性". */
export const moreFaults = (file: GoodsFile): Check[] => [
  [!keepsNoStock(file.BusinessWay) && !(Number(file.UpperStock) > 0), '库存高位必须大于0'],
  ...commissionFaults(file),
]
