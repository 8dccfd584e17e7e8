import { session } from '@/common/session'
import type { PriceSight } from './family'

/** For documents at purchase prices, which not everybody may see. */
export const costPrices = (): PriceSight => (session.hasInPriceGrant ? 'shown' : 'masked')

/** How a bar with the total is told what the operator sees of it. */
export const hiddenTotal = (prices: PriceSight) => ({
  hidePrice: prices === 'starred',
  hidePriceWithEmptyStr: ['masked', 'absent', 'alone'].includes(prices),
})

/** Whether the operator sees what one piece costs. */
export const showsPrice = (prices: PriceSight) => prices === 'shown' || prices === 'alone'
