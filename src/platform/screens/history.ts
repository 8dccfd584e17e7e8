import { addressOf, placeOfAddress, restoredPlace, withoutSecrets, type Place } from './place'
import { onStackChange, operatorBack, relaunch, screens, topScreen } from './stack'

// The browser's history holds two entries at most: a lower one, and an upper one while there is
// something to go back to. The browser's "back" lands on the lower one, which is how the app
// hears of it; the screens themselves are the stack's business.
let onUpperEntry = false

/**
 * The place that the page's address asks for, if it names one. A password in a link goes no
 * further than the screen: it leaves the address and the history right here, so this must run
 * before anything else.
 */
export function takeLaunchPlace(): Place | undefined {
  const place = restoredPlace(history.state, location.hash) ?? placeOfAddress(location.hash)
  if (place) history.replaceState(history.state, '', `#${addressOf(place)}`)
  return place
}

export function followHistory() {
  onStackChange(showAddress)
  addEventListener('popstate', ({ state }) => {
    if (state === null) openTypedAddress()
    else if (onUpperEntry) leaveUpperEntry()
  })
}

function leaveUpperEntry() {
  onUpperEntry = false
  if (operatorBack()) showAddress()
  // The bottom screen was showing on the upper entry: one more step leaves the app.
  else history.back()
}

function openTypedAddress() {
  const place = placeOfAddress(location.hash)
  if (place) relaunch(place.route, place.options)
}

function showAddress() {
  const top = topScreen()
  if (!top) return
  const place = { route: top.route, options: withoutSecrets(top.options) }
  const address = `#${addressOf(place)}`
  if (screens.length > 1 && !onUpperEntry) {
    history.pushState(keepable(place), '', address)
    onUpperEntry = true
  } else {
    history.replaceState(keepable(place), '', address)
  }
}

/** Options may hold what a browser can't keep, such as functions; a reload then has the address. */
function keepable(place: Place): Place | { route: string } {
  try {
    return structuredClone(place)
  } catch {
    return { route: place.route }
  }
}
