import type { Choice } from '@/common/pickers'
import { openPF } from '@/pagebm/modules'
import { businessWays, getGoodTypes, measureFlags } from '@/services/product/goodsTypes'

/** What a report or list is narrowed by. An `Id` of 0, -1 or "" stands for all. */
export interface ReportFilterResult {
  Branch: Choice
  Category: Choice
  Brand: Choice
  Vendor: Choice
  Customer: Choice
  /** Code or name of goods. */
  itemQuery: string
  businessType: Choice
  transNoType: Choice
  member: Choice
  memberCategory: Choice
  oper: Choice
  ItemType: Choice
  BusinessWay: Choice
  MeasureFlag: Choice
  IsStock: Choice
  PriceRange: PriceRange
  /** Only goods created within so many days. */
  DaysCreated: string
  NoImage: boolean
}

export interface PriceRange {
  /** Which price: the `Id` of one of the price kinds, "" for none. */
  type: number | string
  beginValue: string
  endValue: string
}

const anything: Choice = { Id: '', Name: '全部' }
const anyone: Choice = { Id: 0, Name: '全部' }
const anyCode: Choice = { ...anyone, Code: '' }
const anyBusinessWay: Choice = { Id: -1, Name: '全部' }

export const noFilters = (): ReportFilterResult => ({
  Branch: anyone,
  Category: anyCode,
  Brand: anyone,
  Vendor: anyone,
  Customer: anyone,
  itemQuery: '',
  businessType: anyone,
  transNoType: anyCode,
  member: anyCode,
  memberCategory: anyone,
  oper: anyone,
  ItemType: anything,
  BusinessWay: anyBusinessWay,
  MeasureFlag: anything,
  IsStock: anything,
  PriceRange: { type: '', beginValue: '', endValue: '' },
  DaysCreated: '',
  NoImage: false,
})

export const pricingModes: Choice[] = [anything, ...measureFlags]

export const stockFlags: Choice[] = [anything, { Id: 'Y', Name: '是' }, { Id: 'N', Name: '否' }]

export const goodsKinds = (): Choice[] => [
  anything,
  ...getGoodTypes().map(({ value, name }) => ({ Id: value, Name: name })),
]

/** The ways of doing business with suppliers that the tenant may use. */
export const businessWaysOf = (allowed: number[]): Choice[] => [
  anyBusinessWay,
  ...businessWays.filter(({ Id }) => allowed.includes(Number(Id))),
]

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

/** A member's code with the name in brackets, as far as there are any. */
export function memberDisplay({ Code = '', Name }: Choice): string {
  if (!Name || (!Code && Name === anyone.Name)) return Code || Name
  return `${Code}（${Name}）`
}
