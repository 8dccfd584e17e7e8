/*
 * Turns a sharer's registrations and purchases into lines about earned and missing cards, and
 * tells whether there is anything to claim.
 */
import type { SharerAchievement } from '@/services/shareActivity'

type Counts = Pick<SharerAchievement, 'RegCount' | 'PurchaseCount'>

const FOR_MONTH = 8
const MOST_MONTHS = 12
const FOR_YEAR = 3

const earned = (card: string, count: number) => `可兑换视频${card}（${count}）张`
const missing = (card: string, count: number) => `距兑换1张视频${card}还差（${count}）个`

/** What an operator has earned so far, and what is missing for more. */
export function rewardsOf({ RegCount, PurchaseCount }: Counts): string[] {
  // 17 registrations make 2 cards; 200 would make 25 and are held to 12.
  const months = Math.min(Math.floor(RegCount / FOR_MONTH), MOST_MONTHS)
  // From 3 purchases on this is 0 or less, and the year card replaces the quarter line.
  const forYear = FOR_YEAR - PurchaseCount
  const year = forYear > 0 ? missing('会员年卡', forYear) : earned('会员年卡', 1)
  const quarter = PurchaseCount ? earned('会员季卡', PurchaseCount) : missing('会员季卡', 1)
  return [
    `目前获得注册（${RegCount}）个`,
    months ? earned('会员月卡', months) : missing('会员月卡', FOR_MONTH - RegCount),
    `目前购买（${PurchaseCount}）个`,
    ...(forYear > 0 ? [quarter] : []),
    year,
  ]
}

export const hasReward = ({ RegCount, PurchaseCount }: Counts) =>
  RegCount >= FOR_MONTH || PurchaseCount > 0
