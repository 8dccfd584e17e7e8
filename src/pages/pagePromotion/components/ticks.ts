import type { Promotion } from '../promotion'
import type { PromotionOption } from '../kinds'

export interface Tick {
  label: string
  isOn: boolean
  /** Can't be ticked now. */
  isLocked?: boolean
}

export const weekTicks = (week: string): Tick[] =>
  [...'一二三四五六日'].map((label, index) => ({ label, isOn: week[index] === '1' }))

export const optionTicks = (options: PromotionOption[], promotion: Partial<Promotion>): Tick[] =>
  options.map(({ label, field, needs }) => ({
    label,
    isOn: promotion[field] === '1',
    isLocked: needs && promotion[needs] !== '1',
  }))

/** What becomes of the options when one is ticked, or no longer. */
export function flipped(options: PromotionOption[], index: number, promotion: Partial<Promotion>) {
  const { field } = options[index] ?? {}
  if (!field) return {}
  const isOn = promotion[field] === '1'
  const dependent = options.filter(({ needs }) => isOn && needs === field)
  const changes = [[field, isOn ? '0' : '1'], ...dependent.map((option) => [option.field, '0'])]
  return Object.fromEntries(changes) as Partial<Promotion>
}
