/*
 * Lays each case's filters over an otherwise unset drawer and compares the conditions that come
 * out.
 */
import { expect, test } from 'vitest'
import { noFilters } from '@/components2/qv-report-query-select/filterRows'
import { goodsFilters, type GoodsFilters } from '../components/goodsFilters'
import { furtherConditions } from './furtherConditions'

const priced = (type: string, beginValue: string, endValue: string) => ({
  PriceRange: { type, beginValue, endValue },
})

// Business way 0 is a real choice and is sent. A lone "." as days gives no condition, and amounts
// without a price type are dropped, as in the last case.
test.each<[Partial<GoodsFilters>, object]>([
  [{}, {}],
  [{ BusinessWay: { Id: 0, Name: '购销' } }, { BusinessWay: 0 }],
  [
    { IsStock: { Id: 'N', Name: '否' }, NoImage: true },
    { IsStock: 'N', IsUploadImage: false },
  ],
  [{ DaysCreated: '7' }, { CreateRang: 7 }],
  [{ DaysCreated: '.' }, {}],
  [priced('0', '1.5', '20'), { PriceType: '0', PriceRangBegin: 1.5, PriceRangEnd: 20 }],
  [priced('1', '', ''), { PriceType: '1' }],
  [priced('', '1', '2'), {}],
])('%j asks for %j', (chosen, conditions) => {
  expect(furtherConditions({ ...noFilters(goodsFilters), ...chosen })).toEqual(conditions)
})
