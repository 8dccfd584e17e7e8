import { autoLogin, resumeEarly, resumeLogin, startAccount } from './bll/account'
import { offerUpdate } from './bll/appUpdate'
import { keepEarlyScans } from './bll/scan'
import { isForStrangers, sharePage } from './bll/sharePage'
import { uploadPoints } from './bll/usagePoint'
import { appName, decodeConfig } from './common/config'
import { toNothing } from './common/failures'
import { session } from './common/session'
import type * as Menu from './startMenu'
import { loadCode } from './platform/code'
import { showLoading } from './platform/dialogs'
import { usePlatform } from './platform/platform'
import type { Place } from './platform/screens/place'
import {
  loadPullDown,
  loadScreen,
  registerScreens,
  type ScreenDefinitions,
} from './platform/screens/registry'
import { relaunch, setAppVisible, setHome } from './platform/screens/stack'

const LOGIN = 'pages/login/login'
const WORKPLACE = 'pages/workplace/workplace'
/** Areas whose screens come before the login, or have nothing to do with it. */
const WITHOUT_LOGIN = /^pages\/(start|login|passportLogin|webview|pageDebug|pageGallery)\//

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
  startAccount(place?.owner)
  const loaders = Object.entries(files).map(([file, load]) => [file.slice(2, -4), load])
  registerScreens(
    Object.assign({}, ...Object.values(areas).map(({ screens }) => screens)) as ScreenDefinitions,
    Object.fromEntries(loaders),
    (route) => menu?.menuNameOf(route) ?? appName,
    admit,
  )
  if (import.meta.env.MODE !== 'production') {
    const { trialPlatform } = await import('./platform/browser/trialPlatform')
    usePlatform(trialPlatform)
  }
  setHome(WORKPLACE)
  keepEarlyScans()
  followVisibility()
  void offerUpdate()
  if (!place) {
    // Whoever enters is told of what fails.
    void prepare().catch(toNothing)
    return
  }
  // Screens may take their titles from it.
  await loadMenu()
  relaunch(sharePage(place) ? WORKPLACE : place.route, place.options, place.origin)
}

/** While the start screen shows, what comes after it is loaded. */
async function prepare() {
  const isLoggingIn = resumeEarly().catch(() => false)
  // The phone has nothing else to do yet.
  await loadScreen(LOGIN)
  await Promise.all([loadScreen(WORKPLACE), loadPullDown(WORKPLACE)])
  const { loadAhead } = await loadMenu()
  if (await isLoggingIn) await loadAhead()
}

let menu: typeof Menu | undefined

/** What only an operator uses keeps nobody waiting for the login screen. */
const loadMenu = async () => (menu ??= await loadCode(() => import('./startMenu')))

/**
 * Every road to a screen passes here. Each relies on a login that is complete, and opens only to
 * those who may see it.
 */
async function admit(place: Place): Promise<boolean> {
  if (WITHOUT_LOGIN.test(place.route)) return true
  const [isKnown, { admitOperator, loadOperatorData }] = await Promise.all([
    isLoggedIn(place),
    loadMenu(),
  ])
  // The workplace asks for the rest itself, each time it opens.
  if (!isKnown || place.route === WORKPLACE) return true
  if (!isComplete()) {
    const release = showLoading()
    await loadOperatorData().finally(release)
  }
  return isForStrangers(place) || admitOperator(place)
}

const isComplete = () =>
  session.sysSetting !== null && session.operatorGrant !== null && session.Branchs.length > 0

async function isLoggedIn(place: Place): Promise<boolean> {
  // Such a link brings a login along.
  const bringsLogin = place.route === WORKPLACE && 'Password' in place.options
  if (bringsLogin || isForStrangers(place)) return resumeLogin().catch(() => false)
  if (await autoLogin()) return true
  throw new Error('登录后才能打开')
}

function followVisibility() {
  document.addEventListener('visibilitychange', () => {
    const isVisible = document.visibilityState === 'visible'
    setAppVisible(isVisible)
    void (isVisible ? offerUpdate() : uploadPoints())
  })
}
