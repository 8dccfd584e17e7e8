import { onlyOnceRun } from '@/common/adapter'
import { CacheType } from '@/common/enums'
import { log } from '@/common/log'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { currentRoute } from '@/common/wxp'
import { dateStrAddDays, getDate } from '@/utils/date'
import { call } from './call'

/** How often an operator used a function on one day. */
export interface UsagePoint {
  Name: string
  TenantId: number
  OperatorId: number
  /** As yyyy-mm-dd. */
  Day: string
  Count: number
  Memo: string
}

type Points = Record<string, UsagePoint>

const STORE = { id: 'usagePoints', type: CacheType.point }
const DAYS_KEPT = 3
const LONGEST_MEMO = 200

const sendPoints = call<{ Points: UsagePoint[] }>({
  name: '上传使用统计',
  key: 'AddTenantOperationLog',
  older: 'wechat/MiniProgram/AddTenantOperationLog',
  writes: true,
  isQuiet: true,
  // Logging out waits for it.
  timeout: 5000,
})

/** Counts one use of a function, by default of the screen on top. */
export function addPoint(name = '', memo = '') {
  const { tenantId: TenantId, operatorId: OperatorId } = session
  if (!TenantId) return
  const counter = { Name: name || currentRoute(), TenantId, OperatorId, Day: getDate() }
  try {
    const points = readPoints()
    const key = Object.values(counter).join('_')
    const { Count, Memo } = points[key] ?? { Count: 0, Memo: '' }
    points[key] = { ...counter, Count: Count + 1, Memo: (Memo + memo).slice(0, LONGEST_MEMO) }
    keepPoints(points)
  } catch (error) {
    log.warn('使用统计失败', counter.Name, error)
  }
}

export const AddPoint = (name: string) => addPoint(name)

/** Sends what was counted so far. What doesn't arrive waits for the next time. */
export function uploadPoints(): Promise<void> {
  return onlyOnceRun('uploadPoints', async () => {
    // Without a login the request would open the login screen.
    if (!session.tenantId) return
    try {
      const points = readPoints()
      if (Object.keys(points).length === 0) return
      const reply = await sendPoints({ Points: Object.values(points) })
      if (reply?.Code === 0) dropSent(points)
    } catch (error) {
      log.warn('使用统计上传失败', error)
    }
  })
}

/** Uses counted while the upload was on its way stay. */
function dropSent(sent: Points) {
  const points = readPoints()
  for (const [key, { Count, Memo }] of Object.entries(sent)) {
    const point = points[key]
    if (!point) continue
    point.Count -= Count
    point.Memo = point.Memo.slice(Memo.length)
    if (point.Count <= 0) delete points[key]
  }
  keepPoints(points)
}

function readPoints(): Points {
  const oldest = dateStrAddDays(-DAYS_KEPT)
  const points = Object.entries(getCacheSycn<Points>(STORE.id, STORE.type) ?? {})
  return Object.fromEntries(points.filter(([, { Day }]) => Day >= oldest))
}

function keepPoints(value: Points) {
  setCacheSycn({ ...STORE, value, timed: Date.now() + DAYS_KEPT * 24 * 3_600_000 })
}
