/*
 * Checks the date drawer on a fixed day, from choosing periods or single days to the range that is
 * handed out, along with the helpers for the three-month limit and for readable times. Choices
 * stay inside the drawer until they are confirmed, so most tests end with that tap and compare the
 * one reported range.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { session, type SysSetting } from '@/common/session'
import { pickDay, showWidget, tap, textsOf } from '../shared/testing'
import QvDateSelect from './qv-date-select.vue'
import { getDate } from './getDate'
import { rangeFault } from './rangeFault'

beforeEach(() => {
  // Only Date is faked, so real timers keep running for whatever the widgets wait for.
  vi.useFakeTimers({ toFake: ['Date'] })
  // A Monday
  vi.setSystemTime(new Date('2024-04-01T23:59:59'))
  session.sysSetting = { Type: 'standard' } as SysSetting
})

const marked = () => textsOf('[aria-pressed=true]')

async function show(props: Record<string, unknown>) {
  const onDateChange = vi.fn()
  const shown = showWidget(QvDateSelect, { modelValue: true, onDateChange, ...props })
  await nextTick()
  return { ...shown, onDateChange }
}

const range = (startDate: string, endDate: string, rangeName: string) => ({
  startDate,
  endDate,
  rangeName,
})
const today = range('2024-04-01', '2024-04-01', '今天')

test('after midnight "今天" is the new day, for a drawer that has stood since', async () => {
  const { props, onDateChange } = await show({ originDate: today, modelValue: false })
  // Two seconds later it is another day. The name is kept and its dates are worked out anew on
  // opening.
  vi.setSystemTime(new Date('2024-04-02T00:00:01'))
  props.modelValue = true
  await nextTick()
  await tap('确认')
  expect(onDateChange).toHaveBeenCalledExactlyOnceWith(range('2024-04-02', '2024-04-02', '今天'))
  expect(props.modelValue).toBe(false)
})

test('days picked by hand take the name of the last period that they match', async () => {
  const { onDateChange } = await show({ originDate: range('2024-03-31', '2024-04-01', '自定义') })
  expect(marked()).toEqual([])
  await tap('[aria-label^=开始时间]')
  await pickDay('2024', '04', '01')
  // Today is a Monday, so this single day is both "今天" and "本周", and the later of the two wins.
  expect(marked()).toEqual(['本周'])
  await tap('[aria-label^=结束时间]')
  await pickDay('2024', '04', '03')
  await tap('确认')
  // No period ends on the 3rd, so the two dates joined by "~" serve as the name.
  expect(onDateChange).toHaveBeenCalledExactlyOnceWith(
    range('2024-04-01', '2024-04-03', '2024-04-01~2024-04-03'),
  )
})

test('what was not confirmed is forgotten', async () => {
  const { props } = await show({ originDate: today })
  await tap('上月')
  await tap('.van-overlay')
  props.modelValue = true
  await nextTick()
  expect(marked()).toEqual(['今天'])
})

test('with times, a period covers its days from the first minute to the last', async () => {
  const { onDateChange } = await show({ mode: 'multiSelector' })
  await tap('上周')
  await tap('[aria-label^=开始时间]')
  await pickDay('2024', '03', '26', '08', '30')
  await tap('确认')
  // The week before runs from the 25th to the 31st. Only its start was changed, so the end keeps
  // 23:59, and with times the name is "自定义".
  expect(onDateChange).toHaveBeenCalledExactlyOnceWith(
    range('2024-03-26 08:30', '2024-03-31 23:59', '自定义'),
  )
})

// The same day three months on is still allowed. Ranges are compared as text, and "2024-04-15"
// sorts before "2024-04-15 00:00", so an end on that day with a time is past the limit.
test.each([
  ['2024-01-15', '2024-04-15', undefined],
  ['2024-01-15', '2024-04-16', '最大查询时间不能超过3个月！'],
  ['2024-01-31', '2024-04-30', undefined],
  ['2024-01-16', '2024-01-15', '开始时间必须小于结束时间！'],
  ['2024-01-15 08:00', '2024-04-15 00:00', '最大查询时间不能超过3个月！'],
])('%s to %s: %s', (startDate, endDate, fault) => {
  expect(rangeFault({ startDate, endDate })).toBe(fault)
})

test.each([
  ['2024-05-01T10:20:30.123', '2024-05-01 10:20:30'],
  ['2024-05-01', '2024-05-01'],
])('the server’s %s reads %s', (text, readable) => {
  expect(getDate(text)).toBe(readable)
})
