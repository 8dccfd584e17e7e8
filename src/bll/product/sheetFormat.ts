import { getDecimalPrecision, sum, type Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'
import { olderSetting } from '../sysSetting'

const masks = ['PriceFormat', 'QtyFormat', 'AmountFormat'] as const
export type MaskName = (typeof masks)[number]

const isMaskName = (type: string): type is MaskName => masks.includes(type as MaskName)

/** The decimals that the tenant's mask of this name shows; 4 for any other name. */
export function GetDecimalPrecision(type: string): number {
  return isMaskName(type) ? getDecimalPrecision((session.sysSetting ?? olderSetting)[type]) : 4
}

/** Adds quantities, of which a tenant may count three or four decimals. */
export const sumQty = (a: Numeric | undefined, b: Numeric | undefined) =>
  sum(a, b, GetDecimalPrecision('QtyFormat'))

/**
 * The value in fixed notation, as documents store it; 0 for what isn't a number. Unlike
 * `formatFloat` this rounds the number itself, which may lie just below its decimal text: 2.675
 * becomes 2.67. A type that is no mask's name gives the value back.
 */
export function handleSheetFormat(number: { type: MaskName; value: unknown }): string
export function handleSheetFormat(number: { type: string; value: unknown }): unknown
export function handleSheetFormat({ type, value }: { type: string; value: unknown }): unknown {
  return isMaskName(type) ? toNumber(value).toFixed(GetDecimalPrecision(type)) : value
}

/** What a field holds, perhaps as text; 0 for what isn't a number. */
export function toNumber(value: unknown): number {
  const number = Number(value)
  return Number.isFinite(number) ? number : 0
}
