/*
 * Plays an activity in which operators share an id, see their counts and claim a reward once.
 * `takeClaim` stores the claim that `showCounts` later merges into the counts, by tenant and
 * operator. The calls for visitors work without a login and go by their parameters alone.
 */
import type { SharerAchievement } from '../src/services/shareActivity'
import { perTenant } from './goods'
import { ok, refuse, type Area, type Ask } from './server'

type Claim = Pick<SharerAchievement, 'CasherName' | 'CacherPhone' | 'RewardType'>

const activity = {
  Id: 12,
  BeginTime: '2026-12-01 00:00:00',
  EndTime: '2027-02-28 23:59:59',
  CashPrizeBeginTime: '2027-03-01 00:00:00',
  CashPrizeEndTime: '2027-03-31 23:59:59',
}

/** Above, at and below the thresholds, and far above them. */
const counts = [
  { RegCount: 17, PurchaseCount: 1 },
  { RegCount: 8, PurchaseCount: 0 },
  { RegCount: 7, PurchaseCount: 0 },
  { RegCount: 200, PurchaseCount: 5 },
]

const claimsOf = perTenant(() => new Map<number, Claim>())

function showCounts({ tenant, operator }: Ask) {
  // The first operator gets the first counts, and so on. From the fifth on there are none, and the
  // list is empty.
  const own = counts[tenant.operators.indexOf(operator)]
  const claim = claimsOf(tenant).get(operator.id)
  return ok(own ? [{ ...own, ...claim, IsCasher: Boolean(claim) }] : [])
}

function takeClaim({ tenant, operator, params }: Ask<Claim & { Id: string }>) {
  const { Id, CasherName, CacherPhone, RewardType } = params
  // Must be the id that `SponsorActivitySharers` gives this operator, such as "S12" for 12. The
  // registration page cuts off the same "S".
  if (Id !== `S${operator.id}`) return refuse('分享信息不存在')
  // Has to come before the claim is stored, since `set` would replace the earlier one.
  if (claimsOf(tenant).has(operator.id)) return refuse('您已兑换，无法再次兑换！')
  claimsOf(tenant).set(operator.id, { CasherName, CacherPhone, RewardType })
  return ok()
}

export const shareActivity: Area = {
  calls: {
    'platform/api/ActivityService/QueryActivityDetail': () => ok(activity),
    'platform/api/ActivityService/SponsorActivitySharers': ({ operator }) =>
      ok({ Id: `S${operator.id}` }),
    'platform/api/ActivityService/MyActivitySharersAchievement': showCounts,
    'platform/api/ActivityService/ActivityCasher': takeClaim,
  },
  openCalls: {
    'platform/api/ActivityService/ActivitySharerType': () => ok(),
    'platform/api/ActivityService/UpdateActivitySharersHitCount': ({
      params,
    }: Ask<{ Id: string }>) => (params.Id ? ok() : refuse('分享信息不存在')),
  },
  unsignedCalls: {
    'm/Register': ({ params }: Ask<{ sharerId: string }>) =>
      new Response(
        `<!doctype html><meta charset="utf-8"><h1>注册</h1>邀请码：${Number(params.sharerId.slice(1))}`,
        {
          headers: { 'content-type': 'text/html; charset=utf-8' },
        },
      ),
  },
}
