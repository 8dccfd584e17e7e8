import { onlyApply } from '@/common/adapter'
import { isJN } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { pick } from '@/common/pick'
import type { AccountChoice } from '@/common/pickers'
import { session } from '@/common/session'
import { refused } from '@/common/succeeded'
import { showMessage, showModal, showToast } from '@/common/wxp'
import {
  updateHarlunePayAccountInfo,
  updateUnionPayAccountInfo,
  type PayCodes,
  type PayPlace,
} from '@/services/payInterfaceSetting'

/** A service that takes electronic payments. */
interface PayService {
  label: string
  /** Where a branch or a till names its account. */
  field: keyof PayCodes
  picker: 'harlunePayAccount' | 'unionPayAccount'
  use: (place: PayPlace, account: AccountChoice) => ReturnType<typeof updateUnionPayAccountInfo>
}

export const payServices: PayService[] = [
  {
    label: 'HarlunePay',
    field: 'HrluPayCode',
    picker: 'harlunePayAccount',
    use: (place, { mch_no }) => updateHarlunePayAccountInfo({ ...place, HrluPayCode: mch_no }),
  },
  {
    label: '银联账号',
    field: 'UnionPayCode',
    picker: 'unionPayAccount',
    use: (place, { mch_no, mch_type }) =>
      updateUnionPayAccountInfo({ ...place, UnionPayCode: mch_no, UnionPayType: mch_type }),
  },
]

const NONE: AccountChoice = { mch_no: '', mch_type: '' }

/** In some editions, the accounts are the administrator's alone. */
export function mayChange(): boolean {
  const isAllowed = !isJN() || session.operatorCode === '1001'
  if (!isAllowed) showToast('请登录1001管理员进行操作')
  return isAllowed
}

/**
 * Lets the operator choose the account of a branch or a till, or take it away. Resolves once the
 * back end has been asked to, and the codes are those that it has stored as far as is known.
 */
export async function changeAccount(
  { picker, field, use }: PayService,
  place: PayPlace,
  codes: PayCodes,
  way: 'choose' | 'clear',
) {
  if (!mayChange()) return
  const isChosen = way === 'choose'
  const account = isChosen ? await pick(picker) : await confirmedNone()
  if (!account) return
  await onlyApply(async () => {
    const reply = await use(place, account).catch(toNothing)
    if (refused(reply, isChosen ? '保存失败，请重试！' : '请求失败，请重试') || !reply) return
    codes[field] = account.mch_no
    if (isChosen) await showMessage('应用成功')
  })
}

const confirmedNone = async () =>
  (await showModal({ content: '确定清除该支付账号吗？' })) ? NONE : undefined
