/*
 * Keeps the latest choices of a picker in the platform's storage, as one JSON list per key that
 * all tenants on the device share. Each entry carries its tenant's id, by which reading filters
 * and writing sets the other tenants' entries apart.
 */
import { isRecord } from '@/platform/plainCopy'
import type { Choice } from './pickers'
import { session } from './session'
import { platform } from './wxp'

type StoredPick = Choice & { TenantId: number }

const MOST_PICKS = 5

/** What this tenant's operators chose last with a picker, the newest first. */
export function recentPicks(key: string): Choice[] {
  return stored(key)
    .filter(({ TenantId }) => TenantId === session.tenantId)
    .map(({ Id, Name, Code }) => ({ Id, Name, Code }))
}

export function rememberPick(key: string, { Id, Name, Code }: Choice) {
  const { tenantId } = session
  const isOwn = ({ TenantId }: StoredPick) => TenantId === tenantId
  const picks = stored(key)
  // Choosing an Id again moves it to the front instead of doubling it. Four older picks and the
  // new one make five.
  const before = picks.filter((pick) => isOwn(pick) && pick.Id !== Id).slice(0, MOST_PICKS - 1)
  const others = picks.filter((pick) => !isOwn(pick))
  const all = [{ Id, Name, Code, TenantId: tenantId }, ...before, ...others]
  platform.storage.set(key, JSON.stringify(all))
}

function stored(key: string): StoredPick[] {
  try {
    // A key without an entry reads as an empty list, as does text that can't be parsed.
    const picks: unknown = JSON.parse(platform.storage.get(key) ?? '[]')
    return Array.isArray(picks) ? picks.filter(isStoredPick) : []
  } catch {
    return []
  }
}

function isStoredPick(pick: unknown): pick is StoredPick {
  return isRecord(pick) && 'Id' in pick && 'TenantId' in pick
}
