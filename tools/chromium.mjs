// Finds the browser for the tests: named in CHROMIUM, on the PATH, or installed here.
import { spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const places = folders.flatMap((folder) => NAMES.map((name) => join(folder, name)))
  return process.env.CHROMIUM || places.find(isExecutable)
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
  const packages = ['chromium', 'fonts-noto-cjk']
  for (const words of [['update'], ['install', '-y', '--no-install-recommends', ...packages]]) {
    spawnSync('apt-get', words, { stdio: 'inherit' })
  }
  if (!findChromium()) {
    throw new Error('The browser tests need Chromium: install it, or name it in CHROMIUM.')
  }
}
