/*
 * Runs the screen stack for real, with one `ScreenStack` mounted for all tests and small
 * components in place of the app's screens. These log what happens to them in `heard` and run
 * whatever a test has put into `setups` for their route. The stack changes synchronously, so
 * routes can be checked right after a call; what a component does needs `settle` first. Stack,
 * owner, home and browser history are shared state that outlives a test, so `beforeEach` brings
 * the stack back to a single home screen.
 */
import { createApp, defineComponent, h, nextTick, type Component } from 'vue'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogState } from '../browser/dialogs'
import { showModal } from '../dialogs'
import { followHistory, takeAddressedPlace } from './history'
import { registerScreens, type ScreenDefinition } from './registry'
import ScreenStack from './ScreenStack.vue'
import type { Screen } from './screen'
import {
  back,
  closeScreen,
  currentRoute,
  findScreen,
  open,
  openGate,
  operatorBack,
  redirect,
  relaunch,
  screens,
  setHome,
  setOwner,
  topScreen,
} from './stack'
import {
  exposeOperations,
  onHide,
  onOperatorBack,
  onShow,
  onUnload,
  useDelayedBack,
  useOptions,
  useScreen,
} from './useScreen'

const HOME = 'pages/home/home'
const LIST = 'pages/goods/list'
const EDIT = 'pages/goods/edit'
const BROKEN = 'pages/goods/broken'

const heard: string[] = []
/**
 * Read when a component is set up, so a test has to fill it before the screen loads.
 */
let setups: Record<string, () => void> = {}

/** A screen that tells what happens to it, and does what the test asks in its setup. */
const screenOf = (route: string): Component =>
  defineComponent(() => {
    const name = route.split('/').at(-1)
    heard.push(`${name} loads`)
    onShow(() => heard.push(`${name} shows`))
    onHide(() => heard.push(`${name} hides`))
    onUnload(() => heard.push(`${name} unloads`))
    // Comes after the hooks are registered and after "loads" is logged, so a setup that throws has
    // still been heard loading.
    setups[route]?.()
    return () => h('p', name)
  })

const definitions: Record<string, ScreenDefinition> = {
  [HOME]: { title: '首页', tab: true },
  [LIST]: { title: '商品', pullDown: true },
  [EDIT]: {},
}

/**
 * A mock, so that one test can make loading fail and later give the loader its own implementation
 * back.
 */
const loadBroken = vi.fn(async () => ({ default: screenOf(BROKEN) }))

beforeAll(async () => {
  // What loads with the first screen that can be pulled down takes longer than `settle`.
  await import('./PullDown.vue')
  const files = Object.keys(definitions).map((route) => [
    route,
    async () => ({ default: screenOf(route) }),
  ])
  // BROKEN has a loader but no entry in `definitions`. The last argument supplies a title by
  // route: EDIT, whose definition is empty, gets 商品档案.
  registerScreens(definitions, { ...Object.fromEntries(files), [BROKEN]: loadBroken }, (route) =>
    route === EDIT ? '商品档案' : undefined,
  )
  followHistory()
  const app = createApp(ScreenStack)
  // One of the screens is broken on purpose.
  app.config.errorHandler = () => undefined
  app.config.warnHandler = () => undefined
  app.mount(document.body.appendChild(document.createElement('div')))
})

/**
 * Screens load through promises and Vue renders in microtasks; a timer lets both finish before the
 * test goes on.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5))

// The order matters: `setups` is emptied before home loads, and the log is cleared only after home
// has shown and the last test's screens have unloaded. Each test thus starts with a home that is
// already on top and an empty log.
beforeEach(async () => {
  setups = {}
  setOwner('')
  relaunch(HOME)
  await settle()
  heard.length = 0
})

// Home hides before the list loads, because a top screen that isn't ready yet counts as none
// showing. The redirected list unloads without hiding, as `hide` runs only for a screen that is
// still in the stack. At the end home shows without loading again: its component was kept.
test('a screen beneath stays alive and hears when it is covered and shown again', async () => {
  open(LIST)
  await settle()
  redirect('../goods/edit')
  await settle()
  back()
  expect(heard).toEqual([
    'home hides',
    'list loads',
    'list shows',
    'list unloads',
    'edit loads',
    'edit shows',
    'edit unloads',
    'home shows',
  ])
  expect(currentRoute()).toBe(HOME)
})

test('a tab takes the place of everything, and back never closes the bottom screen', async () => {
  open(LIST)
  open(EDIT)
  expect(screens.map(({ bar }) => bar.title)).toEqual(['首页', '商品', '商品档案'])
  // Three screens are open, so 10 is cut to 2 and home stays.
  back(10)
  expect(screens).toHaveLength(1)
  open(LIST)
  open(HOME)
  expect(screens.map(({ route }) => route)).toEqual([HOME])
})

test('a screen with nothing below, as after a reload, closes by leading home', () => {
  setHome(HOME)
  relaunch(EDIT)
  // The only screen would leave the stack empty, so `closeScreen` calls `goHome`, which needs the
  // route from `setHome`.
  closeScreen(topScreen() as Screen)
  expect(screens.map(({ route }) => route)).toEqual([HOME])
})

test('options arrive as they were passed, and belong to the screen alone', async () => {
  // The name is full of characters that mean something in an address, and the number and the list
  // have types that an address would lose.
  const line = { Name: '100% 纯棉 A&B #1?=', Qty: 2.5, Tags: ['新'] }
  let received: Record<string, unknown> = {}
  setups[EDIT] = () => (received = useOptions())
  open(`${EDIT}?from=list`, { line, count: 3 })
  await settle()
  expect(received).toEqual({ from: 'list', line, count: 3 })
  expect(received.line).not.toBe(line)
})

// Each end speaks once before the other listens: 1 is sent before the list's setup has run, and
// "ready" before the opener asks for it. Neither is lost.
test('screens speak over the channel of their opening, whoever listens first', async () => {
  const said: unknown[] = []
  setups[LIST] = () => {
    const { channel } = useScreen()
    channel.on('goods', (goods) => said.push(goods))
    channel.emit('ready', 'list')
  }
  const opening = open(LIST)
  opening.emit('goods', 1)
  await settle()
  opening.emit('goods', 2)
  opening.on('ready', (name) => said.push(name))
  expect(said).toEqual([1, 2, 'list'])
})

test('a screen offers operations to others, which find it by its whole route', async () => {
  const initData = vi.fn()
  setups[LIST] = () => exposeOperations({ initData })
  open(LIST)
  await settle()
  open(EDIT)
  // The relative path is resolved against EDIT, the current route, and gives `pages/goods/list`.
  // The route tried next ends in `list` as well, but finds nothing.
  findScreen('../goods/list')?.operations.initData?.()
  expect(initData).toHaveBeenCalledOnce()
  expect(findScreen('pages/other/list')).toBeUndefined()
})

describe("the operator's own back", () => {
  test('can be held by the screen, a programmed one never', async () => {
    setups[LIST] = () => onOperatorBack(() => true)
    open(LIST)
    await settle()
    expect(operatorBack()).toBe(true)
    expect(currentRoute()).toBe(LIST)
    // `back` closes screens without asking their `back` hooks; only `operatorBack` runs those.
    back()
    expect(currentRoute()).toBe(HOME)
  })

  test('closes an open question first', async () => {
    open(LIST)
    const answer = showModal({ content: '确定删除？' })
    await vi.waitUntil(() => dialogState.modal)
    operatorBack()
    expect(await answer).toBe(false)
    expect(currentRoute()).toBe(LIST)
    await nextTick()
    operatorBack()
    expect(currentRoute()).toBe(HOME)
  })

  test('of the browser closes the top screen too', async () => {
    open(LIST)
    history.back()
    // Browsers go through their history asynchronously, so the event is sent by hand and the route
    // can be checked at once.
    dispatchEvent(new PopStateEvent('popstate', { state: { route: HOME } }))
    expect(currentRoute()).toBe(HOME)
  })

  test('of an iPad leaves no entry behind that Safari would skip, and the app with it', () => {
    const [userAgent, vendor] = ['Macintosh', 'Apple Computer, Inc.']
    // Describes Safari on an iPad, which calls itself a Macintosh, at a moment without a recent
    // tap.
    vi.stubGlobal('navigator', { userAgent, vendor, userActivation: { isActive: false } })
    open(LIST)
    open(EDIT)
    const add = vi.spyOn(history, 'pushState')
    const arrive = () => dispatchEvent(new PopStateEvent('popstate', { state: { route: HOME } }))
    // Answers `forward` at once with the event that the browser would send later. The app may go
    // forward once here, but must not push an entry.
    const returnUp = vi.spyOn(history, 'forward').mockImplementation(arrive)
    arrive()
    expect(currentRoute()).toBe(LIST)
    arrive()
    expect(currentRoute()).toBe(HOME)
    expect(returnUp).toHaveBeenCalledOnce()
    expect(add).not.toHaveBeenCalled()
    vi.unstubAllGlobals()
  })

  // The first press only dismisses the question, which answers false. The second finds nothing
  // left to close and goes on to `history.back`, while home stays in the stack.
  test('of the browser closes what is open on the bottom screen, then leaves the app', async () => {
    const leave = vi.spyOn(history, 'back')
    const pressBack = () => dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    const answer = showModal({ content: '确定删除？' })
    await vi.waitUntil(() => dialogState.modal)
    pressBack()
    expect(await answer).toBe(false)
    expect(leave).not.toHaveBeenCalled()
    pressBack()
    expect(leave).toHaveBeenCalledOnce()
    expect(screens.map(({ route }) => route)).toEqual([HOME])
  })
})

test('a screen that fails to load or to open says so, and can be tried again', async () => {
  const fail = () => {
    throw new Error('broken')
  }
  const retry = async () => {
    const button = [...document.querySelectorAll('button')].find(
      ({ textContent }) => textContent === '点击重试',
    )
    button?.click()
    await settle()
  }
  const shown = () => document.querySelector('.screen:last-child p')?.textContent
  loadBroken.mockRejectedValue(new Error('offline'))
  setups[BROKEN] = fail
  open(BROKEN)
  await settle()
  expect(shown()).toBe('页面加载失败')
  const begin = vi.spyOn(location, 'reload').mockImplementation(() => undefined)
  // Fails only once: while the network can't be reached, a retry must not reload the page. The
  // next retry gets a response and does.
  const reach = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new Error('offline'))
  await retry()
  expect(begin).not.toHaveBeenCalled()
  reach.mockResolvedValueOnce(new Response())
  await retry()
  expect(begin).toHaveBeenCalledOnce()
  // From here the component loads, but its setup throws until `setups` is emptied, so the message
  // changes from failed loading to failed opening.
  loadBroken.mockRestore()
  await retry()
  expect(shown()).toBe('页面打开失败')
  await retry()
  expect(shown()).toBe('页面打开失败')
  expect(heard).not.toContain('broken shows')
  setups = {}
  await retry()
  expect(shown()).toBe('broken')
  expect(heard).toContain('broken shows')
})

test('going back after a delay leaves a screen alone that the operator went on from', async () => {
  let leaveLater: (milliseconds: number) => Promise<void> = async () => undefined
  setups[LIST] = () => (leaveLater = useDelayedBack())
  open(LIST)
  await settle()
  const leaving = leaveLater(5)
  // Puts EDIT on top before the 5 milliseconds are over, so the delayed back finds another top
  // screen and does nothing.
  open(EDIT)
  await leaving
  expect(currentRoute()).toBe(EDIT)
})

test('what waits behind a gate is reached by its answer only', async () => {
  setOwner('one')
  relaunch(LIST)
  // The list must be ready and have an owner. Otherwise `operatorBack` would take the gate for the
  // bottom and answer false.
  await settle()
  const { closed } = openGate(EDIT)
  expect(operatorBack()).toBe(true)
  expect(currentRoute()).toBe(EDIT)
  // A reload leads to the gate again, by way of what waits.
  expect(location.hash).toBe(`#/${LIST}`)
  const gate = topScreen() as Screen
  // Must be set before closing, which resolves `closed` with the answer of that moment.
  gate.answer = 'open'
  closeScreen(gate)
  expect(await closed).toBe('open')
  expect(currentRoute()).toBe(LIST)
})

test('a screen behind a gate can give way or close, and the gate stays', () => {
  open(LIST)
  const list = topScreen()
  openGate(EDIT)
  // Names the list as the one to replace; by default it would be the gate. The new list takes
  // index 1, under the gate.
  redirect(LIST, { Id: 7 }, list)
  const places = () => screens.map(({ route, options }) => [route, options.Id])
  expect(places()).toEqual([
    [HOME, undefined],
    [LIST, 7],
    [EDIT, undefined],
  ])
  closeScreen(screens[1] as Screen)
  const left = [
    [HOME, undefined],
    [EDIT, undefined],
  ]
  expect(places()).toEqual(left)
  // Nothing takes the place of what has gone.
  redirect(LIST, { Id: 8 }, list)
  expect(places()).toEqual(left)
})

test('no screen outlives its account, neither open nor in the history', () => {
  setOwner('one')
  relaunch(LIST)
  open(EDIT, { price: 7 })
  // Keeps the history entry of EDIT, opened under account "one", to arrive at it again later.
  const { state, hash } = { state: history.state, hash: location.hash }
  open(HOME)
  open(LIST)
  // Home closes as a screen of "one"; the list, being on top, is spared and passes to "other".
  setOwner('other')
  expect(screens.map(({ route }) => route)).toEqual([LIST])
  vi.spyOn(history, 'back').mockReturnValue()
  const goBack = () => {
    // The first step leaves the app's upper entry.
    for (let step = 0; step < 2; step++) {
      history.replaceState(state, '', hash)
      dispatchEvent(new PopStateEvent('popstate', { state }))
    }
    return currentRoute()
  }
  expect(goBack()).toBe(LIST)
  expect(location.hash).toBe(`#/${LIST}`)
  setOwner('one')
  // The same entry opens its screen once its own account is back.
  expect(goBack()).toBe(EDIT)
})

describe('links', () => {
  test('open their screen with texts, and a password leaves the address at once', () => {
    history.replaceState(null, '', '#/pages/goods/list?name=50%25%20off&Password=abc')
    expect(takeAddressedPlace()).toEqual({
      route: LIST,
      options: { name: '50% off', Password: 'abc' },
    })
    expect(location.href).not.toContain('abc')
  })

  test('typed while the app runs, or met by going forward, open their screen too', () => {
    const arriveAt = (address: string, state: unknown) => {
      history.replaceState(state, '', address)
      dispatchEvent(new PopStateEvent('popstate', { state }))
      return screens.map(({ route, options }) => [route, options])
    }
    open(EDIT)
    // Without a state the options come from the address, as texts: '7'. With one, below, the
    // number 7 is kept. An address that names no screen changes nothing and is put right again.
    expect(arriveAt('#/pages/goods/list?Id=7', null)).toEqual([[LIST, { Id: '7' }]])
    const place = { route: EDIT, options: { Id: 7 } }
    expect(arriveAt('#/pages/goods/edit?Id=7', place)).toEqual([[EDIT, { Id: 7 }]])
    expect(arriveAt('#nothing', null)).toEqual([[EDIT, { Id: 7 }]])
    expect(location.hash).toBe('#/pages/goods/edit?Id=7')
  })

  test('name no records: without them, a screen leads to where it was opened from', () => {
    const header = { Phone: '13800001234' }
    open(LIST, { Id: 7 })
    open(EDIT, { header, way: 'scan' })
    open(EDIT, { header, way: 'photo' })
    const { state, hash } = { state: history.state, hash: location.hash }
    expect(decodeURIComponent(hash)).not.toContain(header.Phone)
    const reload = () => {
      const { route = '', options, origin } = takeAddressedPlace() ?? {}
      relaunch(route, options, origin)
      return [currentRoute(), topScreen()?.options]
    }
    // With the state, the record survives the reload. Without it, or with its options emptied,
    // EDIT can't be restored and its origin opens: the list, not the other EDIT in between, with
    // the Id as text.
    expect(reload()).toEqual([EDIT, { header, way: 'photo' }])
    expect(location.hash).toBe(hash)
    history.replaceState(null, '', hash)
    expect(reload()).toEqual([LIST, { Id: '7' }])
    history.replaceState({ ...state, options: {} }, '', hash)
    expect(reload()).toEqual([LIST, { Id: '7' }])
  })

  test('keep the types of the options over a reload, but no secrets and no right', () => {
    open(LIST, { Id: 7, password: 'abc', isOffered: true })
    expect(location.href).not.toContain('abc')
    // Of the three options only `Id` comes back, still a number; the origin is home, from where
    // the list was opened.
    const place = { route: LIST, options: { Id: 7 }, origin: `/${HOME}` }
    expect(takeAddressedPlace()).toEqual(place)
  })
})
