import { onReturn, onShow, screenBelow, useScreen } from '@/common/wxp'
import { getDate } from './date'
import { asOfNow, type OriginDate } from './periods'

/** The days whose figures a screen shows, and the day on which it asked for them, as yyyy-mm-dd. */
interface Shown {
  days: OriginDate
  askedOn: string
}

/**
 * For a screen that shows the figures of some period, such as today. They are asked for anew when the
 * app has come back, or was started again, on a day that gives the period other days, or after the one
 * on which it wasn't over yet; whoever is looking at them at midnight keeps them. A screen beneath
 * others waits until it shows.
 */
export function onAnotherDay(shown: () => Shown, ask: () => unknown) {
  function isPast() {
    const { days, askedOn } = shown()
    const hasGrown = askedOn !== getDate() && askedOn <= days.endDate
    return hasGrown || asOfNow(days).endDate !== days.endDate
  }
  // What the app starts with may have been left on another day.
  let isStale = !screenBelow(useScreen()) && isPast()
  onReturn(() => (isStale = isPast()))
  onShow(() => {
    if (isStale) void ask()
    isStale = false
  })
}
