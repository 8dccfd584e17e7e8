import { createApp } from 'vue'
import App from './App.vue'
import { settings } from './common/config'
import { log } from './common/log'
import { launch } from './launch'
import { androidPlatform } from './platform/android/androidPlatform'
import { isInForeignFrame } from './platform/frames'
import { isIphone, stayAboveKeyboard } from './platform/iphone'
import { usePlatform } from './platform/platform'
import { followHistory, takeAddressedPlace } from './platform/screens/history'

// Before anything else: a link may carry a password, which must not stay in the address.
const launchPlace = takeAddressedPlace()
// The phone speaks as soon as the page has loaded, and only once.
const phone = IS_PACKAGE ? androidPlatform(settings.webEdition) : undefined
// In a frame of another site nothing but the app's name shows.
if (!isInForeignFrame()) begin()

function begin() {
  // Browsers of before 2023 lack some of what the app relies on. Waiting for it right here would split
  // the first screen into several files, for everybody.
  if ('toSorted' in Array.prototype) void start()
  else void import('./platform/standIns').then(start)
}

async function start() {
  if (phone) usePlatform(await phone)
  if (isIphone() && window.visualViewport) stayAboveKeyboard(window.visualViewport)
  followHistory()

  const app = createApp(App)
  app.config.errorHandler = (error) => log.error(error instanceof Error ? error.stack : error)
  // The page shows its name until there is a screen.
  void launch(() => app.mount('#app'), launchPlace)
}
