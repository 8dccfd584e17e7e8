/*
 * Runs the selection of several goods on a real screen stack against the test back end, with a
 * scanner that the test itself speaks for. One pick is followed from its first list through two
 * categories and a scan to its answer, and the count in the foot bar tells when each list has
 * arrived.
 */
import { createApp } from 'vue'
import { beforeAll, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { pick } from '@/common/pick'
import { pickerRoutes } from '@/common/pickers'
import { relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { usePlatform } from '@/platform/platform'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import GoodsSelect from './goodsSelect.vue'

/** What the terminal's scanner reports. */
let read: (code: string) => void = () => undefined

beforeAll(() => {
  const files = {
    'pages/home/home': async () => ({ default: () => null }),
    [pickerRoutes.goodsSelect]: async () => ({ default: GoodsSelect }),
  }
  registerScreens({}, files, () => undefined)
  // Keeps the screen's listener in read, so that calling read acts as a scan; the returned
  // function stands for the end of listening.
  usePlatform({ scanner: { listen: (heard) => ((read = heard), () => undefined) } })
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
})

/**
 * NaN while the foot bar has no count, which equals no number, so the waits simply go on.
 */
const count = () => Number(/选中(\d+)件商品/.exec(textsOf('.foot-bar p')[0] ?? '')?.[1])
const counted = (expected: number) => vi.waitUntil(() => count() === expected)
const names = () => textsOf('.qv-order-item .name')

test('what is found arrives chosen, and stays so in other lists until it is taken out', async () => {
  const backend = await loggedInBackend()
  relaunch('pages/home/home')
  const answer = pick('goodsSelect')
  await counted(20)
  const [first = ''] = names()
  await tap(first)
  await counted(19)

  // Brings it back, with the rest of its category.
  await tap('食品')
  await counted(100)
  await tap(first)
  await tap('生鲜')
  await vi.waitUntil(() => count() > 100)
  const all = count()

  read('6901000002008')
  await vi.waitUntil(() => names().length === 1)
  // The scan asks with category 0, although 生鲜 was tapped last.
  expect(backend.received.at(-1)?.params).toMatchObject({
    querystr: '6901000002008',
    CategoryIds: 0,
    IsPreciseQuery: true,
    IsAllowPromotion: 'Y',
  })
  await tap('确认')
  const ids = (await answer)?.map(({ ItemId }) => ItemId)
  expect(ids?.slice(0, 3)).toEqual([2, 3, 4])
  // The count was read before the scan, so a list shrunk to one goods has dropped none of those
  // chosen earlier.
  expect(new Set(ids).size).toBe(all)
})
