/*
 * Turns the state of a long form into plain row descriptions, grouped into the blocks they stand
 * in. Edition checks, session grants and tenant settings decide which rows are shown, locked or
 * marked as required. A row that doesn't apply mostly stays in its list with `isShown` false.
 * Values such as texts and locks are read at the time of the call, so the rows must be built again
 * after a change to the form or the folds. Taps lead back out: they flip a fold, open one of the
 * form's choices or call `chooseSupplier`.
 */
import {
  commissions,
  isPaidByRate,
  keepsNoStock,
  type GoodsFile,
  type PriceField,
} from '@/bll/goodsFile/file'
import {
  isDalvo,
  isMorvel,
  isOnlyVarsen,
  isQuaden,
  isSolvane,
  isVarsen,
  isVarsenOrMorvelOrJnOrQuaden,
  isVarsenSelf,
  isZB,
} from '@/common/edition'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import type { FormRow } from '@/kit/form/formRow'
import { levelRows } from '@/kit/goodsFile/priceRows'
import { openPF, supportVendorly } from '@/pagebm/modules'
import { businessWays, measureFlags } from '@/services/product/goodsTypes'
import type { LongForm } from './useLongForm'

/**
 * Rows may name only fields of the goods file, so a mistyped field fails to compile. The margin
 * isn't such a field and therefore has a row type of its own.
 */
type Row = FormRow<keyof GoodsFile>

/** What a long form shows in its own way. */
interface LongFormLooks {
  /** Both tax rates are entered; the sale price comes before the purchase price. */
  isApplication?: boolean
  /**
   * The supplier row calls this, while category, brand, unit and product group go through
   * `form.choose`.
   */
  chooseSupplier: () => void
}

/**
 * Which blocks are unfolded. The `vip` and `trade` flags are flipped in this very object by a tap,
 * so the caller must pass the object it renders from, not a copy.
 */
export type Folds = Record<'picture' | 'prices' | 'vip' | 'trade' | 'others', boolean>

const yesOrNo: Choice[] = [
  { Id: 'Y', Name: '是' },
  { Id: 'N', Name: '否' },
]

/** The rows of the long forms, by the blocks that they stand in. */
export function longFormRows(form: LongForm, folds: Folds, looks: LongFormLooks) {
  const { file, settings, isEditing, mode } = form
  const { isApplication = false } = looks
  const editing = isEditing.value
  const isNew = !editing
  // This just marks the rows. What holds back a save is the `faults` check of the form.
  const isRequired = !isVarsen()
  const isBranchEditing = editing && !isZB()
  // Locks category, brand and unit when a goods on file is edited under `isSolvane()` without
  // `isZB()`. New files and applications keep them open.
  const areBasicsLocked = !isApplication && isSolvane() && isBranchEditing
  // `maySetPrices` turns false when the default values can't be fetched, so after such a failure
  // the prices of an edited goods stay locked under `isVarsen()`.
  const arePricesLocked = editing && isVarsen() && !settings.maySetPrices
  /** Wholesale comes first where the shop lives by it. */
  const isTradeFirst = isDalvo() && isNew
  const hasNoStock = keepsNoStock(file.BusinessWay)

  // `row` is spread last, so a caller can override anything set here, the lock included.
  const price = (label: string, field: PriceField, row: Partial<Row> = {}): Row => ({
    label,
    field,
    kind: 'price',
    isLocked: arePricesLocked,
    ...row,
  })
  // The tenant settings give the number of price levels. The fold is shared by all rows of the
  // group, and its tap writes to `folds`.
  const levels = (label: string, field: 'VipPrice' | 'TradePrice', isShown = true): Row[] => {
    const name = field === 'VipPrice' ? 'vip' : 'trade'
    const count = name === 'vip' ? settings.vipPrices : settings.tradePrices
    const fold = { isOpen: folds[name], tap: () => (folds[name] = !folds[name]) }
    return levelRows(label, field, count, fold, { isLocked: arePricesLocked, isShown })
  }
  const toggle = (label: string, field: keyof GoodsFile, isShown: boolean): Row => ({
    label,
    field,
    kind: 'switch',
    isShown,
  })
  // `part` forms the name of the field to show: 'Unit' reads `file.UnitName`. There is no `field`,
  // as nothing is typed here; the value comes from `form.choose`.
  const choice = (label: string, part: 'Category' | 'Brand' | 'Unit' | 'ProductGroup'): Row => ({
    label,
    kind: 'tap',
    text: file[`${part}Name`],
    isLocked: areBasicsLocked,
    tap: () => form.choose(part),
  })

  const cost = price('进价', 'PurcPrice', { isRequired, isShown: session.hasInPriceGrant })
  const sale = price('售价', 'SalePrice', { isRequired })
  // Usually the purchase price comes before the sale price, and an application turns them round.
  // With `isTradeFirst` the wholesale levels take the place of the sale price, which then moves to
  // the `prices` block.
  const mainPrices = [
    ...(isApplication ? [] : [cost]),
    ...levels('批发价', 'TradePrice', isTradeFirst),
    { ...sale, isShown: !isTradeFirst },
    ...(isApplication ? [cost] : []),
  ]
  // Goes into both `terms` and `others` with opposite `isShown`, so it appears once: early in a
  // new file that is no application, otherwise among the others.
  const specification: Row = { label: '商品规格', field: 'Specification', maxlength: 32 }
  const isSpecificationFirst = isNew && !isApplication

  const isForSupplier = Boolean(form.recognition?.supplier)
  // A flag, not a list: when it is set, the business ways are narrowed to those with `Id` 0 and 2.
  const ways = isNew && isOnlyVarsen() && session.functionGrants.includes('vendorly')
  // `includes` compares strictly, so `BusinessWay` has to be a number: '0' would lock the row. Way
  // 1 with `IsStock` 'Y' opens it under `isZB()`, way 2 does not.
  const isBatchOpen = [0, 1, 3].includes(file.BusinessWay) && isZB() && file.IsStock === 'Y'

  const names: Row[] = [
    { label: '货号', field: 'Code', placeholder: '请输入商品条码', isRequired },
    {
      label: '自编码',
      field: 'SelfCode',
      placeholder: '请输入商品自编码',
      isShown: isVarsen(),
      isLocked: isBranchEditing,
    },
    { label: '商品名称', field: 'Name', placeholder: '例如：山楂', isRequired },
    { label: '助记码', field: 'Mnemonic', maxlength: 10, isRequired },
    { ...choice('商品类别', 'Category'), isRequired },
    { ...choice('品牌', 'Brand'), isShown: isVarsen() },
    ...mainPrices,
  ]

  // The supplier is fixed when a recognition brought one along. It is also fixed under
  // `isVarsen()` for an edited goods with a supplier and a business way other than 0. The business
  // way itself can be changed in an application, or in a new file if `supportVendorly()` holds and
  // no supplier was recognised.
  const terms: Row[] = [
    { ...specification, isShown: isSpecificationFirst },
    choice('单位', 'Unit'),
    { label: '计价方式', field: 'MeasureFlag', kind: 'list', list: measureFlags },
    {
      label: '供应商',
      kind: 'tap',
      text: file.VendorName,
      isLocked:
        isForSupplier ||
        (isVarsen() && editing && file.BusinessWay !== 0 && Boolean(file.VendorId)),
      tap: looks.chooseSupplier,
    },
    {
      label: '经营方式',
      field: 'BusinessWay',
      kind: 'list',
      list: ways ? businessWays.filter(({ Id }) => Id === 0 || Id === 2) : businessWays,
      isShown: isVarsen(),
      isLocked: !isApplication && (editing || !supportVendorly() || isForSupplier),
    },
    {
      label: '扣率%',
      field: 'JointRate',
      kind: 'digit',
      placeholder: '请输入扣率',
      maxlength: 8,
      isShown: isPaidByRate(file.BusinessWay),
    },
    {
      label: '管理批次',
      field: 'BatchFlag',
      kind: 'list',
      list: yesOrNo,
      placeholder: ' ',
      isShown: isMorvel(),
      isLocked: !isBatchOpen,
    },
  ]

  // Counterpart of `mainPrices`: with `isTradeFirst` the sale price stands here in place of the
  // wholesale levels, so neither is shown twice.
  const prices: Row[] = [
    price('最低售价', 'MinPrice'),
    ...levels('会员价', 'VipPrice'),
    ...(isTradeFirst ? [sale] : levels('批发价', 'TradePrice', isVarsen() && openPF())),
    price('配送价', 'DistributionPrice', { isShown: session.hasDeliveryPriceGrant }),
    { label: '进项税率', field: 'PurchaseTax', kind: 'price', isShown: isApplication },
    { label: '销项税率', field: 'SaleTax', kind: 'price', isShown: isApplication },
  ]

  // `IsScore` is listed twice under opposite conditions, so one of the two shows, each in the
  // order its edition uses. The product group overrides the lock that `choice` sets. For
  // `DeductType` 'R' the value is labelled as a percentage, and for 'N' its row is hidden.
  const others: Row[] = [
    { label: '积分值', field: 'ScoreValue', kind: 'number', placeholder: '0' },
    {
      ...toggle('管理库存', 'IsStock', isSolvane() && isNew),
      isLocked: hasNoStock,
    },
    {
      label: '初始库存',
      field: 'InitialStock',
      kind: 'digit',
      isShown: isVarsen() ? isOnlyVarsen() && isNew : !form.wasFoundByCode.value,
    },
    toggle('允许促销', 'AllowPromotion', isVarsen()),
    toggle('允许积分', 'IsScore', isVarsen()),
    toggle('允许折扣', 'AllowDiscount', isVarsen()),
    toggle('允许议价', 'AllowChangePrice', isVarsen()),
    toggle('允许赠送', 'AllowGive', isVarsen()),
    toggle('会员折扣生效', 'AllowMemberDiscount', isVarsen()),
    toggle('生鲜商品', 'IsFresh', isVarsenOrMorvelOrJnOrQuaden()),
    {
      label: '库存高位',
      field: 'UpperStock',
      kind: 'number',
      placeholder: '0',
      maxlength: 10,
      isLocked: hasNoStock,
    },
    {
      label: '库存低位',
      field: 'LowerStock',
      kind: 'number',
      placeholder: '0',
      maxlength: 10,
      isLocked: hasNoStock,
    },
    { ...specification, isShown: !isSpecificationFirst },
    {
      label: '进货规格',
      field: 'PackFactor',
      kind: 'digit',
      placeholder: '注：用于计算箱数',
      maxlength: 8,
    },
    { label: '营业员提成', field: 'DeductType', kind: 'list', list: commissions },
    {
      label: file.DeductType === 'R' ? '提成（%）' : '提成金额',
      field: 'DeductValue',
      kind: 'digit',
      placeholder: '请输入',
      maxlength: 8,
      isShown: file.DeductType !== 'N',
    },
    { label: '保质期', field: 'ValidityDays', kind: 'number', maxlength: 4 },
    {
      label: '生产日期',
      field: 'ProductionDate',
      kind: 'day',
      isShown: !(mode.value === 'edit' && isVarsenSelf()),
    },
    toggle('允许积分', 'IsScore', !isVarsen()),
    toggle('允许折扣议价', 'IsDiscount', !isVarsen()),
    { label: '产地', field: 'Producer', isShown: isVarsen() },
    { ...choice('课组', 'ProductGroup'), isLocked: false, isShown: isQuaden() },
  ]

  // `min` is lifted to minus infinity because a sale price below the purchase price gives a
  // negative margin. Like the purchase price, the row is hidden without the grant, since the cost
  // could be worked out from it.
  const margin: FormRow<'margin'>[] = [
    {
      label: '毛利率（%）',
      field: 'margin',
      kind: 'price',
      placeholder: '请输入毛利率',
      min: -Infinity,
      isRequired,
      isShown: session.hasInPriceGrant,
      // It sets the sale price.
      isLocked: !isApplication && arePricesLocked,
    },
  ]

  return { names, margin, terms, prices, others }
}
