/*
 * Runs the usage counter against the test back end and compares what arrives there. Points are
 * counted into the phone's storage, sent with `uploadPoints` and read back through `usageOf`. The
 * cases cover grouping, uses counted during an upload, failures that must keep the points, and
 * running without a login.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { connectBackend, loggedInBackend } from '../../backend/testing'
import type { Backend } from '../../backend/server'
import { usageOf } from '../../backend/usage'
import { session } from '@/common/session'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { platform, usePlatform } from '@/platform/platform'
import type { Screen } from '@/platform/screens/screen'
import { screens } from '@/platform/screens/stack'
import { screenKey } from '@/platform/screens/useScreen'
import { comPage } from './comPage'
import { AddPoint, addPoint, uploadPoints } from './usagePoint'

/**
 * Returning `never` lets it stand in for a function of any result type.
 */
function fail(): never {
  throw new Error('broken')
}

// Tests swap parts of the platform and fake the date, so each one starts from the browser platform
// and the real clock.
beforeEach(() => {
  usePlatform(browserPlatform)
  vi.useRealTimers()
})

test('uses are counted by name, operator and day, and go up in one batch', async () => {
  const backend = await loggedInBackend()
  // Only `Date` is faked; real timers go on running for the requests.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-01T12:00:00') })
  AddPoint('报表-商品排行')
  // Four days later the first use is older than the three days kept, so reading drops it. Three
  // uses remain for this operator, and their memo is cut at 200 characters: 3 + 197.
  vi.setSystemTime(new Date('2026-03-05T12:00:00'))
  AddPoint('报表-商品排行')
  addPoint('报表-商品排行', '按金额')
  addPoint('报表-商品排行', '长'.repeat(300))
  session.operatorId = 7
  AddPoint('报表-商品排行')
  await uploadPoints()
  // Finds nothing left to send, hence the single request.
  await uploadPoints()
  expect(backend.received).toHaveLength(1)
  const point = { Name: '报表-商品排行', TenantId: 80001, Day: '2026-03-05' }
  expect(usageOf(backend.world)).toEqual([
    { ...point, OperatorId: 8000101, Count: 3, Memo: `按金额${'长'.repeat(197)}` },
    { ...point, OperatorId: 7, Count: 1, Memo: '' },
  ])
})

test('a screen is counted under its own route', async () => {
  const backend = await loggedInBackend()
  const page = createApp({ setup: () => (comPage(), () => null) })
  page.provide(screenKey, { route: 'pages/pageGoods/goods/goods' } as Screen)
  page.mount(document.createElement('div'))
  await uploadPoints()
  expect(usageOf(backend.world)[0]?.Name).toBe('pages/pageGoods/goods/goods')
})

test('uses counted during an upload wait for the next one', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { delay: 10 }
  addPoint('销售', 'a')
  const upload = uploadPoints()
  // Lands on the point being sent, which then holds count 2 and memo 'ab'. Taking off the sent 1
  // and 'a' leaves 1 and 'b' for the second upload.
  addPoint('销售', 'b')
  addPoint('库存')
  await upload
  await uploadPoints()
  const sent = usageOf(backend.world).map(({ Name, Count, Memo }) => [Name, Count, Memo])
  expect(sent).toEqual([
    ['销售', 1, 'a'],
    ['销售', 1, 'b'],
    ['库存', 1, ''],
  ])
})

test.each<[string, (backend: Backend) => void]>([
  ['an error status', (backend) => (backend.trouble = { status: 500 })],
  [
    'a refusal',
    (backend) => {
      // A new map instead of `clear()` leaves the old one whole, so the test can put it back
      // later.
      backend.world.logins = new Map()
      backend.trouble = { path: 'account/login', terse: true }
    },
  ],
  ['no connection', () => usePlatform({ http: { ...platform.http, send: fail } })],
])('after %s the points stay, and the operator sees nothing of it', async (_, harm) => {
  const backend = await loggedInBackend()
  const { http, dialogs } = platform
  const { logins } = backend.world
  const show = vi.fn()
  // Dialogs and titled loading signs both count as something the operator sees.
  usePlatform({ dialogs: { ...dialogs, modal: show, loading: (title) => title && show(title) } })
  addPoint('销售')
  harm(backend)
  await uploadPoints()
  expect([show.mock.calls, screens, usageOf(backend.world)]).toEqual([[], [], []])

  backend.trouble = {}
  backend.world.logins = logins
  usePlatform({ http })
  await uploadPoints()
  expect(usageOf(backend.world)).toHaveLength(1)
})

test('without a login nothing is counted or sent, and broken storage harms nobody', async () => {
  const backend = connectBackend()
  addPoint('登录')
  await uploadPoints()
  expect([localStorage.length, backend.received.length]).toEqual([0, 0])

  // There is nothing to compare here: the test passes if neither call throws or rejects.
  await loggedInBackend()
  usePlatform({ storage: { ...platform.storage, get: fail } })
  addPoint('销售')
  await uploadPoints()
})
