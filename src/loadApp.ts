import { loadCode } from './platform/code'
import type { Place } from './platform/screens/place'

let loading: Promise<void> | undefined

/** Loads everything beyond the start screen, once. After a failure the next call tries again. */
export function loadApp(place?: Place): Promise<void> {
  loading ??= loadCode(() => import('./start'))
    .then(({ start }) => start(place))
    .catch((error: unknown) => {
      loading = undefined
      throw error
    })
  return loading
}
