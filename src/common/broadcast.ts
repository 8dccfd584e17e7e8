import { getCurrentScope, onScopeDispose } from 'vue'
import { currentRoute } from './wxp'

type Listener = (data: unknown) => void

const listeners = new Map<string, Set<Listener>>()

/** With `ofScreen`, an event is heard only where the same screen is on top. */
function fullName(name: string, ofScreen: boolean): string {
  return ofScreen ? `${currentRoute()}_${name}` : name
}

/**
 * Listens until the returned function is called, or until the component that called this is gone.
 */
export function eventOn<T>(name: string, listener: (data: T) => void, ofScreen = false) {
  const event = fullName(name, ofScreen)
  const heard = listeners.get(event) ?? new Set()
  listeners.set(event, heard)
  heard.add(listener as Listener)
  const stop = () => void heard.delete(listener as Listener)
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}

export function eventEmit(name: string, data?: unknown, ofScreen = false) {
  // A copy, since a listener may begin to listen again.
  for (const listener of new Set(listeners.get(fullName(name, ofScreen)))) listener(data)
}

/** Removes this listener, or without one every listener of the event. */
export function eventOff<T>(name: string, listener?: (data: T) => void, ofScreen = false) {
  const event = fullName(name, ofScreen)
  if (listener) listeners.get(event)?.delete(listener as Listener)
  else listeners.delete(event)
}
