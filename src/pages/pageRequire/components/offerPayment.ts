/*
 * Offers to pay for a requisition just after its approval and passes on the outcome of the
 * payment. The checks that need no request come first, then the tenant's setting, then the
 * question to the operator, so most refusals cost nothing.
 */
import { halfScreenPay } from '@/bll/handleHalfScreenPay'
import { toNothing } from '@/common/failures'
import { formatFloatOfNum } from '@/common/numberFormat'
import { session } from '@/common/session'
import { showModal } from '@/common/wxp'
import { storedTotals } from '@/kit/sheet/cart/line'
import { withoutDashes } from '@/kit/sheet/save'
import type { RequisitionHeader } from '@/services/requireSheet'
import { getChainSetting } from '@/services/setting'
import type { StoredSheet } from '@/services/sheetCalls'

/**
 * Franchise stores may have to pay for what they ask for. Tells whether the operator has done so
 * right after the approval.
 */
export async function offerPayment({ header, lines }: StoredSheet<RequisitionHeader>) {
  // The sheet must be of branch type J and belong to the branch of this session.
  const isOwn = header.BranchType === 'J' && header.BranchId === session.branchId
  const amount = formatFloatOfNum(storedTotals(lines).totalPrice)
  if (!isOwn || amount === 0 || !(await takesPayments())) return false
  const content = '审核成功，是否前往支付！'
  const goesOn = await showModal({ title: '操作提示', content, confirmText: '立即支付' })
  // Declining returns false without starting a payment.
  return goesOn && halfScreenPay(withoutDashes(header.SheetNo), amount)
}

/**
 * A reply that fails or has another code counts as no, so the approval goes on without an offer.
 */
async function takesPayments() {
  const reply = await getChainSetting().catch(toNothing)
  return reply?.Code === 0 && reply.settings.JoinBranchCashAndCarry === 'Y'
}
