// Safari's engine as Debian has it, with the driver that works it, and a screen that nobody sees.
import { installMissing, missingOf } from './debian.mjs'

const TOOLS = { WebKitWebDriver: 'webkit2gtk-driver', Xvfb: 'xvfb' }

export const runsSafari = missingOf(TOOLS).length === 0

/** Only Debian and its relatives have it. */
export function installSafari() {
  if (process.platform === 'linux') installMissing(TOOLS)
}
