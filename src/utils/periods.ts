import { session } from '@/common/session'
import { GetPeriod } from './date'

/** Two days as yyyy-mm-dd, both included. */
export interface DateRange {
  startDate: string
  endDate: string
}

/** Follows the last day of a range where its last moment is asked for. */
export const END_OF_DAY = ' 23:59:59.997'

/** A range with the name it is shown by: that of a period, or its two days. */
export interface OriginDate extends DateRange {
  rangeName: string
}

export const periodNames = {
  yesterday: '昨天',
  today: '今天',
  lastWeek: '上周',
  week: '本周',
  lastMonth: '上月',
  month: '本月',
} as const

export type Period = keyof typeof periodNames
export type Periods = Record<Period, DateRange>

/** The periods as of now. This week ends today, unless `wholeWeek` is asked for. */
export function getPeriods(wholeWeek = false): Periods {
  const now = new GetPeriod()
  const rule = session.sysSetting?.Type
  return {
    yesterday: range(now.getOldDate(), now.getOldDate()),
    today: range(now.getNowDate(), now.getNowDate()),
    lastWeek: range(now.getLastWeekStartDate(rule), now.getLastWeekEndDate(rule)),
    week: range(now.getWeekStartDate(rule), now.getWeekEndDate(rule, !wholeWeek)),
    lastMonth: range(now.getLastMonthStartDate(), now.getLastMonthEndDate()),
    month: range(now.getMonthStartDate(), now.getMonthEndDate()),
  }
}

const range = (startDate: string, endDate: string): DateRange => ({ startDate, endDate })

const keys = Object.keys(periodNames) as Period[]

export function periodNamed(name: string): Period | undefined {
  return keys.find((key) => periodNames[key] === name)
}

/** A period with its days as of now. */
export const periodNow = (period: Period): OriginDate => ({
  ...getPeriods()[period],
  rangeName: periodNames[period],
})

/** The same range; what was today when it was chosen may be yesterday by now. */
export function asOfNow(days: OriginDate): OriginDate {
  const period = periodNamed(days.rangeName)
  return period ? periodNow(period) : days
}

/** The periods that cover just these days, in the order above: on a Monday, today and this week. */
export function periodsOf({ startDate, endDate }: DateRange, periods: Periods): Period[] {
  return keys.filter(
    (key) => periods[key].startDate === startDate && periods[key].endDate === endDate,
  )
}
