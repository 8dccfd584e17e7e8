// Writes the tables behind src/common/pinyin.ts anew: node tools/pinyin.mjs
import { writeFile } from 'node:fs/promises'
import { pinyin } from 'pinyin-pro'

const FIRST = 0x4e00
const LAST = 0x9fa5

// Where each letter begins in the platform's own order. No reading begins with I, U or V.
const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
const begins = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥扨它穵夕丫帀']
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
const collated = (character) =>
  letters[begins.findLastIndex((first) => compare(first, character) <= 0)]

/** None for a few rare characters, which the library gives back as they are. */
function syllableOf(character) {
  const syllable = pinyin(character, { toneType: 'none', v: true })
  return /^[a-z]+$/.test(syllable) ? syllable : ''
}

const write = (name, table) =>
  writeFile(new URL(`../src/common/${name}.txt`, import.meta.url), table)

const characters = Array.from({ length: LAST - FIRST + 1 }, (_, at) =>
  String.fromCharCode(FIRST + at),
)
const syllables = characters.map(syllableOf)
const initials = characters.map((one, at) => syllables[at].charAt(0).toUpperCase() || collated(one))
await write('pinyinInitials', initials.join(''))
await write('pinyinSyllables', syllables.join(' '))
