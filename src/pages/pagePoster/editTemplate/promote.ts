/*
 * Turns a poster's facts into one request for a promotion order, whose shape depends on isQuaden.
 * The request's result goes back to the caller, who deals with its failure.
 */
import { isQuaden } from '@/common/edition'
import { session } from '@/common/session'
import { CreatePromotionOrder } from '@/services/product'
import { commonCreatePromotionOrder } from '@/services/promotion'
import type { PosterFacts } from '../components/facts'

const NAME = '电子海报'

/** Sells the goods at the price on its poster, in the operator's branch and on the poster's days. */
export function promote({ itemId, itemCode, specialPrice, startDate, endDate }: PosterFacts) {
  // Expects facts that faultOf has passed: Number makes 0 of an empty price and NaN of "9,9".
  const SpecialPrice = Number(specialPrice)
  if (!isQuaden()) {
    return CreatePromotionOrder({
      ItemId: itemId,
      BranchId: session.branchId,
      PromotionName: NAME,
      SpecialPrice,
      StartPromotionDate: startDate,
      EndPromotionDate: endDate,
    })
  }
  // Here branch and goods go in lists, and the times stretch the last day to 23:59:59.
  return commonCreatePromotionOrder({
    TenantId: session.tenantId,
    ApproveOperId: session.operatorId,
    DetailList: [{ ItemId: itemId, SpecialPrice, Code: itemCode }],
    BranchList: [{ Id: session.branchId }],
    PlanName: NAME,
    PlanMemo: NAME,
    BeginDate: startDate,
    EndDate: endDate,
    TimeBegin: '00:00:00',
    TimeEnd: '23:59:59',
    Week: '1111111',
    RangeFlag: 'I',
    RuleNo: 'PS',
    ApproveSheet: true,
    VipList: [{ Id: -1, Code: '无', Name: '无' }],
    CardLimit: '0',
  })
}
