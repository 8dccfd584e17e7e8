import { useBar } from './wxp'

/** White text on the app's purple, for a screen that decides on it only when it opens. */
export function purpleNavBar() {
  Object.assign(useBar(), { color: '#895DF7', textColor: '#ffffff' })
}
