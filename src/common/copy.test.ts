/*
 * Pins down where the two deep copies agree and where they differ: both detach nested records and
 * lists, but they treat absent fields, dates and unsuitable input differently.
 */
import { expect, test } from 'vitest'
import { copyOject, deepClone } from './copy'
import { logLines } from './log'

test.each([copyOject, deepClone])('%o shares no record or list with the original', (copy) => {
  const sheet = { master: { Memo: '' }, lines: [1] }
  const copied = copy(sheet)
  copied.master.Memo = '急单'
  copied.lines.push(2)
  expect(copied).toEqual({ master: { Memo: '急单' }, lines: [1, 2] })
  expect(sheet).toEqual({ master: { Memo: '' }, lines: [1] })
})

test('copyOject drops absent fields and gives null for an empty value', () => {
  expect(Object.keys(copyOject({ a: undefined, b: null }))).toEqual(['b'])
  // An empty list is truthy, so it goes through JSON and stays a list.
  expect([null, undefined, 0, '', false, []].map((value) => copyOject(value))).toEqual([
    null,
    null,
    null,
    null,
    null,
    [],
  ])
})

test('deepClone shares dates, and complains about anything but records and lists', () => {
  const made = new Date()
  expect(deepClone({ made }).made).toBe(made)
  // The complaint is also the return value, so a caller gets text, not null.
  expect(deepClone(null)).toBe('输入参数为空或不为对象')
  expect(logLines.at(-1)?.text).toBe('输入参数为空或不为对象')
})
