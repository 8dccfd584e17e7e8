import { session } from '@/common/session'
import type { PriceSight } from '@/kit/sheet/family'

/** For documents at delivery prices, which not everybody may see. */
export const deliveryPrices = (): PriceSight =>
  session.hasDeliveryPriceGrant ? 'shown' : 'starred'
