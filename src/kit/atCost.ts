import { money, type Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'

/** Stands in the place of what the operator may not see. */
export const HIDDEN = '***'

/** What goods cost, or what they earn, for those who may see purchase prices. */
export const atCost = (value: Numeric | undefined, text = money) =>
  session.hasInPriceGrant ? text(value) : HIDDEN
