// Runs all checks side by side: the types, the unit tests, and the roads through the whole app, which
// have to wait for its build at first. What was checked last time is checked again only where it has
// changed. What the units say shows at once, and the rest when they are done.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { text } from 'node:stream/consumers'

const args = process.argv.slice(2).join(' ')
const run = (command, stdout) =>
  spawn(command, { shell: true, stdio: ['ignore', stdout, 'inherit'] })
const types = run('vue-tsc --noEmit --incremental --tsBuildInfoFile .cache/types', 'pipe')
const roads = run(`vitest run --project roads ${args} 2>&1`, 'pipe')
const units = run(`vitest run --project units ${args}`, 'inherit')
const ends = [units, roads, types].map((check) => once(check, 'close'))
const others = [roads, types].map(({ stdout }) => text(stdout))
await ends[0]
for (const said of others) process.stdout.write(await said)
process.exitCode = (await Promise.all(ends)).every(([status]) => status === 0) ? 0 : 1
