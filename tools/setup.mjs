// Installs what is missing, so that `npm start` and `npm test` work on a fresh machine.
// With "--browser" also the browsers that the tests run in.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { installChromium } from './chromium.mjs'
import { installOldChromium } from './oldChromium.mjs'
import { installSafari } from './safari.mjs'

const changedAt = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0)

if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
  const shell = process.platform === 'win32'
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
    shell,
  })
  if (status !== 0) process.exit(1)
}
if (process.argv.includes('--browser')) {
  installChromium()
  installOldChromium()
  installSafari()
}
