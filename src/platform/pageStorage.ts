import type { Platform } from './services'

/** Some browsers let pages keep nothing, and fail as soon as these ask for their storage. */
export function forbidsStorage(): boolean {
  try {
    return !localStorage
  } catch {
    return true
  }
}

const texts = new Map<string, string>()

/** Stands in for a storage that is forbidden. It has no other tabs, and goes with the page. */
export const pageStorage: Platform['storage'] = {
  isPassing: true,
  get: (key) => texts.get(key) ?? null,
  set: (key, text) => Boolean(texts.set(key, text)),
  remove: (key) => void texts.delete(key),
  keys: () => [...texts.keys()],
  claim: async () => async () => undefined,
}
