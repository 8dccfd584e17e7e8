/*
 * Checks which rule wins when goods cost more than their file says, and which goods the message
 * names.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '@/bll/product'
import { priceObjection } from './priceChecks'

const FORBIDDEN = 'IsPriceGreaterThanItemPrice'
const FRESH = 'FreshAllowInPriceHigherThanItemPrice'
const ASKED = 'IsPromptPriceGreaterThanItemPrice'

/**
 * The price on file is 2 for all, so 2.01 is already too dear and 2 is not.
 */
const line = (ItemName: string, Price: number, IsFresh = false): DocumentLine => ({
  ItemId: 1,
  ItemCode: '1',
  ItemName,
  Qty: 1,
  Price,
  PurcPrice: 2,
  IsFresh,
})
const milk = line('牛奶', 2.01)
const pears = line('梨', 3, true)
const bread = line('面包', 2)

// Other goods push fresh ones out of the message, and a 'Y' for fresh goods exempts them from the
// question too. An 'N' for them comes before the question.
test.each([
  ['nothing is dearer', [bread], { [FORBIDDEN]: 'Y', [FRESH]: 'N', [ASKED]: 'Y' }, undefined],
  ['no rule', [milk, pears], {}, undefined],
  ['fresh goods are named last', [milk, pears], { [FORBIDDEN]: 'Y' }, '商品牛奶1的…不允许'],
  ['fresh goods alone', [pears], { [FORBIDDEN]: 'Y' }, '商品梨1的…不允许'],
  ['exempt fresh goods', [pears], { [FORBIDDEN]: 'Y', [FRESH]: 'Y', [ASKED]: 'Y' }, undefined],
  [
    'only fresh is forbidden',
    [milk, pears],
    { [FRESH]: 'N', [ASKED]: 'Y' },
    '生鲜商品梨1的…不允许',
  ],
  ['a question', [milk, pears], { [ASKED]: 'Y' }, '商品牛奶1的…是否允许'],
  ['many', [milk, milk, milk, milk], { [ASKED]: 'Y' }, '商品牛奶1，牛奶1，牛奶1 ......的…是否允许'],
])('prices above those on file: %s', (_, lines, settings, expected) => {
  const objection = priceObjection(lines, settings as Record<string, string>)
  // Shortens the message to what differs: the shared phrase becomes …, and 入库 with its closing
  // mark goes.
  const text = objection?.text.replace('当前价格高于档案进价，', '…').replace(/入库.$/, '')
  expect([text, objection?.isQuestion]).toEqual([expected, expected && expected.includes('是否')])
})
