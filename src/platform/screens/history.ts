import { watch } from 'vue'
import { addressOf, restoredPlace, withoutSecrets, type Place } from './place'
import {
  canGoBack,
  holdsUnsaved,
  isForeign,
  leave,
  onStackChange,
  operatorBack,
  relaunch,
  screens,
} from './stack'

// The browser's history holds two entries for the open screens: a lower one, and an upper one while
// there is something to close. The browser's "back" lands on the lower one, which is how the app
// hears of it; the screens themselves are the stack's business. Further entries come from typed
// addresses and from before a reload: each leads to the screen that it names.
let onUpperEntry = false
/** What "back" asked for is done, and the browser returns to the upper entry. */
let isReturning = false

/**
 * The place that the page's address asks for, if it names one. A password in a link goes no
 * further than the screen: it leaves the address and the history right here, so at launch this
 * must run before anything else.
 */
export function takeAddressedPlace(): Place | undefined {
  const place = restoredPlace(history.state, location.hash)
  if (place) history.replaceState(history.state, '', `#${addressOf(place)}`)
  return place
}

export function followHistory() {
  onStackChange(showAddress)
  watch(canGoBack, showAddress)
  addEventListener('popstate', ({ state }) => {
    // A typed address makes an entry of its own, which has no state yet.
    const isBack = onUpperEntry && state !== null
    onUpperEntry = isReturning
    isReturning = false
    if (onUpperEntry) showAddress()
    else if (isBack) goBack()
    else openAddress()
  })
  addEventListener('beforeunload', (event) => {
    if (holdsUnsaved()) event.preventDefault()
  })
}

function goBack() {
  isReturning = forbidsNewEntry()
  const hasClosed = operatorBack()
  if (isReturning && hasClosed && canGoBack.value) return history.forward()
  isReturning = false
  if (hasClosed) showAddress()
  // Nothing was left to close on the upper entry: one more step leaves the app.
  else history.back()
}

/**
 * Safari takes an entry for a trap that comes long after a tap, such as when somebody has read for a
 * while. From there, the next "back" would leave the app, whatever is unsaved. iPads call themselves
 * Macs.
 */
const forbidsNewEntry = () => /Apple/.test(navigator.vendor) && !navigator.userActivation.isActive

function openAddress() {
  const place = takeAddressedPlace()
  // Unless it opens, the address has become the upper entry.
  onUpperEntry = canGoBack.value
  const openPlace = ({ route, options, origin }: Place) => {
    onUpperEntry = false
    relaunch(route, options, origin)
  }
  // What somebody else left in the history stays closed.
  if (place && !isForeign(place)) leave(() => openPlace(place))
  // Whoever stays sees the address of where they are.
  showAddress()
}

/**
 * The history keeps the screen that shows, for a reload. Whoever changes the options of an open screen
 * calls this, too.
 */
export function showAddress() {
  if (isReturning) return
  // A reload at a gate leads to it again, by way of what waits below.
  const shown = screens.findLast(({ isGate }) => !isGate)
  if (!shown) return
  const { route, options, owner, origin } = shown
  const place = { route, options: withoutSecrets(options), owner, origin }
  const address = `#${addressOf(place)}`
  const addsEntry = canGoBack.value && !onUpperEntry
  if (addsEntry) onUpperEntry = true
  const keep = (state: Partial<Place>) =>
    addsEntry ? history.pushState(state, '', address) : history.replaceState(state, '', address)
  try {
    keep(place)
  } catch {
    // Options may hold what a browser can't keep, such as functions; a reload then has the address.
    keep({ owner })
  }
}
