import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { build } from 'vite'
import { cache, DX, installBuildTools, JSON_CLASSES, RESOURCES, run } from './tools.mjs'

const OLDEST_ANDROID = 24
/** From 35 on, phones draw an app beneath their status bar and keyboard, unless it keeps clear of them. */
const NEWEST_ANDROID = 34
/** Android's `dx` reads the classes of Java 7, which newer compilers don't write. */
const JAVA_7 = 51

/**
 * Builds the app, packs it into its shell, and signs it. Resolves with the file's name.
 * @param {{ file: string, password: string }} key
 * @param {string} [target] Where it goes, unless it is for shops.
 */
export async function buildPackage(key, target) {
  for (const folder of ['web', 'phone', 'shell', 'out']) {
    rmSync(cache(folder), { recursive: true, force: true })
    mkdirSync(cache(folder), { recursive: true })
  }
  // Under a test runner, the build would otherwise become one for tests.
  delete process.env.VITEST
  Object.assign(process.env, { NODE_ENV: 'production', PACKAGE: 'android' })
  await build({ logLevel: 'warn', build: { outDir: cache('web/www'), emptyOutDir: true } })
  installBuildTools()
  compileShell()
  const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
  linkPackage(version)
  return sign(key, target ?? `packages/velmo-${version}.apk`)
}

/** Android's own classes can't be had: the phone that the tests play stands for them. */
function compileShell() {
  const shell = filesIn('android/java')
  const phone = filesIn('android/phone')
  run('javac', '-nowarn', '-d', cache('phone'), '-cp', JSON_CLASSES, ...phone, ...shell)
  const known = `${cache('phone')}:${JSON_CLASSES}`
  run('javac', '-nowarn', '--release', '8', '-d', cache('shell'), '-cp', known, ...shell)
  for (const file of filesIn(cache('shell'))) {
    const code = readFileSync(file)
    code.writeUInt16BE(JAVA_7, 6)
    writeFileSync(file, code)
  }
  const dx = ['-cp', DX, 'com.android.dx.command.Main', '--dex']
  run('java', ...dx, `--output=${cache('out/classes.dex')}`, cache('shell'))
}

function linkPackage(version) {
  const link = (name, folder, ...options) => {
    const resources = cache(`out/${name}.zip`)
    run('aapt2', 'compile', '--dir', join(folder, 'res'), '-o', resources)
    const manifest = ['--manifest', join(folder, 'AndroidManifest.xml'), '-I', RESOURCES]
    run('aapt2', 'link', ...manifest, ...options, '-o', cache(`out/${name}.apk`), resources)
  }
  link('newer', 'android/newer', '-x')
  const versions = {
    'min-sdk-version': OLDEST_ANDROID,
    'target-sdk-version': NEWEST_ANDROID,
    'version-name': version,
    'version-code': versionCode(version),
  }
  const options = Object.entries(versions).flatMap(([name, value]) => [`--${name}`, String(value)])
  link('app', 'android', ...options, '-I', cache('out/newer.apk'), '-A', cache('web'))
  run('jar', 'uMf', cache('out/app.apk'), '-C', cache('out'), 'classes.dex')
}

/** Phones refuse an update whose number isn't higher. */
function versionCode(version) {
  const [major, minor, patch] = version.split('.').map(Number)
  return major * 1_000_000 + minor * 1000 + patch
}

function sign(key, file) {
  mkdirSync(dirname(file), { recursive: true })
  run('zipalign', '-f', '-p', '4', cache('out/app.apk'), file)
  process.env.KEY_PASSWORD = key.password
  const signer = ['--ks', key.file, '--ks-pass', 'env:KEY_PASSWORD']
  run('apksigner', 'sign', ...signer, '--v4-signing-enabled', 'false', file)
  return file
}

const filesIn = (folder) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => resolve(entry.parentPath ?? entry.path, entry.name))
