/*
 * Keeps texts in localStorage, or in pageStorage where storage is forbidden. This is decided once,
 * when the module loads.
 */
import { forbidsStorage, pageStorage } from '../pageStorage'
import type { Platform } from '../services'
import { claim } from './claims'

const keptStorage: Platform['storage'] = {
  get: (key) => localStorage.getItem(key),
  set(key, text) {
    try {
      localStorage.setItem(key, text)
      return true
    } catch {
      // Writing throws when the storage is full, for instance; the caller learns of it by false.
      return false
    }
  },
  remove: (key) => localStorage.removeItem(key),
  keys: () => Object.keys(localStorage),
  claim,
}

export const browserStorage = forbidsStorage() ? pageStorage : keptStorage
