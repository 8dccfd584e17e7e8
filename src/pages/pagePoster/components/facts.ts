import { getSessionConfig } from '@/bll/scan'
import { formatFloat, formatFloatOfNum } from '@/common/numberFormat'
import { getDate } from '@/utils/date'

/** What a poster says, and what the dialog asks for. */
export interface PosterFacts {
  /** 0 before a goods has been chosen. */
  itemId: number
  itemCode: string
  itemName: string
  /** Address of the goods' picture, if it has one. */
  itemImagePath: string
  /** "Z" is sold by weight. */
  measureFlag: string
  originPrice: string
  specialPrice: string
  /** As yyyy-mm-dd. */
  startDate: string
  endDate: string
  branchName: string
  branchAddress: string
  phoneNum: string
}

export const noFacts = (): PosterFacts => ({
  itemId: 0,
  itemCode: '',
  itemName: '',
  itemImagePath: '',
  measureFlag: '',
  originPrice: '',
  specialPrice: '',
  startDate: '',
  endDate: '',
  branchName: '',
  branchAddress: '',
  phoneNum: '',
})

/** What fills the poster while templates are being looked at. */
export const example = (): PosterFacts => ({
  ...noFacts(),
  itemName: '红富士苹果',
  measureFlag: 'Z',
  originPrice: '12.80',
  specialPrice: '9.90',
  startDate: getDate(),
  endDate: getDate(),
  branchName: '我的小店',
  branchAddress: '幸福路1号',
  phoneNum: '13800000000',
})

export const hasPassed = ({ endDate }: PosterFacts) => endDate < getDate()

/** Why a poster can't say that. */
export function faultOf(facts: PosterFacts): string | undefined {
  const { originPrice, specialPrice } = facts
  const [origin, special] = [Number(originPrice), Number(specialPrice)]
  if (!facts.itemId) return '请选择一个商品'
  if (!facts.itemName) return '商品名称不能为空'
  if (!originPrice) return '当前价格不能为空'
  if (!specialPrice) return '活动价格不能为空'
  if (!Number.isFinite(origin + special)) return '请输入正确的金额格式'
  if (formatFloatOfNum(special) <= 0) return '活动价格必须大于0'
  if (formatFloatOfNum(special) > formatFloatOfNum(origin)) return '活动价格不能大于当前价格'
  if (facts.endDate < facts.startDate) return '活动结束日期不能小于开始日期'
  if (hasPassed(facts)) return '活动结束日期不能小于今天'
  if (!facts.branchName) return '商店名称不能为空'
  if (!facts.branchAddress) return '商店地址不能为空'
  if (!facts.phoneNum) return '联系电话不能为空'
  return undefined
}

/** The prices as the shop tells them, which for weighed goods may be those of 500 g. */
export function shownPrices({ originPrice, specialPrice, measureFlag }: PosterFacts) {
  const isWeighed = measureFlag === 'Z'
  const isHalved = isWeighed && getSessionConfig('isShijin')
  const shown = (price: string) => (price && isHalved ? formatFloat(Number(price) / 2) : price)
  const hasPrice = Boolean(originPrice || specialPrice)
  return {
    origin: shown(originPrice),
    special: shown(specialPrice),
    basis: isWeighed && hasPrice ? `重量：${isHalved ? '500g' : '1kg'}` : '',
  }
}
