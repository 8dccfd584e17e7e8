import { formatFloat, quantity } from '@/common/numberFormat'
import { sumQty } from '../product'
import type { RecognizedProduct } from './products'

/** How many pieces there are, and what they come to, as the operator reads it. */
export const totalOf = (products: RecognizedProduct[]) => ({
  qty: quantity(products.reduce((total, { qty }) => sumQty(total, qty), 0)),
  amount: formatFloat(products.reduce((total, { amount = 0 }) => total + amount, 0)),
})
