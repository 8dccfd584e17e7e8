import { onlyOnceRun } from '@/common/adapter'
import { getHost } from '@/common/config'
import { CacheType } from '@/common/enums'
import { log } from '@/common/log'
import { byChosenRoute } from '@/common/networkRoute'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { currentRoute, platform } from '@/common/wxp'
import { dateStrAddDays, getDate } from '@/utils/date'
import { createParams, signedHeader } from './parameter'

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
/** Milliseconds. Logging out waits for the upload. */
const TIMEOUT = 5000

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
    // Without them the request would open the login screen, or fetch a token and tell of failures.
    if (!session.tenantId || !session.apiToken) return
    try {
      const points = readPoints()
      if (Object.keys(points).length === 0) return
      await send(Object.values(points))
      dropSent(points)
    } catch (error) {
      log.warn('使用统计上传失败', error)
    }
  })
}

/** Not an `ApiRequest`, which tells the operator of every failure. */
async function send(points: UsagePoint[]) {
  const params = await createParams({ Points: points })
  const { body } = await platform.http.send({
    url: byChosenRoute(`${getHost()}wechat/MiniProgram/AddTenantOperationLog`),
    method: 'POST',
    headers: await signedHeader(params),
    body: JSON.stringify(params),
    timeout: TIMEOUT,
  })
  const { Code, Message } = JSON.parse(body) as ResponseEnvelope
  if (Code !== 0) throw new Error(Message)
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
