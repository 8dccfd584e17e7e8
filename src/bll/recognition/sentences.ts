import { zhToNumber } from '@/common/zhNumber'

/** One goods of a spoken list. */
interface SpokenGoods {
  name: string
  /** Nothing where none was said, or none that can be understood. */
  qty?: number
  unit: string
}

const UNITS =
  '公斤|千克|毫克|市斤|斤|克|吨|两|毫升|升|kg|ml|g|l|整箱|箱|件|瓶|袋|包|盒|个|只|条|支|罐|桶|提|卷|份|台|把|根|颗|枚|粒|板|筐|杯|本|张|双|套|串|块|棵|捆|扎|听|打|朵|头|尾|片|副|对'
const DIGIT = '一二三四五六七八九'
/** 两 is a number before a unit, and a unit after a number. */
const NUMBER = new RegExp(
  String.raw`\d+(?:\.\d+)?|半|[两俩${DIGIT}十](?:[零点${DIGIT}十百千万亿]|两(?=[百千万亿]))*`,
  'g',
)
const UNIT = new RegExp(`^(${UNITS})(半?)(\\d.*)?$`, 'i')
/** A comma between thousands parts nothing. */
const BETWEEN = /[、。;\n]|(?<!\d),|,(?!\d{3}(?!\d))/

/**
 * Reads what was said of goods: names with their quantities, as in "青菜5斤，白菜十五公斤". A quantity
 * may come after a pause.
 */
export function readSentences(text: string): SpokenGoods[] {
  const goods: SpokenGoods[] = []
  // Keyboards in Chinese mode type full-width digits and commas.
  for (const piece of text.normalize('NFKC').split(BETWEEN)) {
    const { name, ...told } = readPiece(piece.replaceAll(',', '').trim())
    if (!name && told.qty === undefined) continue
    const last = goods.at(-1)
    if (name) goods.push({ name, ...told })
    else if (last && last.qty === undefined) Object.assign(last, told)
    else if (told.qty !== undefined) goods.push({ name: piece.trim(), unit: '' })
  }
  return goods
}

/** Names have numbers too, as in "大米5kg两袋": the last one with a unit says how many. */
function readPiece(piece: string): SpokenGoods {
  const told = [...piece.matchAll(NUMBER)]
    .toReversed()
    .map(({ 0: number, index }) => {
      const rest = piece.slice(index + number.length).trim()
      return { name: piece.slice(0, index).trim(), ...quantityOf(number, rest) }
    })
    .filter(({ unit }) => unit !== undefined)
  return (told.find(({ unit }) => unit) ?? told[0] ?? { name: piece, unit: '' }) as SpokenGoods
}

function quantityOf(number: string, rest: string): { qty?: number; unit?: string } {
  const [, unit, half, more = ''] = UNIT.exec(rest) ?? []
  if (rest && !unit) return {}
  const value = valueOf(number)
  return { qty: value && value + (half ? 0.5 : 0), unit: `${unit ?? ''}${more}` }
}

/** What a shortened end stands for: 一百五 is 一百五十. */
const NEXT_UNIT: Record<string, string> = { 百: '十', 千: '百', 万: '千', 亿: '千万' }

function valueOf(number: string): number | undefined {
  if (/\d/.test(number)) return Number(number)
  if (number === '半') return 0.5
  const [whole = '', fraction] = number.replaceAll(/[两俩]/g, '二').split('点')
  // 两三 and 七八十 are only about so many.
  const spelled = new RegExp(`^(?![${DIGIT}]{2}$)[零${DIGIT}]{2,}$`).test(whole)
  if (spelled) return Number([...whole].map((digit) => `零${DIGIT}`.indexOf(digit)).join(''))
  if (new RegExp(`[${DIGIT}]{2}`).test(whole)) return undefined
  const full = whole
    .replaceAll(new RegExp(`(?<![${DIGIT}])十`, 'g'), '一十')
    .replace(new RegExp(`([百千万亿])([${DIGIT}])$`), (end, unit: string) => end + NEXT_UNIT[unit])
  const value = Number(zhToNumber(fraction ? `${full}点${fraction}` : full))
  return Number.isNaN(value) ? undefined : value
}
