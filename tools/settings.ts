import { existsSync, readFileSync } from 'node:fs'
import type { Settings } from '../src/common/config'

/** What a build may leave out. */
const DEFAULTS = {
  networkRoutes: [],
  reviewAccounts: [],
  printHttpLog: false,
  webEdition: '',
  demoLogin: undefined,
} satisfies Partial<Settings>

const fileOf = (name: string) => new URL(`../settings/${name}.json`, import.meta.url)

/** Reads `settings/<name>.json` and names everything that it lacks. */
export function readSettings(name: string): Settings {
  const template = JSON.parse(readFileSync(fileOf('local'), 'utf8')) as Record<string, unknown>
  if (!existsSync(fileOf(name))) {
    throw new Error(
      `settings/${name}.json is missing. It needs: ${missing(template, {}).join(', ')}`,
    )
  }
  const settings = JSON.parse(readFileSync(fileOf(name), 'utf8')) as Settings
  const lacking = missing(template, settings)
  if (lacking.length > 0) throw new Error(`settings/${name}.json lacks: ${lacking.join(', ')}`)
  return { ...DEFAULTS, ...settings }
}

/**
 * For a build that anybody can get: it fills in no login, and says which hosts lack https. Those
 * behind the app's own address are as safe as the app.
 */
export function publicSettings(settings: Settings, warn: (message: string) => void): Settings {
  const { hosts, services, cloudPrinterUrl } = settings
  const open = addressesUnlike(/^(https:\/)?\//, { hosts, services, cloudPrinterUrl })
  if (open.length > 0) warn(`Without https: ${open.join(', ')}`)
  return { ...settings, demoLogin: undefined }
}

/** In a package, addresses have no server that they could be relative to, and phones want https. */
export function checkForPackage({ hosts, services, agreements, pictures, webEdition }: Settings) {
  const all = { hosts, services, agreements, pictures, webEdition }
  const useless = addressesUnlike(/^https:\/\//, all)
  if (useless.length > 0) throw new Error(`These must begin with https://: ${useless.join(', ')}`)
}

function addressesUnlike(good: RegExp, part: object, path = ''): string[] {
  return Object.entries(part).flatMap(([name, value]: [string, object | string]) => {
    if (typeof value === 'object') return addressesUnlike(good, value, `${path}${name}.`)
    return good.test(value) ? [] : `${path}${name}`
  })
}

/** The names in the template for which the settings have no text. */
function missing(template: unknown, settings: unknown, path = ''): string[] {
  if (typeof template !== 'object' || template === null) return settings ? [] : [path]
  return Object.entries(template)
    .filter(([name]) => path !== '' || !(name in DEFAULTS))
    .flatMap(([name, part]) => {
      const value = (settings as Record<string, unknown> | undefined)?.[name]
      return missing(part, value, path ? `${path}.${name}` : name)
    })
}
