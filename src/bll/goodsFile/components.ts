import { formatFloat, formatFloatOfNum, type Numeric } from '@/common/numberFormat'
import type { Component, itemPackageSplitSave } from '@/services/product'
import { isNumeric } from './rules'

/** One of the goods that another goods is made of. */
export interface ComponentLine {
  ItemId?: number
  ItemCode: string
  ItemName: string
  Qty: number | string
  /** Percent, in mixed sales alone. */
  ConversionRetio: number | string
}

/** What is entered for a line: a quantity, a rate, or nothing. */
export type Measure = 'Qty' | 'ConversionRetio' | undefined

export function measureOf(itemType: string): Measure {
  if (itemType === 'W') return undefined
  return itemType === 'M' ? 'ConversionRetio' : 'Qty'
}

export const measureName = (itemType: string) => (itemType === 'M' ? '生成率' : '成分数量')

/** A stored line as goods of this kind hold it; `least` stands for a quantity of 0. */
export const lineOf =
  (itemType: string, least: '0' | '1') =>
  ({ Id, ItemId, Code, Name, Qty, ConversionRetio }: Component): ComponentLine => ({
    ItemId: ItemId || Id,
    ItemCode: Code,
    ItemName: Name,
    Qty: measureOf(itemType) === 'Qty' ? String(Qty || least) : '0',
    ConversionRetio: itemType === 'M' ? String(ConversionRetio || 0) : '0',
  })

/** The rates of a mixed sale in percent, added up in decimals: 28.6, 35.7 and 35.7 make 100. */
export const rateSum = (lines: ComponentLine[]) =>
  formatFloatOfNum(
    lines.reduce((sum, line) => sum + (Number(line.ConversionRetio) || 0), 0),
    6,
  )

export const isWhole = (sum: number) => Math.abs(sum - 100) < 0.01

const amount = (value: Numeric) => (isNumeric(value) ? Number(value) : 0)

/** Which goods may become components, by the kind of the goods that is made of them. */
export function componentKinds(itemType: string): string[] {
  if (itemType === 'W') return ['G', 'Z']
  return itemType === 'M' || itemType === 'J' ? ['G', 'U', 'Z'] : ['G', 'U']
}

/** What keeps these lines from being saved. */
export function componentFault(itemType: string, lines: ComponentLine[]): string | undefined {
  const measure = measureOf(itemType)
  if (lines.length === 0) return undefined
  if (!measure) return lines.length === 1 ? undefined : '按个销售只允许设置单个明细商品'
  const isEmpty = lines.some((line) => amount(line[measure]) === 0)
  if (isEmpty) return itemType === 'M' ? '生成率不能为0' : '明细商品数量不能为0'
  if (itemType === 'M' && rateSum(lines) !== 100) return '生成率总和必须为100'
  if (itemType === 'Z' && lines.some(({ Qty }) => amount(Qty) !== 1)) {
    return '自动转货类型的成份商品，数量必须为1'
  }
  return undefined
}

type SheetDetail = Parameters<typeof itemPackageSplitSave>[0]['sheetDetails'][number]

/** The lines as they are stored: of quantities also what share each has of them all. */
export function componentRecord(itemType: string, lines: ComponentLine[]): SheetDetail[] {
  const total = lines.reduce((sum, { Qty }) => sum + amount(Qty), 0)
  return lines.map(({ ItemId = 0, Qty, ConversionRetio }) => {
    if (measureOf(itemType) !== 'Qty') {
      return { ItemId, Qty: '0', ConversionRetio: String(ConversionRetio || 0) }
    }
    const share = total ? formatFloat(amount(Qty) / total, 4) : '0'
    return { ItemId, Qty: formatFloat(amount(Qty)), ConversionRetio: share }
  })
}
