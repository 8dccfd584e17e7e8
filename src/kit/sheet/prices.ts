import { session } from '@/common/session'
import type { PriceSight } from './family'

/** For documents at purchase prices, which not everybody may see. */
export const costPrices = (): PriceSight => (session.hasInPriceGrant ? 'shown' : 'masked')
