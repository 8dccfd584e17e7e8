/*
 * Turns an edited goods file into the records that the back ends store, without changing the file
 * itself. The two newer shapes start from the same common part and differ in how they send tax,
 * commission and first stock: the one takes StockQty, the other InitialStock. The older shape is
 * made from the long one by dropping and overriding fields. The edition in the session decides on
 * a few fields, so the same file can give different records for different tenants.
 */
import { isDalvo, isMorvel, isRt } from '@/common/edition'
import { formatFloat, formatFloatOfNum, type Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'
import type { Item } from '@/services/product'
import { priceFields, type GoodsFile } from './file'
import { isNumeric } from './rules'

type Fields = Record<string, unknown>

const LONGEST_SHORT_NAME = 32

/** Nothing where no number stands. */
export const numberOrNull = (value: unknown) =>
  value === '' || value == null || !isNumeric(value) ? null : Number(value)

/**
 * An emptied price is sent as 0, while a typed one stays the text it is: "8" is not turned into a
 * number.
 */
const prices = (file: GoodsFile): Fields =>
  Object.fromEntries(priceFields.map((field) => [field, file[field] || 0]))

/** Editions that live by wholesale let a new goods go without a sale price of its own. */
export const withSalePrice = (file: GoodsFile): GoodsFile => ({
  ...file,
  SalePrice: isDalvo() && !file.Id && !Number(file.SalePrice) ? file.TradePrice : file.SalePrice,
})

type Commission = Pick<GoodsFile, 'DeductType' | 'DeductValue'>

/** As it is stored. */
export function commission({ DeductType, DeductValue }: Commission, decimals: number): Numeric {
  const value = numberOrNull(DeductValue)
  // 0 is a commission of its own, so just a missing number ends here. goodsRecord turns the null
  // into 0, longRecord sends it.
  if (value === null) return null
  // The way back from shownCommission: 12.5 percent is stored as 0.125. With 4 decimals the
  // percentage keeps two of its own.
  return formatFloatOfNum(DeductType === 'R' ? value / 100 : value, decimals)
}

/** What every form sends of a goods. */
function common(entered: GoodsFile): Item {
  // Comes first, so that the prices below already have the wholesale price where it stands in for
  // the sale price.
  const file = withSalePrice(entered)
  // Trimmed before it is cut, or blanks in front would use up some of the 32 characters of
  // ShortName.
  const Name = file.Name.trim()
  // An empty id goes as null, but the 0 of a blank file goes as 0. Id, BatchFlag and the product
  // group are left out altogether when they have no value, rather than sent empty.
  return {
    Code: file.Code,
    Name,
    ShortName: Name.slice(0, LONGEST_SHORT_NAME),
    Mnemonic: file.Mnemonic,
    SelfCode: file.SelfCode,
    MeasureFlag: file.MeasureFlag,
    UnitId: numberOrNull(file.UnitId),
    CategoryId: numberOrNull(file.CategoryId),
    BrandId: numberOrNull(file.BrandId),
    VendorId: numberOrNull(file.VendorId),
    ImagePath: file.ImagePath,
    ...prices(file),
    Status: String(file.Status),
    ScoreValue: Math.abs(Number(file.ScoreValue)) || 0,
    IsScore: file.IsScore,
    AllowChangePrice: file.AllowChangePrice,
    AllowDiscount: file.AllowDiscount,
    AllowPromotion: file.AllowPromotion,
    AllowGive: file.AllowGive,
    AllowMemberDiscount: file.AllowMemberDiscount,
    IsFresh: file.IsFresh,
    Specification: file.Specification,
    IsStock: file.IsStock,
    DeductType: file.DeductType,
    LowerStock: file.LowerStock || 0,
    UpperStock: file.UpperStock || 0,
    ValidityDays: Number(file.ValidityDays) || 0,
    JointRate: numberOrNull(file.JointRate) ?? 0,
    BusinessWay: file.BusinessWay,
    PackFactor: Number(file.PackFactor) || 1,
    Producer: file.Producer,
    ItemType: file.ItemType,
    UnifiedWay: file.UnifiedWay,
    ...(file.Id ? { Id: file.Id } : {}),
    ...(isMorvel() && file.BatchFlag ? { BatchFlag: file.BatchFlag } : {}),
    ...(file.ProductGroupId
      ? {
          ProductGroupId: file.ProductGroupId,
          ProductGroupCode: file.ProductGroupCode,
          ProductGroupName: file.ProductGroupName,
        }
      : {}),
  }
}

/** The tax rates that the file tells, with `isTold` 0 among them or not. */
const taxes = ({ SaleTax, PurchaseTax }: GoodsFile, isTold: (rate: Numeric) => boolean): Fields =>
  Object.fromEntries(Object.entries({ SaleTax, PurchaseTax }).filter(([, rate]) => isTold(rate)))

/** A goods file as the editor with two tabs saves it. `withStock` also sends its first stock. */
export const goodsRecord = (file: GoodsFile, withStock: boolean): Item => ({
  ...common(file),
  ...taxes(file, Boolean),
  DeductValue: file.DeductType === 'N' ? 0 : (commission(file, 4) ?? 0),
  IsDailyClear: file.IsDailyClear,
  IsEndShiftCheck: file.IsEndShiftCheck,
  IsHighWorth: file.IsHighWorth,
  IsJuicing: file.IsJuicing,
  IsSerialNumberManagement: file.IsSerialNumberManagement,
  ...(withStock ? { StockQty: Number(file.StockQty) || 0 } : {}),
})

/** The same as the long forms save it. */
export const longRecord = (file: GoodsFile, withStock: boolean): Item => ({
  ...common(file),
  ...taxes(file, (rate) => rate !== ''),
  DeductValue: commission(file, 10),
  JointRate: formatFloatOfNum(numberOrNull(file.JointRate) ?? 0),
  PurchaseCycle: file.PurchaseCycle,
  ProductionDate: file.ProductionDate || null,
  ...(withStock ? { StockQty: Number(file.InitialStock) || 0 } : {}),
})

/**
 * VendorId comes back below as vendorId, and the price tiers 2 to 5 beside Item. The pattern
 * covers whole names, so VipPrice and TradePrice themselves stay in.
 */
const newerFields =
  /^(ShortName|ItemType|VendorId|UnifiedWay|ProductGroup(Id|Code|Name)|(Vip|Trade)Price[2-5])$/

/** What the older back end stores a goods file from. */
export function olderRecord(file: GoodsFile, withStock: boolean) {
  // longRecord has trimmed the name, made null of an empty date and a number of the rate. The
  // entries behind the spread put back name and date as entered and the rate as text, so they have
  // to stay behind it.
  const fields = Object.entries(longRecord(file, withStock))
  const Item = {
    ...Object.fromEntries(fields.filter(([field]) => !newerFields.test(field))),
    Id: file.Id,
    TenantId: session.tenantId,
    Code: file.Code,
    Name: file.Name,
    vendorId: file.VendorId,
    InitialStock: file.InitialStock,
    IsDiscount: file.IsDiscount,
    ProductionDate: file.ProductionDate,
    JointRate: formatFloat(numberOrNull(file.JointRate) ?? 0),
    // These editions keep no place of origin.
    ...(isRt() ? { Producer: undefined } : {}),
  }
  // VipPrice2 to VipPrice5 and TradePrice2 to TradePrice5 go next to Item, not into it.
  return { Item, ...Object.fromEntries(fields.filter(([field]) => /Price[2-5]$/.test(field))) }
}
