import type { MemberCoupon } from '@/services/member'
import { dayOf } from '@/utils/date'

/** What a coupon is worth: 8.5折, ￥10 or 兑换券. Nothing is known of other kinds. */
export function worthOf({ Type, Value }: Pick<MemberCoupon, 'Type' | 'Value'>): string {
  if (/^(全场|单品|类别)折扣券$/.test(Type)) return `${Number(Value) / 10}折`
  if (/^(全场|单品|类别)代金券$/.test(Type)) return `￥${Value}`
  return Type === '兑换券' ? Type : ''
}

export const termOf = ({ ValidStartDate, ValidEndDate }: MemberCoupon) =>
  [ValidStartDate, ValidEndDate].map((day) => dayOf(day).replaceAll('-', '.')).join('-')
