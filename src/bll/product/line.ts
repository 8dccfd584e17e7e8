/**
 * One goods line of a document: the record that a search returned or that a stored document
 * holds, with the fields that its cart works on. Whatever else it carries travels along untouched.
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
  [field: string]: unknown
}
