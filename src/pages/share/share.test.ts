/*
 * Checks the sharing activity from its rules to its screens. The reward lines are tested as plain
 * functions, while the activity and the claim run as screens against the test backend.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { alterAnswers, loggedInBackend } from '../../../backend/testing'
import { usePlatform } from '@/platform/platform'
import type { ShareContent } from '@/platform/services'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'
import { confirmed, enter, field, openScreen, sentTo, shown } from '@/kit/testing'
import { hasReward, rewardsOf } from './components/rewards'
import ExchangeMember from './exchangeMember/exchangeMember.vue'
import ShareActitity from './shareActitity/shareActitity.vue'

const ACTIVITY = 'pages/share/shareActitity/shareActitity'
const EXCHANGE = 'pages/share/exchangeMember/exchangeMember'

beforeAll(() => showScreens({ [ACTIVITY]: ShareActitity, [EXCHANGE]: ExchangeMember }))

// The rows sit at the limits: 7 registrations are one short of a month card and 8 earn it, 200
// exceed the cap of 12, and 5 purchases drop the quarter line.
test.each([
  [
    7,
    0,
    false,
    '距兑换1张视频会员月卡还差（1）个 距兑换1张视频会员季卡还差（1）个 距兑换1张视频会员年卡还差（3）个',
  ],
  [
    8,
    0,
    true,
    '可兑换视频会员月卡（1）张 距兑换1张视频会员季卡还差（1）个 距兑换1张视频会员年卡还差（3）个',
  ],
  [
    200,
    2,
    true,
    '可兑换视频会员月卡（12）张 可兑换视频会员季卡（2）张 距兑换1张视频会员年卡还差（1）个',
  ],
  [0, 5, true, '距兑换1张视频会员月卡还差（8）个 可兑换视频会员年卡（1）张'],
])('%i registrations and %i purchases: %s', (RegCount, PurchaseCount, isEnough, rewards) => {
  const counts = { RegCount, PurchaseCount }
  // The lines that begin with 目前 merely repeat the counts.
  const lines = rewardsOf(counts).filter((line) => !line.startsWith('目前'))
  expect(lines.join(' ')).toBe(rewards)
  expect(hasReward(counts)).toBe(isEnough)
})

test('only a loaded activity is shared, by a link that names who shares it', async () => {
  const backend = await loggedInBackend()
  const share = vi.fn<(content: ShareContent) => Promise<void>>(async () => undefined)
  usePlatform({ sharing: { share } })
  // The first load fails, so there is a button to reload and none to share. Clearing the trouble
  // lets the second load succeed.
  backend.trouble = { status: 400, path: 'QueryActivityDetail' }
  await openScreen(ACTIVITY, {}, '重新加载')
  expect(textsOf('.screen button')).not.toContain('立即分享')
  backend.trouble = {}
  // One time is undefined and the other null; both must show as nothing around the dashes.
  alterAnswers<{ Data: object }>('QueryActivityDetail', ({ Data }) =>
    Object.assign(Data, { CashPrizeBeginTime: undefined, CashPrizeEndTime: null }),
  )
  await tap('重新加载')
  await shown('2026-12-01----2027-02-28')
  expect(textsOf('p')).toContain('【兑换时间】----')
  await tap('立即分享')
  await vi.waitUntil(() => share.mock.calls.length)
  const [{ title = '', path = '' } = {}] = share.mock.calls[0] ?? []
  expect(path).toMatch(
    /^\/pages\/share\/register\/register\?id=S8000101&name=.+&type=[1-4]&tenantId=80001$/,
  )
  expect(path).toContain(title)
})

test('a claim tells who has shared, even if they come straight here, and is made once', async () => {
  const backend = await loggedInBackend()
  // The options hold no sharer, so the Id in the request below has to come from somewhere other
  // than the way here.
  await openScreen(EXCHANGE, { activityId: 12 }, '目前获得注册（17）个')
  await enter('联系人:', '林晓梅')
  await enter('手机号:', '13800138000')
  await tap('提交')
  expect(await confirmed()).toContain('您的提交已收到')
  expect(sentTo(backend, 'ActivityCasher')).toMatchObject([{ Id: 'S8000101', RewardType: 1 }])
  // Once the claim is in, the form can no longer be changed.
  expect(field('联系人:').readOnly).toBe(true)
})
