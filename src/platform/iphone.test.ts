/*
 * Changes a plain event target that serves as the viewport and reads back the height, the
 * scrolling and the resize events that follow, then compares how openUrl treats a phone number and
 * a page.
 */
import { expect, test, vi } from 'vitest'
import { browserPlatform } from './browser/browserPlatform'
import { stayAboveKeyboard } from './iphone'

test('the app ends where the keyboard begins, however far somebody zooms in', () => {
  const view = Object.assign(new EventTarget(), { height: 700, scale: 1 })
  stayAboveKeyboard(view as unknown as VisualViewport)
  const moveBack = vi.spyOn(window, 'scrollTo')
  const tell = vi.fn()
  window.addEventListener('resize', tell)

  // The last two numbers count calls of scrollTo and resize events. Zoomed in, 200 × 2 is still
  // 400, so nothing is told; 350 × 2 makes 700 and "7px", but only a scale of 1 scrolls back.
  const changes = [
    ['the keyboard opens', { height: 400, scale: 1 }, '4px', 1, 1],
    ['two fingers zoom in', { height: 200, scale: 2 }, '4px', 0, 0],
    ['the keyboard closes', { height: 350, scale: 2 }, '7px', 0, 1],
    ['two fingers zoom out', { height: 700, scale: 1 }, '7px', 1, 0],
  ] as const
  for (const [name, change, dvh, moved, told] of changes) {
    vi.clearAllMocks()
    // Object.assign returns the view itself, so the listeners on it hear the event.
    Object.assign(view, change).dispatchEvent(new Event('resize'))
    expect(document.documentElement.style.getPropertyValue('--dvh'), name).toBe(dvh)
    expect([moveBack.mock.calls.length, tell.mock.calls.length], name).toEqual([moved, told])
  }
})

test('a call needs no window of its own, a page does', () => {
  vi.stubGlobal('navigator', { userAgent: 'iPhone' })
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null)
  const call = vi.spyOn(location, 'assign').mockReturnValue()
  browserPlatform.system.openUrl('tel:13905710001')
  expect([call.mock.calls.length, openWindow.mock.calls.length]).toEqual([1, 0])
  browserPlatform.system.openUrl('https://example.com')
  expect([call.mock.calls.length, openWindow.mock.calls.length]).toEqual([1, 1])
  vi.unstubAllGlobals()
})
