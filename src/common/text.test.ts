/*
 * Checks the text helpers on small tables of input and expected output, with nothing shared
 * between the tests.
 */
import { expect, test } from 'vitest'
import { filterEmoji, isPhoneNumber, toLowerCase, trim } from './text'

// The keycap 1️⃣ goes as a whole, digit included, while the 2 of 2箱 stays, as no keycap sign
// follows it.
test.each([
  ['急单😀请今天送👍🏽', '急单请今天送'],
  ['👨‍👩‍👧家庭装❤️🇨🇳🏴󠁧󠁢󠁥󠁮󠁧󠁿', '家庭装'],
  ['1️⃣苹果 2箱', '苹果 2箱'],
  ['①苹果 ≥5℃ → 𠮷野家 #3*', '①苹果 ≥5℃ → 𠮷野家 #3*'],
  ['乐事® ©2026 汰渍™ ★☎', '乐事® ©2026 汰渍™ ★☎'],
  ['☎️🌡️乐事®️', '乐事®️'],
  ['', ''],
  [null, ''],
  [undefined, ''],
])('%j without emoji is %j', (text, plain) => {
  expect(filterEmoji(text)).toBe(plain)
})

test('trims whatever a field holds', () => {
  expect([' a b\u3000\n', 12, null, undefined].map(trim)).toEqual(['a b', '12', '', ''])
})

test('a phone number is 1 and ten digits', () => {
  const isPhone = ['13800138000', 13800138000, '23800138000', '138001380001', ' 13800138000', null]
  expect(isPhone.map(isPhoneNumber)).toEqual([true, true, false, false, false, false])
})

// `Copies` is deleted, but its 3 is dropped because `copies` is already there with 2. `Font.Size`
// and the records within a list keep their names, since nothing descends into them.
test('toLowerCase renames the fields in place, and spares those already small', () => {
  const paper = { PageWidth: 58, copies: 2, Copies: 3, Font: { Size: 1 } }
  expect(toLowerCase(paper)).toBe(paper)
  expect(paper).toEqual({ pageWidth: 58, copies: 2, font: { Size: 1 } })
  const list = [{ A: 1 }]
  expect(toLowerCase(list)).toBe(list)
  expect(list).toEqual([{ A: 1 }])
})
