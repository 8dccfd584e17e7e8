/*
 * Runs the screen of today's price changes against the test backend and checks both what it shows
 * and what it asks for. Three editions go through the same steps: opened plainly the screen asks
 * for the current day, and opened from a report about one goods it passes that goods on in varsen
 * alone. The last test logs in as an operator for whom purchase prices are masked.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { session } from '@/common/session'
import { relaunch } from '@/common/wxp'
import { textsOf } from '@/components2/shared/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { runScreens, shown, shows } from '@/kit/testing'
import { getDate } from '@/utils/date'
import AdjustToday from './adjustToday.vue'

const ROUTE = 'pages/pageAdjust/adjustToday/adjustToday'
runScreens({ [ROUTE]: AdjustToday })

test.each(['varsen', 'quaden', 'rt'] as const)(
  '%s: the changes of today, and the latest ones of a goods',
  async (edition) => {
    const backend = await loggedInBackend(edition)
    await refreshBranches()
    const asked = () =>
      backend.received.findLast(({ path }) => path.endsWith('ItemPriceAdjustLogQuery'))?.params
    relaunch(ROUTE)
    await shown('原价：11.52')
    // From 11.52 to 12.80 is a rise of 1.28, and 1.28 / 11.52 gives 11.11%.
    expect(textsOf('.price-change:not(.isRed)')[0]).toBe('11.11%')
    expect(asked()).toMatchObject({ OperDateBegin: getDate(), OperDateEnd: getDate() })

    // Only some editions know about which goods this is.
    const about = { itemId: 1, branchId: session.branchId + 1, itemCode: '6901000001001' }
    relaunch(ROUTE, { from: 'report', dateType: 'week', ...about })
    await vi.waitUntil(() => asked()?.CategoryCode === '')
    const ofGoods = { ItemId: 1, ItemQuery: about.itemCode, BranchId: about.branchId }
    const ofAll = { ItemQuery: '', BranchId: session.reportselectBranchId }
    expect(asked()).toMatchObject(edition === 'varsen' ? ofGoods : ofAll)
    // toMatchObject ignores extra keys, so a stray ItemId needs its own check.
    expect('ItemId' in (asked() ?? {})).toBe(edition === 'varsen')
  },
)

test('what goods cost is only for those who may see it', async () => {
  await loggedInBackend('varsen', '1003')
  relaunch(ROUTE)
  await shown('进货价原价：***新价：***')
  expect(shows('原价：11.52新价：12.80')).toBe(true)
})
