import { computed, shallowReactive } from 'vue'
import { noteShown } from '../browser/taps'
import { isAsking, stopWaiting } from '../dialogs'
import { platform } from '../platform'
import { createChannel, type Channel } from './channel'
import { originBehind, resolvePlace, type Options, type Place } from './place'
import { definitionOf } from './registry'
import { createScreen, type Screen } from './screen'

/** The open screens, from the bottom. Those beneath the top one stay alive. */
export const screens: Screen[] = shallowReactive([])

/** The opener's end of an opening. */
export interface Opening extends Channel {
  /** Resolves when the screen has gone, with what it answered, if anything. */
  closed: Promise<unknown>
}

type LoadListener = (screen: Screen) => void
const loadListeners: LoadListener[] = []
const changeListeners: (() => void)[] = []
let home = ''
let owner = ''
let appIsVisible = true
let showing: Screen | undefined

/** What every screen does when it loads, before its own code runs. */
export function onScreenLoad(listener: LoadListener) {
  loadListeners.push(listener)
}

export function onStackChange(listener: () => void) {
  changeListeners.push(listener)
}

/** The route that `goHome` leads to. */
export function setHome(route: string) {
  home = route
}

export function topScreen(): Screen | undefined {
  return screens.at(-1)
}

export function currentRoute(): string {
  return topScreen()?.route ?? ''
}

/** Opens a screen on top of the current one; a tab takes the place of everything. */
export function open(to: string, options?: Options): Opening {
  const place = resolvePlace(to, currentRoute(), options)
  return enter(place, definitionOf(place.route).tab ? [...screens] : [])
}

/**
 * Opens a screen in the place of the current one, or of this one, which a gate may cover. If that has
 * gone meanwhile, the operator wants nothing in its place any more.
 */
export function redirect(
  to: string,
  options?: Options,
  replaced = topScreen(),
): Opening | undefined {
  if (replaced && !isOpen(replaced)) return undefined
  const place = resolvePlace(to, currentRoute(), options)
  const isAlone = !replaced || definitionOf(place.route).tab
  return enter(place, isAlone ? [...screens] : [replaced])
}

/** Closes everything and starts anew with this screen, whose `origin` the history may have kept. */
export function relaunch(to: string, options?: Options, origin?: string): Opening {
  return enter({ ...resolvePlace(to, currentRoute(), options), origin }, [...screens])
}

/** Opens a screen over the others, which the operator reaches again only by its answer. */
export function openGate(to: string): Opening {
  return enter(resolvePlace(to, currentRoute()), [], true)
}

/**
 * From now on screens belong to this account, or to nobody. Those of another one close, except the
 * top one, which whoever changes the account leaves next.
 */
export function setOwner(name: string) {
  owner = name
  const foreign = screens.slice(0, -1).filter(isForeign)
  for (const screen of screens) screen.owner = name
  close(foreign)
}

/** Belongs to another account than the one that is logged in. */
export function isForeign(place: Place): boolean {
  return Boolean(place.owner) && place.owner !== owner
}

export function goHome() {
  relaunch(home)
}

/** Goes back by this many screens, at most to the bottom one. */
export function back(delta = 1) {
  const count = Math.min(delta, screens.length - 1)
  if (count > 0) close(screens.slice(-count))
  else if (!topScreen()?.definition.tab) goHome()
}

/** The operator's "back" has something to close, or somebody to ask. */
export const canGoBack = computed(() => {
  const { back: closing, leave: leaving } = topScreen()?.hooks ?? {}
  return isAsking.value || !isAtBottom() || Boolean(closing?.size || leaving?.size)
})

/** "Back" may leave the app: nothing lies below, or behind a gate nothing that would be lost. */
function isAtBottom(): boolean {
  const top = topScreen()
  const below = top && screenBelow(top)
  return !below || (top.isGate && !(below.isReady && below.owner))
}

/**
 * The operator's own "back", by the bar, the phone's button or a swipe. An open question takes it
 * first, then the screen. Answers false when there was nothing left to close.
 */
export function operatorBack(): boolean {
  if (isAsking.value) return platform.dialogs.dismiss() || true
  const top = topScreen()
  if (!top) return false
  // What opened last, such as a pop-up over a drawer, is asked first.
  if ([...top.hooks.back].toReversed().some((holds) => holds())) return true
  // What has closed by itself may have left something behind, too.
  const stopReading = () => stopWaiting((reader) => reader === top || !isOpen(reader))
  const goOn = () => {
    stopReading()
    // By then it may have closed by itself, such as after a save.
    closeScreen(top)
  }
  if (isHeld(top, goOn)) return true
  stopReading()
  if (isAtBottom()) return false
  if (!top.isGate) back()
  return true
}

const isHeld = ({ hooks }: Screen, goOn?: () => void) =>
  [...hooks.leave].toReversed().some((holds) => holds(goOn))

/** Leaving everything that is open would lose something. */
export const holdsUnsaved = () => screens.some((screen) => isHeld(screen))

/** Something would be lost between this screen and the top one. */
export const hasUnsavedAbove = (screen: Screen) =>
  screens.slice(screens.indexOf(screen) + 1, -1).some((between) => isHeld(between))

/** Leaves everything that is open, but asks first where something would be lost. */
export function leave(goOn: () => void) {
  const holder = screens.findLast((screen) => isHeld(screen))
  const leaveAll = () => {
    stopWaiting(() => true)
    goOn()
  }
  if (!holder) return leaveAll()
  // Behind a gate it can't be asked about.
  if (topScreen()?.isGate) return
  backTo(holder)
  isHeld(holder, leaveAll)
}

/** The open screen of this route, the lowest where there are several. */
export function findScreen(to: string): Screen | undefined {
  const { route } = resolvePlace(to, currentRoute())
  return screens.find((screen) => screen.route === route)
}

export const isOpen = (screen: Screen) => screens.includes(screen)

/** The screen that the operator gets back to from this one. */
export function screenBelow(screen: Screen): Screen | undefined {
  return screens[screens.indexOf(screen) - 1]
}

/** Goes back to this open screen, closing all above it. */
export function backTo(screen: Screen) {
  const above = screens.slice(screens.indexOf(screen) + 1)
  if (above.length > 0) close(above)
}

/**
 * Closes this screen, and whatever stands above it except a gate. After a reload nothing may lie
 * below: then it leads home.
 */
export function closeScreen(screen: Screen) {
  const index = screens.indexOf(screen)
  if (index < 0) return
  const gone = screens.slice(index).filter((one) => one === screen || !one.isGate)
  if (gone.length < screens.length) close(gone)
  else goHome()
}

/** The screen's component stands. */
export function markReady(screen: Screen) {
  screen.isReady = true
  run(screen.hooks.ready)
  settleShown()
}

/** The whole app comes to the front or goes behind others; its top screen follows. */
export function setAppVisible(isVisible: boolean) {
  const returns = isVisible && !appIsVisible
  appIsVisible = isVisible
  if (returns) for (const { hooks } of screens) run(hooks.return)
  settleShown()
}

function enter(place: Place, replaced: Screen[], isGate = false): Opening {
  const [openerEnd, openedEnd] = createChannel()
  let tellClosed: (answer: unknown) => void = () => undefined
  const closed = new Promise<unknown>((resolve) => {
    tellClosed = resolve
  })
  const opener = topScreen()
  const origin = place.origin ?? (opener && originBehind(opener))
  const opened = { ...place, owner, origin }
  const screen = createScreen(opened, definitionOf(place.route), openedEnd, tellClosed)
  screen.isGate = isGate
  for (const listener of loadListeners) listener(screen)
  close(replaced, screen)
  return { ...openerEnd, closed }
}

/** What opens stands where the first of the others stood, else on top. */
function close(gone: Screen[], opened?: Screen) {
  const place = gone[0] ? screens.indexOf(gone[0]) : screens.length
  const all = opened ? screens.toSpliced(place, 0, opened) : [...screens]
  screens.splice(0, screens.length, ...all.filter((screen) => !gone.includes(screen)))
  for (const closing of gone.toReversed()) {
    run(closing.hooks.unload)
    closing.closed(closing.answer)
  }
  settleShown()
  for (const listener of changeListeners) listener()
}

function settleShown() {
  const top = appIsVisible ? topScreen() : undefined
  const next = top?.isReady ? top : undefined
  if (next === showing) return
  const previous = showing
  showing = next
  noteShown()
  if (previous && screens.includes(previous)) run(previous.hooks.hide)
  if (next) run(next.hooks.show)
}

function run(hooks: Set<() => void>) {
  for (const hook of hooks) hook()
}
