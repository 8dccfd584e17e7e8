import type { Platform } from '../services'
import { claim } from './claims'

export const browserStorage: Platform['storage'] = {
  get: (key) => localStorage.getItem(key),
  set(key, text) {
    try {
      localStorage.setItem(key, text)
      return true
    } catch {
      return false
    }
  },
  remove: (key) => localStorage.removeItem(key),
  keys: () => Object.keys(localStorage),
  claim,
}
