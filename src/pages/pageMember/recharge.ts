/*
 * Converts a recharge rule between the stored record and the form that an editor fills in. A form
 * starts from newRule or formOf, is merged by rechargeOnto when the rule has changed meanwhile,
 * and leaves through recordOf, which converts without validating, so checksOf has to come first.
 * The remaining functions word a stored rule for display. Id 0 runs through all of this as the
 * choice that restricts nothing, for levels as for branches.
 */
import { changedOnto } from '@/common/changedOnto'
import { formatFloatOfNum } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { Validator } from '@/common/validator'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { MemberTopUpGift, RechargeRule } from '@/services/rechargeRule'
import { dateStrAddDays, dayOf, getDate } from '@/utils/date'

/**
 * Amounts may be text, since they hold what was typed; an empty string stands for nothing entered,
 * and formOf turns a stored 0 into it.
 */
export interface RechargeForm {
  PayAmount: number | string
  DonateAmount: number | string
  DonateScore: number | string
  BeginTime: string
  EndTime: string
  isActive: boolean
  level: Choice
  branches: Choice[]
}

const everybody: Choice = { Id: 0, Name: '所有类别' }
const everywhere: Choice = { Id: 0, Name: '所有门店' }

export const newRule = (): RechargeForm => ({
  PayAmount: '',
  DonateAmount: '',
  DonateScore: '',
  BeginTime: getDate(),
  EndTime: dateStrAddDays(30),
  isActive: true,
  level: everybody,
  branches: [],
})

/** Those that a rule holds in. Without any, it holds in all. */
const branchesOf = ({ BranchList }: RechargeRule): Choice[] =>
  BranchList?.length
    ? BranchList.map(({ BranchId: Id, BranchName: Name }) => ({ Id, Name }))
    : [everywhere]

export const namesOf = (choices: Choice[]) => choices.map(({ Name }) => Name).join('、')

export const formOf = (rule: RechargeRule): RechargeForm => ({
  PayAmount: rule.PayAmount || '',
  DonateAmount: rule.DonateAmount || '',
  DonateScore: rule.DonateScore || '',
  BeginTime: dayOf(rule.BeginTime),
  EndTime: dayOf(rule.EndTime),
  isActive: rule.Status === 1,
  level: {
    Id: rule.MemberCategoryId || 0,
    Name: rule.MemberCategoryName || everybody.Name,
  },
  branches: branchesOf(rule),
})

/** What was changed here, put into the rule as it is `now`. */
export function rechargeOnto(now: RechargeForm, here: RechargeForm, was: RechargeForm) {
  const branches = enteredOnto(now.branches, here.branches, was.branches, ({ Id }) => Id)
  // Id 0 beside single branches, such as 0 and 6, would mean everywhere and yet only there. Such a
  // merge is dropped for the list chosen here.
  const isMixed = branches.length > 1 && branches.some(({ Id }) => Id === everywhere.Id)
  return { ...changedOnto(now, here, was), branches: isMixed ? here.branches : branches }
}

export function checksOf(form: RechargeForm) {
  const { PayAmount, DonateAmount, DonateScore, BeginTime, EndTime, branches } = form
  const checks = new Validator()
  // For a payment of 100 the limit is 300: a gift of 300 passes, 300.01 does not.
  const most = formatFloatOfNum(3 * formatFloatOfNum(PayAmount))
  checks.demand(Number(PayAmount) >= 1, '充值金额不能小于1')
  // Number('') is 0, so an empty gift passes here while an empty payment fails above.
  checks.demand(Number(DonateAmount) >= 0, '赠送金额必须大于或等于0')
  const isTooMuch = formatFloatOfNum(DonateAmount) > most
  checks.add(isTooMuch, 'isTurely', '赠送金额不能大于充值金额的300%')
  checks.demand(Number(DonateScore) >= 0, '赠送积分必须大于或等于0')
  checks.add(BeginTime > EndTime, 'isTurely', '开始日期必须小于结束日期！')
  // branchesOf reads an empty list as everywhere, so saving one would widen the rule unnoticed.
  checks.demand(branches.length, '请选择至少一个生效门店')
  return checks
}

export const recordOf = (form: RechargeForm, Id: number): MemberTopUpGift => ({
  Id,
  PayAmount: formatFloatOfNum(form.PayAmount),
  DonateAmount: formatFloatOfNum(form.DonateAmount),
  DonateScore: formatFloatOfNum(form.DonateScore),
  BeginTime: form.BeginTime,
  EndTime: form.EndTime,
  Status: form.isActive ? 1 : 0,
  MemberCategoryId: Number(form.level.Id),
  BranchIds: form.branches.map(({ Id: branch }) => Number(branch)),
})

/** Such as "充100元送20元再送50积分". */
export function titleOf({ PayAmount, DonateAmount, DonateScore }: RechargeRule): string {
  const parts = [
    PayAmount && `充${PayAmount}元`,
    DonateAmount && `送${DonateAmount}元`,
    DonateScore && `再送${DonateScore}积分`,
  ]
  return `充值规则：${parts.filter(Boolean).join('')}`
}

/**
 * Being stopped outranks the dates. Both end days still count as valid, and a rule that has yet to
 * begin reads the same as one that has ended.
 */
function periodOf(rule: RechargeRule): string {
  const [begin, end, today] = [dayOf(rule.BeginTime), dayOf(rule.EndTime), getDate()]
  if (rule.Status === 0) return '已停用'
  return today < begin || today > end ? '已失效' : `${begin} 至 ${end}`
}

export const factsOf = (rule: RechargeRule) => ({
  会员类别: rule.MemberCategoryName ?? '',
  生效门店: namesOf(branchesOf(rule)),
  生效日期: periodOf(rule),
})
