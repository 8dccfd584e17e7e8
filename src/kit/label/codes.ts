import { checkNum, formatFloat, type Numeric } from '@/common/numberFormat'

/** A number in five digits: three before the point, which isn't written, and two behind it. */
export function fiveDigits(value: Numeric): string {
  if (!Number.isFinite(Number(value))) return '00000'
  const [whole = '', cents = ''] = formatFloat(value).split('.')
  return whole.padStart(3, '0').slice(0, 3) + cents
}

/** The last digit of a barcode, by which scanners tell a misread one. Letters have none but 0. */
export function getValidNum(digits: string): number {
  if (!checkNum(digits)) return 0
  const weighted = [...digits]
    .toReversed()
    .reduce((sum, digit, place) => sum + Number(digit) * (place % 2 ? 1 : 3), 0)
  return (10 - (weighted % 10)) % 10
}

export const withCheckDigit = (digits: string) => `${digits}${getValidNum(digits)}`
