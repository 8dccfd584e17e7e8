import { reactive, shallowReactive } from 'vue'
import type { ShareContent } from '../services'
import type { Channel } from './channel'
import type { Place } from './place'
import type { ScreenDefinition } from './registry'

export interface ScreenHooks {
  ready: () => void
  show: () => void
  hide: () => void
  return: () => void
  unload: () => void
  pullDownRefresh: () => unknown
  reachBottom: () => void
  /** The operator's own "back". True keeps the screen open. */
  back: () => boolean
  /**
   * The operator leaves, by "back", a link, the way home or a restart. True when something here would
   * be lost; then, given `goOn`, the screen asks, and calls it if the operator leaves all the same.
   */
  leave: (goOn?: () => void) => boolean
  /** Nothing, when there is nothing to share after all. */
  share: () => ShareContent | undefined | Promise<ShareContent | undefined>
}

type Hooks = { [Name in keyof ScreenHooks]: Set<ScreenHooks[Name]> }

export interface Bar {
  title: string
  color: string
  textColor: '#ffffff' | '#000000'
}

export interface Screen extends Place {
  id: number
  /** Whose screen it is; empty while nobody is logged in. */
  owner: string
  /** What lies below waits for this screen's answer: there is no going back from it. */
  isGate: boolean
  definition: ScreenDefinition
  /** What the navigation bar shows now. */
  bar: Bar
  hooks: Hooks
  /** The line to whoever opened this screen. */
  channel: Channel
  /** Operations that other screens may call on this one, such as `initData`. */
  operations: Record<string, (...values: never[]) => unknown>
  /** What scrolls, while the screen is drawn. */
  body?: HTMLElement | null
  /** Its component stands and listens. */
  isReady: boolean
  /** Told once, when the screen has gone, with what it answered. */
  closed: (answer: unknown) => void
  answer: unknown
}

const DEFAULT_BAR = '#edebfd'
const DEFAULT_TEXT = '#000000'
let lastId = 0

export function createScreen(
  { route, options, owner = '', origin }: Place,
  definition: ScreenDefinition,
  channel: Channel,
  closed: Screen['closed'],
): Screen {
  return {
    route,
    options,
    owner,
    origin,
    id: ++lastId,
    isGate: false,
    definition,
    bar: reactive({
      title: definition.title ?? '',
      color: definition.bar ?? DEFAULT_BAR,
      textColor: definition.text ?? DEFAULT_TEXT,
    }),
    hooks: {
      ready: new Set(),
      show: new Set(),
      hide: new Set(),
      return: new Set(),
      unload: new Set(),
      pullDownRefresh: new Set(),
      reachBottom: new Set(),
      back: shallowReactive(new Set()),
      leave: shallowReactive(new Set()),
      share: new Set(),
    },
    channel,
    operations: {},
    isReady: false,
    closed,
    answer: undefined,
  }
}
