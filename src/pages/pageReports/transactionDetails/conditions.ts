/*
 * Builds the filters by which tickets can be narrowed, as a short set of branch and cashier where
 * `isRt` holds and a longer set otherwise. The cashier and payment lists are fetched when their
 * `list` runs, and both begin with `all`, so that entry still stands when the reply brings no
 * rows.
 */
import { isRt, isVarsenOrMorvelOrJnOrQuaden, isZB } from '@/common/edition'
import { toNothing } from '@/common/failures'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import type { FilterValues } from '@/components2/qv-report-query-select/filterRows'
import { all, branches, choices, goods, texts } from '@/kit/report/rows'
import { getOperatorList } from '@/services/partner'
import { getPaymentList } from '@/services/report'

/** The operators of the chosen branch, or of all that are on offer. */
const cashier = {
  ...choices('收银员', 'OperId', [all]),
  // The list depends on the branch filter's current value. A branch Id of 0 counts as no choice,
  // and the branches in the session take its place. An operator without a BranchId is treated as
  // belonging to branch 0, so with branch 5 chosen that operator drops out.
  async list({ branch }: FilterValues) {
    const { Id } = branch as Choice
    const known = Id ? [Id] : session.controlReportBranchs.map((one) => one.Id)
    const reply = await getOperatorList({ IsGetEtc: false }, true).catch(toNothing)
    const operators = succeeded(reply, '数据加载失败') ? reply.rows : []
    return [all, ...operators.filter(({ BranchId = 0 }) => known.includes(BranchId))]
  },
}

const payment = {
  ...choices('付款方式', 'PaymentId', [all]),
  async list() {
    const reply = await getPaymentList().catch(toNothing)
    return [all, ...(succeeded(reply, '查询付款方式失败') ? reply.rows : [])]
  },
}

const kinds = [
  { Id: -1, Name: '全部' },
  { Id: 0, Name: '线上' },
  { Id: 1, Name: '线下' },
]

/** On the older back end, and there only the head office may choose another branch. */
function olderConditions() {
  const branch = branches()
  return { branch: isZB() ? branch : { ...branch, list: () => [branch.none] }, cashier }
}

/** What tickets can be narrowed by. */
export function ticketConditions() {
  if (isRt()) return olderConditions()
  // One flag decides both the wording for the member card and whether there is a payment filter.
  // Spreading `false` adds no key.
  const hasWays = isVarsenOrMorvelOrJnOrQuaden()
  return {
    branch: branches(),
    cashier,
    kind: choices('类型', 'OrderMold', kinds),
    goods: { ...goods, placeholder: '请输入商品货号、名称、自编码' },
    member: texts(
      '会员卡',
      'MemberCode',
      hasWays ? '请输入会员卡ID/会员卡号/手机号/姓名' : '请输入会员卡ID',
    ),
    ...(hasWays && { payment }),
  }
}
