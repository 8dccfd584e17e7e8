import type { Choice } from '@/common/pickers'

/** Kinds of promotions: the older ones have numbers, the newer ones letters. */
export const kinds: Choice[] = [
  { Id: 20, Name: '直接特价' },
  { Id: 21, Name: '件数特价' },
  { Id: 22, Name: '满额特价' },
  { Id: 23, Name: '偶数特价' },
  { Id: 24, Name: '条件组合特价' },
  { Id: 40, Name: '直接折' },
  { Id: 41, Name: '件数折' },
  { Id: 42, Name: '满额折' },
  { Id: 44, Name: '多时段折扣' },
  { Id: 46, Name: '混合件数折' },
  { Id: 60, Name: '买满M送N元' },
  { Id: 61, Name: '买满M减N元' },
  { Id: 62, Name: '买满M加N元送商品' },
  { Id: 63, Name: '买满多少个商品送赠品' },
  { Id: 64, Name: '买满多少个商品送赠品' },
  { Id: 65, Name: '买满M个商品减N元' },
  { Id: 66, Name: '买满M元送优惠券' },
  { Id: 67, Name: '买满N数M元' },
  { Id: 68, Name: '混合买满N数M元' },
  { Id: 80, Name: '任选折' },
  { Id: 'PS', Name: '直接特价' },
  { Id: 'PM', Name: 'DM促销' },
  { Id: 'PQ', Name: '件数特价' },
  { Id: 'PE', Name: '偶数特价' },
  { Id: 'DD', Name: '直接折扣' },
  { Id: 'DQ', Name: '件数折（量贩促销）' },
  { Id: 'FR', Name: '买满N元减M元' },
  { Id: 'HYR', Name: '会员日' },
  { Id: 'HYSR', Name: '会员生日' },
  { Id: 'HYJNR', Name: '购物狂欢节' },
]

/** What promotions hold for. */
const ranges: [older: number, newer: string, name: string][] = [
  [0, 'A', '全场'],
  [1, 'I', '商品'],
  [2, 'C', '类别'],
  [3, 'B', '品牌'],
  [4, 'S', '供应商'],
]

export const rangeName = (flag: number | string) =>
  ranges.find(([older, newer]) => [String(older), newer].includes(String(flag)))?.[2]
