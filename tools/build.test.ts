import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { settings } from '@/common/config'
import { checkForPackage, publicSettings } from './settings'
import { fontFiles } from './styles'

test('a public build brings no login along, and names the hosts without https', () => {
  const varsen = { business: 'https://a.example/', common: 'http://a.example/' }
  const hosts = { ...settings.hosts, varsen }
  const warn = vi.fn()
  expect(publicSettings({ ...settings, hosts }, warn).demoLogin).toBeUndefined()
  expect(warn.mock.calls).toEqual([['Without https: hosts.varsen.common']])
})

test('a package is built only with addresses that work on a phone', () => {
  const works = 'https://a.example/'
  const everywhere = (part: object) =>
    JSON.parse(JSON.stringify(part).replace(/"\/[^"]*"/g, `"${works}"`)) as typeof settings
  const good = { ...everywhere(settings), webEdition: works }
  checkForPackage(good)
  const services = { ...good.services, report: 'http://a.example/' }
  expect(() => checkForPackage({ ...good, services, webEdition: '' })).toThrow(
    /: services\.report, webEdition$/,
  )
})

test('icons come from our own files alone', () => {
  const source = readFileSync('node_modules/vant/es/icon/index.css', 'utf8')
  const sheet = { type: 'asset', fileName: 'icons.css', source }
  const context = { emitFile: () => 'font', getFileName: () => 'assets/font.woff2' }
  const { generateBundle } = fontFiles()
  if (typeof generateBundle !== 'function') throw new Error('No such hook')
  generateBundle.call(context as never, {} as never, { sheet } as never, true)
  expect(sheet.source.match(/url\([^)]*\)/g)).toEqual(['url(font.woff2)'])
})
