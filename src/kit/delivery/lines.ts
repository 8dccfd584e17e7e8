import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { money } from '@/common/numberFormat'
import { session } from '@/common/session'

/** What a line comes to, rounded like the quantity and the price that travel with it. */
export const amountOf = ({ Qty, Price }: { Qty?: unknown; Price?: unknown }) =>
  (toNumber(Qty) * toNumber(Price)).toFixed(2)

/** The same as a row tells it, to those who may see it. */
export const amountFacts = ({ subTotalPrice }: DocumentLine) => [
  session.hasDeliveryPriceGrant && `【小计】${money(subTotalPrice)}`,
]
