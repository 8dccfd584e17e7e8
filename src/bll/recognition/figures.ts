import { halfWidth, plainNumber } from '@/common/numberEntry'
import { formatFloatOfNum, times } from '@/common/numberFormat'
import { session } from '@/common/session'
import { ratioOf } from './measures'

const NUMBER = /^(\D*?)(\.?\d[\d.,]*)(.*)$/s
/**
 * A letter beside a number may be a digit that was misread: "B5", "1O", "l,280". A stroke is a line, or
 * a 1.
 */
const LETTER_BEFORE = /[a-z]\s*$|[|,]$/i
const COUNT_SIGN = /x$/i
const COUNT_GOES_ON = /^[oildq|]|\d/i
/** "￥" is read as Y. */
const PRICE_SIGN = /(?:y|rmb)$/i
const PRICE_GOES_ON = /^[a-z|]|\d/i

function partsOf(told: unknown, sign: RegExp, goesOn: RegExp) {
  const [, before = '', number, unit = ''] = NUMBER.exec(halfWidth(String(told ?? ''))) ?? []
  const isClear = number && !LETTER_BEFORE.test(before.replace(sign, '')) && !goesOn.test(unit)
  return isClear ? { before, number: plainNumber(number), unit: unit.trim() } : undefined
}

function valueIn(number: string): number | undefined {
  const value = Number(number)
  return Number.isNaN(value) ? undefined : value
}

/**
 * The number in a recognised text, and the unit that may stand behind it: "12件", "×5". What could be
 * another number gives none, such as "1,000", "1 2" and "1O": the operator has to say what it is.
 */
export function readNumber(told: unknown): { value?: number; unit: string } {
  const parts = partsOf(told, COUNT_SIGN, COUNT_GOES_ON)
  if (!parts) return { unit: '' }
  const value = valueIn(parts.number)
  const isNegative = /[-–—]\s*$/.test(parts.before)
  return { value: value && isNegative ? -value : value, unit: parts.unit }
}

/**
 * What a recognised price or amount says, and for one of what: "36.00/箱". Its commas part thousands. A
 * stroke before it is the line of its table.
 */
export function readPrice(told: unknown): { value?: number; unit: string } {
  const parts = partsOf(told, PRICE_SIGN, PRICE_GOES_ON)
  if (!parts) return { unit: '' }
  const [, unit = ''] = /[/每]\s*(.+)$/.exec(parts.unit) ?? []
  return { value: valueIn(parts.number.replace(/^(\d+),(?=\d{3}$)/, '$1')), unit }
}

/** Whether anything stands in a cell but strokes. */
export const isFilled = (told: unknown) => /[\p{L}\p{N}]/u.test(String(told ?? ''))

/**
 * Why a price isn't the one that was read: the paper prints none, or one that can't be read, which may
 * still follow from the amount. Then nothing checks the quantity any more.
 */
export type PriceDoubt = 'unprinted' | 'unread' | 'reckoned'

/** What else a paper says of a line. */
export interface Counted {
  qty?: number
  unit?: string
  amount?: number
}

/**
 * Reads the prices of a paper, each for one of what its line counts. These are all that it has, and all
 * the amounts that they may follow from.
 */
export function priceReader(column: unknown[], amounts: unknown[] = []) {
  const isPrinted = column.some(isFilled)
  const isTold = isPrinted || amounts.some(isFilled)
  return (told: unknown, line: Counted = {}): { price?: number; doubt?: PriceDoubt } => {
    const price = priceFor(told, line.unit)
    if (price !== undefined) return { price }
    const reckoned = priceFrom(line)
    if (reckoned === undefined) return { doubt: isTold ? 'unread' : 'unprinted' }
    return { price: reckoned, doubt: isPrinted ? 'reckoned' : undefined }
  }
}

/** Beside "36.00/箱", nobody knows what one of 24 costs, unless these are boxes. */
function priceFor(told: unknown, unit = ''): number | undefined {
  const { value, unit: priced } = readPrice(told)
  if (!value || !priced || unit.toLowerCase() === priced.toLowerCase()) return value
  const ratio = ratioOf(unit, priced)
  return ratio && formatFloatOfNum(times(value, ratio), 4)
}

/** Of price and amount, one follows from the other. */
export const priceFrom = ({ qty, amount }: Counted) =>
  qty && amount !== undefined ? formatFloatOfNum(amount / qty, 4) : undefined

/** Why the operator has to look at the price of a line, if they do. */
export const priceTroubles: Record<PriceDoubt, string | undefined> = {
  unprinted: undefined,
  unread: '单价未能识别，请填写',
  reckoned: '单价由金额算出，请核对数量',
}

/** Why new goods can't be filed with what was read, if they can't. Many lists print no prices. */
export function filingTrouble(salePrice?: PriceDoubt, cost?: PriceDoubt): string | undefined {
  const isUnread = (doubt?: PriceDoubt) => doubt && doubt !== 'unprinted'
  const unread = [
    ...(isUnread(salePrice) ? ['售价'] : []),
    ...(isUnread(cost) && session.hasInPriceGrant ? ['进价'] : []),
  ]
  return unread.length > 0 ? `${unread.join('、')}未能识别，请填写` : undefined
}
