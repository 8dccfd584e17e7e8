/*
 * Describes how each term of a promotion is labelled, how many decimals it takes and which values
 * are refused. A check returns the complaint as text, or undefined when the value will do. `fault`
 * is handed a number, while `wideFault` may be handed nothing and so also decides whether the term
 * can be left out. Shares are held as parts of 1, and `inPercent` turns them into percent.
 */
import { GetDecimalPrecision } from '@/bll/product'
import { formatFloatOfNum } from '@/common/numberFormat'

/** What a line of a promotion can say. */
export type TermField =
  | 'SpecialPrice'
  | 'Qty'
  | 'LimitQty'
  | 'Discount'
  | 'NewJointRate'
  | 'Amount'
  | 'OtherAmount'

/** Absent is what nobody has entered yet. */
export type Terms = Partial<Record<TermField, number>>

interface Term {
  label: string
  placeholder: string
  /**
   * A function, so that the precision is looked up when needed and not once as the module loads.
   */
  decimals(): number
  /** A part of 1, which is shown in percent. */
  isShare?: true
  /** What speaks against this value of a goods. */
  fault(value: number): string | undefined
  /** The same for a category, a brand, a supplier or the whole shop. */
  wideFault?(value?: number): string | undefined
}

/**
 * Both ends count: 0 and 1 pass, 1.01 and NaN do not.
 */
const isPart = (value: number) => value >= 0 && value <= 1
const priceDecimals = () => GetDecimalPrecision('PriceFormat')
const quantityDecimals = () => GetDecimalPrecision('QtyFormat')

const money = (label: string): Term => ({
  label,
  placeholder: '请输入金额',
  decimals: () => 2,
  fault: (value) => (value > 0 ? undefined : '请输入大于0的金额'),
  // A missing amount becomes 0 and fails, so it cannot be left out.
  wideFault: (value = 0) => (value > 0 ? undefined : `${label}必须大于0`),
})

export const terms: Record<TermField, Term> = {
  SpecialPrice: {
    label: '特价',
    placeholder: '请输入特价',
    decimals: priceDecimals,
    fault: (value) => (value > 0 ? undefined : '请输入大于0的价格'),
  },
  Qty: {
    label: '买满数量',
    placeholder: '请输入数量',
    decimals: quantityDecimals,
    fault: (value) => (value > 0 ? undefined : '请输入正确的数量'),
    wideFault: (value = 0) => (value > 0 ? undefined : '买满数量必须大于0'),
  },
  LimitQty: {
    label: '限量/次数',
    placeholder: '请输入数量',
    decimals: quantityDecimals,
    fault: () => undefined,
  },
  Discount: {
    label: '折扣',
    placeholder: '请输入折扣（0-1之间）',
    decimals: () => 4,
    isShare: true,
    fault(value) {
      // `isPart` lets 0 through, so it has to be caught first.
      if (value === 0) return '请输入大于0的折扣'
      return isPart(value) ? undefined : '请输入0-1范围的折扣'
    },
    wideFault(value) {
      if (value === undefined) return '请输入折扣'
      // The bare `value &&` refuses 0; 0.85 and 1 pass.
      return value && isPart(value) ? undefined : '折扣请输入0-1之间的数字'
    },
  },
  NewJointRate: {
    label: '联营扣率',
    placeholder: '请输入联营扣率（0-1之间）',
    decimals: () => 4,
    isShare: true,
    fault: (value) => (isPart(value) ? undefined : '请输入0-1范围的扣率'),
    // A missing rate becomes 0 and passes, unlike a missing discount.
    wideFault: (value = 0) => (isPart(value) ? undefined : '联营扣率请输入0-1之间的数字'),
  },
  Amount: money('买满金额'),
  OtherAmount: money('减少金额'),
}

/**
 * Nothing entered counts as 0. The product can carry a floating-point tail, as 0.07 * 100 gives
 * 7.000000000000001, hence the formatting.
 */
export const inPercent = (value = 0) => formatFloatOfNum(value * 100)
