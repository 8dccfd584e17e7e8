import { formatFloatOfNum, type Numeric } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { businessWays, measureFlags } from '@/services/product/goodsTypes'
import { dayOf } from '@/utils/date'

export const priceFields = [
  'PurcPrice',
  'SalePrice',
  'MinPrice',
  'DistributionPrice',
  'VipPrice',
  'VipPrice2',
  'VipPrice3',
  'VipPrice4',
  'VipPrice5',
  'TradePrice',
  'TradePrice2',
  'TradePrice3',
  'TradePrice4',
  'TradePrice5',
] as const
export type PriceField = (typeof priceFields)[number]

type Id = number | string

/**
 * A goods file while it is edited, under the names of the stored record. Numbers stay as they were
 * typed until the file is saved.
 */
export interface GoodsFile extends Record<PriceField, Numeric> {
  /** Of the stored goods that is being edited; a new one has none. */
  Id?: number
  Code: string
  SelfCode: string
  Name: string
  Mnemonic: string
  UnitId: Id
  UnitName: string
  CategoryId: Id
  CategoryCode: string
  CategoryName: string
  BrandId: Id
  BrandName: string
  VendorId: Id
  VendorName: string
  ProductGroupId: Id
  ProductGroupCode: Id
  ProductGroupName: string
  MeasureFlag: string
  BusinessWay: number
  /** Percent. */
  JointRate: Numeric
  /** Sale units in one purchase pack. */
  PackFactor: Numeric
  Specification: string
  ImagePath: string
  IsStock: 'Y' | 'N'
  StockQty: Numeric
  CostPrice: Numeric
  LowerStock: Numeric
  UpperStock: Numeric
  /** Days. */
  ValidityDays: Numeric
  Producer: string
  /** "G" for plain goods. */
  ItemType: string
  Status: number | string
  AllowPromotion: boolean
  AllowDiscount: boolean
  AllowChangePrice: boolean
  AllowGive: boolean
  AllowMemberDiscount: boolean
  IsScore: boolean
  ScoreValue: Numeric
  IsDailyClear: boolean
  IsFresh: boolean
  IsJuicing: boolean
  IsHighWorth: boolean
  IsEndShiftCheck: boolean
  IsSerialNumberManagement: boolean
  /** Commission: "N" none, "R" a rate, "M" an amount. */
  DeductType: string
  /** A rate stands here in percent, and in the stored record as a fraction. */
  DeductValue: Numeric
  /** Who delivers the goods: 0 for their supplier. */
  UnifiedWay: number
  BatchFlag: '' | 'Y' | 'N'
  SaleTax: Numeric
  PurchaseTax: Numeric

  // Only the long forms show or carry these.
  ProductionDate: string
  PurchaseCycle: unknown
  InitialStock: Numeric
  /** Discounts and bargaining, in the older editions. */
  IsDiscount: boolean
}

/** What comes from a back end, a library or a document line: any part of a goods file. */
export type StoredGoods = { [Field in keyof GoodsFile]?: unknown }

export const NO_CODE = '99999999'
export const NO_LIMIT = '999999'

export const blankFile = (): GoodsFile => ({
  ...(Object.fromEntries(priceFields.map((field) => [field, '0'])) as Record<PriceField, string>),
  Id: undefined,
  Code: '',
  SelfCode: '',
  Name: '',
  Mnemonic: '',
  UnitId: 0,
  UnitName: '',
  CategoryId: 0,
  CategoryCode: '',
  CategoryName: '',
  BrandId: 0,
  BrandName: '',
  VendorId: 0,
  VendorName: '',
  ProductGroupId: 0,
  ProductGroupCode: 0,
  ProductGroupName: '',
  MeasureFlag: 'P',
  BusinessWay: 0,
  JointRate: '',
  PackFactor: '1',
  Specification: '',
  ImagePath: '',
  IsStock: 'Y',
  StockQty: '0',
  CostPrice: '0',
  LowerStock: '0',
  UpperStock: NO_LIMIT,
  ValidityDays: '0',
  Producer: '',
  ItemType: 'G',
  Status: '0',
  AllowPromotion: true,
  AllowDiscount: false,
  AllowChangePrice: false,
  AllowGive: false,
  AllowMemberDiscount: false,
  IsScore: false,
  ScoreValue: '0',
  IsDailyClear: false,
  IsFresh: false,
  IsJuicing: false,
  IsHighWorth: false,
  IsEndShiftCheck: false,
  IsSerialNumberManagement: false,
  DeductType: 'N',
  DeductValue: '',
  UnifiedWay: 1,
  BatchFlag: '',
  SaleTax: '',
  PurchaseTax: '',
  ProductionDate: '',
  PurchaseCycle: undefined,
  InitialStock: '0',
  IsDiscount: false,
})

/** What a salesperson gets of a sale: `DeductType`. */
export const commissions: Choice[] = [
  { Id: 'N', Name: '不提成' },
  { Id: 'R', Name: '按比例' },
  { Id: 'M', Name: '按金额' },
]

/** Goods that a partner sells here, and those made here, have no stock of their own to keep. */
export const keepsNoStock = (businessWay: number) => businessWay === 2 || businessWay === 4

/** The supplier is paid a share of what is sold. */
export const isPaidByRate = (businessWay: number) => businessWay === 2 || businessWay === 3

/** The value where the table has it, else its first one. */
export const known = (table: Choice[], value: unknown) =>
  table.find(({ Id }) => String(Id) === String(value))?.Id ?? table[0]?.Id

export const isYes = (value: unknown) => value === true || value === 'Y'

/**
 * The file of a goods that is stored somewhere. What the record lacks, or holds as 0 or an empty
 * text, is as in `base`.
 */
export function fileFrom(stored: StoredGoods, base = blankFile()): GoodsFile {
  const file = Object.fromEntries(
    Object.entries(base).map(([field, otherwise]) => {
      const value = stored[field as keyof GoodsFile]
      return [field, typeof otherwise === 'boolean' ? (value ?? otherwise) : value || otherwise]
    }),
  ) as unknown as GoodsFile
  const BusinessWay = Number(known(businessWays, file.BusinessWay))
  return {
    ...file,
    Id: Number(stored.Id) || undefined,
    BusinessWay,
    MeasureFlag: String(known(measureFlags, file.MeasureFlag)),
    DeductType: String(known(commissions, file.DeductType)),
    IsScore: isYes(file.IsScore),
    IsDiscount: isYes(file.IsDiscount),
    UpperStock: keepsNoStock(BusinessWay) ? '' : file.UpperStock,
    // Delivered by the supplier, or free of tax, is not the same as unknown.
    UnifiedWay: stored.UnifiedWay === 0 ? 0 : file.UnifiedWay,
    SaleTax: (stored.SaleTax ?? base.SaleTax) as Numeric,
    PurchaseTax: (stored.PurchaseTax ?? base.PurchaseTax) as Numeric,
    ProductionDate: dayOf(file.ProductionDate),
    DeductValue: shownCommission(stored),
  }
}

export function shownCommission({ DeductType, DeductValue }: StoredGoods, decimals = 4): Numeric {
  if (!DeductValue) return ''
  return formatFloatOfNum(Number(DeductValue) * (DeductType === 'R' ? 100 : 1), decimals)
}

/** A copy is a new goods, which needs a name and codes of its own, and has no stock yet. */
export const copyOf = (stored: StoredGoods): StoredGoods => ({
  ...stored,
  Id: undefined,
  Code: undefined,
  Name: undefined,
  Mnemonic: undefined,
  SelfCode: undefined,
  StockQty: undefined,
  InitialStock: undefined,
})
