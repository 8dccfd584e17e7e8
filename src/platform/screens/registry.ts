import type { Component } from 'vue'
import type { Place } from './place'
import { loadCode } from '../code'
import { pause } from '../dialogs'
import { untilReleased } from './touch'

export interface ScreenDefinition {
  title?: string
  /** Colour of the bar, and of the texts on it. */
  bar?: string
  text?: '#ffffff' | '#000000'
  /** The screen can be pulled down to refresh. */
  pullDown?: boolean
  /** The screen draws its own bar. */
  ownBar?: boolean
  /** False where nobody is logged in yet: no home button on the bar. */
  hasWayHome?: false
  /** One of the roots at the bottom of the app, which replace each other. */
  tab?: boolean
}

export type ScreenDefinitions = Record<string, ScreenDefinition>
type Loader = () => Promise<{ default: Component }>

const definitions: ScreenDefinitions = {}
const loaders: Record<string, Loader> = {}
let titleOf: (route: string) => string | undefined = () => undefined
/** Tells whether the screen may be shown, once that is known; a rejection shows as a failed load. */
type Admission = (place: Place) => Promise<boolean>
let admission: Admission = async () => true
const loaded = new Map<string, Component>()

/** Called at start-up, with the titles of all areas and the files of their screens. */
export function registerScreens(
  all: ScreenDefinitions,
  files: Record<string, Loader>,
  menuName: typeof titleOf = titleOf,
  admit: Admission = admission,
) {
  Object.assign(definitions, all)
  Object.assign(loaders, files)
  titleOf = menuName
  admission = admit
}

export function definitionOf(route: string): ScreenDefinition {
  const definition = definitions[route] ?? {}
  return { ...definition, title: definition.title ?? titleOf(route) }
}

/** The screen whose route ends in this name. */
export function routeNamed(name: string): string | undefined {
  return Object.keys(definitions).find((route) => route.endsWith(`/${name}`))
}

export function isBuilt(route: string): boolean {
  return route in loaders
}

/** The screen's component, once the screen may be shown, or nothing when it may not. */
export async function admitScreen(place: Place): Promise<Component | undefined> {
  const [component, isAdmitted] = await Promise.all([loadScreen(place.route), admission(place)])
  return isAdmitted ? component : undefined
}

const importPullDown = () => import('./PullDown.vue')

/** What a screen that can be pulled down stands in. It comes with the first of them. */
export const loadPullDown = async (route: string) =>
  definitions[route]?.pullDown ? (await loadCode(importPullDown)).default : undefined

export async function loadScreen(route: string): Promise<Component | undefined> {
  const known = loaded.get(route)
  if (known) return known
  const load = loaders[route]
  const component = load && (await loadCode(load)).default
  if (component) loaded.set(route, component)
  return component
}

const IDLE_TIME = 1000

/**
 * Loads the screens that are likely to be opened next, while the phone has nothing else to do. Their
 * addresses may carry conditions.
 */
export async function fetchAhead(addresses: string[]) {
  await pause(IDLE_TIME)
  // Whoever opens one of them is told if it can't be loaded.
  for (const address of addresses) {
    const [route = ''] = address.split('?')
    await untilReleased(IDLE_TIME)
    await Promise.all([loadScreen(route), loadPullDown(route)]).catch(() => undefined)
  }
}
