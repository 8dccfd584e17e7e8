import { isMorvel } from '@/common/edition'
import type { Choice } from '@/common/pickers'

export interface GoodsType {
  name: string
  /** The goods' `ItemType`. Every kind but "G" is made of other goods. */
  value: string
  /** "Y" when its stock is kept. */
  isStock: 'Y' | 'N'
}

export const goodsTypes: GoodsType[] = [
  { name: '普通商品', value: 'G', isStock: 'Y' },
  { name: '捆绑商品', value: 'P', isStock: 'N' },
  { name: '制单拆分', value: 'C', isStock: 'Y' },
  { name: '制单组合', value: 'U', isStock: 'Y' },
  { name: '自动转货', value: 'Z', isStock: 'Y' },
  { name: '按个销售', value: 'W', isStock: 'N' },
  { name: '商品混售', value: 'M', isStock: 'N' },
  { name: '自动加工', value: 'J', isStock: 'N' },
]

export const getGoodTypes = () => goodsTypes.filter(({ value }) => value !== 'J' || !isMorvel())

/** Pricing modes: the goods' `MeasureFlag`. */
export const measureFlags: Choice[] = [
  { Id: 'P', Name: '普通' },
  { Id: 'Z', Name: '计重' },
  { Id: 'S', Name: '计数' },
]

/** How goods are bought in: their `BusinessWay`, and a supplier's `Type`. */
export const businessWays: Choice[] = [
  { Id: 0, Name: '购销' },
  { Id: 1, Name: '代销' },
  { Id: 2, Name: '联营' },
  { Id: 3, Name: '扣率代销' },
  { Id: 4, Name: '自产' },
]

/** The goods' `Status`. All but the first limit what can be done with them. */
export const goodsStates: Choice[] = [
  { Id: 0, Name: '正常' },
  { Id: 1, Name: '停购' },
  { Id: 2, Name: '停售' },
  { Id: 3, Name: '淘汰' },
]
