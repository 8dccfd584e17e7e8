import { cpSync, mkdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const APP = new URL('../..', import.meta.url).pathname
const PARTS = [
  'backend',
  'index.html',
  'package.json',
  'settings',
  'src',
  'tools',
  'vite.config.ts',
]
const AREA = 'pagePOSheet'

/** Copies the app into a folder where it has so many further areas, each like purchase orders. */
export function growApp(areas) {
  const root = join(tmpdir(), 'grown-app')
  rmSync(root, { recursive: true, force: true })
  mkdirSync(root)
  for (const part of PARTS) cpSync(join(APP, part), join(root, part), { recursive: true })
  symlinkSync(join(APP, 'node_modules'), join(root, 'node_modules'))
  for (let number = 1; number <= areas; number++) {
    const name = `pageFurther${number}`
    const routes = join(root, 'src/pages', name, 'routes.ts')
    cpSync(join(root, 'src/pages', AREA), join(root, 'src/pages', name), { recursive: true })
    writeFileSync(routes, readFileSync(routes, 'utf8').replaceAll(AREA, name))
  }
  return root
}
