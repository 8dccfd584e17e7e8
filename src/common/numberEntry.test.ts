/*
 * Runs typed text through `plainNumber` and hands the result to `numberFault`, as the two depend
 * on each other: a comma left standing by the first is refused by the second.
 */
import { expect, test } from 'vitest'
import { numberFault, plainNumber, type NumberRule } from './numberEntry'

// `1,23,4` is not grouped in thousands, so just its first comma becomes a point and the other
// makes it fail. `0,125` is not ambiguous, since no grouped number starts with 0.
test.each<[string, string, string | undefined, NumberRule?]>([
  ['12,', '12.', undefined],
  ['１２，５', '12.5', undefined],
  ['12。5', '12.5', undefined],
  ['.5', '.5', undefined],
  ['2..5', '2..5', '数量只能输入数字'],
  ['0,125', '0.125', undefined],
  ['1,234.00', '1234.00', undefined],
  ['1，234，567', '1234567', undefined],
  ['1,000', '1,000', '数量可能是1000或1.000，请不要输入逗号'],
  ['1,23,4', '1.23,4', '数量只能输入数字'],
  ['5个', '5个', '数量只能输入数字'],
  ['1e21', '1e21', '数量只能输入数字'],
  ['0x10', '0x10', '数量只能输入数字'],
  ['-', '-', '数量只能输入数字', { min: -99 }],
  ['－5', '-5', undefined, { min: -99 }],
  ['-5', '-5', '数量不能为负数'],
  ['0', '0', '数量不能低于0.01', { min: 0.01 }],
  ['6901234567892', '6901234567892', '数量不能高于999', { max: 999 }],
  ['2.0', '2.0', '数量只能输入整数', { decimals: 0 }],
  ['2.125', '2.125', '数量最多输入2位小数', { decimals: 2 }],
])('%s is read as %s: %s', (typed, plain, fault, rule) => {
  expect(plainNumber(typed)).toBe(plain)
  expect(numberFault(plain, '数量', rule)).toBe(fault)
})
