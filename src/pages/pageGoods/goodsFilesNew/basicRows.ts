/*
 * Describes the first tab of the goods editor as plain rows, which a form can draw without knowing
 * any rule about goods. What is shown and what is locked is worked out on each call from the file,
 * the settings, the locks, the edition and the session. A row either names a field of the file or
 * brings its own text, with a tap handler where it can be chosen. The result is therefore a
 * snapshot, and has to be built again when one of these changes.
 */
import { isPaidByRate, type GoodsFile, type PriceField } from '@/bll/goodsFile/file'
import { grossMargin, mustNotKeepStock } from '@/bll/goodsFile/rules'
import { isQuaden, isVarsen } from '@/common/edition'
import { nameIn } from '@/common/pickers'
import { session } from '@/common/session'
import type { FormRow } from '@/kit/form/formRow'
import { levelRows } from '@/kit/goodsFile/priceRows'
import { businessWays, measureFlags } from '@/services/product/goodsTypes'
import type { FileEditor } from './useFileEditor'

type Row = FormRow<keyof GoodsFile>

interface Folds {
  vip: boolean
  trade: boolean
}

/** The rows of the first tab, by the blocks that they stand in. */
export function basicRows(editor: FileEditor, folds: Folds, chooseSupplier: () => void) {
  const { file, settings } = editor
  const isEditing = editor.isEditing.value
  const { areBasicsLocked, isRateLocked } = editor.locks.value
  // A new goods has its prices free. One on file needs `maySetPrices`, so a setting that is false
  // or not there keeps them locked.
  const arePricesLocked = isEditing && !settings.maySetPrices
  const keepsStock = file.IsStock === 'Y' && !isQuaden()

  const price = (label: string, field: PriceField, isShown = true): Row => ({
    label,
    field,
    kind: 'price',
    isRequired: true,
    isLocked: arePricesLocked,
    isShown,
  })
  // Such a row has no field. It shows the name that belongs to the part, `UnitName` for 'Unit',
  // and leaves the choosing to the editor.
  const choice = (label: string, part: 'Unit' | 'Category' | 'Brand'): Row => ({
    label,
    kind: 'tap',
    text: file[`${part}Name`],
    isRequired: true,
    isLocked: areBasicsLocked,
    tap: () => editor.choose(part),
  })
  // The toggle writes into the `folds` object of the caller, so the caller must pass the very
  // object it draws from, not a copy.
  const levels = (label: string, field: 'VipPrice' | 'TradePrice', fold: keyof Folds) => {
    const count = fold === 'vip' ? settings.vipPrices : settings.tradePrices
    const toggle = { isOpen: folds[fold], tap: () => (folds[fold] = !folds[fold]) }
    return levelRows(label, field, count, toggle, { isRequired: true, isLocked: arePricesLocked })
  }

  const code: Row[] = [
    {
      label: '货号',
      field: 'Code',
      placeholder: '请输入商品条码',
      isRequired: true,
      isLocked: isEditing && !settings.mayEditCode,
    },
  ]

  // In the rows built by spreading `choice`, what follows the spread wins, so `isShown` there adds
  // to the shared row. The purchase price and the margin hang on the same grant, as the one could
  // be worked out from the other and the sale price.
  const main: Row[] = [
    {
      label: '自编码',
      field: 'SelfCode',
      placeholder: '请输入商品自编码',
      isShown: isVarsen(),
      isLocked: areBasicsLocked,
    },
    {
      label: '品名',
      field: 'Name',
      placeholder: '请输入商品名称',
      isRequired: true,
    },
    choice('单位', 'Unit'),
    { ...choice('类别', 'Category'), placeholder: '请选择商品类别' },
    { ...choice('品牌', 'Brand'), isShown: isVarsen() },
    {
      label: '供应商',
      kind: 'tap',
      text: file.VendorName,
      isRequired: true,
      note: file.VendorName && `经营方式: ${nameIn(businessWays, file.BusinessWay)}`,
      tap: chooseSupplier,
    },
    {
      label: '扣率%',
      field: 'JointRate',
      kind: 'digit',
      placeholder: '请输入扣率',
      isRequired: true,
      isShown: isPaidByRate(file.BusinessWay),
      isLocked: isRateLocked,
    },
    { label: '计价方式', field: 'MeasureFlag', kind: 'list', list: measureFlags },
    { label: '进货规格', field: 'PackFactor', kind: 'digit' },
    price('进价', 'PurcPrice', session.hasInPriceGrant),
    {
      label: '毛利率（%）',
      kind: 'tap',
      placeholder: '0.00',
      text: grossMargin(file),
      isShown: session.hasInPriceGrant,
      isLocked: true,
    },
    price('售价', 'SalePrice'),
  ]

  const furtherPrices: Row[] = [
    price('最低售价', 'MinPrice'),
    ...levels('会员价', 'VipPrice', 'vip'),
    ...levels('批发价', 'TradePrice', 'trade'),
    price('配送价', 'DistributionPrice', session.hasDeliveryPriceGrant),
  ]

  // The quantity can be entered for a new goods only, and only where the editor sends it. For one
  // on file it is shown but locked, as is the cost price.
  const stock: Row[] = [
    { label: '助记码', field: 'Mnemonic', maxlength: 10, isRequired: true },
    { label: '规格', field: 'Specification' },
    { label: '管理库存', field: 'IsStock', kind: 'switch', isLocked: mustNotKeepStock(file) },
    {
      label: '库存数量',
      field: 'StockQty',
      kind: 'digit',
      isShown: keepsStock && (isEditing || editor.sendsStock.value),
      isLocked: isEditing,
    },
    {
      label: '成本价',
      field: 'CostPrice',
      placeholder: '请点击右侧修改成本价',
      isShown: isEditing && keepsStock && session.hasInPriceGrant,
      isLocked: true,
    },
  ]

  const origin: Row[] = [
    { label: '保质期', field: 'ValidityDays', kind: 'number', maxlength: 4 },
    { label: '产地', field: 'Producer', maxlength: 64 },
  ]

  return { code, main, furtherPrices, stock, origin }
}
