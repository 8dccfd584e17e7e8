import { cartTotals, type DocumentLine } from '@/bll/product'
import { stored } from '@/bll/product/arithmetic'
import { findLine } from '@/bll/product/list'
import { toNumber } from '@/bll/product/sheetFormat'
import { isOnlyQuaden } from '@/common/edition'
import { formatFloatOfNum, times } from '@/common/numberFormat'
import { dateStrAddDays, dayOf } from '@/utils/date'
import type { SheetTrade } from '../family'

/** The line with this quantity, and what that comes to: the amount it was stored with is over. */
export function withQty(line: DocumentLine, Qty: number): DocumentLine {
  return {
    ...line,
    Qty,
    Amount: undefined,
    subTotalPrice: formatFloatOfNum(times(toNumber(line.Price), Qty)),
    subTotalSalePrice: formatFloatOfNum(times(toNumber(line.SalePrice), Qty)),
  }
}

/**
 * Whatever the back end tells of a goods or a stored line, as a cart works on it: at the price and with
 * the quantity that will be stored. Otherwise it would come to another amount then, and pass for what
 * somebody else has counted.
 */
export function cartLine(told: DocumentLine, keepsAmount = false): DocumentLine {
  const Price = stored('PriceFormat', told.Price)
  const line = withQty({ ...told, Price }, stored('QtyFormat', told.Qty))
  const PackFactor = told.PackFactor || 1
  return {
    ...line,
    subTotalPrice: (keepsAmount && toNumber(told.Amount)) || line.subTotalPrice,
    PackFactor,
    BoxesCount: formatFloatOfNum(line.Qty / PackFactor),
    PackageFactor: told.PackageFactor || 1,
    PackageQty: told.PackageQty || 0,
    ExtraCount: '',
    ...freshness(told),
  }
}

/** The package in which goods are counted: that of the first which has one. Its size goes by its code. */
export function packageOf(...lines: (DocumentLine | undefined)[]) {
  const packed = lines.find((line) => line?.PackageUnit)
  if (!packed) return {}
  const { PackageCode, PackageUnit, PackageFactor } = packed
  return { PackageCode, PackageUnit, PackageFactor }
}

/** Lines that were asked for say how much. */
export const isOther = ({ AskedQty }: DocumentLine) => AskedQty === undefined

/** Some back ends tell days with a time, and leave it to the app until when the goods keep. */
function freshness({ ProductionDate, ValidityDate, ValidityDays }: DocumentLine) {
  if (!ProductionDate) return {}
  const produced = dayOf(ProductionDate)
  return {
    ProductionDate: produced,
    ValidityDate: dayOf(ValidityDate) || dateStrAddDays(toNumber(ValidityDays), produced),
  }
}

/** Number of pieces of a stored document, and what its lines come to together. */
export const storedTotals = (lines: DocumentLine[]) =>
  cartTotals(
    { carts: lines.map((line) => ({ ...line, Amount: amountOf(line) })) },
    { amountName: 'Amount' },
  )

/** What a stored line comes to. Not all have been stored with it. */
export const amountOf = (line: DocumentLine) =>
  toNumber(line.Amount) || times(toNumber(line.Price), toNumber(line.Qty))

export const stockOf = ({ BranchStockQty, StockQty }: DocumentLine) =>
  Number((isOnlyQuaden() ? BranchStockQty : StockQty) ?? 0)

/** The goods' code, with the one that the shop gave it. */
export const codeOf = ({ ItemCode, SelfCode }: DocumentLine) =>
  SelfCode ? `${ItemCode} 【${String(SelfCode)}】` : ItemCode

/** At the highest quantity, plus has nothing to ask for any more. */
export const plusAsks = (line: DocumentLine, trade: Pick<SheetTrade, 'plusAsks' | 'most'>) =>
  trade.plusAsks && line.Qty < (trade.most ?? Infinity)

/** For screens whose rows are the lines themselves: those that have none get one. */
export const withRowsOf = (lines: DocumentLine[], rows: DocumentLine[]) => [
  ...rows,
  ...lines.filter((line) => !findLine(rows, line)),
]

/** A document may hold the same goods on several lines. */
export const keyOf = ({ ItemId, Id }: DocumentLine) => `${ItemId} ${Id}`
