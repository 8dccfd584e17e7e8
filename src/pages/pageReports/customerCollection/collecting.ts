import { OFFLINE } from '@/common/http'
import { CacheType } from '@/common/enums'
import { getCacheSycn, removeCacheSync, setCacheSycn } from '@/common/newCache'
import { formatFloat, sum } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import type {
  CollectionPayRequest,
  CustomerAccount,
  PreOrder,
  queryPayOrderStatus,
} from '@/services/customerCollection'
import { openRow } from './account'

/** The customer shows a code that is scanned. */
export const SCANNED = 'HNP'
export const CASH = 'CAS'

/** Stands for the tenant's own ways, each of which has a code. */
export const OTHER = 'OTHER'

/** What is let off, and what is taken now. */
interface Amounts {
  discount: number
  amount: number
}

/** As the operator has entered it. */
export interface PaymentEntries extends Record<keyof Amounts, number | string> {
  way: string
  /** Which of the tenant's own ways. */
  other: number
}

/** Why this can't be collected on what is owed. A settlement fixes both, net of its discount. */
export function faultOf({ discount, amount }: Amounts, owed: number, isFixed: boolean) {
  if (amount <= 0) return '本次收款金额必须大于0'
  if (!isFixed && discount > owed) return '优惠金额不能大于单据总金额'
  if (amount > owed) return '本次收款金额不能大于单据总金额'
  if (!isFixed && amount > sum(owed, -discount)) return '本次收款金额不能大于应付-优惠金额'
  return undefined
}

/** The open documents go along as the operator has seen them. */
export const describeAccount = ({
  CustomerId,
  details = [],
}: CustomerAccount): CollectionPayRequest['PayAccountInfo'] => ({
  CustomerId,
  details: details.map((sheet) => {
    const { SheetId, SheetNo, OperDate, TotalAmount, SettledAmount, NotyetAmount } = openRow(sheet)
    return {
      SheetDate: OperDate,
      SheetNo,
      SheetId,
      SheetAmount: TotalAmount,
      NoPayAmount: NotyetAmount,
      DiscountAmount: formatFloat(sheet.DiscountAmount ?? 0),
      RealAmount: formatFloat(SettledAmount),
    }
  }),
})

type Reply = Awaited<ReturnType<typeof queryPayOrderStatus>>

/** What a check tells of a payment. "refused" tells nothing, and goes on doing so. */
export function outcomeOf(reply: Reply): 'paid' | 'failed' | 'waiting' | 'unanswered' | 'refused' {
  if (!reply || reply.Code === OFFLINE) return 'unanswered'
  const { ReturnCode } = reply.Data ?? {}
  if (ReturnCode === 'WAIT_BUYER_PAY') return 'waiting'
  if (ReturnCode === 'TRADE_SUCCESS') return reply.Code === 0 ? 'paid' : 'refused'
  return ReturnCode ? 'failed' : 'refused'
}

/**
 * The payments that a customer has yet to confirm. The phone keeps them until a check has told their
 * outcome: whoever collects without it may take the same money twice.
 */
export function pendingPayments(customerId: Choice['Id']) {
  const id = `collecting_${session.tenantId}_${customerId}`
  const all = () => getCacheSycn<PreOrder[]>(id, CacheType.system) ?? []

  function keep(value: PreOrder[]) {
    if (value.length === 0) removeCacheSync(id, CacheType.system)
    else setCacheSycn({ id, value, type: CacheType.system, timed: Number.MAX_SAFE_INTEGER })
  }

  return {
    all,
    add: (payment: PreOrder) => keep([...all(), payment]),
    // A settlement may have been tried twice, so its number doesn't tell them apart.
    remove: (payment: PreOrder) =>
      keep(all().filter((one) => JSON.stringify(one) !== JSON.stringify(payment))),
  }
}
