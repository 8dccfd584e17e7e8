import { pause } from '../dialogs'

/** What has been tapped hears of it a moment after the finger has gone. */
const TAP_DELAY = 100

let releasedAt = -Infinity
const release = () => (releasedAt = performance.now())

addEventListener('pointerdown', () => (releasedAt = Infinity), true)
addEventListener('pointerup', release, true)
addEventListener('pointercancel', release, true)

/** Resolves once no finger is on the screen, and its tap has been heard. */
export async function untilReleased() {
  while (performance.now() < releasedAt + TAP_DELAY) await pause(TAP_DELAY / 2)
}
