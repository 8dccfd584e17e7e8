// `npm run android`: builds the package for Android phones from `settings/production.json`.
import { buildPackage } from './android/build.mjs'
import { ownersKey, trialKey } from './android/keys.mjs'

const key = ownersKey() ?? trialKey()
const file = await buildPackage(key)
process.stdout.write(`${file}, signed with ${key.name}\n`)
