import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Settings } from '../src/common/config'
import { decrpyt } from '../src/common/scramble.ts'

/** What a build may leave out. */
const DEFAULTS = {
  networkRoutes: [],
  reviewAccounts: [],
  printHttpLog: false,
  webEdition: '',
  demoLogin: undefined,
} satisfies Partial<Settings>

const SCRAMBLED = 'scrambled by: printf %s KEY | rev | base64'

/** What the settings are, and who has them. */
const GROUPS: [about: string, names: (keyof Settings)[]][] = [
  [
    'Where the back ends answer; who runs them knows. Where they have several "networkRoutes", the mark of the chosen one takes the place of "{route}"; else leave out both',
    ['hosts', 'services'],
  ],
  [
    `The keys that the back ends check calls and authorization codes with; who runs them has both, the second of 16 letters. Each is ${SCRAMBLED}`,
    ['signingKey', 'authorizationKey'],
  ],
  ['The token for the service behind "offAccount"; who runs it has it', ['offAccountCredential']],
  [
    `The account for cloud printers, from their maker. Its key is ${SCRAMBLED}`,
    ['cloudPrinterUrl', 'cloudPrinterUser', 'cloudPrinterKey'],
  ],
  [
    "The owner's own pages, entry in the public registry, and mini program for repairs",
    ['agreements', 'filing', 'repairProgram'],
  ],
  [
    'Where the pictures of goods and adverts lie; who runs the back ends knows',
    ['goodsPictures', 'pictures'],
  ],
]

const fileOf = (name: string) => join(import.meta.dirname, `../settings/${name}.json`)

function readFile(name: string): Settings {
  // Some editors begin a file with an invisible mark.
  const text = readFileSync(fileOf(name), 'utf8').replace(/^\uFEFF/, '')
  try {
    return JSON.parse(text) as Settings
  } catch (error) {
    if (error instanceof SyntaxError) {
      const rules = 'texts in double quotes, a comma between two entries, none after the last'
      error.message = `can't be read. It needs ${rules}: ${error.message}`
    }
    throw error
  }
}

/** Reads `settings/<name>.json` and names everything that it lacks. */
export function readSettings(name: string): Settings {
  const template = readFile('local')
  if (!existsSync(fileOf(name))) {
    const all = grouped(missing(template, {}))
    throw new Error(`missing. Copy settings/local.json there, and fill in:${all}`)
  }
  const settings = readFile(name)
  const lacking = missing(template, settings)
  if (lacking.length > 0) {
    throw new Error(`not complete. As settings/local.json shows, fill in:${grouped(lacking)}`)
  }
  return { ...DEFAULTS, ...settings }
}

/**
 * The settings of a build for shops. Whoever fills them in is told what is wrong with them, without
 * the build's own trouble about it.
 */
export function shopSettings(name: string, isPackage: boolean): Settings {
  try {
    const settings = readSettings(name)
    checkKeys(settings)
    if (isPackage) checkForPackage(settings)
    // Before its long list of files, nobody would see them.
    const warn = (message: string) =>
      process.once('exit', () => process.stderr.write(`\n${message}\n`))
    const copied = untouched(settings)
    if (copied.length > 0) {
      warn(`Still as in settings/local.json. Where that isn't right, fill in:${grouped(copied)}`)
    }
    return publicSettings(settings, warn)
  } catch (error) {
    process.stderr.write(`\nsettings/${name}.json: ${(error as Error).message}\n`)
    process.exit(1)
  }
}

/**
 * For a build that anybody can get: it fills in no login, and says which addresses lack https. Those
 * behind the app's own address are as safe as the app.
 */
export function publicSettings(settings: Settings, warn: (message: string) => unknown): Settings {
  const open = addressesUnlike(/^(https:\/)?\/|^$/, addressesIn(settings))
  if (open.length > 0) warn(`Without https: ${open.join(', ')}`)
  return { ...settings, demoLogin: undefined }
}

/** With a key in plain text, nobody would get past the start screen, or no back end would answer. */
export function checkKeys({ signingKey, authorizationKey, cloudPrinterKey }: Settings) {
  const plain = Object.entries({ signingKey, authorizationKey, cloudPrinterKey })
    .filter(([, key]) => !unscrambled(key))
    .map(([name]) => name)
  if (plain.length > 0) throw new Error(`${plain.join(', ')}: not ${SCRAMBLED}`)
  if (unscrambled(authorizationKey).length !== 16) {
    throw new Error('authorizationKey: the key must have 16 letters')
  }
}

/** Nothing, where it wasn't scrambled. */
function unscrambled(key: string): string {
  try {
    const text = decrpyt(key)
    return /[\p{Cc}\uFFFD]/u.test(text) ? '' : text
  } catch {
    return ''
  }
}

/** In a package, addresses have no server that they could be relative to, and phones want https. */
export function checkForPackage(settings: Settings) {
  const useless = addressesUnlike(/^https:\/\//, addressesIn(settings))
  if (useless.length > 0) {
    throw new Error(`in a package, these must begin with https://: ${useless.join(', ')}`)
  }
}

const addressesIn = ({
  hosts,
  services,
  cloudPrinterUrl,
  agreements,
  filing,
  goodsPictures,
  pictures,
  webEdition,
}: Settings) => ({
  hosts,
  services,
  cloudPrinterUrl,
  agreements,
  filing: { url: filing.url },
  goodsPictures,
  pictures,
  webEdition,
})

function addressesUnlike(good: RegExp, part: object, path = ''): string[] {
  return Object.entries(part).flatMap(([name, value]: [string, object | string]) => {
    if (typeof value === 'object') return addressesUnlike(good, value, `${path}${name}.`)
    return good.test(value) ? [] : `${path}${name}`
  })
}

/** The names in the template for which the settings have no text. */
function missing(template: unknown, settings: unknown, path = ''): string[] {
  if (typeof template !== 'object' || template === null || !settings) return settings ? [] : [path]
  return Object.entries(template)
    .filter(([name]) => path !== '' || !(name in DEFAULTS))
    .flatMap(([name, part]) => {
      const value = (settings as Record<string, unknown>)[name]
      return missing(part, value, path ? `${path}.${name}` : name)
    })
}

/** What still plays a shop on a developer's machine: whole groups by their name alone. */
function untouched(settings: Settings): string[] {
  const template = Object.entries(readFile('local')).filter(([name]) => !(name in DEFAULTS))
  return sameIn(Object.fromEntries(template), settings)
}

function sameIn(template: object, settings: object, path = ''): string[] {
  return Object.entries(template).flatMap(([name, part]: [string, unknown]) => {
    const own = (settings as Record<string, unknown>)[name]
    if (JSON.stringify(own) === JSON.stringify(part)) return `${path}${name}`
    if (typeof part !== 'object' || part === null) return []
    return sameIn(part, own as object, `${path}${name}.`)
  })
}

function grouped(names: string[]): string {
  return GROUPS.map(([about, heads]): [string, string[]] => [
    about,
    names.filter((name) => heads.some((head) => head === name.split('.')[0])),
  ])
    .filter(([, own]) => own.length > 0)
    .map(([about, own]) => `\n\n  ${own.join(', ')}\n    ${about}.`)
    .join('')
}
