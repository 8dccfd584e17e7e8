import { ref, shallowRef } from 'vue'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { useOptions, useUndisturbed } from '@/common/wxp'
import { getIncomeOrExpendDetails, saveIncomeOrExpend } from '@/services/otherFunds'
import type { MoneyKind } from '../moneyKind'
import { changeSetOf, type MoneyDraft, type StoredMoney } from './moneySheet'

/**
 * The sheet that a detail screen was opened with: a new one, or a stored one as soon as it has loaded.
 * After a save it is loaded again, and can't be changed until it has: its new lines have ids by then,
 * without which they would be added once more.
 */
export function useMoneySheet(kind: MoneyKind) {
  const undisturbed = useUndisturbed()
  const options = useOptions<{ sheetId: number; orderCode: string; draft: MoneyDraft }>()
  const id = ref(Number(options.sheetId) || 0)
  const number = ref(options.orderCode ?? '新增')
  const branchId = ref(session.selectBranchId)
  const draft = shallowRef<MoneyDraft>(options.draft ?? { lines: [] })
  const stored = shallowRef<StoredMoney>()
  const isApproved = ref(false)
  const state = ref<'loading' | 'loaded' | 'failed'>(id.value ? 'loading' : 'loaded')

  async function load() {
    state.value = 'loading'
    // The request layer has told of an exception.
    const reply = await getIncomeOrExpendDetails({ Master: { Id: id.value } }).catch(
      () => undefined,
    )
    if (!succeeded(reply, '请求订单数据失败')) {
      state.value = 'failed'
      return
    }
    const { Master, Detail } = reply.Data
    const lines = Detail.map((line) => ({
      Id: line.Id,
      project: { Id: line.OtherFundsProjectId, Name: line.OtherFundsProjectName ?? '' },
      amount: line.DetailAmount,
      memo: line.Memo ?? '',
    }))
    draft.value = { account: Master.OtherFundsFundAccount, lines }
    stored.value = { Id: id.value, ModifiedCount: Master.ModifiedCount, lines }
    branchId.value = Master.BranchId
    isApproved.value = Master.Status === 1
    state.value = 'loaded'
  }
  if (id.value) void load()

  /** Answers what the last screen tells of the saved sheet; nothing if it wasn't saved. */
  async function save() {
    const record = changeSetOf(draft.value, kind, branchId.value, stored.value)
    const reply = await undisturbed(() => saveIncomeOrExpend(record).catch(() => undefined))
    if (!succeeded(reply)) return undefined
    const { SheetId, SheetNo, SheetNoFormat, ModifiedCount } = reply.Data
    id.value = SheetId
    number.value = SheetNoFormat
    await load()
    const count = state.value === 'loaded' ? stored.value?.ModifiedCount : ModifiedCount
    return { Id: SheetId, SheetNo, ModifiedCount: count ?? ModifiedCount }
  }

  return { number, branchId, draft, isApproved, state, load, save }
}
