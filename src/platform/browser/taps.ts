/**
 * Which taps count. The second half of a double tap means what stood there at the first, and so it
 * does nothing to what has taken its place. Whoever taps elsewhere, or the same button again, is never
 * held up, and neither are keys and screen readers.
 */

/** Taps of one finger on one spot lie no further apart. */
const FINGER_BREADTH = 30
/** So long a tap may still mean what stood there before. */
const READING_TIME = 600
/** Sooner nobody has seen what came up. */
const REACTION_TIME = 300

/** What can be tapped as a whole, whichever of its parts the finger meets. */
const CONTROLS = 'a, button, label, li, [role=button], [tabindex]:not([role=dialog])'

let last = { x: 0, y: 0, time: Infinity, control: null as Element | null }
let shownAt = -Infinity
let loadedAt = -Infinity
let resting = { area: null as Element | null, until: 0 }

/** Something has come up, or what it covered shows again: all that can be tapped there is new. */
export const noteShown = () => void (shownAt = performance.now())

/** Content has come, perhaps around what stays as it is. */
export const noteLoaded = () => void (loadedAt = performance.now())

/** What was scanned or typed since the last tap makes the next one a new step. */
export const forgetTap = () => void (last.time = Infinity)

/** For what has come without a tap: nothing in this area takes one for a moment. */
export function rest(area: Element | null | undefined) {
  if (area) resting = { area, until: performance.now() + REACTION_TIME }
}

function isMeant(event: MouseEvent): boolean {
  const { target, clientX: x, clientY: y, timeStamp: time } = event
  if (time < resting.until && resting.area?.contains(target as Node)) return false
  const control = (target as Element).closest(CONTROLS) ?? (target as Element)
  const before = last
  last = { x, y, time, control }
  // It stands on all screens, and whoever goes back by several taps it again and again.
  const isWayBack = control.matches('[aria-label=返回]')
  const hasStayed = isWayBack || control === before.control
  const changedAt = hasStayed ? shownAt : Math.max(shownAt, loadedAt)
  const isSoon = time < changedAt + (isWayBack ? REACTION_TIME : READING_TIME)
  const isNear = Math.hypot(x - before.x, y - before.y) <= FINGER_BREADTH
  if (changedAt < before.time || !isSoon || !isNear) return true
  // A third tap may follow.
  last = before
  return false
}

addEventListener(
  'click',
  (event) => {
    // Keys and screen readers click without a finger.
    if (event.detail === 0 || isMeant(event)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  true,
)
addEventListener('keydown', forgetTap, true)
addEventListener('beforeinput', forgetTap, true)
