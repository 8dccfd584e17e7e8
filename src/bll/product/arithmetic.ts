import { formatFloatOfNum, times } from '@/common/numberFormat'
import type { DocumentLine } from './line'
import { GetDecimalPrecision, handleSheetFormat, toNumber, type MaskName } from './sheetFormat'

/** The value as a document stores it. */
export const stored = (type: MaskName, value: unknown) => Number(handleSheetFormat({ type, value }))

/** A result that was reckoned, rounded by its decimal text. */
export const reckoned = (type: MaskName, value: number) =>
  formatFloatOfNum(value, GetDecimalPrecision(type))

const piecesPerBox = (line: DocumentLine) => toNumber(line.PackFactor) || 1
const piecesPerPackage = (line: DocumentLine) => toNumber(line.PackageFactor) || 1

/** The quantity together with what waits to be added. */
export function wholeQty({ Qty, ExtraCount }: DocumentLine): number {
  return stored('QtyFormat', toNumber(Qty) + toNumber(ExtraCount))
}

/** What the whole quantity comes to at this price. */
export function amountAt(price: unknown, line: DocumentLine): number {
  return reckoned('AmountFormat', times(stored('PriceFormat', price), wholeQty(line)))
}

/** What the line comes to, once no amount that was entered counts any more. */
export function updateAmounts(line: DocumentLine) {
  line.Amount = undefined
  line.subTotalPrice = amountAt(line.Price, line)
  line.subTotalSalePrice = amountAt(line.SalePrice, line)
}

/** Expresses the quantity in boxes and in packages. */
export function countPackages(line: DocumentLine) {
  const qty = stored('QtyFormat', line.Qty)
  line.BoxesCount = reckoned('QtyFormat', qty / piecesPerBox(line))
  line.PackageQty = reckoned('QtyFormat', qty / piecesPerPackage(line))
}

/** Sets the quantity and all that follows from it. */
export function setQty(line: DocumentLine, qty: number) {
  line.Qty = qty
  countPackages(line)
  updateAmounts(line)
}

type Packs = 'BoxesCount' | 'PackageQty'

const piecesIn = (line: DocumentLine, packs: Packs) =>
  packs === 'BoxesCount' ? piecesPerBox(line) : piecesPerPackage(line)

/**
 * Sets the quantity from so many boxes or packages, which stay as they were entered: reckoned back
 * from the rounded quantity they could differ.
 */
export function setQtyByPacks(line: DocumentLine, field: Packs, packs: number) {
  setQty(line, reckoned('QtyFormat', times(packs, piecesIn(line, field))))
  line[field] = packs
}

/**
 * Sets the pieces in a box or package. The number of boxes stays and the quantity follows, unless
 * that number was only rounded: then the pieces stay, and are counted anew.
 */
export function setPackSize(line: DocumentLine, field: Packs, pieces: number) {
  const packs = stored('QtyFormat', line[field])
  const isExact =
    reckoned('QtyFormat', times(packs, piecesIn(line, field))) === stored('QtyFormat', line.Qty)
  line[field === 'BoxesCount' ? 'PackFactor' : 'PackageFactor'] = pieces
  if (isExact) setQtyByPacks(line, field, packs)
  else setQty(line, toNumber(line.Qty))
}

/** The price follows the amount, or for a line without a quantity, the quantity does. */
export function setAmount(line: DocumentLine, amount: number) {
  const price = stored('PriceFormat', line.Price)
  const qty = wholeQty(line)
  if (qty !== 0 || toNumber(line.ExtraCount) !== 0) {
    if (qty !== 0) line.Price = reckoned('PriceFormat', amount / qty)
    line.subTotalSalePrice = amountAt(line.SalePrice, line)
  } else if (price !== 0) setQty(line, reckoned('QtyFormat', amount / price))
  line.subTotalPrice = amount
  line.Amount = amount
}
