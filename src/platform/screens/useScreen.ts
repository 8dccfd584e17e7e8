import { hasInjectionContext, inject, onScopeDispose, type InjectionKey } from 'vue'
import { pause } from '../dialogs'
import type { Options } from './place'
import type { Bar, Screen, ScreenHooks } from './screen'
import { back, topScreen } from './stack'
import { untilReleased } from './touch'

export const screenKey: InjectionKey<Screen> = Symbol('screen')

/** The screen that this component is part of. */
export function useScreen(): Screen {
  const screen = inject(screenKey, undefined)
  if (!screen) throw new Error('This function works only while a component of a screen is set up')
  return screen
}

/**
 * The record that the opener passed, with the types it had there. A screen that links lead to
 * must also take texts.
 */
export function useOptions<T extends Options>(): Partial<T> {
  return useScreen().options as Partial<T>
}

/** The operations of this screen that others may call, such as `initData`. */
export function exposeOperations(operations: Screen['operations']) {
  Object.assign(useScreen().operations, operations)
}

/** Changes the navigation bar of this screen. */
export function useBar(): Bar {
  return useScreen().bar
}

/** For whatever shows something new on this screen. Without a screen it does nothing. */
export function useScrollToTop() {
  const screen = anyScreen()
  return () => screen?.body?.scrollTo(0, 0)
}

/** For what also stands where there is no screen. */
export const anyScreen = () => (hasInjectionContext() ? inject(screenKey, undefined) : undefined)

const SETTLE_TIME = 300

/** Nobody has seen yet what comes by itself: the screen takes no taps for a moment. */
function rest(screen?: Screen) {
  // `--taps` is for whatever takes taps inside of something that lets them through.
  const none = ['none', 'none']
  screen?.body?.animate({ pointerEvents: none, '--taps': none }, SETTLE_TIME)
}

/**
 * For a refresh that moves what the operator may be about to tap: resolves once no finger is on the
 * screen, which then takes no taps for a moment.
 */
export function useStillness() {
  const screen = anyScreen()
  return async () => {
    await untilReleased()
    rest(screen)
  }
}

/** Goes back after a while, unless the operator has left this screen by then. */
export function useDelayedBack() {
  const screen = useScreen()
  return async (milliseconds: number) => {
    await pause(milliseconds)
    if (topScreen() !== screen) return
    back()
    rest(topScreen())
  }
}

/**
 * Runs a submission while the operator can't leave its screen, by "back" or a link: its answer has to
 * find the screen open.
 */
export async function undisturbed<T>(
  screen: Screen | undefined,
  submit: () => Promise<T>,
): Promise<T> {
  const { back: closing, leave: leaving } = screen?.hooks ?? {}
  const stay = () => true
  closing?.add(stay)
  leaving?.add(stay)
  try {
    return await submit()
  } finally {
    closing?.delete(stay)
    leaving?.delete(stay)
  }
}

/** For what takes several steps. A single change holds the operator by itself. */
export function useUndisturbed() {
  const screen = useScreen()
  return <T>(submit: () => Promise<T>) => undisturbed(screen, submit)
}

function hook<Name extends keyof ScreenHooks>(name: Name) {
  return (handler: ScreenHooks[Name]) => {
    const handlers = useScreen().hooks[name]
    handlers.add(handler)
    onScopeDispose(() => handlers.delete(handler))
  }
}

/** The screen's component stands. What belongs to loading goes into its setup. */
export const onReady = hook('ready')
/** The screen is on top and the app in front: after opening, and after each return. */
export const onShow = hook('show')
export const onHide = hook('hide')
/** The app comes to the front again, whichever screen is on top. Those that show are told so after it. */
export const onReturn = hook('return')
/** The screen closes, for good. */
export const onUnload = hook('unload')
/** The indicator stays until the handler's promise has settled, one way or the other. */
export const onPullDownRefresh = hook('pullDownRefresh')
/**
 * The operator has come to the end of the screen, or a `ListEnd` that has more to come stands in
 * view. May be told while a page is loading.
 */
export const onReachBottom = hook('reachBottom')
/** The operator's own "back", never a programmed one. Return true to stay. */
export const onOperatorBack = hook('back')
/** Where something could be lost: see `ScreenHooks`. */
export const onLeave = hook('leave')
export const onShare = hook('share')
