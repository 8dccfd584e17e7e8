import { beforeEach, describe, expect, test, vi } from 'vitest'
import { createApp, nextTick, ref } from 'vue'
import { session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import { showMessage } from '@/platform/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import { createChannel } from '@/platform/screens/channel'
import type { Scanner } from '@/platform/services'
import { createScreen, type Screen } from '@/platform/screens/screen'
import {
  back,
  closeScreen,
  markReady,
  open,
  openGate,
  operatorBack,
  redirect,
  relaunch,
  screens,
  topScreen,
} from '@/platform/screens/stack'
import { screenKey } from '@/platform/screens/useScreen'
import {
  closeAppScan,
  goToCart,
  keepEarlyScans,
  scanCode,
  scanEvent,
  setSessionConfig,
} from './scan'
import { expectScans, holdScans, useScan } from './useScan'

vi.useFakeTimers()

/** What the terminal's scanner reports, while it is on. */
let read: Parameters<Scanner['listen']>[0] | undefined

// Listener and screen stack live in modules and outlast a test, so both are emptied before the
// scanner is replaced.
beforeEach(() => {
  closeAppScan()
  screens.length = 0
  const listen: Scanner['listen'] = (heard) => {
    read = heard
    return () => (read = undefined)
  }
  usePlatform({ scanner: { listen } })
})

/**
 * Mounts before the screen is on the stack, so `useScan` can't start the scanner during setup and
 * has to do so when the screen shows. `setUp` runs in the same component and therefore gets the
 * same screen.
 */
async function openScreen(book: (code: string) => unknown, setUp = () => undefined as void) {
  const screen = createScreen({ route: 'a', options: {} }, {}, createChannel()[0], () => undefined)
  let scan: ReturnType<typeof useScan>['scan'] = () => undefined
  const app = createApp({
    setup() {
      scan = useScan(book).scan
      setUp()
      return () => null
    },
  })
  app.provide(screenKey, screen)
  // `useScan` lets a failed booking's error through to Vue. Without this handler the "offline"
  // error would surface outside the test's own checks.
  app.config.errorHandler = () => undefined
  app.mount(document.createElement('div'))
  screens.push(screen)
  markReady(screen)
  await vi.advanceTimersByTimeAsync(100)
  return scan
}

async function scanAll(...codes: string[]) {
  for (const code of codes) {
    read?.(code)
    await vi.advanceTimersByTimeAsync(100)
  }
}

// Booking takes 1000 ms and the scans come 100 ms apart, so 2 and 3 arrive while 1 is still being
// booked. That 1 never ends but 2 begins shows that a failure frees the queue.
test('codes are booked in turn, also after one that failed', async () => {
  const booked: string[] = []
  await openScreen(async (code) => {
    booked.push(`${code} begins`)
    await new Promise((resolve) => setTimeout(resolve, 1000))
    if (code === '1') throw new Error('offline')
    booked.push(`${code} ends`)
  })
  await scanAll('1', '2', '3')
  await vi.advanceTimersByTimeAsync(5000)
  expect(booked).toEqual(['1 begins', '2 begins', '2 ends', '3 begins', '3 ends'])
})

test('codes wait while a question is open; a camera that reads on adds none meanwhile', async () => {
  const book = vi.fn()
  const scan = await openScreen(book)
  void showMessage('商品已停购')
  await scanAll('1')
  // A repeating event is dropped, not queued, while the screen isn't free or a code waits. Here
  // both hold, so 2 never appears below.
  scan({ ...scanEvent('2'), repeats: true })
  await nextTick()
  expect(book).not.toHaveBeenCalled()
  dialogState.modal?.answer(true)
  await vi.advanceTimersByTimeAsync(0)
  // By now 1 is booked and the queue is empty, so the same kind of event is let in.
  scan({ ...scanEvent('3'), repeats: true })
  await nextTick()
  expect(book.mock.calls).toEqual([['1'], ['3']])
})

test('codes wait while a dialog is open', async () => {
  const book = vi.fn()
  const isOpen = ref(true)
  await openScreen(book, () => holdScans(isOpen))
  await scanAll('1', '2')
  expect(book).not.toHaveBeenCalled()
  isOpen.value = false
  await vi.advanceTimersByTimeAsync(0)
  expect(book.mock.calls).toEqual([['1'], ['2']])
})

test.each([true, false])(
  'keys wait for a dialog with a number, if one comes: %s',
  async (comes) => {
    // This promise never settles, so the code stays in booking and `asksNumber` alone decides
    // whether the key is held back.
    const book = () => new Promise(() => undefined)
    await openScreen(vi.fn(), () => void useScan(book, { asksNumber: () => comes }))
    await scanAll('1')
    // Without `cancelable`, `defaultPrevented` would stay false even if the key were taken.
    const key = new KeyboardEvent('keydown', { key: '5', bubbles: true, cancelable: true })
    document.body.dispatchEvent(key)
    expect(key.defaultPrevented).toBe(comes)
  },
)

test('only the screen on top hears the scanner, again after a return', async () => {
  const [below, above] = [vi.fn(), vi.fn()]
  await openScreen(below)
  await openScreen(above)
  await scanAll('1')
  back()
  await vi.advanceTimersByTimeAsync(100)
  await scanAll('2')
  expect([below.mock.calls, above.mock.calls]).toEqual([[['2']], [['1']]])
})

describe('what is scanned while a screen opens', () => {
  // Runs while the tests are collected, before the first of them starts, so it is in force for the
  // tests outside this group too.
  keepEarlyScans()
  const LIST = 'pages/goods/list'
  const CART = 'pages/goods/cart'

  /** The top screen's code has loaded. What it shows may still be loading. */
  function stand(setup: () => unknown) {
    const screen = topScreen() as Screen
    const app = createApp({ setup: () => (setup(), () => null) })
    app.provide(screenKey, screen)
    app.mount(document.createElement('div'))
    markReady(screen)
    return app
  }
  const scanNow = (code: string) => read?.(code)
  const settled = () => vi.advanceTimersByTimeAsync(0)

  // Each code falls in another gap: 0 before the cart opens, 1 before its code loads, 2 after a
  // redirect replaced it, 3 while its content loads, 4 after the login closed and 5 once it hears
  // by itself. All must be booked, in this order.
  test('waits for its cart, also while that loads or gives way to another', async () => {
    const book = vi.fn()
    relaunch(LIST)
    stand(() => undefined)
    await settled()
    void goToCart(async () => {
      scanNow('0')
      await Promise.resolve()
      open(CART)
    })
    await settled()
    scanNow('1')
    redirect(CART)
    scanNow('2')
    const isLoading = ref(true)
    stand(() => expectScans(() => isLoading.value))
    await settled()
    scanNow('3')
    // The login has run out.
    openGate(LIST)
    stand(() => undefined)
    await settled()
    // The login screen's code stands but neither hears nor expects codes, so this one must be lost
    // and not reach the cart later.
    scanNow('nobody hears it')
    closeScreen(topScreen() as Screen)
    await settled()
    scanNow('4')
    // A second app on a screen that is already ready: `useScan` starts listening during setup,
    // before the loading ends in the next line.
    const cart = stand(() => useScan(book))
    isLoading.value = false
    await settled()
    scanNow('5')
    await settled()
    // Unmounting disposes the scope, which takes this listener off the scanner.
    cart.unmount()
    expect(book.mock.calls.join()).toBe('0,1,2,3,4,5')
  })

  test('is meant for another app while that is in front', async () => {
    const book = vi.fn()
    relaunch(LIST)
    stand(() => undefined)
    await settled()
    open(CART)
    scanNow('1')
    // `document.hidden` can't be assigned, so its getter is replaced. That fires no event by
    // itself, hence the dispatch by hand.
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    document.dispatchEvent(new Event('visibilitychange'))
    scanNow('2')
    // Restored before the event, so that whoever handles it finds the page visible.
    hidden.mockRestore()
    document.dispatchEvent(new Event('visibilitychange'))
    scanNow('3')
    const cart = stand(() => useScan(book))
    await settled()
    cart.unmount()
    expect(book.mock.calls).toEqual([['1'], ['3']])
  })

  // Code 1 ends with a list that takes none, the first 2 with a `goToCart` that opens nothing, the
  // second with a cart left before its code loaded. None may turn up in the cart opened last.
  test('waits for no other screen where nobody takes it', async () => {
    const book = vi.fn()
    relaunch(LIST)
    scanNow('1')
    stand(() => undefined)
    await settled()
    expect(read).toBeUndefined()
    await goToCart(async () => scanNow('2'))
    open(CART)
    scanNow('2')
    operatorBack()
    await settled()
    expect(read).toBeUndefined()
    open(CART)
    scanNow('3')
    const cart = stand(() => useScan(book))
    await settled()
    cart.unmount()
    expect(book.mock.calls).toEqual([['3']])
  })
})

// The same code 20 ms apart counts once, 270 ms apart twice. Codes reported without a time all
// count, even when equal.
test('codes that arrive at once all count, but for one that the scanner reports twice', async () => {
  const book = vi.fn()
  await openScreen(book)
  for (const code of ['1', '1', '2']) read?.(code)
  for (const [code, time] of [
    ['3', 0],
    ['3', 20],
    ['4', 30],
    ['4', 300],
  ] as const) {
    read?.(code, time)
  }
  await vi.advanceTimersByTimeAsync(100)
  expect(book.mock.calls.join()).toBe('1,1,2,3,4,4')
})

// With the setting off, a 13-digit code loses its leading zero; one that begins with another digit
// stays as it is.
test.each([
  ['0012345678905', true, '0012345678905'],
  ['0012345678905', false, '012345678905'],
  ['6901234567892', false, '6901234567892'],
])('the full-screen camera reads %s: with `scanEAN` %s it is %s', async (code, isOn, heard) => {
  setSessionConfig('scanEAN', isOn)
  usePlatform({ camera: { ...platform.camera, scanCode: async () => code } })
  expect(await scanCode()).toBe(heard)
})

// The opposite case: with the setting on, a 12-digit code gains a leading zero. The setting stays
// in the session afterwards, so each case sets its own.
test.each([
  ['012345678905', true, '0012345678905'],
  ['012345678905', false, '012345678905'],
  ['6901234567892', true, '6901234567892'],
])('%s with `scanEAN` %s is %s', async (code, isOn, heard) => {
  setSessionConfig('scanEAN', isOn)
  expect(session.scanEAN).toBe(isOn)
  const book = vi.fn()
  await openScreen(book)
  await scanAll(code)
  expect(book).toHaveBeenCalledWith(heard)
})
