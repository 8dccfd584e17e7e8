import { onlyOnceRun } from '@/common/adapter'
import { appVersion } from '@/common/config'
import { RootType } from '@/common/enums'
import { log } from '@/common/log'
import { holdsUnsaved, platform, showChoice } from '@/common/wxp'
import { call } from './call'
import { unconfirmed } from './unconfirmed'

const getNewestVersion = call<{ Platform: string }, { Version: string; Url: string }>({
  name: '查询最新版本',
  key: 'GetNewestVersion',
  newer: unconfirmed.newestVersion,
  hostType: RootType.platform,
  send: 'postWithoutCom',
  isQuiet: true,
})

/** Until the next start, which the phone may put off for days. */
let isDeclined = false

/**
 * Offers the newest build when the running one is older, unless it would take something unsaved
 * along. A failure is nobody's concern here.
 */
export function offerUpdate() {
  return onlyOnceRun('offerUpdate', async () => {
    if (isDeclined) return
    try {
      const reply = await getNewestVersion({ Platform: platform.system.info().platform })
      if (reply?.Code !== 0 || !isNewer(reply.Data.Version, appVersion)) return
      if (holdsUnsaved()) return
      const { Version: version, Url: url } = reply.Data
      const wanted = await showChoice({ title: '发现新版本', content: `是否更新到 ${version}？` })
      isDeclined = wanted === false
      if (wanted) await platform.update.install({ version, url })
    } catch (error) {
      log.warn('检查更新失败', error)
    }
  })
}

/** Compares number by number: 1.10.0 is newer than 1.9.3. */
export function isNewer(version: string, than: string): boolean {
  return version.localeCompare(than, 'en', { numeric: true }) > 0
}
