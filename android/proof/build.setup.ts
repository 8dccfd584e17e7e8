import { mkdirSync, writeFileSync } from 'node:fs'
import { installChromium } from '../../tools/chromium.mjs'
import { installOldChromium } from '../../tools/oldChromium.mjs'
import { readSettings } from '../../tools/settings'
import { cache, installProofTools, run } from '../../tools/android/tools.mjs'

/** Builds the package as its owner does, for back ends that the phone finds here. */
export default function buildPackage() {
  installChromium()
  installOldChromium()
  installProofTools()
  mkdirSync(cache(''), { recursive: true })
  const local = JSON.stringify(readSettings('local')).replaceAll(
    '"/backend',
    '"https://shop.test/backend',
  )
  const settings = { ...JSON.parse(local), webEdition: 'https://shop.test/' }
  writeFileSync(cache('settings.json'), JSON.stringify(settings))
  process.env.SETTINGS = '../.cache/android/settings'
  const file = cache('proof.apk')
  run('node', 'tools/android.mjs', file)
  delete process.env.SETTINGS
  process.env.PACKAGE_FILE = file
  // Its own command takes whatever Python comes first, which may not know it.
  const enjarify = ['-O', '-m', 'enjarify.main', '--force', '--output', cache('package.jar')]
  run('/usr/bin/python3', ...enjarify, file)
}
