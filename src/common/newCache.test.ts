/*
 * Checks how stored records expire, get their keys, fail to parse and give way in a full storage.
 * Each test starts with an empty `localStorage`, the browser platform and a fake clock, so
 * lifetimes can be run through without waiting.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import { CacheType } from './enums'
import { logLines } from './log'
import { getCacheSycn, removeCacheSync, setCacheSycn } from './newCache'

const { other, system, http, pageData, login } = CacheType
const HOUR = 3_600_000

beforeEach(() => {
  localStorage.clear()
  usePlatform(browserPlatform)
  vi.useFakeTimers()
  // Vitest runs a function returned from `beforeEach` after the test, which brings the real clock
  // back.
  return () => vi.useRealTimers()
})

test('records live as long as their type or their own time says', () => {
  for (const type of [other, system, http, login]) setCacheSycn({ id: 'a', type, value: type })
  setCacheSycn({ id: 'a', type: pageData, value: 'draft', timed: Date.now() + HOUR })
  const alive = () =>
    [other, system, http, pageData, login].filter((type) => getCacheSycn('a', type) !== undefined)
  expect(alive()).toEqual([other, system, http, pageData, login])
  // One second past the short life of 180 seconds: `other` and `http` are gone, while the draft
  // still has its own hour.
  vi.advanceTimersByTime(181_000)
  expect(alive()).toEqual([system, pageData, login])
  vi.advanceTimersByTime(HOUR)
  expect(alive()).toEqual([system, login])
  vi.advanceTimersByTime(30 * 24 * HOUR)
  // What nobody reads any more goes too.
  setCacheSycn({ id: 'b', value: '' })
  // Nothing has read the `system` and `login` records since they expired, so it is the sweep
  // within `setCacheSycn` that removed them.
  expect(Object.keys(localStorage)).toEqual(['_0_b'])
})

test('a clock that is set back lengthens the life of no answer, and costs no draft', () => {
  for (const type of [http, pageData]) {
    setCacheSycn({ id: 'a', type, value: type, timed: Date.now() + 60_000 })
  }
  // Both records have a minute left by `timed`, but now lies before `since`, which ends only the
  // `http` one.
  vi.setSystemTime(Date.now() - HOUR)
  expect([http, pageData].map((type) => getCacheSycn('a', type))).toEqual([undefined, pageData])
})

test('ids of any length find their own record', () => {
  // Ids over 40 characters are hashed whole, so two that differ only in their last character keep
  // separate keys.
  const ids = ['打印机', 'x'.repeat(41), `${'x'.repeat(41)}y`]
  for (const id of ids) setCacheSycn({ id, value: id })
  expect(Object.keys(localStorage)).toContain('_0_打印机')
  removeCacheSync(ids[1] ?? '')
  expect(ids.map((id) => getCacheSycn(id))).toEqual([ids[0], undefined, ids[2]])
})

test('a damaged record is dropped with a word in the log', () => {
  // The first text fails in `JSON.parse`; the others parse, but have no `value`.
  for (const [index, text] of ['{"id":"a","val', 'null', '[]', '7'].entries()) {
    localStorage.setItem(`_1_${index}`, text)
    expect(getCacheSycn(String(index), system)).toBeUndefined()
    expect(logLines.at(-1)).toMatchObject({
      level: 'warn',
      text: `存储记录已损坏，已删除 _1_${index}`,
    })
  }
  expect(localStorage).toHaveLength(0)
})

test('in a full storage, caches make room for what is new', () => {
  setCacheSycn({ id: 'answer', type: http, value: 1 })
  setCacheSycn({ id: 'size', value: 2 })
  setCacheSycn({ id: 'accounts', type: system, value: 3 })
  // Refuses a write once three records exist. The draft fails at first, the purge takes `answer`
  // and `size`, and the second try succeeds.
  const set = (key: string, text: string) =>
    localStorage.length < 3 && browserPlatform.storage.set(key, text)
  usePlatform({ storage: { ...browserPlatform.storage, set } })
  setCacheSycn({ id: 'draft', type: pageData, value: 4 })
  expect(Object.keys(localStorage).toSorted()).toEqual(['_1_accounts', '_4_draft'])
})
