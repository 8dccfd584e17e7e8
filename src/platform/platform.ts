/*
 * Shares one services object that usePlatform changes in place, so importers see replacements.
 */
import { browserPlatform } from './browser/browserPlatform'
import type { Platform } from './services'

export const platform: Platform = { ...browserPlatform }

export function usePlatform(services: Partial<Platform>) {
  Object.assign(platform, services)
}
