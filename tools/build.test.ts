/*
 * Checks the build's settings and style sheets by calling the helpers directly, without running a
 * build. The settings tests start from the app's own `settings` and override single addresses, so
 * what they expect rests on the others being acceptable. The font test calls the plugin's hook by
 * hand on a style sheet from the installed package.
 */
import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { settings } from '@/common/config'
import { checkForPackage, publicSettings, readSettings } from './settings'
import { fontFiles } from './styles'

test('a public build brings no login along, and names the addresses without https', () => {
  const varsen = { business: 'https://a.example/', common: 'http://a.example/' }
  const open = {
    hosts: { ...settings.hosts, varsen },
    goodsPictures: 'http://a.example/',
    agreements: { ...settings.agreements, user: 'http://a.example/' },
  }
  const warn = vi.fn()
  expect(publicSettings({ ...settings, ...open }, warn).demoLogin).toBeUndefined()
  // The names come in the order in which `addressesIn` lists them, so `goodsPictures` is last
  // here, though `open` sets it before `agreements`.
  expect(warn.mock.calls).toEqual([
    ['Without https: hosts.varsen.common, agreements.user, goodsPictures'],
  ])
})

test('settings that are missing are named with what they are', () => {
  // These are the keys of `DEFAULTS` in settings.ts, which `readSettings` doesn't ask for. A new
  // default belongs here too.
  const optional = /^(networkRoutes|reviewAccounts|printHttpLog|webEdition|demoLogin)$/
  const needed = Object.keys(settings).filter((name) => !optional.test(name))
  let told = ''
  try {
    readSettings('none')
  } catch (error) {
    told = String(error)
  }
  // Names stand two spaces in, and what they are four spaces in below: "hosts, services" gives two
  // names. One that no group lists would be absent from the message and fail the test.
  const names = [...told.matchAll(/^ {2}(\w.*)\n {4}\w/gm)].flatMap(([, list = '']) =>
    list.split(', '),
  )
  expect(names.toSorted()).toEqual(needed.toSorted())
})

test('a package is built only with addresses that work on a phone', () => {
  const works = 'https://a.example/'
  const everywhere = (part: object) =>
    JSON.parse(JSON.stringify(part).replace(/"\/[^"]*"/g, `"${works}"`)) as typeof settings
  const good = { ...everywhere(settings), webEdition: works }
  checkForPackage(good)
  const services = { ...good.services, report: 'http://a.example/' }
  const bad = { services, cloudPrinterUrl: '/printers', goodsPictures: '/goods/', webEdition: '' }
  expect(() => checkForPackage({ ...good, ...bad })).toThrow(
    /: services\.report, cloudPrinterUrl, goodsPictures, webEdition$/,
  )
})

test('icons come from our own files alone', () => {
  const source = readFileSync('node_modules/vant/es/icon/index.css', 'utf8')
  const sheet = { type: 'asset', fileName: 'icons.css', source }
  const context = { emitFile: () => 'font', getFileName: () => 'assets/font.woff2' }
  const { generateBundle } = fontFiles()
  if (typeof generateBundle !== 'function') throw new Error('No such hook')
  generateBundle.call(context as never, {} as never, { sheet } as never, true)
  // One address is left: the foreign one is cut out, and the embedded font becomes a file named
  // without its folder.
  expect(sheet.source.match(/url\([^)]*\)/g)).toEqual(['url(font.woff2)'])
})
