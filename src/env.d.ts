import type { Settings } from './common/config'

declare global {
  /** Put in by the build, from `settings/` and `package.json`. */
  const BUILD_SETTINGS: Settings
  const BUILD_VERSION: string
  /** The app comes from a phone's package, not from a server. */
  const IS_PACKAGE: boolean
}
