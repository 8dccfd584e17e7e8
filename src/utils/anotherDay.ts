import { onReturn, onShow } from '@/common/wxp'
import { asOfNow, type OriginDate } from './periods'

/**
 * For a screen that shows the figures of some period, such as today. They are asked for anew when the
 * app has come back on a day that gives the period other days; whoever is looking at them at midnight
 * keeps them. A screen beneath others waits until it shows.
 */
export function onAnotherDay(days: () => OriginDate, ask: () => unknown) {
  let hasReturned = false
  onReturn(() => (hasReturned = true))
  onShow(() => {
    const isPast = asOfNow(days()).endDate !== days().endDate
    if (hasReturned && isPast) void ask()
    hasReturned = false
  })
}
