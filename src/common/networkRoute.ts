import { onlyOnceRun } from './adapter'
import { settings } from './config'
import { platform, showActionSheet } from './wxp'

// The operator's choice outlives the run of the app.
const STORAGE_KEY = 'SiteType'

function chosenRoute(): number {
  const index = Number(platform.storage.get(STORAGE_KEY))
  return settings.networkRoutes[index] ? index : 0
}

/** The address by way of the chosen network route. */
export function byChosenRoute(address: string): string {
  return address.replace('{route}', settings.networkRoutes[chosenRoute()]?.mark ?? '')
}

/** The address belongs to one of the app's own servers, whichever way leads there. */
export function isOwnAddress({ origin }: URL): boolean {
  const { hosts, services, agreements, networkRoutes } = settings
  const own = [...Object.values(hosts).map(Object.values), services, agreements]
    .flatMap((addresses) => Object.values<string>(addresses))
    .flatMap((address) => networkRoutes.map(({ mark }) => address.replace('{route}', mark)))
  return own.some((address) => new URL(address, location.href).origin === origin)
}

/** Lets the operator choose another way to the servers, and tells whether they did. */
export function offerOtherRoute(): Promise<boolean> {
  return onlyOnceRun('offerOtherRoute', async () => {
    const current = chosenRoute()
    const others = settings.networkRoutes
      .map(({ name }, index) => ({ name, index }))
      .filter(({ index }) => index !== current)
    if (others.length === 0) return false
    const names = others.map(({ name }) => name)
    const choice = others[await showActionSheet(names, '服务器连接异常，请切换网络线路')]
    if (!choice) return false
    platform.storage.set(STORAGE_KEY, String(choice.index))
    return true
  })
}
