/**
 * Which taps count. The second half of a double tap means what stood there at the first, and so it
 * does nothing to what has taken its place. Whoever taps elsewhere, or the same button again, is never
 * held up, and neither are keys and screen readers.
 */

/** Taps of one finger on one spot lie no further apart. */
const FINGER_BREADTH = 30
/** So long a tap may still mean what stood there before. */
const READING_TIME = 600
/** Where several taps in a row may be meant. */
const SHORT_TIME = 300

/** What can be tapped as a whole, whichever of its parts the finger meets. */
const CONTROLS = 'a, button, label, li, [role=button], [tabindex]:not([role=dialog])'

let last = { x: 0, y: 0, time: Infinity, control: null as Element | null }
let actedAt = -Infinity
let shownAt = -Infinity
let loadedAt = -Infinity

/** Something has come up, or what it covered shows again: all that can be tapped there is new. */
export const noteShown = () => void (shownAt = performance.now())

/** Content has come, perhaps around what stays as it is. */
export const noteLoaded = () => void (loadedAt = performance.now())

/** What was scanned, typed or scrolled since the last tap makes the next one a new step. */
export function forgetTap() {
  last.time = Infinity
  actedAt = performance.now()
}

/** Whether the operator has tapped, typed or scanned since then, by `performance.now()`. */
export const hasActedSince = (moment: number) => actedAt >= moment

function isMeant(event: MouseEvent): boolean {
  const { target, clientX: x, clientY: y, timeStamp: time } = event
  // A label hands its click on to its field.
  if (time === last.time) return true
  const control = (target as Element).closest(CONTROLS) ?? (target as Element)
  const before = last
  last = { x, y, time, control }
  // It stands in one place on all screens.
  const isWayBack = control.matches('[aria-label=返回]')
  const hasStayed = isWayBack || control === before.control
  const changedAt = hasStayed ? shownAt : Math.max(shownAt, loadedAt)
  // Whoever confirms one dialog after another keeps a pace, however late each of them comes up.
  const restsUntil = control.closest('[data-follows]')
    ? Math.max(shownAt, before.time + SHORT_TIME)
    : changedAt + (isWayBack ? SHORT_TIME : READING_TIME)
  const isNear = Math.hypot(x - before.x, y - before.y) <= FINGER_BREADTH
  if (changedAt < before.time || time >= restsUntil || !isNear) return true
  // A third tap may follow.
  last = before
  return false
}

addEventListener(
  'click',
  (event) => {
    // Keys and screen readers click without a finger.
    if (event.detail === 0 || isMeant(event)) {
      actedAt = performance.now()
      return
    }
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  true,
)
// A finger that has swiped is cancelled.
for (const step of ['keydown', 'beforeinput', 'pointercancel', 'wheel']) {
  addEventListener(step, forgetTap, { capture: true, passive: true })
}
