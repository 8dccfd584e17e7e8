// The keys that packages are signed with. None of them lies in the repository.
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { homedir } from 'node:os'
import { join } from 'node:path'
import { run } from './tools.mjs'

const TRIAL_KEY = join(homedir(), '.velmo-trials.p12')
/** Protects nothing: such packages are for trials alone. */
const TRIAL_PASSWORD = 'for trials'

export function ownersKey() {
  const { ANDROID_KEY: file, ANDROID_KEY_PASSWORD: password } = process.env
  if (!file) return undefined
  if (!existsSync(file)) stop(`ANDROID_KEY names ${file}, which isn't there.`)
  const store = ['-keystore', file, '-storepass:env', 'ANDROID_KEY_PASSWORD']
  const isOpen = password && spawnSync('keytool', ['-list', ...store]).status === 0
  if (!isOpen) stop('ANDROID_KEY names a key store, and ANDROID_KEY_PASSWORD has to open it.')
  return { name: file, file, password }
}

/** Whoever builds the package has to mend this, and needs no trace of the code. */
function stop(message) {
  process.stderr.write(`\n${message}\n`)
  process.exit(1)
}

/** Made once on each machine, so that each package installs over the one before. */
export function trialKey() {
  if (!existsSync(TRIAL_KEY)) {
    const store = ['-keystore', TRIAL_KEY, '-storetype', 'PKCS12', '-storepass', TRIAL_PASSWORD]
    const key = ['-alias', 'trials', '-keyalg', 'RSA', '-keysize', '3072', '-validity', '10000']
    run('keytool', '-genkeypair', ...store, ...key, '-dname', 'CN=Trials')
  }
  return { name: `a key for trials (${TRIAL_KEY})`, file: TRIAL_KEY, password: TRIAL_PASSWORD }
}
