/*
 * Checks a built package, named by `PACKAGE_FILE`, with Android's command line tools: its
 * signature, its alignment, and whether the Android versions it supports have what it uses.
 */
import { expect, test } from 'vitest'
import { run } from '../../tools/android/tools.mjs'
import { compiledConstants, publishedClasses, usedMembers, versionOf, type Use } from './api'

const file = process.env.PACKAGE_FILE ?? ''
const facts = run('aapt', 'dump', 'badging', file)

test('the package is signed, aligned, and can be installed', () => {
  run('apksigner', 'verify', file)
  run('zipalign', '-c', '-p', '4', file)
  expect(facts).toContain("launchable-activity: name='velmo.manager.MainActivity'")
  expect(facts).toContain("targetSdkVersion:'34'")
})

test('Android has everything that the package uses', () => {
  const classes = publishedClasses()
  const version = ([owner, member]: Use) => versionOf(classes, owner, member)
  const calls = usedMembers(file)
  const unknown = [...calls, ...compiledConstants()].filter((use) => version(use) === undefined)
  expect(unknown).toEqual([])
  // Older phones never get to these.
  const oldest = Number(/^sdkVersion:'(.*)'/m.exec(facts)?.[1])
  // Without an `sdkVersion` line `oldest` is NaN, nothing counts as newer, and the names below
  // don't match.
  const newer = calls.filter((use) => Number(version(use)) > oldest)
  // Cuts the parameters off: `name(...)` becomes `name`.
  const names = newer.map(([, member]) => member.replace(/\(.*/, ''))
  expect(names).toEqual(['onRenderProcessGone', 'registerReceiver'])
})
