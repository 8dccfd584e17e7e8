import { dateAdd, getDate } from '@/utils/date'
import type { DateRange } from '@/utils/periods'

/** Why a report can't take this range, if it can't. */
export function rangeFault({ startDate, endDate }: DateRange): string | undefined {
  if (startDate > endDate) return '开始时间必须小于结束时间！'
  const lastDay = getDate(dateAdd(startDate, 'm', 3))
  return lastDay < endDate ? '最大查询时间不能超过3个月！' : undefined
}
