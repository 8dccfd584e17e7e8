import { createApp } from 'vue'
import App from './App.vue'
import { log } from './common/log'
import { launch } from './launch'
import { followHistory, takeAddressedPlace } from './platform/screens/history'
import './styles.css'

// Before anything else: a link may carry a password, which must not stay in the address.
const launchPlace = takeAddressedPlace()
// Browsers of before 2023 lack some of what the app relies on. Waiting for it right here would split
// the first screen into several files, for everybody.
if ('toSorted' in Array.prototype) start()
else void import('./platform/standIns').then(start)

function start() {
  followHistory()
  void launch(launchPlace)

  const app = createApp(App)
  app.config.errorHandler = (error) => log.error(error instanceof Error ? error.stack : error)
  app.mount('#app')
}
