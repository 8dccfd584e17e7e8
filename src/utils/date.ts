import dayjs from 'dayjs'
import { padStart } from '@/common/text'

/** A text without a time, such as "2024-03-31", means that day here, not in Greenwich. */
export type DateLike = Date | string | number

/** Seconds, minutes, hours, days, weeks, months, quarters and years. */
export type DateUnit = 's' | 'n' | 'h' | 'd' | 'w' | 'm' | 'q' | 'y'

const DAY = 'YYYY-MM-DD'

/** The day as yyyy-mm-dd, today without a date. */
export function getDate(date?: DateLike): string {
  return dayjs(date).format(DAY)
}

/** The day of a moment as back ends tell it, with dashes or slashes; empty without one. */
export const dayOf = (time?: string | null) => (time ?? '').slice(0, 10).replaceAll('/', '-')

/** A moment with its time, for people: some back ends write "2027-01-02T12:45:35.123". */
export const timeOf = (time?: string | null) => (time ?? '').slice(0, 19).replace('T', ' ')

/** The day and time as yyyy-mm-dd hh:mm:ss, now without a date. */
export function timeTransfer(date?: DateLike): string {
  return dayjs(date).format('YYYY-MM-DD HH:mm:ss')
}

export { getDate as showTime, timeTransfer as showTimeOfSecond }

export const getMillisecond = () => Date.now()

/** At least two digits. */
export const fillNumber = (number: number) => padStart(number, 2, '0')

const moves: Record<DateUnit, (date: Date, count: number) => void> = {
  s: (date, count) => date.setTime(date.getTime() + count * 1000),
  n: (date, count) => date.setTime(date.getTime() + count * 60_000),
  h: (date, count) => date.setTime(date.getTime() + count * 3_600_000),
  d: (date, count) => date.setDate(date.getDate() + count),
  w: (date, count) => date.setDate(date.getDate() + count * 7),
  m: (date, count) => date.setMonth(date.getMonth() + count),
  q: (date, count) => date.setMonth(date.getMonth() + count * 3),
  y: (date, count) => date.setFullYear(date.getFullYear() + count),
}

/** A day that the month lacks rolls over into the next: a month after January 31 is March 2 or 3. */
export function dateAdd(date: DateLike, unit: DateUnit, count: number): Date {
  const moved = dayjs(date).toDate()
  moves[unit](moved, count)
  return moved
}

export function dateStrAddDays(days: number, date?: string): string {
  return dayjs(date).add(days, 'day').format(DAY)
}

/** The days from one yyyy-mm-dd to another. */
export function dateStrDiff(from: string, to: string): number {
  // Read as UTC, where every day has 24 hours.
  return (Date.parse(to) - Date.parse(from)) / 86_400_000
}

/** Today's day in another month, or that month's last day when it is shorter. */
export function getXmonthDay(months: number): string {
  return dayjs().add(months, 'month').format(DAY)
}

/**
 * Days and ranges around the day it was made on, as yyyy-mm-dd. A week runs from Monday to Sunday
 * by the rule "standard", and else from Sunday to Saturday.
 */
export class GetPeriod {
  private readonly now = dayjs()
  readonly nowYear = this.now.year()
  /** Counted from 0. */
  readonly nowMonth = this.now.month()
  readonly nowDay = this.now.date()

  getNowDate() {
    return this.now.format(DAY)
  }

  getOldDate() {
    return this.getPastNumberDate(1)
  }

  getTomorrowDate() {
    return this.getFeatureNumberDate(1)
  }

  getPastNumberDate(days: number) {
    return this.getFeatureNumberDate(-days)
  }

  getFeatureNumberDate(days: number) {
    return this.now.add(days, 'day').format(DAY)
  }

  getWeekStartDate(rule?: string) {
    return this.getPastNumberDate(this.daysIntoWeek(rule))
  }

  /** A week's last day is never past, so clipped to today it is today. */
  getWeekEndDate(rule?: string, clip = true) {
    return clip ? this.getNowDate() : this.getFeatureNumberDate(6 - this.daysIntoWeek(rule))
  }

  getLastWeekStartDate(rule?: string) {
    return this.getPastNumberDate(this.daysIntoWeek(rule) + 7)
  }

  getLastWeekEndDate(rule?: string) {
    return this.getPastNumberDate(this.daysIntoWeek(rule) + 1)
  }

  getMonthStartDate() {
    return this.now.startOf('month').format(DAY)
  }

  getMonthEndDate() {
    return this.now.endOf('month').format(DAY)
  }

  getLastMonthStartDate() {
    return this.now.subtract(1, 'month').startOf('month').format(DAY)
  }

  getLastMonthEndDate() {
    return this.now.subtract(1, 'month').endOf('month').format(DAY)
  }

  private daysIntoWeek(rule?: string) {
    const weekday = this.now.day()
    return rule === 'standard' ? (weekday + 6) % 7 : weekday
  }
}
