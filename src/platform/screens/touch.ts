import { pause } from '../dialogs'

/** What has been tapped hears of it a moment after the finger has gone. */
const TAP_DELAY = 100

let releasedAt = -Infinity
const release = () => (releasedAt = performance.now())

addEventListener('pointerdown', () => (releasedAt = Infinity), true)
addEventListener('pointerup', release, true)
addEventListener('pointercancel', release, true)

/** Resolves once no finger has been on the screen for so long; at least, its tap has been heard. */
export async function untilReleased(milliseconds = TAP_DELAY) {
  while (performance.now() < releasedAt + milliseconds) await pause(milliseconds / 2)
}
