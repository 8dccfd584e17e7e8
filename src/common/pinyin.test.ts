import { expect, test } from 'vitest'
import { getFirstLetter, getPinyin } from './pinyin'

test.each([
  ['番茄调味酱', 'FQTWJ'],
  ['一只龥', 'YZY'],
  ['乐泡 可乐（罐装）-Zero 330ml', 'LPKLGZZero330ml'],
  // Outside the table: a newer character, one of an extension, full-width letters.
  ['鿦𠮷ＡＢ１茶', 'C'],
  ['  ', ''],
])('the initials of "%s" are "%s"', (name, initials) => {
  expect(getFirstLetter(name)).toBe(initials)
})

test('a text reads in syllables, with what is no Chinese between them', () => {
  expect(getPinyin('绿茶 Zero（330ml）装')).toBe('lv cha Zero（330ml） zhuang')
  expect(getPinyin('可乐Zero', '-')).toBe('ke-le-Zero')
  expect(getPinyin('  ')).toBe('')
})
