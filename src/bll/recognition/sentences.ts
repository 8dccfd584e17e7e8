import { formatFloatOfNum } from '@/common/numberFormat'
import { zhToNumber } from '@/common/zhNumber'
import { isMeasure, measureUnits, ratioOf } from './measures'

/** One goods of a spoken list. */
interface SpokenGoods {
  name: string
  /** Nothing where none was said, or none that can be understood. */
  qty?: number
  unit: string
}

interface Told {
  said: string
  goods: SpokenGoods
  /** The operator thought better of its amount: what follows may mean more than one thing. */
  isTakenBack?: boolean
}

/** What holds other things, from the smallest. */
const PACKS = ['盒包袋桶', '提条排盘板扎捆打', '箱件筐框篓篮']
const PIECES =
  '瓶个只支罐卷份台把根颗枚粒杯本张双套串块棵听朵头尾片副对束壶碗网组盆株坛节枝管筒挂车'
export const usualUnits = [...measureUnits, '整箱', ...PACKS.join(''), ...PIECES]

const DIGIT = '一二三四五六七八九'
/** 两 is a number before a unit, and a unit after a number. So is 千克, but 一万二千克 is 12,000 克. */
const BEGINNING = `零(?=点)|好(?=几)|[两俩](?![一二四五六七八九])|[几${DIGIT}十]`
const NUMBER = String.raw`(?<!\d\.?)\d+(?:[.点]\d+)?|半|(?:${BEGINNING})(?:[零点几${DIGIT}十百万亿]|千(?!克)|(?<=[万亿][${DIGIT}])千|两(?=[百千万亿]))*`
/** A name that ends in 一, such as 统一, is one. */
const BARE = new RegExp(`^(.*?)((?!一$)(?:${NUMBER})(元?))$`)
/** A full-width comma is always a pause. What stands behind a "*" is a size. */
const THOUSANDS = /(?<![\d*])[1-9]\d{0,2}(?:,\d{3})+(?!\d)/g
/** Stands between the pieces where the operator thought better of the last one. */
const TAKEN_BACK = '不对'
const TAKES_BACK =
  /^(.*?)[哦噢啊呃嗯哎]*(?:不对|不是|(?:我?[说讲搞弄])?错了|[改换][成为]|应该是|[哦噢]不|不+$|不要了|算了)[啊哦呀]*(.*)$/

/**
 * Reads what was said of goods: names with their quantities, as in "青菜5斤，白菜十五公斤". A quantity
 * may come after a pause. The tenant's own units are understood besides the usual ones.
 */
export function readSentences(text: string, ownUnits: string[] = []): SpokenGoods[] {
  const amount = amountWith(ownUnits)
  const told: Told[] = []
  const parts = text
    .replaceAll('，', '、')
    // Keyboards in Chinese mode type full-width digits.
    .normalize('NFKC')
    .replaceAll(THOUSANDS, (number) => number.replaceAll(',', ''))
    .split(/[,、。;\n]/)
  for (const said of parts.flatMap((part) => piecesOf(part.trim(), amount))) {
    const last = told.at(-1)
    if (said === TAKEN_BACK) {
      if (last) Object.assign(last, { isTakenBack: true, goods: { ...last.goods, qty: undefined } })
      continue
    }
    const instead = said.split('是').map((piece) => readPiece(piece, amount))
    if (last?.isTakenBack && instead.every(({ name }) => !name)) {
      last.goods.unit = instead.at(-1)?.unit || last.goods.unit
      continue
    }
    const goods = readPiece(said, amount)
    const whole = last && !goods.name && `${last.said} ${said}`
    const joined = whole && readPiece(whole, amount)
    if (last && joined && joined.name && goesOn(last, joined)) {
      told[told.length - 1] = { said: whole, goods: joined }
    } else told.push({ said, goods: goods.name ? goods : { name: said, unit: '' } })
  }
  return told.map(({ goods }) => goods)
}

/** Names may hold the words that take something back: these count only behind an amount or a pause. */
function piecesOf(said: string, amount: RegExp): string[] {
  const [, before = '', after] = TAKES_BACK.exec(said) ?? []
  if (after === undefined || (before && !readAmount(before, amount))) return said ? [said] : []
  return [...(before ? [before] : []), TAKEN_BACK, ...piecesOf(after.trim(), amount)]
}

/** Whether the last goods had no amount yet, or one that is a size or a part of the name. */
function goesOn({ said, goods: { name, qty, unit } }: Told, joined: SpokenGoods): boolean {
  if (name === said) return true
  // "国窖一五七三" is a name, though nobody could tell how many "一五七三瓶" are.
  if (qty === undefined && !SPELLED_LAST.test(said)) return false
  // Of "大米5kg，两三箱" the number is open, but not what is counted.
  if (joined.qty === undefined && !joined.unit) return false
  return !unit || isMeasure(unit) || packOf(unit) < packOf(joined.unit)
}

/** A number with a unit at the end of a text. */
function amountWith(ownUnits: string[]): RegExp {
  const units = [...usualUnits, ...ownUnits]
    .filter(Boolean)
    .toSorted((a, b) => b.length - a.length)
    .map((unit) => unit.replaceAll(/[$()*+.?[\\\]^{|}]/g, String.raw`\$&`))
    .join('|')
  return new RegExp(
    String.raw`^(.*?)((?:${NUMBER})[到至~-])?(${NUMBER})([多来余]?)\s*([大小]?(?:${units}))(半?)(多?)$`,
    'i',
  )
}

function readPiece(piece: string, amount: RegExp): SpokenGoods {
  const goods = readAmount(piece, amount)
  if (goods) return goods
  const [, before = '', number = '', money] = BARE.exec(piece) ?? []
  // "三斤二" leaves open what there are two of.
  const begun = readAmount(before.trim(), amount)
  if (begun) return { ...begun, unit: begun.unit + number }
  if (!number || money) return { name: piece, unit: '' }
  return { name: before.trim(), qty: valueOf(number, ''), unit: '' }
}

/** Nothing unless the text ends in an amount. */
function readAmount(text: string, amount: RegExp): SpokenGoods | undefined {
  const [, before, from, number = '', about, unit, half, more] = amount.exec(text) ?? []
  if (before === undefined || !unit) return undefined
  const value = from || about || more ? undefined : valueOf(number, unit)
  const last = { name: before.trim(), qty: value && value + (half ? 0.5 : 0), unit }
  const larger = readAmount(last.name.replace(/零$/, ''), amount)
  if (!larger || isSize(larger.unit, unit)) return last
  return { name: larger.name, ...together(larger, last) }
}

/** Names tell how much is in a bag, and how many are in a box. */
function isSize(unit: string, counted: string): boolean {
  if (isMeasure(counted)) return false
  return isMeasure(unit) || packOf(unit) <= packOf(counted)
}

const packOf = (unit: string) => PACKS.findIndex((packs) => packs.includes(unit.at(-1) ?? ''))

/** "三斤二两" is one amount; of "两箱三瓶" nobody knows how many bottles it is. */
function together(larger: SpokenGoods, { qty, unit }: SpokenGoods) {
  const rest = qty && qty * (ratioOf(unit, larger.unit) ?? Infinity)
  if (!larger.qty || !rest || rest >= 1) return { unit: '' }
  return { qty: formatFloatOfNum(larger.qty + rest, 6), unit: larger.unit }
}

/** What a shortened end stands for: 一百五 is 一百五十. */
const NEXT_UNIT: Record<string, string> = { 百: '十', 千: '百', 万: '千', 亿: '千万' }

const BELOW_10000 = `(?:[${DIGIT}]千零?)?(?:[${DIGIT}]百零?)?(?:[${DIGIT}]?十零?)?[${DIGIT}]?`
/** Places fall, and each is there once: 一百二百 and 五六十 are only about so many. */
const WELL_FORMED = new RegExp(
  `^(?:零|(?:${BELOW_10000}亿零?)?(?:${BELOW_10000}万零?)?${BELOW_10000})$`,
)
/** Digits said one by one belong to a name, or leave open how many there are: 三四五, 一五七三. */
const SPELLED_LAST = new RegExp(`[零${DIGIT}]{3,}[^零${DIGIT}十百千万亿]*$`)
/** With a 零 among them they are one number. */
const SPELLED = new RegExp(`^(?=.*零)[零${DIGIT}]{2,}$`)
const digitsOf = (text: string) => [...text].map((digit) => `零${DIGIT}`.indexOf(digit)).join('')

function valueOf(number: string, unit: string): number | undefined {
  if (/\d/.test(number)) return Number(number.replace('点', '.'))
  if (number === '半') return 0.5
  // Nobody calls 1,200 "一千两": of "一千两千克" nobody knows what is meant.
  if (/[百千万亿]两$/.test(number)) return undefined
  const [whole = '', fraction = ''] = number.replaceAll(/[两俩]/g, '二').split('点')
  // Nobody counts 两 by the hundred.
  if (SPELLED.test(whole) && unit !== '两') {
    return numberIn(`${digitsOf(whole)}.${digitsOf(fraction)}`)
  }
  if (!WELL_FORMED.test(whole)) return undefined
  const full = whole
    .replaceAll(new RegExp(`(?<![${DIGIT}])十`, 'g'), '一十')
    .replace(
      new RegExp(`([百千万亿])([${DIGIT}])$`),
      (end, place: string) => end + NEXT_UNIT[place],
    )
  return numberIn(zhToNumber(fraction ? `${full}点${fraction}` : full))
}

function numberIn(text: number | string): number | undefined {
  const value = Number(text)
  return Number.isNaN(value) ? undefined : value
}
