import { sharePage } from './bll/sharePage'
import StartScreen from './pages/start/start.vue'
import { screens } from './pages/start/routes'
import { painted } from './platform/dialogs'
import type { Place } from './platform/screens/place'
import { registerScreens } from './platform/screens/registry'
import { relaunch } from './platform/screens/stack'
import { loadApp } from './loadApp'

const START = 'pages/start/start'

/**
 * Opens the screen that a link names, or else the start screen: it needs so little that the
 * operator sees it before the rest of the app loads.
 */
export async function launch(place?: Place) {
  if (place && (place.route !== START || sharePage(place))) return loadApp(place)
  registerScreens(screens, { [START]: async () => ({ default: StartScreen }) })
  relaunch(START)
  await painted()
  await loadApp()
}
