import type { Choice } from '@/common/pickers'
import { openPF } from '@/pagebm/modules'

export interface PriceRange {
  /** Which price: the `Id` of one of the price kinds, "" for none. */
  type: Choice['Id']
  beginValue: string
  endValue: string
}

export const noPriceRange: PriceRange = { type: '', beginValue: '', endValue: '' }

const WHOLESALE_PRICE = '3'

export const priceKinds = (): Choice[] =>
  [
    { Id: '', Name: '所有价格' },
    { Id: '0', Name: '进货价' },
    { Id: '1', Name: '零售价' },
    { Id: '2', Name: '最低售价' },
    { Id: WHOLESALE_PRICE, Name: '批发价' },
    { Id: '4', Name: '配送价' },
    { Id: '5', Name: '会员价' },
    { Id: '14', Name: '扣率' },
  ].filter(({ Id }) => Id !== WHOLESALE_PRICE || openPF())

/** A comma that is still there could be read in two ways. */
const amountIn = (text: string) => (text.includes(',') ? Number.NaN : Number.parseFloat(text))

/** What is wrong with the range, if anything. */
export function priceRangeFault({ type, beginValue, endValue }: PriceRange): string | undefined {
  if (type === '' || (beginValue === '' && endValue === '')) return undefined
  if (endValue === '') return '请输入结束值'
  if (beginValue === '') return '请输入起始值'
  const begin = amountIn(beginValue)
  const end = amountIn(endValue)
  if (Number.isNaN(begin)) return '起始值必须是有效的数字'
  if (begin < 0) return '起始值必须大于等于0'
  if (Number.isNaN(end)) return '结束值必须是有效的数字'
  return begin < end ? undefined : '起始值必须小于结束值'
}
