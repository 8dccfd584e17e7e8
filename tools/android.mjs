// `npm run android`: builds the package for Android phones from `settings/production.json`. The tests
// name a file for theirs: it never takes the place of one for shops, nor bears their signature.
import { buildPackage } from './android/build.mjs'
import { ownersKey, trialKey } from './android/keys.mjs'

const [target] = process.argv.slice(2)
const key = (!target && ownersKey()) || trialKey()
const file = await buildPackage(key, target)
process.stdout.write(`${file}, signed with ${key.name}\n`)
