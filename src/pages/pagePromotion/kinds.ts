import { BadgePercent, Layers2, ListOrdered, Percent, Tag, TicketMinus } from '@lucide/vue'
import type { Component } from 'vue'
import { formatFloatOfNum } from '@/common/numberFormat'
import type { PubPlanSheet, RangeFlag } from '@/services/promotion'
import type { TermField, Terms } from './terms'

type OptionField = 'MultipleFlag' | 'SectDis' | 'OverNodis' | 'OrgiCond' | 'OrgiCompute'

/** A switch of the whole promotion. */
export interface PromotionOption {
  field: OptionField
  label: string
  /** Can be on only while that one is. */
  needs?: OptionField
}

/** What sets a kind of promotion apart from the others. */
export interface PromotionKind {
  RuleNo: string
  Name: string
  /** What it does, in one line. */
  Sub: string
  icon: Component
  /** What it may hold for. */
  ranges: string
  /** What a line says, in this order. */
  terms: TermField[]
  /** Where a line has a joint rate too. */
  jointRates: string
  /** Where several lines may name the same, as long as they differ in this. */
  steps?: { by: 'Qty' | 'Amount'; ranges: string }
  /** Its goods may be limited. */
  hasLimit?: true
  /** What can be ticked, under a heading each. */
  switches: { label: string; options: PromotionOption[] }[]
  /** What the till prints of a goods. */
  memo(line: Terms): string
}

const tenths = ({ Discount = 1 }: Terms) => formatFloatOfNum(Discount * 10, 4)
const specialPrice = ({ SpecialPrice }: Terms) => `${SpecialPrice}元`

const special = { ranges: 'I', jointRates: 'I', switches: [] }

export const kindGroups: { name: string; kinds: PromotionKind[] }[] = [
  {
    name: '特价活动',
    kinds: [
      {
        ...special,
        RuleNo: 'PS',
        Name: '直接特价',
        Sub: '选择的商品直接特价',
        icon: Tag,
        terms: ['SpecialPrice'],
        hasLimit: true,
        memo: (line) => `直接特价${specialPrice(line)}`,
      },
      {
        ...special,
        RuleNo: 'PQ',
        Name: '件数特价',
        Sub: '选择的商品买满一定数量时执行特价',
        icon: ListOrdered,
        terms: ['SpecialPrice', 'Qty'],
        memo: (line) =>
          (line.Qty ? `满${line.Qty}` : '') +
          (line.SpecialPrice ? `直接特价${specialPrice(line)}` : ''),
      },
      {
        ...special,
        RuleNo: 'PE',
        Name: '偶数特价',
        Sub: '选择的商品购买数量为双数时，对逢偶数的商品做特价优惠，而逢奇数的商品保持原价',
        icon: Layers2,
        terms: ['SpecialPrice'],
        memo: (line) => `偶数特价${specialPrice(line)}`,
      },
    ],
  },
  {
    name: '折扣活动',
    kinds: [
      {
        RuleNo: 'DD',
        Name: '直接折扣',
        Sub: '针对选择的范围进行直接折扣',
        icon: Percent,
        ranges: 'AICBS',
        terms: ['Discount'],
        jointRates: 'ICBS',
        switches: [
          {
            label: '选项',
            options: [
              { field: 'MultipleFlag', label: '在会员价基础上折扣 (针对取会员价会员有效)' },
            ],
          },
        ],
        memo: (line) => `商品打${tenths(line)}折`,
      },
      {
        RuleNo: 'DQ',
        Name: '件数折（量贩促销）',
        Sub: '针对选择的范围，买满多少数量进行折扣',
        icon: BadgePercent,
        ranges: 'AICB',
        terms: ['Qty', 'Discount'],
        jointRates: 'I',
        steps: { by: 'Qty', ranges: 'AICB' },
        switches: [
          {
            label: '选项',
            options: [
              { field: 'SectDis', label: 'N数N折(如第一件9折扣，第二件8折，第三件7折)' },
              { field: 'OverNodis', label: '超出部分不打折', needs: 'SectDis' },
            ],
          },
        ],
        memo: (line) => `买满${line.Qty}件打${tenths(line) === 10 ? '' : tenths(line)}折`,
      },
    ],
  },
  {
    name: '买满送',
    kinds: [
      {
        RuleNo: 'FR',
        Name: '买满N元减M元',
        Sub: '买满/付款一定金额，减一定金额。',
        icon: TicketMinus,
        ranges: 'AICBS',
        terms: ['Amount', 'OtherAmount'],
        jointRates: '',
        steps: { by: 'Amount', ranges: 'A' },
        switches: [
          {
            label: '控制项',
            options: [
              { field: 'OrgiCond', label: '前台以原价金额确认此促销是否起效' },
              { field: 'OrgiCompute', label: '最终结算金额=原价金额-促销优惠' },
            ],
          },
          { label: '选项', options: [{ field: 'MultipleFlag', label: '按倍数减' }] },
        ],
        memo: (line) => `买满${line.Amount}元减${line.OtherAmount}`,
      },
    ],
  },
]

const kinds = kindGroups.flatMap((group) => group.kinds)

export function kindOf(RuleNo: unknown): PromotionKind {
  const kind = kinds.find((one) => one.RuleNo === RuleNo)
  if (!kind) throw new Error(`No promotion of this kind: ${String(RuleNo)}`)
  return kind
}

export const rangeNames: Record<RangeFlag, string> = {
  A: '全场',
  I: '商品',
  C: '类别',
  B: '品牌',
  S: '供应商',
}

/** What the limit of a goods counts. */
export const limitNames: Partial<Record<string, string>> = {
  0: '无',
  2: '每单限量',
  3: '会员每日限量',
  6: '会员每日限次',
}

/** What a line of such a promotion says. */
export function termsOf({ RuleNo, RangeFlag, CardLimit }: PubPlanSheetKind): TermField[] {
  const { terms, jointRates } = kindOf(RuleNo)
  return [
    ...terms,
    ...(RangeFlag === 'I' && Number(CardLimit) ? (['LimitQty'] as const) : []),
    ...(jointRates.includes(RangeFlag) ? (['NewJointRate'] as const) : []),
  ]
}

type PubPlanSheetKind = Pick<PubPlanSheet, 'RuleNo' | 'RangeFlag' | 'CardLimit'>

/** What tells lines apart that name the same, where there may be several. */
export function stepOf({ RuleNo, RangeFlag }: Pick<PubPlanSheet, 'RuleNo' | 'RangeFlag'>) {
  const { steps } = kindOf(RuleNo)
  return steps?.ranges.includes(RangeFlag) ? steps.by : undefined
}
