import initials from './pinyinInitials.txt?raw'
import syllables from './pinyinSyllables.txt?raw'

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

/** How a text reads, word by word: "可乐500ml" gives "ke le 500ml". */
export function getPinyin(text: string, separator = ' '): string {
  const table = syllables.split(' ')
  return text
    .replace(/[\u4e00-\u9fa5]/g, (character) => {
      const syllable = table[character.charCodeAt(0) - FIRST]
      return syllable ? ` ${syllable} ` : character
    })
    .split(' ')
    .filter(Boolean)
    .join(separator)
}
