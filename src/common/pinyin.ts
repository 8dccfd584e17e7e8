import initials from './pinyinInitials.txt?raw'

const FIRST = 0x4e00

/**
 * What a name is found by on a keypad: the initials of its Chinese characters, with its Latin
 * letters and digits as they stand. "可乐(500ml)" gives "KL500ml".
 */
export function getFirstLetter(text: string): string {
  return text
    .replace(/[\u4e00-\u9fa5]/g, (character) => initials.charAt(character.charCodeAt(0) - FIRST))
    .replace(/[^0-9A-Za-z]/g, '')
}
