import { deepClone } from '@/common/copy'
import { sum, times } from '@/common/numberFormat'
import { getSheetLimitByType } from '../sysSetting'
import type { DocumentLine, LineField } from './line'
import { CHANGED_BY_QTY, findLine, updateArrayItem } from './list'
import { sumQty, toNumber } from './sheetFormat'

/** The lines of a document. A line whose quantity becomes 0 leaves it. */
export class Cart {
  carts: DocumentLine[] = []
  /** The drawer with the lines is open. */
  showCartDetail = false
  /** The pop-up for a discount on the whole document is open. */
  showDiscountSheetAmountPopup = false
  /** The most lines that the document may have. */
  limit: number

  /** `type` is the document's code, an `OrderType`. */
  constructor(type?: string) {
    this.limit = getSheetLimitByType(type)
  }

  setValue(lines: DocumentLine[]) {
    this.carts = lines
  }

  clearCart(keptItemIds: number[] = []) {
    this.carts = this.carts.filter(({ ItemId }) => keptItemIds.includes(ItemId))
    this.closeCartDetailPopover()
  }

  showCartDetailPopover() {
    this.showCartDetail = this.carts.length > 0
  }

  closeCartDetailPopover() {
    this.showCartDetail = false
  }

  /** Whether the document is full and this line would be a new one. */
  jugeMoreThanLimitBeforeAddCarts(line: DocumentLine): boolean {
    return this.carts.length >= this.limit && !findLine(this.carts, line)
  }

  /**
   * Brings a changed line into the cart: with `deep` all of it, else its quantity and amounts.
   * `withOtherQty` keeps lines of which there are only gifts, `keepZero` those of which nothing is
   * left.
   */
  updateCartItem(line: DocumentLine, deep = false, withOtherQty = false, keepZero = false) {
    const total = toNumber(line.Qty) + (withOtherQty ? toNumber(line.OtherQty) : 0)
    if (!findLine(this.carts, line)) {
      if (total > 0) this.carts.push(deepClone(line))
    } else if (total !== 0 || keepZero) {
      updateArrayItem(this.carts, 'ItemId', line, deep, CHANGED_BY_QTY)
    } else this.deleteCartItem(line)
  }

  deleteCartItem(line: DocumentLine) {
    const known = findLine(this.carts, line)
    if (known) this.carts.splice(this.carts.indexOf(known), 1)
    if (this.carts.length === 0) this.closeCartDetailPopover()
  }
}

/** For documents whose lines may have any quantity: a line leaves only when it is deleted. */
export class AllowNagativeCart extends Cart {
  override updateCartItem(line: DocumentLine, deep = false) {
    line.isInCart = true
    if (!findLine(this.carts, line)) this.carts.push(deepClone(line))
    else updateArrayItem(this.carts, 'ItemId', line, deep, [...CHANGED_BY_QTY, 'isInCart'])
  }
}

const FIELDS: Record<'qtyName' | 'priceName' | 'priceName2', LineField> &
  Record<'amountName' | 'amountName2', LineField | ''> = {
  qtyName: 'Qty',
  priceName: 'Price',
  /** The field with the line's amount; without one it is price × quantity. */
  amountName: '',
  priceName2: 'SalePrice',
  amountName2: '',
}

/** The totals of the lines, at the document's prices and at a second price. */
export function cartTotals(
  { carts }: Pick<Cart, 'carts'>,
  fields: Partial<typeof FIELDS> = {},
): { totalCount: number; totalPrice: number; totalPrice2: number } {
  const names = { ...FIELDS, ...fields }
  const total = (valueOf: (line: DocumentLine) => number, add = sum) =>
    carts.reduce((before, line) => add(before, valueOf(line)), 0)
  const amountBy = (amountName: LineField | '', priceName: LineField) => (line: DocumentLine) =>
    amountName
      ? Number(line[amountName])
      : times(Number(line[priceName]), Number(line[names.qtyName]))

  return {
    totalCount: total((line) => Number(line[names.qtyName]), sumQty),
    totalPrice: total(amountBy(names.amountName, names.priceName)),
    totalPrice2: total(amountBy(names.amountName2, names.priceName2)),
  }
}
