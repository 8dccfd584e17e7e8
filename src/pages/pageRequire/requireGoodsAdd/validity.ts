import { isVarsen } from '@/common/edition'
import { dateStrAddDays, getXmonthDay } from '@/utils/date'

const USUAL_DAYS = 30

/** Until when a requisition of today is good: for as many days as the tenant says, else a month. */
export function validUntil({ YHSheetValidate: days }: Record<string, string>): string {
  if (!isVarsen() || days === undefined) return getXmonthDay(1)
  const count = Number(days)
  return dateStrAddDays(Number.isNaN(count) ? USUAL_DAYS : count)
}
