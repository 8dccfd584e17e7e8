import { onReturn, onShow, screenBelow, useScreen } from '@/common/wxp'
import { asOfNow, type OriginDate } from './periods'

/**
 * For a screen that shows the figures of some period, such as today. They are asked for anew when the
 * app has come back, or was started again, on a day that gives the period other days; whoever is
 * looking at them at midnight keeps them. A screen beneath others waits until it shows.
 */
export function onAnotherDay(days: () => OriginDate, ask: () => unknown) {
  const isPast = () => asOfNow(days()).endDate !== days().endDate
  // What the app starts with may have been left on another day.
  let isStale = !screenBelow(useScreen()) && isPast()
  onReturn(() => (isStale = isPast()))
  onShow(() => {
    if (isStale) void ask()
    isStale = false
  })
}
