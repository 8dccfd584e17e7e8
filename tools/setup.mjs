// Installs the packages when they are missing or out of date, so that `npm start` and `npm test`
// work on a fresh machine.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const changedAt = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0)

if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  process.exitCode = status ?? 1
}
