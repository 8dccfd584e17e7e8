import type { Choice } from '@/common/pickers'
import type { RangeFlag } from '@/services/promotion'
import { kindOf, rangeNames } from '../kinds'

/** Those that the app makes itself. */
const made = (...rules: string[]): Choice[] => rules.map((Id) => ({ Id, Name: kindOf(Id).Name }))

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
  ...made('PS'),
  { Id: 'PM', Name: 'DM促销' },
  ...made('PQ', 'PE', 'DD', 'DQ', 'FR'),
  { Id: 'HYR', Name: '会员日' },
  { Id: 'HYSR', Name: '会员生日' },
  { Id: 'HYJNR', Name: '购物狂欢节' },
]

/** What a promotion holds for. The older ones count from the whole shop on. */
export const rangeName = (flag: number | string): string | undefined =>
  rangeNames[flag as RangeFlag] ?? Object.values(rangeNames)[flag as number]
