import { gzipSync } from 'node:zlib'
import { build } from 'vite'

const CHANGED = 'src/common/http.ts'
/** The page holds a copy of it. */
const MAP = 'importmap.json'

/** Adds a line to a module on which most others rely. */
const changeOneLine = {
  name: 'change-one-line',
  transform: (code, id) => (id.endsWith(CHANGED) ? `${code}\nconsole.log('changed')` : undefined),
}

async function release(plugins) {
  const { output } = await build({
    mode: 'development',
    logLevel: 'warn',
    build: { write: false },
    plugins,
  })
  return output
    .map((file) => ({ name: file.fileName, text: file.code ?? file.source }))
    .filter(({ name }) => name !== MAP)
}

/** The kilobytes that phones load again after a release that has changed one line. */
export async function releaseSize() {
  const known = new Map((await release([])).map(({ name, text }) => [name, String(text)]))
  const changed = (await release([changeOneLine])).filter(
    ({ name, text }) => known.get(name) !== String(text),
  )
  return changed.reduce((sum, { text }) => sum + gzipSync(text).length, 0) / 1024
}
