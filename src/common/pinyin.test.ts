import { expect, test } from 'vitest'
import { getFirstLetter } from './pinyin'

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
