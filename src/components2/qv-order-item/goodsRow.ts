import { sumQty } from '@/bll/product'
import type { Numeric } from '@/common/numberFormat'
import { nameIn } from '@/common/pickers'
import { goodsStates } from '@/services/product/goodsTypes'

/** Which fields of its record a goods row shows. */
export interface RowFields {
  imgPathKey?: string
  nameKey?: string
  codeKey?: string
  priceKey?: string
  unitNameKey?: string
  /** The quantity that plus and minus change. */
  qtyKey?: string
  /** A second quantity, such as gifts, which keeps the number visible. */
  otherQtyKey?: string
  statusKey?: string
  vipPriceKey?: string
  specialPriceKey?: string
}

export const usualFields: RowFields = {
  imgPathKey: 'ImagePath',
  nameKey: 'ItemName',
  codeKey: 'ItemCode',
  priceKey: 'Price',
  unitNameKey: 'UnitName',
  qtyKey: 'Qty',
  statusKey: 'Status',
  vipPriceKey: 'VipPrice',
  specialPriceKey: 'SpecialPrice',
}

/** Normal goods carry no stamp. */
export const stampOf = (status: unknown) => (Number(status) ? nameIn(goodsStates, status) : '')

/** The address of a picture's small variant: "_small" stands before the file's extension. */
export function smallPicture(path: string): string {
  return path.replace(/\.[^./?#]+([?#].*)?$/, '_small$&')
}

export function moved<Row extends object>(row: Row, qtyKey: string, by: 1 | -1): Row {
  const qty = (row as Record<string, Numeric>)[qtyKey]
  return { ...row, [qtyKey]: sumQty(qty, by) }
}

/** Which parts of a row's counter are hidden. */
export function hiddenParts(
  row: { isInCart?: boolean },
  qty: number,
  otherQty: number,
  { allowNagative = false, allowZero = false },
) {
  const isOut = 'isInCart' in row ? row.isInCart === false : undefined
  return {
    hideDesc: allowNagative && isOut !== undefined ? isOut : qty < 1,
    hideNum: isOut ?? (allowZero ? qty < 0 : qty + otherQty === 0),
  }
}
