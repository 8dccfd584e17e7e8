import { formatFloat, quantity } from '@/common/numberFormat'
import type { RecognizedProduct } from './products'

/** How many pieces there are, and what they come to, as the operator reads it. */
export function totalOf(products: RecognizedProduct[]) {
  const sum = (field: 'qty' | 'amount') =>
    formatFloat(products.reduce((total, product) => total + (product[field] ?? 0), 0))
  return { qty: quantity(sum('qty')), amount: sum('amount') }
}
