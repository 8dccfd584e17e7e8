import { isRecord } from '@/platform/plainCopy'
import { halfWidth } from './numberEntry'

/**
 * Keycaps, and what is shown as a picture, together with what joins or varies it. Signs that belong
 * to texts, as ® and ☎, stay.
 */
const EMOJI =
  /[#*0-9]\uFE0F?\u20E3|(?:[\u{1F000}-\u{1FFFF}]|\p{Emoji_Presentation}|(?![©®™])\p{Extended_Pictographic}\uFE0F)[\p{Join_Control}\p{Variation_Selector}\u{E0020}-\u{E007F}]*/gu

export function filterEmoji(text: string | null | undefined): string {
  return (text ?? '').replace(EMOJI, '')
}

export function trim(value: string | number | null | undefined): string {
  return String(value ?? '').trim()
}

/** Whether this is a mobile number; landlines don't count. */
export function isPhoneNumber(value: unknown): boolean {
  return /^1[0-9]{10}$/.test(String(value))
}

/** Copied from a contact, a number has blanks in it, and marks that nobody sees. */
export function plainPhone(text: string | number | null | undefined): string {
  return halfWidth(trim(text)).replace(/[\s\p{Cf}]/gu, '')
}

export function padStart(value: string | number, length: number, fill = ' '): string {
  return String(value).padStart(length, fill)
}

type Uncapitalized<T> = {
  [Name in keyof T as Name extends string ? Uncapitalize<Name> : Name]: T[Name]
}

/** Gives the record's own fields a small first letter, in place. */
export function toLowerCase<T>(value: T): Uncapitalized<T>
export function toLowerCase(value: unknown): unknown {
  if (!isRecord(value)) return value
  for (const [name, part] of Object.entries(value)) {
    const small = name.charAt(0).toLowerCase() + name.slice(1)
    if (small === name) continue
    delete value[name]
    if (!Object.hasOwn(value, small)) value[small] = part
  }
  return value
}
