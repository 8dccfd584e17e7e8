/*
 * Turns the '0' and '1' flags of a promotion into ticks for a form, and a tap on an option into
 * the fields to change. `flip` takes a missing flag for off, so its first tap gives '1'.
 */
import type { Tick } from '@/kit/form/TickRow.vue'
import type { Flag } from '@/services/promotion'
import type { PromotionOption } from '../kinds'
import type { Promotion } from '../promotion'

export const flip = (flag?: string): Flag => (flag === '1' ? '0' : '1')

export const weekTicks = (week: string): Tick[] =>
  [...'一二三四五六日'].map((label, index) => ({ label, isOn: week[index] === '1' }))

export const optionTicks = (options: PromotionOption[], promotion: Promotion): Tick[] =>
  options.map(({ label, field, needs }) => ({
    label,
    isOn: promotion[field] === '1',
    isLocked: needs && promotion[needs] !== '1',
  }))

/** What changes when one of the options is tapped. Those that need it go off with it. */
export function flipped(options: PromotionOption[], index: number, promotion: Promotion) {
  const tapped = options[index]?.field
  // Tapping SectDis while it is '1' gives SectDis '0' and OverNodis '0'.
  const changed = options.flatMap(({ field, needs }): [string, Flag][] => {
    if (field === tapped) return [[field, flip(promotion[field])]]
    return needs === tapped ? [[field, '0']] : []
  })
  return Object.fromEntries(changed) as Partial<Promotion>
}
