// Checks the types while the tests run, and prints what is wrong with them last.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { text } from 'node:stream/consumers'

const types = spawn('vue-tsc --noEmit', { shell: true, stdio: ['ignore', 'pipe', 'inherit'] })
const tests = spawn(['vitest run', ...process.argv.slice(2)].join(' '), {
  shell: true,
  stdio: 'inherit',
})
const [mistakes, ...ends] = await Promise.all([
  text(types.stdout),
  once(types, 'close'),
  once(tests, 'close'),
])
process.stdout.write(mistakes)
process.exitCode = ends.every(([status]) => status === 0) ? 0 : 1
