/** What a number field takes. */
export interface NumberRule {
  /** 0 unless given; a sign can be typed only where this is less. */
  min?: number
  max?: number
  /** The most decimals. */
  decimals?: number
}

/** Keyboards in Chinese mode type full-width characters, and "。" in place of the point. */
export function halfWidth(text: string): string {
  return text
    .replace(/[０-９]/g, (digit) => String.fromCharCode(digit.charCodeAt(0) - 0xfee0))
    .replace(/，/g, ',')
    .replace(/[．。]/g, '.')
    .replace(/[－−]/g, '-')
    .trim()
}

const GROUPED = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/
/** 1,000 pieces as money is written, or 1.000 kg as a Chinese keyboard types it. */
const AMBIGUOUS = /^-?[1-9]\d{0,2},\d{3}$/

/**
 * The number as JavaScript writes it: commas stand between thousands, or a single one for the point.
 * Where that could be either, the comma stays, and `numberFault` refuses it.
 */
export function plainNumber(text: string): string {
  const plain = halfWidth(text)
  if (AMBIGUOUS.test(plain)) return plain
  return GROUPED.test(plain) ? plain.replaceAll(',', '') : plain.replace(',', '.')
}

/** Why a field of this name refuses the text; nothing when it is a number within the rule. */
export function numberFault(text: string, name: string, rule: NumberRule = {}): string | undefined {
  const { min = 0, max = Infinity, decimals = Infinity } = rule
  const [, fraction = ''] = text.split('.')
  if (AMBIGUOUS.test(text)) {
    return `${name}可能是${text.replace(',', '')}或${text.replace(',', '.')}，请不要输入逗号`
  }
  if (!/^-?(\d+\.?\d*|\.\d+)$/.test(text)) return `${name}只能输入数字`
  if (fraction.length > decimals)
    return decimals === 0 ? `${name}只能输入整数` : `${name}最多输入${decimals}位小数`
  if (Number(text) > max) return `${name}不能高于${max}`
  if (Number(text) < min) return min === 0 ? `${name}不能为负数` : `${name}不能低于${min}`
  return undefined
}
