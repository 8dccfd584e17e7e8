import { createApp } from 'vue'
import App from './App.vue'
import './styles.css'
import { menuNameOf } from './pagebm/authority'
import { takeLaunchPlace, followHistory } from './platform/screens/history'
import { registerScreens, type ScreenDefinitions } from './platform/screens/registry'
import { relaunch } from './platform/screens/stack'

const launch = takeLaunchPlace()
const areas = import.meta.glob<{ screens: ScreenDefinitions }>('./pages/**/routes.ts', {
  eager: true,
})
const files = import.meta.glob<{ default: never }>(['./pages/**/*.vue', '!**/components/**'])
registerScreens(
  Object.assign({}, ...Object.values(areas).map(({ screens }) => screens)) as ScreenDefinitions,
  Object.fromEntries(Object.entries(files).map(([file, load]) => [file.slice(2, -4), load])),
  menuNameOf,
)
followHistory()
relaunch(launch?.route ?? 'pages/start/start', launch?.options)
createApp(App).mount('#app')
