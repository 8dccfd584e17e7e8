import { isVarsenOrMorvelOrJnOrQuaden } from '@/common/edition'
import { formatFloatOfNum, handleFormat, type Numeric } from '@/common/numberFormat'
import type { HomeReport, HomeStatistics } from '@/services/report'

/** These editions have every figure, and compare it with the period before. The others have few. */
export const hasStatistics = isVarsenOrMorvelOrJnOrQuaden

/** By the names that the older back end gives them. */
export type FigureName =
  | Exclude<keyof HomeReport, 'OperDate'>
  | 'OnlineAmount'
  | 'OfflineAmount'
  | 'CreateMember'
  | 'MemberConsume'
  | 'MemberNewSavingAmount'
  | 'MemberTraffic'
  | 'MemberCardConsume'
  | 'SheetAmountSW'
  | 'SheetAmountSR'
  | 'SheetCountSW'
  | 'SheetCountSR'

const statisticsNames: Partial<Record<FigureName, string>> = {
  Amt: 'TotalSale',
  GMV: 'RealAmount',
  BillCount: 'CustoromNum',
  PerCustomerTransaction: 'CustoromPrice',
}

const AMOUNT = '#########0.00'
const WHOLE = '#########0'
const withoutDecimals = new Set<FigureName>(['BillCount', 'CreateMember'])

export interface Figure {
  text: string
  /** Against the period before, in percent. */
  change?: number
}

export function readFigure(name: FigureName, data: HomeReport | HomeStatistics): Figure {
  if (!('BusinessDatas' in data)) return { text: write(name, data[name as keyof HomeReport]) }
  const entryName = statisticsNames[name] ?? name
  const entry = data.BusinessDatas.find(({ Name }) => Name === entryName)
  return {
    text: write(name, entry?.Value),
    change: formatFloatOfNum(entry?.DailyProportion ?? 0),
  }
}

function write(name: FigureName, given: Numeric | undefined): string {
  const value = given ?? 0
  if (name === 'GrossRate') return `${handleFormat(percentage(value), AMOUNT)}%`
  return String(handleFormat(value, withoutDecimals.has(name) ? WHOLE : AMOUNT))
}

/** Four decimals of a fraction are two of a percentage: multiplied first, some halves get lost. */
const percentage = (fraction: Numeric) => formatFloatOfNum(fraction, 4) * 100
