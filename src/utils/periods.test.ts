/*
 * Checks how the named periods follow from the clock and the operator's week rule. `getPeriods`
 * reads both when it is called, so each test calls `setToday` first, which also overwrites the
 * rule that an earlier test left in the session.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { session, type SysSetting } from '@/common/session'
import { getPeriods, periodsOf } from './periods'

beforeEach(() => {
  vi.useFakeTimers()
})

function setToday(day: string, rule?: SysSetting['Type']) {
  vi.setSystemTime(new Date(`${day}T23:59:59`))
  session.sysSetting = rule ? ({ Type: rule } as SysSetting) : null
}

// On Monday, April 1, the standard week runs from today to today, so both names match. The month
// doesn't, since it runs on to April 30.
test.each<[string, SysSetting['Type'] | undefined, string[]]>([
  // A Monday
  ['2024-04-01', 'standard', ['today', 'week']],
  ['2024-04-01', 'interna', ['today']],
  // A Sunday
  ['2024-03-31', 'standard', ['today']],
  ['2024-03-31', undefined, ['today', 'week']],
])('on %s by the rule %s, today alone is %j', (today, rule, names) => {
  setToday(today, rule)
  expect(periodsOf({ startDate: today, endDate: today }, getPeriods())).toEqual(names)
})

test('only the week ends today, and only unless the whole of it is asked for', () => {
  setToday('2024-02-28', 'standard')
  expect(getPeriods()).toEqual({
    yesterday: { startDate: '2024-02-27', endDate: '2024-02-27' },
    today: { startDate: '2024-02-28', endDate: '2024-02-28' },
    lastWeek: { startDate: '2024-02-19', endDate: '2024-02-25' },
    week: { startDate: '2024-02-26', endDate: '2024-02-28' },
    lastMonth: { startDate: '2024-01-01', endDate: '2024-01-31' },
    month: { startDate: '2024-02-01', endDate: '2024-02-29' },
  })
  // Wednesday lies 2 days into a standard week, so 4 more days lead to Sunday, March 3.
  expect(getPeriods(true).week.endDate).toBe('2024-03-03')
})
