import type { Numeric } from '@/common/numberFormat'

/**
 * One goods line of a document: the record that a search returned or that a stored document
 * holds, with the fields that the app works on. Whatever else it carries travels along untouched.
 */
export interface DocumentLine {
  /** Of the goods. A stored document may hold the same goods on several lines. */
  ItemId: number
  /** Of the line, once its document is stored. Lines that come from another document have none. */
  Id?: number
  ItemCode: string
  ItemName: string
  /** In the base unit. */
  Qty: number
  /** Gifts. */
  OtherQty?: number
  /** How much was asked for; absent from goods that nobody had asked for. */
  AskedQty?: number
  /** The quantity only says what was asked for: the first scan counts it anew. */
  isUncounted?: boolean
  /** Waits in the quantity dialog to be added. */
  ExtraCount?: number | ''
  /** The document's price per base unit; empty only while it is being typed. */
  Price: number | ''
  SalePrice?: number
  /** What the line comes to, if that was entered, or agreed for the whole document. */
  Amount?: number
  Specification?: string
  subTotalPrice?: number
  subTotalSalePrice?: number
  /** Pieces per box. */
  PackFactor?: number
  BoxesCount?: number
  PackageFactor?: number
  PackageQty?: number
  PackageCode?: string
  PackageUnit?: string
  Memo?: string
  ProductionDate?: string
  ValidityDate?: string
  ValidityDays?: number | ''
  /** The document must contain it, with at least `LeastQty`. */
  IsMustItem?: boolean
  LeastQty?: number
  /** Documents that allow 0 and less can't tell by the quantity. */
  isInCart?: boolean

  // What searches tell of the goods.
  Code?: string
  Name?: string
  SelfCode?: string
  ImagePath?: string
  UnitId?: number
  UnitName?: string
  ItemPackType?: string
  ItemType?: string
  /** "Z" is sold by weight. */
  MeasureFlag?: string
  IsFresh?: boolean
  /** "N" for what keeps no stock, such as a service. */
  IsStock?: string
  CategoryId?: number | null
  CategoryCode?: string | number
  BrandCode?: string | number
  LocationCode?: string
  LocationName?: string

  // Their figures, which some back ends write as texts.
  StockQty?: Numeric
  BranchStockQty?: Numeric
  /** What the shipping branch has. */
  DStockQty?: Numeric
  StockRemains?: Numeric
  PurcPrice?: Numeric
  ItemPurcPrice?: Numeric
  CostPrice?: Numeric
  MinPrice?: Numeric
  VipPrice?: Numeric
  SpecialPrice?: Numeric
  PurchaseTax?: Numeric
  SaleTax?: Numeric

  // What stored documents add.
  /** Its place among the lines. */
  RowNo?: number
  /** How much the other side has asked for or shipped. */
  OriginalQty?: Numeric
  YhQty?: Numeric
  CheckQty?: Numeric
  /** Before the discount. */
  OriginalPrice?: Numeric
  /** In percent: at 80, that much of the price is left. */
  Discount?: Numeric

  // Goods with a barcode that makes them cheaper.
  ItemDisCountCode?: string
  DisCountType?: number
  OriginalWeight?: number
  OriginalAmount?: number
}

export type LineField = keyof DocumentLine
