import { resumeLogin, startAccount } from './bll/account'
import { offerUpdate } from './bll/appUpdate'
import { sharePage } from './bll/sharePage'
import { uploadPoints } from './bll/usagePoint'
import { appName, decodeConfig } from './common/config'
import type { Place } from './platform/screens/place'
import { fetchAhead, registerScreens, type ScreenDefinitions } from './platform/screens/registry'
import { relaunch, setAppVisible, setHome } from './platform/screens/stack'

const LOGIN = 'pages/login/login'
const WORKPLACE = 'pages/workplace/workplace'

const areas = import.meta.glob<{ screens: ScreenDefinitions }>('./pages/**/routes.ts', {
  eager: true,
})
const files = {
  ...import.meta.glob<{ default: never }>([
    './pages/**/*.vue',
    '!**/components/**',
    '!./pages/start/**',
    '!./pages/pageGallery/**',
  ]),
  ...(import.meta.env.MODE === 'production'
    ? {}
    : import.meta.glob<{ default: never }>('./pages/pageGallery/**/*.vue')),
}

/** Sets the app up, and opens the screen that a link names. */
export async function start(place?: Place) {
  decodeConfig()
  startAccount()
  let menuNameOf: (route: string) => string | undefined = () => undefined
  const menu = import('./startMenu').then((loaded) => (menuNameOf = loaded.menuNameOf))
  const resumed = place && resumeWork(place.route)
  const loaders = Object.entries(files).map(([file, load]) => [
    file.slice(2, -4),
    () => Promise.all([load(), resumed]).then(([screen]) => screen),
  ])
  registerScreens(
    Object.assign({}, ...Object.values(areas).map(({ screens }) => screens)) as ScreenDefinitions,
    Object.fromEntries(loaders),
    (route) => menuNameOf(route) ?? appName,
  )
  setHome(WORKPLACE)
  followVisibility()
  void offerUpdate()
  if (!place) {
    void fetchAhead([LOGIN, WORKPLACE])
    return
  }
  // Screens may take their titles from the menu.
  await menu
  relaunch(sharePage(place) ? WORKPLACE : place.route, place.options)
}

/** Every screen relies on the login, and on what the workplace asks for after it. */
async function resumeWork(route: string) {
  if (!(await resumeLogin()) || route === WORKPLACE) return
  const { loadOperatorData } = await import('./startMenu')
  await loadOperatorData()
}

function followVisibility() {
  document.addEventListener('visibilitychange', () => {
    const isVisible = document.visibilityState === 'visible'
    setAppVisible(isVisible)
    void (isVisible ? offerUpdate() : uploadPoints())
  })
}
