/*
 * Checks `zhToNumber` on a table of numerals and on its options. Numbers come back as text, and
 * what can't be read as the number NaN.
 */
import { expect, test } from 'vitest'
import { zhToNumber } from './zhNumber'

// Of two digits in a row the later one counts, so 七八十 is 80. A second 点 ends the number, so 一点二点三
// is 1.2.
test.each([
  ['十', '10'],
  ['二十五', '25'],
  ['一千零一十', '1010'],
  ['一百十', '100'],
  ['七八十', '80'],
  ['三万五千', '35000'],
  ['二十万零三百', '200300'],
  ['一亿三千万', '130000000'],
  ['一万亿', '1000000000000'],
  ['九千九百九十九兆', '9999000000000000'],
  ['十一点零五', '11.05'],
  ['点五', '0.5'],
  ['一点二点三', '1.2'],
  ['负十二', '-12'],
  ['负零', '0'],
  ['正三', '3'],
  [' 五,六 ', '6'],
  ['', '0'],
  ['两百', Number.NaN],
  ['3百', Number.NaN],
  ['三 五', Number.NaN],
])('"%s" is %s', (text, number) => expect(zhToNumber(text)).toBe(number))

test('other ways to write numbers', () => {
  const language = 'zh-HK-uppercase'
  expect(zhToNumber('壹佰貳拾萬', { language, thousandsSeparator: true })).toBe('1,200,000')
  expect(() => zhToNumber('一', { language: 'en' })).toThrow('en does not appear in resources')
})
