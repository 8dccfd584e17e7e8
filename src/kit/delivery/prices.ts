import { session } from '@/common/session'
import type { PriceSight } from '@/kit/sheet/family'

export const starredUnless = (isAllowed: boolean): PriceSight => (isAllowed ? 'shown' : 'starred')

/** For documents at delivery prices, which not everybody may see. */
export const deliveryPrices = () => starredUnless(session.hasDeliveryPriceGrant)
