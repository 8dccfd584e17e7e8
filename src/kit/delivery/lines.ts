import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloat, money, times } from '@/common/numberFormat'
import { session } from '@/common/session'

/** What a line comes to, as it is stored. */
export const amountOf = ({ Qty, Price }: { Qty?: unknown; Price?: unknown }) =>
  formatFloat(times(toNumber(Qty), toNumber(Price)))

/** The same as a row tells it, to those who may see it. */
export const amountFacts = ({ subTotalPrice }: DocumentLine) => [
  session.hasDeliveryPriceGrant && `【小计】${money(subTotalPrice)}`,
]
