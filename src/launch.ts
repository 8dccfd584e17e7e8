import { sharePage } from './bll/sharePage'
import { toNothing } from './common/failures'
import { log } from './common/log'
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
 * operator sees it before the rest of the app loads. The app is shown once it has a screen.
 */
export async function launch(showApp: () => void, place?: Place) {
  const isLinked = place && (place.route !== START || sharePage(place))
  if (isLinked && (await loads(place))) return showApp()
  registerScreens(screens, { [START]: async () => ({ default: StartScreen }) })
  relaunch(START)
  showApp()
  await painted()
  const loading = loads()
  // Whoever isn't logged in comes there next. If it fails, it is loaded again when it opens.
  void import('./pages/login/login.vue').catch(toNothing)
  await loading
}

/** After a failure there is the start screen: a tap on it tries again. */
const loads = (place?: Place) =>
  loadApp(place).then(
    () => true,
    (error: unknown) => {
      log.error('加载失败', error)
      return false
    },
  )
