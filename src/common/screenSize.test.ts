/*
 * Runs the size helpers against the browser platform with some of its system values replaced. The
 * helpers' module keeps its last reading from one test to the next, and restoring the platform
 * doesn't clear it, so each test sets up its phone first.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import type { SystemInfo } from '@/platform/services'
import { getScrollHeight, getSystemInfoSync, isV8120App, toPx, toRpx } from './screenSize'

function usePhone(info: Partial<SystemInfo>) {
  const { system } = browserPlatform
  usePlatform({ system: { ...system, info: () => ({ ...system.info(), ...info }) } })
  // Reads without the cache, so that `isV8120App`, which takes the kept reading, sees this model
  // and not the previous one.
  getSystemInfoSync()
}

afterEach(() => usePlatform(browserPlatform))

test('lengths are converted by the width of the screen, in whole numbers', () => {
  usePhone({ screenWidth: 412 })
  // 100 * 412 / 750 is 54.9 and gives 54; -3 gives -1.6 and so -1, as the fraction is cut off, not
  // rounded down.
  expect([toPx(100), toPx(-3), toRpx(100)]).toEqual([54, -1, 182])
})

test('handheld terminals are known by their model', () => {
  const isTerminal = ['V8120', 'L2Ks', 'iPhone', ''].map((model) => {
    usePhone({ model })
    return isV8120App()
  })
  expect(isTerminal).toEqual([true, true, false, false])
})

test('the scroll height is measured on the screen that shows', () => {
  usePhone({ windowHeight: 800, statusBarHeight: 20 })
  document.body.innerHTML = '<p class="head"></p><p class="head"></p>'
  const [beneath, shown] = document.querySelectorAll('p')
  // Without rectangles the first element counts as hidden, and the search goes on to the second.
  vi.spyOn(beneath as Element, 'getClientRects').mockReturnValue([] as never)
  vi.spyOn(shown as Element, 'getClientRects').mockReturnValue([{}] as never)
  vi.spyOn(shown as Element, 'getBoundingClientRect').mockReturnValue({ height: 80 } as DOMRect)
  // 800 less 20 for the status bar and 80 for the element.
  expect(getScrollHeight('head')).toBe(700)
  expect(getScrollHeight('foot')).toBe(0)
})

test('a phone that gives no answer is told once; what was read before still serves', async () => {
  usePhone({ model: 'V8120' })
  const info = () => {
    throw new Error('system error')
  }
  usePlatform({ system: { ...browserPlatform.system, info } })
  expect(getSystemInfoSync()).toBeUndefined()
  expect(getSystemInfoSync(true)?.model).toBe('V8120')
  // The width is read afresh, which fails here, so the usual 375 stands in.
  expect(toPx(750)).toBe(375)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal).toMatchObject({ title: '获取系统参数失败', content: 'system error' })
})
