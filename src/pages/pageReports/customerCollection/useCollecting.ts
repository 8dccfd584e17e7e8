import { onScopeDispose, ref, watch } from 'vue'
import { toNothing } from '@/common/failures'
import { isUnanswered } from '@/common/http'
import { money } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { refused } from '@/common/succeeded'
import { tellUnknownResult } from '@/common/unknownResult'
import { open, pause, showLoading, showMessage, showModal, useUndisturbed } from '@/common/wxp'
import {
  customerRecievePre,
  queryPayOrderStatus,
  querySettlePayAccountList,
  watchPayOrderStatus,
  type CollectionPayRequest,
  type PreOrder,
} from '@/services/customerCollection'
import { routes, settledRow, type Collected } from './account'
import { outcomeOf, pendingPayments } from './collecting'

const MOST_CHECKS = 1000
const CHECK_INTERVAL = 1000

/**
 * Takes an operator's collections from a customer: one at a time, until its outcome is known or kept
 * for later. After an answer that was lost, `reload` tells what the account has come to.
 */
export function useCollecting(customerId: Choice['Id'], reload: () => unknown) {
  const undisturbed = useUndisturbed()
  const isPaying = ref(false)
  /** The customer has yet to confirm. Turning false ends the waiting, and not the payment. */
  const isWaiting = ref(false)
  onScopeDispose(() => (isWaiting.value = false))

  async function onlyOne(step: () => Promise<unknown>) {
    if (isPaying.value) return
    isPaying.value = true
    await step().finally(() => (isPaying.value = false))
  }

  const pending = pendingPayments(customerId)

  /** Tells whether a new payment may begin: money on its way might pay the same. */
  async function isClear(): Promise<boolean> {
    for (const payment of pending.all()) {
      const outcome = isAskable(payment) ? await check(payment) : 'unanswered'
      if (outcome === 'paid') {
        await showMessage(`上一笔${money(payment.Amount)}的付款已到账`)
        await finish(payment)
        return false
      }
      if (outcome === 'failed') pending.remove(payment)
      else if (!(await insists(payment))) return false
    }
    return true
  }

  async function check(payment: PreOrder) {
    const release = showLoading()
    const ask = { PayInfo: referencesOf(payment) }
    const reply = await undisturbed(() => queryPayOrderStatus(ask).catch(toNothing))
    release()
    return outcomeOf(reply)
  }

  /** True when the payment surely wasn't made: what was entered can be sent again. */
  async function pay(request: CollectionPayRequest): Promise<boolean> {
    let isLost = false
    const order = () =>
      customerRecievePre(request).catch((error) => void (isLost = isUnanswered(error)))
    const reply = await undisturbed(order)
    if (refused(reply) || !(reply || isLost)) return true
    const { ReturnCode } = reply?.Data?.HarlunePayDto ?? {}
    if (!reply?.Data) {
      // The customer may have been asked, and can still confirm it.
      if (request.PayCode) pending.add({ ...NO_SETTLEMENT, Amount: request.Amount })
      // The request layer has told of an exception.
      if (reply) void tellUnknownResult()
      void reload()
      return false
    }
    const isPaid = !request.PayCode || ReturnCode === 'SUCCESS'
    if (!isPaid && ReturnCode !== 'WAIT_BUYER_PAY') {
      void showMessage(reply.Message || '请求失败，请重试！')
      return true
    }
    // The operator has decided about those that nobody can ask about.
    for (const payment of pending.all()) if (!isAskable(payment)) pending.remove(payment)
    await (isPaid ? finish(reply.Data) : wait(reply.Data))
    return false
  }

  async function wait(payment: PreOrder) {
    pending.add(payment)
    isWaiting.value = true
    const left = new Promise<undefined>((resolve) => {
      watch(isWaiting, () => resolve(undefined), { once: true, flush: 'sync' })
    })
    for (let checks = 1; isWaiting.value; checks++) {
      const asked = watchPayOrderStatus({ PayInfo: referencesOf(payment) })
      const reply = await Promise.race([asked.catch(toNothing), left])
      const outcome = outcomeOf(reply)
      if (!isWaiting.value) return
      if (outcome === 'paid') return finish(payment)
      if (outcome === 'failed') pending.remove(payment)
      if (outcome === 'failed' || outcome === 'refused') {
        isWaiting.value = false
        return showMessage(reply?.Message || '查询支付结果失败')
      }
      if (checks % MOST_CHECKS === 0) {
        isWaiting.value = await showModal({ content: '是否继续查询支付状态？' })
      } else await Promise.race([pause(CHECK_INTERVAL), left])
    }
  }

  async function finish(payment: PreOrder) {
    pending.remove(payment)
    isWaiting.value = false
    const { SettleSheetNo: sheetNo, SettleSheetId: sheetId, Amount: amount } = payment
    const release = showLoading()
    const ask = { BranchId: session.branchId, SettleSheetNo: sheetNo }
    // The money has come, even if nobody can tell for which documents.
    const reply = await undisturbed(() => querySettlePayAccountList(ask).catch(toNothing))
    release()
    const list = (reply?.Code === 0 && reply.rows[0]?.details) || []
    const settlement = { sheetNo, sheetId, amount, list: list.map(settledRow) }
    open(routes.success, { type: 'collection', settlement } satisfies Collected)
  }

  return { isPaying, isWaiting, onlyOne, isClear, pay }
}

const NO_SETTLEMENT = { SettleSheetNo: '', SettleSheetId: 0 }

/** Without an answer to its order, a payment has no references. */
const isAskable = ({ HarlunePayDto }: PreOrder) => HarlunePayDto !== undefined

const insists = ({ Amount }: PreOrder) =>
  showModal({
    content: `上一笔${money(Amount)}的付款尚未确认结果，继续收款可能重复收取。是否继续？`,
    confirmText: '继续收款',
  })

function referencesOf({ HarlunePayDto }: PreOrder) {
  const { trade_no = '', out_trade_no = '', flow_no = '' } = HarlunePayDto ?? {}
  const { MasterId = 0, MasterSheetNo = '' } = HarlunePayDto ?? {}
  return { trade_no, out_trade_no, flow_no, MasterId, MasterSheetNo }
}
