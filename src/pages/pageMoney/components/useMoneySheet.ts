import { ref, shallowRef } from 'vue'
import { toNothing } from '@/common/failures'
import { isUnanswered } from '@/common/http'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { tellUnknownResult } from '@/common/unknownResult'
import { useKnown } from '@/common/useKnown'
import { screenBelow, useOptions, useScreen, useUndisturbed } from '@/common/wxp'
import { asSeen } from '@/kit/asSeen'
import { useChanges } from '@/kit/form/useChanges'
import {
  getIncomeOrExpendDetails,
  saveIncomeOrExpend,
  type MoneySheet,
} from '@/services/otherFunds'
import type { MoneyKind } from '../moneyKind'
import { changeSetOf, takenOver, type MoneyDraft, type StoredMoney } from './moneySheet'

/** The sheet that a detail screen was opened with: a new one, or a stored one as soon as it has loaded. */
export function useMoneySheet(kind: MoneyKind) {
  const screen = useScreen()
  const undisturbed = useUndisturbed()
  const options = useOptions<{ sheetId: number; orderCode: string; draft: MoneyDraft }>()
  const Id = Number(options.sheetId) || 0
  const branchId = ref(session.selectBranchId)
  const draft = shallowRef<MoneyDraft>(options.draft ?? { lines: [] })
  const { hasChanges, settle } = useChanges(() => draft.value)
  const known = useKnown([draft.value])
  const stored = shallowRef<StoredMoney>()
  const isApproved = ref(false)
  const state = ref<'loading' | 'loaded' | 'failed'>(Id ? 'loading' : 'loaded')
  let latest = 0

  async function load() {
    const own = ++latest
    state.value = 'loading'
    const reply = await getIncomeOrExpendDetails({ Master: { Id } }).catch(toNothing)
    if (own !== latest) return
    if (!succeeded(reply, '请求订单数据失败')) {
      state.value = 'failed'
      return
    }
    take(reply.Data)
    known.settle(draft.value)
    state.value = 'loaded'
  }
  if (Id) void load()

  function take({ Master, Detail }: MoneySheet) {
    const lines = Detail.map((line) => ({
      Id: line.Id,
      project: { Id: line.OtherFundsProjectId, Name: line.OtherFundsProjectName ?? '' },
      amount: line.DetailAmount,
      memo: line.Memo ?? '',
    }))
    draft.value = { account: Master.OtherFundsFundAccount, lines }
    settle()
    stored.value = { Id, ModifiedCount: Master.ModifiedCount, ...draft.value }
    branchId.value = Master.BranchId
    isApproved.value = Master.Status === 1
  }

  /**
   * Somebody else may have changed the sheet: what was entered goes on with it as it is now. Tells
   * whether that can be had.
   */
  async function catchUp(): Promise<boolean> {
    const entered = draft.value
    const reply = await getIncomeOrExpendDetails({ Master: { Id } }).catch(toNothing)
    if (!succeeded(reply, '请求订单数据失败')) return false
    take(reply.Data)
    const merged = known.takeOver(draft.value, entered, takenOver)
    if (!isApproved.value) draft.value = merged
    return true
  }

  /** What is approved as soon as it is saved. */
  function shown() {
    const { account, lines } = draft.value
    return [account?.Id, lines.map((line) => [line.project.Id, Number(line.amount), line.memo])]
  }

  /** What is stored, or may be, must not go out again from the form on the way back. */
  const clearForm = () => screenBelow(screen)?.operations.initData?.()

  async function send(record: object) {
    try {
      const reply = await saveIncomeOrExpend(record)
      if (reply?.Code === 0) clearForm()
      return reply
    } catch (error) {
      if (isUnanswered(error)) clearForm()
      // Surely not stored, such as after a login by hand.
      else known.states = known.states.slice(0, -1)
      throw error
    }
  }

  /** Answers with the saved sheet; with nothing if it wasn't saved, or nobody knows. */
  async function save() {
    const isAsSeen = asSeen(shown, () => undisturbed(catchUp))
    if (stored.value && known.isUnsure() && !(await isAsSeen())) return undefined
    const record = changeSetOf(draft.value, kind, branchId.value, stored.value)
    const reply = await undisturbed(() => known.send(draft.value, () => send(record)))
    if (!succeeded(reply)) {
      if (stored.value && !known.isUnsure()) await catchUp()
      return undefined
    }
    if (reply.Data?.SheetId) {
      known.settle(draft.value)
      return reply.Data
    }
    await tellUnknownResult()
    return undefined
  }

  const number = options.orderCode ?? '新增'
  return {
    number,
    branchId,
    draft,
    isApproved,
    state,
    hasChanges: () => known.isUnsure() || hasChanges(),
    load,
    save,
  }
}
