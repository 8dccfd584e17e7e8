import type { DocumentLine } from '@/bll/product'
import { findLine } from '@/bll/product/list'
import { deepClone } from '@/common/copy'
import type { SheetCart } from './useSheetCart'

/**
 * For screens whose rows are the lines themselves: the cart takes these in place of its own, and those
 * without a row get one. Tells whether there were any.
 */
export function showLines({ list, replace }: SheetCart, lines: DocumentLine[]): boolean {
  const further = lines.filter((line) => !findLine(list.searchGoods, line))
  // Copies, since a row forgets its quantity before it gets the new one.
  list.searchGoods.push(...deepClone(further))
  replace(lines)
  return further.length > 0
}
