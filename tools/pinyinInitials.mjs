// Writes the table behind src/common/pinyin.ts anew: node tools/pinyinInitials.mjs
import { writeFile } from 'node:fs/promises'
import { pinyin } from 'pinyin-pro'

const TABLE = new URL('../src/common/pinyinInitials.txt', import.meta.url)
const FIRST = 0x4e00
const LAST = 0x9fa5

// Where each letter begins in the platform's own order. No reading begins with I, U or V.
const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
const begins = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥扨它穵夕丫帀']
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
const collated = (character) =>
  letters[begins.findLastIndex((first) => compare(first, character) <= 0)]

/** The library gives a few rare characters back as they are. */
function initialOf(character) {
  const [letter] = pinyin(character, { toneType: 'none' }).toUpperCase()
  return /[A-Z]/.test(letter) ? letter : collated(character)
}

const codes = Array.from({ length: LAST - FIRST + 1 }, (_, at) => FIRST + at)
await writeFile(TABLE, codes.map((code) => initialOf(String.fromCharCode(code))).join(''))
