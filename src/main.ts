import { createApp } from 'vue'
import App from './App.vue'
import { followHistory, takeLaunchPlace } from './platform/screens/history'
import { start } from './start'
import './styles.css'

// Before anything else: a link may carry a password, which must not stay in the address.
const launchPlace = takeLaunchPlace()
followHistory()
start(launchPlace)
createApp(App).mount('#app')
