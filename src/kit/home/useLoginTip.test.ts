/*
 * Mounts LoginTip in a bare screen and checks when the tip is visible. The tests vary what the
 * phone has stored, the moment at which the account appears in `session`, and the loginSuccess
 * event; fake timers carry them through the waits.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { eventEmit } from '@/common/broadcast'
import { resetSession, session } from '@/common/session'
import { platform } from '@/common/wxp'
import { createChannel } from '@/platform/screens/channel'
import { createScreen } from '@/platform/screens/screen'
import { screenKey } from '@/platform/screens/useScreen'
import LoginTip from './LoginTip.vue'

vi.useFakeTimers()

const account = { operatorCode: '1001', tenantCode: '80001' }

beforeEach(() => {
  localStorage.clear()
  resetSession()
})

function openTab() {
  const place = { route: 'pages/home/home', options: {} }
  const screen = createScreen(place, {}, createChannel()[0], () => undefined)
  const page = document.createElement('div')
  document.body.replaceChildren(page)
  const app = createApp(LoginTip)
  app.provide(screenKey, screen)
  app.mount(page)
  onTestFinished(() => app.unmount())
  // Showing the screen is played by hand, since the wait for the account starts from these hooks.
  for (const hook of screen.hooks.show) hook()
  return () => page.querySelector('.login-tip') !== null
}

// The account is looked for after 800 ms and then up to five times more, 300 ms apart, so until
// 2300 ms: 1000 is in time, 3000 is not.
test.each([
  ['another account', '1002_80001', 0, true],
  ['the same account', '1001_80001', 0, false],
  ['an account known a second later', '', 1000, true],
  ['an account known far too late', '', 3000, false],
])('%s: %o, after %i ms', async (_, last, delay, shows) => {
  platform.storage.set('shouldShowTip', 'true')
  platform.storage.set('lastLoginAccount', last)
  const isShown = openTab()
  setTimeout(() => Object.assign(session, account), delay)
  await vi.advanceTimersByTimeAsync(5000)
  expect(isShown()).toBe(shows)
})

test('a login behind an open tab shows it once, until the next tap', async () => {
  const isShown = openTab()
  eventEmit('loginSuccess', account)
  await nextTick()
  expect(isShown()).toBe(true)
  document.body.click()
  await nextTick()
  // The first event stored this account as the last one greeted, so the same one brings no tip.
  eventEmit('loginSuccess', account)
  await nextTick()
  expect(isShown()).toBe(false)
})
