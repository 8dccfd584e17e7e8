import { isMorvel } from '@/common/edition'

export interface GoodsType {
  name: string
  /** The goods' `ItemType`. Every kind but "G" is made of other goods. */
  value: string
  /** "Y" when its stock is kept. */
  isStock: 'Y' | 'N'
}

const goodsTypes: GoodsType[] = [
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
