import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { showMessage } from '@/common/wxp'
import { tellNoRight } from '@/pagebm/access'
import { mayAddGoods } from '@/pagebm/modules'
import { batchCreateGoods, getGoodSettingsNew, getUnite, type Item } from '@/services/product'

/** What all new goods take from the tenant's settings. */
const DEFAULTS = [
  'BrandId',
  'DeductType',
  'DeductValue',
  'IsStock',
  'ItemType',
  'PurchaseCycle',
  'AllowChangePrice',
  'AllowPromotion',
  'AllowDiscount',
  'AllowGive',
  'IsScore',
  'AllowMemberDiscount',
  'TradePrice',
  'MinPrice',
  'VipPrice',
  'DistributionPrice',
]
/** Of these, what was read comes first. */
const UNLESS_READ = ['CategoryId', 'Specification', 'PurcPrice', 'SalePrice']

/** Of the tenant's unit with this name, for the editor of a new goods; nothing where it has none. */
export async function unitIdOf(name?: string): Promise<number | undefined> {
  const units = await getUnite(undefined, true).catch(toNothing)
  return succeeded(units) ? units.rows.find(({ Name }) => Name === name)?.Id : undefined
}

/**
 * Files recognised goods, all or none, filled up from the tenant's settings and checked by its rules.
 * Tells whether they were filed, and the operator why not.
 */
export async function fileGoods(recognised: Item[]): Promise<boolean> {
  if (!mayAddGoods()) {
    await tellNoRight()
    return false
  }
  const [settings, units] = await Promise.all([
    getGoodSettingsNew().catch(toNothing),
    getUnite().catch(toNothing),
  ])
  if (!succeeded(settings) || !succeeded(units)) return false
  const { DefaultValue: defaults, BasicSetting: rules } = settings.Data
  const items = recognised.map((goods): Item => {
    const unit = units.rows.find(({ Name }) => Name === goods.UnitName)
    return {
      ...goods,
      ...Object.fromEntries(DEFAULTS.map((field) => [field, defaults[field]])),
      ...Object.fromEntries(UNLESS_READ.map((field) => [field, goods[field] || defaults[field]])),
      UnitId: unit?.Id ?? defaults.UnitId,
      UnitName: unit?.Name ?? defaults.UnitName,
      ...(rules.IsItemVerdorRequired === 'Y' &&
        !goods.VendorId && { VendorId: defaults.VendorId, BusinessWay: defaults.BusinessWay }),
      ...(rules.IsItemSelfCodeNullable === 'N' && { SelfCode: goods.Code }),
    }
  })
  const orphan = rules.IsItemVerdorRequired === 'Y' && items.find(({ VendorId }) => !VendorId)
  if (orphan) {
    const text = `商品设置中启用必须录入供应商参数，请为商品[${orphan.Code}]选择供应商`
    await showMessage(text, '操作失败')
    return false
  }
  const isTooCheap = ({ SalePrice, PurcPrice }: Item) => Number(SalePrice) < Number(PurcPrice)
  if (rules.IsItemSalePriceGreaterThanInPrice === 'Y' && items.some(isTooCheap)) {
    await showMessage('商品设置了零售价必须大于或等于进价！', '提示')
    return false
  }
  return succeeded(await batchCreateGoods({ Items: items }).catch(toNothing))
}
