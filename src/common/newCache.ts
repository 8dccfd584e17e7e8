import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { isSoonAfter } from './adapter'
import { CacheType } from './enums'
import { log } from './log'
import { platform } from './wxp'

/** One record of the phone's storage, which goes by itself when its time has come. */
export interface CacheObject<T = unknown> {
  id: string
  /** When it expires, in milliseconds since 1970. */
  timed?: number
  /** When it was stored, likewise. */
  since?: number
  type?: CacheType
  value: T
}

const SHORT_LIFE = 3 * 60_000
const LONG_LIFE = 30 * 24 * 3_600_000
const LONGEST_ID = 40
const SWEEP_INTERVAL = 100_000
const KEY = /^_(\d)_/
/** What can be fetched or counted again, and so goes first when the storage is full. */
const EXPENDABLE: CacheType[] = [
  CacheType.other,
  CacheType.http,
  CacheType.lastGood,
  CacheType.point,
]

let lastSweep = 0

/** The value stored under this id and type; nothing when it is missing, expired or damaged. */
export function getCacheSycn<T>(id: string, type: CacheType = CacheType.other): T | undefined {
  const key = keyOf(id, type)
  const record = read(key)
  if (!record) return undefined
  if (isExpired(record)) {
    platform.storage.remove(key)
    return undefined
  }
  return record.value as T
}

/** Replaces the record of the same id and type. When the storage is full, caches make room. */
export function setCacheSycn<T>({ id, value, type = CacheType.other, timed }: CacheObject<T>) {
  const isLongLived = type === CacheType.login || type === CacheType.system
  const life = isLongLived ? LONG_LIFE : SHORT_LIFE
  const since = Date.now()
  const record: CacheObject<T> = { id, type, value, since, timed: timed ?? since + life }
  const keep = () => platform.storage.set(keyOf(id, type), JSON.stringify(record))
  if (!keep()) {
    log.warn('存储空间不足，已清理缓存', id)
    purgeCache(EXPENDABLE)
    keep()
  }
  if (!isSoonAfter(lastSweep, SWEEP_INTERVAL)) sweepCache()
}

export function removeCacheSync(id: string, type: CacheType = CacheType.other) {
  platform.storage.remove(keyOf(id, type))
}

export { getCacheSycn as getCache, setCacheSycn as setCache }

/** Removes every record of these types. */
export function purgeCache(types: CacheType[]) {
  const gone = new Set<number>(types)
  for (const key of platform.storage.keys()) {
    const type = KEY.exec(key)?.[1]
    if (type !== undefined && gone.has(Number(type))) platform.storage.remove(key)
  }
}

/** The ids of this type's records. */
export function cacheIds(type: CacheType): string[] {
  const records = platform.storage.keys().map((key) => key.startsWith(`_${type}_`) && read(key))
  return records.flatMap((record) => (record && !isExpired(record) ? record.id : []))
}

function sweepCache() {
  lastSweep = Date.now()
  for (const key of platform.storage.keys()) {
    const record = KEY.test(key) && read(key)
    if (record && isExpired(record)) platform.storage.remove(key)
  }
}

function keyOf(id: string, type: CacheType): string {
  return `_${type}_${id.length > LONGEST_ID ? bytesToHex(md5(utf8ToBytes(id))) : id}`
}

function isExpired({ timed, since = 0, type }: CacheObject): boolean {
  const now = Date.now()
  // Once the clock has been set back, nobody knows how old an answer is.
  if (type === CacheType.http && now < since) return true
  return timed !== undefined && timed <= now
}

function read(key: string): CacheObject | undefined {
  const text = platform.storage.get(key)
  if (text === null) return undefined
  try {
    const record: unknown = JSON.parse(text)
    if (typeof record === 'object' && record !== null && 'value' in record) {
      return record as CacheObject
    }
  } catch {
    // Falls through: whatever can't be read is of no use to anybody.
  }
  log.warn('存储记录已损坏，已删除', key)
  platform.storage.remove(key)
  return undefined
}
