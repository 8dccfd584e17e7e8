import { call } from '@/bll/call'
import type { ResponseEnvelope } from '@/common/records'
import { isRecord } from '@/platform/plainCopy'

/** What a goods costs elsewhere in the tenant's city. */
export interface CityPrices {
  /** Empty while the tenant's address has none. */
  City: string
  /** Null when the tenant's enquiries are used up. */
  Prices: { ShopName: string; Price: number }[] | null
}

/** The service names its fields with small first letters. */
function capitalize(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(capitalize)
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, part]) => [
      name.charAt(0).toUpperCase() + name.slice(1),
      capitalize(part),
    ]),
  )
}

const withCapitals = <Reply extends ResponseEnvelope>(reply: Reply): Reply => ({
  ...reply,
  ...(reply.Data ? { Data: capitalize(reply.Data) } : {}),
})

export const getAIPrice = call<{ ItemCode: string; ItemName: string }, CityPrices>({
  name: '获取AI同城查价',
  key: 'getAIPrice',
  newer: 'api/v1/aiprice/enquiryprice',
  showLoading: false,
  answer: withCapitals,
})

/** Asks for more enquiries. */
export const applyAIPriceTimes = call({
  name: 'applyAIPriceTimes',
  key: 'applyAIPriceTimes',
  newer: 'api/v1/aiprice/addaipricetime',
  showLoading: false,
  writes: true,
  answer: withCapitals,
})
