import { createApp } from 'vue'
import App from './App.vue'
import { settings } from './common/config'
import { log } from './common/log'
import { launch } from './launch'
import { androidPlatform } from './platform/android/androidPlatform'
import { usePlatform } from './platform/platform'
import { followHistory, takeAddressedPlace } from './platform/screens/history'
import './styles.css'

// Before anything else: a link may carry a password, which must not stay in the address.
const launchPlace = takeAddressedPlace()
followHistory()
if (IS_PACKAGE) usePlatform(await androidPlatform(settings.webEdition))
void launch(launchPlace)

const app = createApp(App)
app.config.errorHandler = (error) => log.error(error instanceof Error ? error.stack : error)
app.mount('#app')
