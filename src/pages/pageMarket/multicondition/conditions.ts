/*
 * Defines the conditions by which members can be searched and turns what was entered into filters
 * for the back end. noEntries gives the starting values, filtersOf keeps the ticked conditions
 * that the edition offers, and faultIn then checks those filters. Entries are keyed by condition
 * code alone, so a code must not occur in two groups.
 */
import { isJN } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import type { MemberCondition, MemberFilter } from '@/services/member'

/** Periods, by the number that the back end has for their list. */
const PAST = ['近两周', '一个月', '两个月']
const RECENT = ['本周', '上周', '本月', '上月']
const COMING = ['本周', '下周', '本月', '下月']
/**
 * The order counts here and inside each list: the place here is sent as Range, the place in the
 * list plus one as Type. 下周 is Range 2, Type 2. The lists are found by identity, so a condition
 * has to use one of these arrays and not a copy.
 */
const periodLists = [PAST, RECENT, COMING]

export interface Condition {
  code: string
  name: string
  periods?: string[]
  /** The back end wants a period, and nobody has to choose it. */
  hidesPeriods?: true
  range?: { unit: string; least: number; most: number }
  /** Some of these are chosen. */
  picker?: { kind: 'memberCategories' | 'salesmen'; label: string }
}

interface Group {
  code: string
  name: string
  /** On its tab, where that differs. */
  tab?: string
  conditions: Condition[]
}

/**
 * Returns an object to be spread into a condition, so that range is simply absent elsewhere.
 */
const between = (least: number, most: number, unit: string) => ({ range: { unit, least, most } })
const upTo9999 = (unit: string) => between(0, 9999, unit)

const groups: Group[] = [
  {
    code: 'BySale',
    name: '按消费行为',
    conditions: [
      { code: 'CumulativeSaleAmount', name: '累计消费金额', periods: PAST, ...upTo9999('元') },
      { code: 'AverageSaleAmount', name: '平均消费金额', periods: PAST, ...upTo9999('元') },
      { code: 'CumulativeSaleCount', name: '累计消费次数', periods: PAST, ...upTo9999('次') },
      {
        code: 'UnSaleDuration',
        name: '未消费时长',
        periods: PAST,
        hidesPeriods: true,
        ...upTo9999('天'),
      },
    ],
  },
  {
    code: 'ByMember',
    name: '按会员特征',
    conditions: [
      { code: 'Birthday', name: '会员生日', periods: COMING },
      { code: 'MemberCreateDate', name: '会员开卡时间', periods: RECENT },
      {
        code: 'MemberCategory',
        name: '会员类别',
        picker: { kind: 'memberCategories', label: '品类' },
      },
      { code: 'Saleman', name: '营业员', picker: { kind: 'salesmen', label: '营业员' } },
    ],
  },
  {
    code: 'ByAccount',
    name: '按账户',
    conditions: [
      { code: 'CumulativeSavingAmount', name: '累计充值金额', ...upTo9999('元') },
      { code: 'CumulativeSavingCount', name: '累计充值次数', ...between(1, 30, '次') },
      { code: 'MemberAmount', name: '会员余额', ...between(1, 999, '元') },
      { code: 'MemberScore', name: '会员积分', ...between(1, 999, '分') },
    ],
  },
  {
    code: 'ByCoupon',
    name: '卡券购销',
    tab: '按卡券购销',
    conditions: [
      { code: 'CouponUseCount', name: '优惠券使用数量', periods: PAST, ...between(0, 30, '张') },
      { code: 'CouponRemainCount', name: '优惠券剩余数量', ...between(0, 30, '张') },
      { code: 'CouponCount', name: '优惠券领取数量', periods: PAST, ...between(0, 30, '张') },
    ],
  },
]

/** These editions have no coupons. */
export const conditionGroups = () => groups.filter(({ code }) => code !== 'ByCoupon' || !isJN())

/** What the operator has entered for a condition. */
export interface Entry {
  isTicked: boolean
  /** The place of the period in its list. */
  period: number
  /** An empty bound stands for the usual one. */
  least: number | string
  most: number | string
  picks: Choice[]
}

export type Entries = Record<string, Entry>

/**
 * Covers the groups that an edition hides too; filtersOf leaves those out later. Conditions
 * without a range start with empty bounds.
 */
export const noEntries = (): Entries =>
  Object.fromEntries(
    groups
      .flatMap(({ conditions }) => conditions)
      .map(({ code, range }) => {
        const { least = '', most = '' } = range ?? {}
        return [code, { isTicked: false, period: 0, least, most, picks: [] }]
      }),
  )

/**
 * Only the empty text falls back to the usual bound; an entered 0 stays 0.
 */
const numberOr = (entered: number | string, usual: number) =>
  entered === '' ? usual : Number(entered)

/**
 * Spreading undefined adds nothing, so a condition sends just the parts it defines. hidesPeriods
 * makes no difference here: the period goes out all the same, as Type 1 unless it was changed.
 */
function conditionOf(condition: Condition, entry: Entry): MemberCondition {
  const { code: Code, name: Name, periods, range, picker } = condition
  return {
    Code,
    Name,
    Selected: true,
    ...(range && {
      RangeText: {
        Show: true,
        BeginValue: numberOr(entry.least, range.least),
        EndValue: numberOr(entry.most, range.most),
        ValueUnit: range.unit,
      },
    }),
    ...(periods && {
      Date: { Show: true, Type: entry.period + 1, Range: periodLists.indexOf(periods) },
    }),
    ...(picker && {
      SelectText: {
        Show: true,
        SelectModel: Code,
        Value: entry.picks.map(({ Id, Name: name }) => ({ Id, Name: name })),
        Selected: false,
      },
    }),
  }
}

/** The ticked conditions as the back end wants them. */
export const filtersOf = (entries: Entries): MemberFilter[] =>
  conditionGroups()
    .map(({ code: Code, name: Name, conditions }) => ({
      Code,
      Name,
      Items: conditions.flatMap((condition) => {
        const entry = entries[condition.code]
        // flatMap drops the empty array, so an unticked condition leaves no item, and a group
        // without items is filtered out below.
        return entry?.isTicked ? conditionOf(condition, entry) : []
      }),
    }))
    .filter(({ Items }) => Items.length > 0)

/** Why nobody can be looked for by these. */
export function faultIn(filters: MemberFilter[]): string | undefined {
  const items = filters.flatMap(({ Items }) => Items)
  // Conditions without a picker give undefined here, which is not 0, so they pass.
  const unpicked = items.find(({ SelectText }) => SelectText?.Value.length === 0)
  if (unpicked) return `请添加${unpicked.Name}`
  // Stands before the check of the ranges, and is reached when nothing at all was ticked.
  if (items.length === 0) return '请选择条件'
  // Equal bounds are allowed: 100 to 100 passes, 500 to 100 is turned round.
  const turned = items.find(({ RangeText: range }) => range && range.EndValue < range.BeginValue)
  return turned && `${turned.Name}最小值不能大于${turned.Name}最大值`
}
