/*
 * Checks the date helpers against a fixed clock in a zone with summer time, where mistakes between
 * local time and UTC show. Before each test the zone and the timers are replaced, `setToday` then
 * chooses the day, and only after that may a helper or a `GetPeriod` read the clock. Most cases
 * are tables of dates picked for month ends, leap days and clock changes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  dateAdd,
  dateStrAddDays,
  dateStrDiff,
  getDate,
  GetPeriod,
  getXmonthDay,
  timeTransfer,
  type DateUnit,
} from './date'

// West of Greenwich, and with clocks that change on 2024-03-10 and 2024-11-03.
beforeEach(() => {
  vi.stubEnv('TZ', 'America/New_York')
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

/** Late in the evening, when it is tomorrow in Greenwich. */
function setToday(day: string) {
  // Without an offset the text is read as local time: 23:30:05 on March 5 is 04:30:05 UTC on March
  // 6.
  vi.setSystemTime(new Date(`${day}T23:30:05`))
}

test('days and times are local ones', () => {
  setToday('2024-03-05')
  expect(getDate()).toBe('2024-03-05')
  expect(getDate('2024-01-09')).toBe('2024-01-09')
  expect(getDate('2022/02/14 08:00:00')).toBe('2022-02-14')
  expect(timeTransfer()).toBe('2024-03-05 23:30:05')
  expect(timeTransfer(new Date(2024, 0, 9, 7, 8, 9))).toBe('2024-01-09 07:08:09')
})

// Days and longer units keep the wall clock, shorter ones count elapsed time. November 3 has 25
// hours, so adding 24 of them would end at 23:00 that same day; an hour after 01:30 on March 10 is
// 03:30, as 02:30 doesn't exist. November 30 plus a quarter is February 30, which rolls over to
// March 1.
test.each<[string, DateUnit, number, string]>([
  ['2024-01-31 10:00:00', 'm', 1, '2024-03-02 10:00:00'],
  ['2024-01-15 10:00:00', 'm', -1, '2023-12-15 10:00:00'],
  ['2023-11-30 10:00:00', 'q', 1, '2024-03-01 10:00:00'],
  ['2024-02-29 10:00:00', 'y', 1, '2025-03-01 10:00:00'],
  ['2024-11-03', 'd', 1, '2024-11-04 00:00:00'],
  ['2024-03-09 23:30:00', 'w', 1, '2024-03-16 23:30:00'],
  ['2024-03-10 01:30:00', 'h', 1, '2024-03-10 03:30:00'],
  ['2024-12-31 23:58:00', 'n', 2, '2025-01-01 00:00:00'],
  ['2024-01-01', 's', -1, '2023-12-31 23:59:59'],
])('%s, unit %s, %i: %s', (date, unit, count, moved) => {
  expect(timeTransfer(dateAdd(date, unit, count))).toBe(moved)
})

// From March 9 to March 11 only 47 local hours pass, yet the difference must be a whole 2.
test.each([
  ['2024-02-28', 2, '2024-03-01'],
  ['2024-03-09', 2, '2024-03-11'],
  ['2024-11-02', 2, '2024-11-04'],
  ['2024-01-01', -1, '2023-12-31'],
])('%s and %i days are %s', (from, days, to) => {
  expect(dateStrAddDays(days, from)).toBe(to)
  expect(dateStrDiff(from, to)).toBe(days)
  // With `from` as today, leaving out the date must give the same result.
  setToday(from)
  expect(dateStrAddDays(days)).toBe(to)
})

// Here a short month clips the day, unlike in `dateAdd`: January 31 gives February 29, not March
// 2.
test.each([
  ['2024-12-15', 1, '2025-01-15'],
  ['2024-01-31', -1, '2023-12-31'],
  ['2024-01-31', 1, '2024-02-29'],
  ['2024-01-31', 0, '2024-01-31'],
])('on %s, %i months on is %s', (today, months, day) => {
  setToday(today)
  expect(getXmonthDay(months)).toBe(day)
})

// Sunday is weekday 0. By "standard" it lies (0 + 6) % 7 = 6 days into its week, which began on
// March 4; by other rules it lies 0 days in.
test.each([
  // A Sunday, the first or the last day of its week.
  ['2024-03-10', undefined, ['2024-03-10', '2024-03-16'], ['2024-03-03', '2024-03-09']],
  ['2024-03-10', 'standard', ['2024-03-04', '2024-03-10'], ['2024-02-26', '2024-03-03']],
  // A Wednesday
  ['2025-01-01', 'interna', ['2024-12-29', '2025-01-04'], ['2024-12-22', '2024-12-28']],
  ['2025-01-01', 'standard', ['2024-12-30', '2025-01-05'], ['2024-12-23', '2024-12-29']],
])('weeks on %s by the rule %s', (today, rule, week, lastWeek) => {
  setToday(today)
  const period = new GetPeriod()
  expect([period.getWeekStartDate(rule), period.getWeekEndDate(rule, false)]).toEqual(week)
  expect([period.getLastWeekStartDate(rule), period.getLastWeekEndDate(rule)]).toEqual(lastWeek)
  expect(period.getWeekEndDate(rule)).toBe(today)
})

// Going back a month from March 31 must clip to February 29 first; rolling over would land in
// March again.
test.each([
  ['2024-03-31', ['2024-03-01', '2024-03-31'], ['2024-02-01', '2024-02-29']],
  ['2025-01-30', ['2025-01-01', '2025-01-31'], ['2024-12-01', '2024-12-31']],
])('months on %s', (today, month, lastMonth) => {
  setToday(today)
  const period = new GetPeriod()
  expect([period.getMonthStartDate(), period.getMonthEndDate()]).toEqual(month)
  expect([period.getLastMonthStartDate(), period.getLastMonthEndDate()]).toEqual(lastMonth)
})

test('a period keeps the day it was made on', () => {
  setToday('2024-12-31')
  const period = new GetPeriod()
  setToday('2025-01-01')
  expect([period.nowYear, period.nowMonth, period.nowDay]).toEqual([2024, 11, 31])
  expect(period.getNowDate()).toBe('2024-12-31')
  expect(period.getOldDate()).toBe('2024-12-30')
  expect(period.getTomorrowDate()).toBe('2025-01-01')
  expect(period.getPastNumberDate(30)).toBe('2024-12-01')
  expect(period.getFeatureNumberDate(30)).toBe('2025-01-30')
})
