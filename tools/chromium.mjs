// Finds the browser for the tests: named in CHROMIUM, on the machine already, or installed here.
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { installPackages } from './debian.mjs'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
/** Macs keep it off the PATH. */
const ON_MAC = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome'

export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const places = folders.flatMap((folder) => NAMES.map((name) => join(folder, name)))
  return process.env.CHROMIUM || [...places, ON_MAC].find(isExecutable)
}

function isExecutable(file) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

export function installChromium() {
  if (findChromium()) return
  installPackages(['chromium', 'fonts-noto-cjk'])
  if (!findChromium()) {
    throw new Error('The browser tests need Chromium: install it, or name it in CHROMIUM.')
  }
}
