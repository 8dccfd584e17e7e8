import { startAccount } from './bll/account'
import { handleAIAdviser, handleAICustomer } from './bll/aiEntries'
import { offerUpdate } from './bll/appUpdate'
import { sharePage } from './bll/sharePage'
import { uploadPoints } from './bll/usagePoint'
import { decodeConfig } from './common/config'
import { session, takeLaunchSnapshot } from './common/session'
import { platform } from './common/wxp'
import { menuNameOf, registerMenuActions } from './pagebm/authority'
import type { Place } from './platform/screens/place'
import { registerScreens, type ScreenDefinitions } from './platform/screens/registry'
import { relaunch, setAppVisible, setHome } from './platform/screens/stack'

const START = 'pages/start/start'
const WORKPLACE = 'pages/workplace/workplace'

const areas = import.meta.glob<{ screens: ScreenDefinitions }>('./pages/**/routes.ts', {
  eager: true,
})
const files = {
  ...import.meta.glob<{ default: never }>([
    './pages/**/*.vue',
    '!**/components/**',
    '!./pages/pageGallery/**',
  ]),
  ...(import.meta.env.MODE === 'production'
    ? {}
    : import.meta.glob<{ default: never }>('./pages/pageGallery/**/*.vue')),
}

/** Sets the app up and opens its first screen: the one that a link names, or the start screen. */
export function start(place: Place = { route: START, options: {} }) {
  decodeConfig()
  initSystemSet()
  takeLaunchSnapshot()
  startAccount()
  registerMenuActions({ handleAIAdviser, handleAICustomer })
  registerScreens(
    Object.assign({}, ...Object.values(areas).map(({ screens }) => screens)) as ScreenDefinitions,
    Object.fromEntries(Object.entries(files).map(([file, load]) => [file.slice(2, -4), load])),
    menuNameOf,
  )
  setHome(WORKPLACE)
  followVisibility()
  void offerUpdate()
  const route = sharePage(place) ? WORKPLACE : place.route
  relaunch(route, place.options)
}

/** The operator's choice that a scan adds goods at once belongs to the phone. */
function initSystemSet() {
  session.scanAdd = platform.storage.get('scanAdd') === 'true'
}

function followVisibility() {
  document.addEventListener('visibilitychange', () => {
    const isVisible = document.visibilityState === 'visible'
    setAppVisible(isVisible)
    void (isVisible ? offerUpdate() : uploadPoints())
  })
}
