/*
 * Runs the common rules against values that must fail and values that must pass, then shows how
 * the checks of a form follow one another and how a screen's own rules join them.
 */
import { expect, test } from 'vitest'
import { Validator } from './validator'

type CommonRule = Parameters<Validator['add']>[1]

test.each<[CommonRule, unknown[], unknown[]]>([
  ['isEmptyStr', [''], [0, ' ', null]],
  ['isEqualNull', [null, undefined], [0, '', false]],
  ['isEqual:000', ['000'], [0, '0']],
  ['isWeakEqual:5', ['5', 5], ['05', null]],
  ['isFalsely', [false, 0, '', null, undefined, NaN], ['0', 1, []]],
  ['isTurely', [true], [false, 0, '']],
  [
    'isNotPhoneNumber',
    ['1380013800', '010-1234567', '0571-123456789', 'x13800138000'],
    ['', null, '13800138000', 13800138000, '010-12345678', '0571-1234567', '0571-12345678'],
  ],
])('%s', (rule, wrong, right) => {
  // Each value gets a validator of its own: checks pile up in it, so one failure would otherwise
  // answer for the values after it.
  const failureOf = (value: unknown) => {
    const validator = new Validator()
    validator.add(value, rule, '请重新填写')
    return validator.start()
  }
  expect(wrong.map(failureOf)).toEqual(wrong.map(() => ({ errMsg: '请重新填写' })))
  expect(right.map(failureOf)).toEqual(right.map(() => undefined))
})

test('the first failure counts, and a screen can bring rules of its own', () => {
  const validator = new Validator({
    isAbove: (value: number, most: string, errMsg: string) =>
      value > Number(most) ? { errMsg, showCancel: true } : undefined,
    // Takes the place of the common rule of that name, which lets ' ' pass.
    isEmptyStr: (value: string, errMsg: string) => (value.trim() ? undefined : { errMsg }),
  })
  validator.add(99, 'isAbove:100', '太多')
  expect(validator.start()).toBeUndefined()
  // The check of 99 stays and runs again. Then 101 fails and ends the run, so ' ' isn't reported.
  validator.add(101, 'isAbove:100', '太多')
  validator.add(' ', 'isEmptyStr', '请输入')
  expect(validator.start()).toEqual({ errMsg: '太多', showCancel: true })
})
