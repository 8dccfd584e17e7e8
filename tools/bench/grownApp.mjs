import { cpSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const APP = new URL('../..', import.meta.url).pathname
/** Each copy of this repo grows an app of its own. */
const GROWN = join(tmpdir(), `grown${APP.replaceAll('/', '-')}app`)
const AREA = 'pagePOSheet'

/** Copies the app into a folder where it has so many further areas, each like purchase orders. */
export function growApp(areas) {
  rmSync(GROWN, { recursive: true, force: true })
  cpSync(APP, GROWN, {
    recursive: true,
    filter: (file) => !/\/(node_modules|\.git)$/.test(file),
  })
  symlinkSync(join(APP, 'node_modules'), join(GROWN, 'node_modules'))
  for (let number = 1; number <= areas; number++) {
    const name = `pageFurther${number}`
    const routes = join(GROWN, 'src/pages', name, 'routes.ts')
    cpSync(join(GROWN, 'src/pages', AREA), join(GROWN, 'src/pages', name), { recursive: true })
    writeFileSync(routes, readFileSync(routes, 'utf8').replaceAll(AREA, name))
  }
  return GROWN
}
