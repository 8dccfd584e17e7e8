/** What a number field takes. */
export interface NumberRule {
  /** 0 unless given; a sign can be typed only where this is less. */
  min?: number
  max?: number
  /** The most decimals. */
  decimals?: number
}

/** Keyboards in Chinese mode type full-width digits, and "，" or "。" in place of the point. */
export function plainNumber(text: string): string {
  return text
    .replace(/[０-９]/g, (digit) => String.fromCharCode(digit.charCodeAt(0) - 0xfee0))
    .replace(/[,，．。]/g, '.')
    .replace(/[－−]/g, '-')
    .trim()
}

/** Why a field of this name refuses the text; nothing when it is a number within the rule. */
export function numberFault(text: string, name: string, rule: NumberRule = {}): string | undefined {
  const { min = 0, max = Infinity, decimals = Infinity } = rule
  const [, fraction = ''] = text.split('.')
  if (!/^-?(\d+\.?\d*|\.\d+)$/.test(text)) return `${name}只能输入数字`
  if (fraction.length > decimals)
    return decimals === 0 ? `${name}只能输入整数` : `${name}最多输入${decimals}位小数`
  if (Number(text) > max) return `${name}不能高于${max}`
  if (Number(text) < min) return min === 0 ? `${name}不能为负数` : `${name}不能低于${min}`
  return undefined
}
