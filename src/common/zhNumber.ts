/** How a language writes numbers in characters. */
interface NumeralResource {
  /** Ten, hundred and thousand, after an empty entry. */
  digitsList: string[]
  /** 10^4, 10^8 and 10^12, after an empty entry. */
  magnitudeList: string[]
  minusSign: string
  decimalPoint: string
  /**
   * The index of a character is the digit it writes, so 零 has to come first.
   */
  baseNumerals: string[]
}

interface ZhNumberOptions extends Partial<NumeralResource> {
  language?: string
  /** Groups the integer part by commas. */
  thousandsSeparator?: boolean
  positive?: string
}

export const version = '0.0.1'
export const positive = '正'

/**
 * Spreads each string into single characters behind an empty entry, so that an index counts zeros:
 * 百 at 2 stands for two of them, 亿 at 2 for two groups of four. The third string gives the minus
 * sign, then the decimal point.
 */
const resource = (
  digits: string,
  magnitudes: string,
  [minusSign = '', decimalPoint = '']: string,
  numerals: string,
): NumeralResource => ({
  digitsList: ['', ...digits],
  magnitudeList: ['', ...magnitudes],
  minusSign,
  decimalPoint,
  baseNumerals: [...numerals],
})

const traditional = resource('十百千', '萬億兆', '負點', '零一二三四五六七八九')
const traditionalUpper = resource('拾佰仟', '萬億兆', '負點', '零壹貳參肆伍陸柒捌玖')

export const RESOURCES: Record<string, NumeralResource> = {
  'zh-CN-lowercase': resource('十百千', '万亿兆', '负点', '零一二三四五六七八九'),
  'zh-CN-uppercase': resource('拾佰仟', '万亿兆', '负点', '零壹贰叁肆伍陆柒捌玖'),
  'zh-TW-lowercase': traditional,
  'zh-TW-uppercase': traditionalUpper,
  'zh-HK-lowercase': traditional,
  'zh-HK-uppercase': traditionalUpper,
}

/**
 * Later spreads win: the defaults, then the language's characters, then what the caller gave. A
 * language without an entry throws.
 */
export function resolveOptions(options: ZhNumberOptions = {}) {
  const language = options.language ?? 'zh-CN-lowercase'
  const known = RESOURCES[language]
  if (!known) throw new Error(`${language} does not appear in resources`)
  // An option passed as undefined or null is dropped, or it would overwrite the default beneath
  // it.
  const given = Object.fromEntries(Object.entries(options).filter(([, value]) => value != null))
  return { thousandsSeparator: false, positive, ...known, ...given, language }
}

/**
 * The integer part keeps its sign character, which readInteger passes over because none of its
 * lists has it.
 */
export function parseZhNumber(text: string, minusSign: string, decimalPoint: string) {
  if (typeof text !== 'string') throw new Error('Invalid input. Please provide a valid string.')
  const [integerPart = '', fractionalPart = ''] = text.split(decimalPoint)
  return { sign: text.startsWith(minusSign) ? '-' : '+', integerPart, fractionalPart }
}

export const checkCharacters = (text: string, allowed: string) =>
  [...text].every((character) => allowed.includes(character))

/** The exact sum of two whole numbers, however long. */
export const stringAddition = (a: string, b: string) => String(BigInt(a) + BigInt(b))

/** The number that Chinese numerals write, as decimal text; NaN when they write none. */
export function zhToNumber(text: unknown, options?: ZhNumberOptions): string | number {
  if (typeof text !== 'string') return Number.NaN
  const known = resolveOptions(options)
  const { minusSign, decimalPoint, baseNumerals, digitsList, magnitudeList } = known
  const signs = [minusSign, decimalPoint, known.positive]
  const allowed = [...signs, ...baseNumerals, ...digitsList, ...magnitudeList].join()
  if (!checkCharacters(text.trim(), allowed)) return Number.NaN

  // A leading ten may lack its digit. 十五 becomes 一十五 here, since readInteger would take the bare 十
  // for 0 and arrive at 5.
  const [ten = '', one = ''] = [digitsList[1], baseNumerals[1]]
  const leadingTen = new RegExp(`^([${minusSign}${known.positive}]?)${ten}`)
  const whole = text.trim().replace(leadingTen, `$1${one}${ten}`)
  // Zero loses its minus sign, so 负零 gives 0 rather than -0.
  const sound = whole === `${minusSign}${baseNumerals[0]}` ? whole.slice(minusSign.length) : whole
  const { sign, integerPart, fractionalPart } = parseZhNumber(sound, minusSign, decimalPoint)
  const integer = readInteger(integerPart, known)
  // Commas go wherever whole groups of three digits follow; \B keeps one from leading, so 123456
  // gives 123,456.
  const grouped = known.thousandsSeparator ? integer.replaceAll(/\B(?=(\d{3})+$)/g, ',') : integer
  const fraction = [...fractionalPart].map((digit) => baseNumerals.indexOf(digit)).join('')
  return `${sign === '-' ? '-' : ''}${grouped}${fraction && `.${fraction}`}`
}

/**
 * Adds up sections between magnitudes. For 一万二千三百, 万 turns the section 1 into 10000, then 二千 and
 * 三百 build 2300, and the end adds both to 12300. Empty strings count as zero, as BigInt('') is 0n.
 */
function readInteger(
  text: string,
  { baseNumerals, digitsList, magnitudeList }: NumeralResource,
): string {
  let total = ''
  /** What has been read since the last magnitude, and since the last unit. */
  let section = ''
  let pending = ''
  let lastMagnitude = Infinity
  for (const character of text) {
    const digit = baseNumerals.indexOf(character)
    const unit = digitsList.indexOf(character)
    const magnitude = magnitudeList.indexOf(character)
    // A digit replaces the one before it, so in 一百零五 the 零 gives way to 5.
    if (digit >= 0) pending = String(digit)
    else if (unit > 0) {
      section = stringAddition(section, pending + '0'.repeat(unit))
      pending = ''
    } else if (magnitude > 0) {
      // In 一万亿 the total is 10000 when 亿 arrives with an empty section, so eight zeros behind it
      // make 10^12.
      const zeros = '0'.repeat(4 * magnitude)
      section = stringAddition(section, pending)
      // A larger one multiplies all that came before: 一万亿.
      total =
        lastMagnitude <= magnitude
          ? stringAddition(total, section) + zeros
          : stringAddition(total, section + zeros)
      lastMagnitude = magnitude
      section = pending = ''
    }
  }
  return stringAddition(stringAddition(total, section), pending)
}
