import { ref, shallowRef } from 'vue'
import { isDalvo } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { behindScreen } from '@/common/http'
import { formatFloat } from '@/common/numberFormat'
import { expectPicks, pick, pickAnew } from '@/common/pick'
import type { Choice } from '@/common/pickers'
import { onShow, showMessage } from '@/common/wxp'
import { getCustomerDetail } from '@/services/partner'
import type { CustomerHeader } from '@/services/wholesaleCalls'

const NOBODY: Choice = { Id: 0, Name: '' }

type Terms = Pick<CustomerHeader, 'Discount' | 'CreditLine' | 'SumNoPayAmount'>

/** Who buys, and who sells to them. In one edition also: at which rate, and what is still owed. */
export function useBuyer({
  watchesDebt,
  VenderType,
}: {
  watchesDebt?: boolean
  VenderType?: string
}) {
  const customer = shallowRef(NOBODY)
  const worker = shallowRef(NOBODY)
  const rate = ref('')
  const creditLine = ref(0)
  const debt = ref<number>()
  expectPicks('customer', 'operator')

  /** The same customer again may have paid meanwhile. What was agreed with them stays. */
  async function choose() {
    const current = customer.value
    const chosen = await pickAnew('customer', { current, workerObj: worker.value, VenderType })
    if (!chosen) return
    customer.value = chosen
    worker.value = chosen.workerObj
    const agreed = String(chosen.Id) === String(current.Id) && rate.value
    take(chosen)
    rate.value = agreed || rate.value
    if (isDalvo() && watchesDebt) await loadDebt()
  }

  function take({ Discount, CreditLine, SumNoPayAmount }: Terms) {
    rate.value = formatFloat(Discount || 100)
    creditLine.value = CreditLine || 0
    debt.value = SumNoPayAmount
  }

  const askFor = ({ Id }: Choice) =>
    getCustomerDetail({ Id: Number(Id), IsSumNoPayAmount: true }).catch(toNothing)

  /** Tells whether it is known now. */
  async function loadDebt(): Promise<boolean> {
    const asked = customer.value
    const reply = await askFor(asked)
    if (asked !== customer.value) return false
    if (reply?.Code === 0) debt.value = reply.Data.SumNoPayAmount
    else if (reply) void showMessage('获取客户累计欠款失败')
    return reply?.Code === 0
  }

  // They may have paid or bought something in between.
  onShow(() => {
    if (isDalvo() && watchesDebt && creditLine.value > 0) void behindScreen(loadDebt)
  })

  async function chooseWorker() {
    const current = worker.value
    worker.value = (await pick('operator', { current, queryLoginBranch: true })) ?? current
  }

  return {
    customer,
    worker,
    rate,
    debt,
    choose,
    chooseWorker,
    /**
     * By what the customer owes now. Nobody asks for money that they may owe; a line of 0 is none.
     * Nothing when the debt can't be had, which the operator has been told.
     */
    async owesTooMuch(): Promise<boolean | undefined> {
      if (creditLine.value <= 0) return false
      return (await loadDebt()) ? (debt.value ?? 0) > creditLine.value : undefined
    },
    forgetWorker: () => (worker.value = NOBODY),
    /** The terms of a quoted document hold for nothing else. */
    async forgetQuote() {
      if (!isDalvo()) return
      const asked = customer.value
      rate.value = ''
      const reply = await askFor(asked)
      if (asked !== customer.value) return
      if (reply?.Code === 0) take(reply.Data)
      else customer.value = NOBODY
    },
    /** What a quoted document says. */
    quote(header: CustomerHeader) {
      customer.value = { Id: header.CustomerId, Name: header.CustomerName ?? '' }
      worker.value = { Id: header.WorkerId || 0, Name: header.WorkerName ?? '' }
      take(header)
    },
  }
}
