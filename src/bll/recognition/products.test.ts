/*
 * Follows recognised goods from a service's reply to the goods on file: replies become products,
 * texts become numbers, lines are judged, and codes or names are matched. Parsing replies and
 * `withGoods` run with a logged-in backend, as they may look up units or codes; the other tests
 * work on plain values.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { readNumber } from './figures'
import {
  goodsNamed,
  parseRecognitionResult,
  troubleOf,
  withGoods,
  type RecognizedProduct,
} from './products'

const line = (fields: object) => ({ Data: { itemlist: [fields] } })

// Expected objects name only the fields that matter to a case. A missing price follows from the
// amount, 10.00 / 4 = 2.5, and an unreadable one likewise, 84 / 24 = 3.5, but with the doubt
// `reckoned`. A missing sale price is `unread` if other lines have one, and `unprinted` if no line
// does.
test.each<[what: string, reply: Record<string, unknown>, expected: object[]]>([
  [
    'numbers that came as texts',
    line({ itemname: '可乐', qty: '10', itemno: '6901', price: '￥3.5' }),
    [{ name: '可乐', code: '6901', barcode: '6901', qty: 10, price: 3.5, amount: 35 }],
  ],
  [
    'a unit beside the number',
    line({ itemname: '可乐', qty: '10箱', unit: '瓶' }),
    [{ qty: 10, unit: '箱' }],
  ],
  ['a price from the amount', line({ qty: 4, amount: '10.00' }), [{ price: 2.5 }]],
  [
    'the first list there is',
    { Data: { itemlist: [null, { itemname: 'a' }], Items: [{ Name: 'b' }] }, Items: [] },
    [{ name: 'a' }],
  ],
  ['a sentence', { Text: '可乐,10箱、雪碧 5' }, [{ name: '可乐', qty: 10 }, { qty: 5 }]],
  [
    'the lines of a table beside its prices',
    line({ qty: -2, price: '-1.44', saleprice: '—3', amount: '| -34.56' }),
    [{ qty: -2, price: 1.44, saleprice: 3, amount: 34.56 }],
  ],
  [
    'prices that nobody can read',
    {
      Data: {
        itemlist: [
          { qty: 24, price: '3.5O', amount: 84, saleprice: '1,280' },
          { qty: 2, price: '赠品', saleprice: '12.8O' },
          { qty: 1, price: 4 },
        ],
      },
    },
    [
      { price: 3.5, saleprice: 1280, doubts: { price: 'reckoned' } },
      { price: undefined, doubts: { price: 'unread', saleprice: 'unread' } },
      { price: 4, doubts: { price: undefined, saleprice: 'unread' } },
    ],
  ],
  [
    'prices that tell the unit',
    line({ price: '9', saleprice: '12.80/袋' }),
    [{ unit: '袋', price: 9, saleprice: 12.8, doubts: { saleprice: undefined } }],
  ],
  ['no prices', line({ qty: 1 }), [{ doubts: { price: 'unprinted', saleprice: 'unprinted' } }]],
  ['nothing', { Data: {} }, []],
])('a reply with %s', async (_, reply, expected) => {
  await loggedInBackend()
  const products = await parseRecognitionResult(reply)
  expect(products).toHaveLength(expected.length)
  expect(products).toMatchObject(expected)
})

// Signs and words before a number may be dropped, but an ambiguous text gives nothing rather than
// a guess. The decimals in "1,234.50" settle what its comma means; "1,000" has none, so as a
// quantity it stays open.
test.each([
  ['12件', 12],
  ['￥.50', 0.5],
  ['1,234.50', 1234.5],
  ['— 2', -2],
  ['×5', 5],
  ['x5', 5],
  ['共5', 5],
  // Any of these may be another number.
  ['1,000', undefined],
  ['1 2', undefined],
  ['1O', undefined],
  ['l2瓶', undefined],
  ['l,234.50', undefined],
  ['2D箱', undefined],
  ['2箱6瓶', undefined],
  ['B5', undefined],
])('"%s" is read as %s', (text, value) => {
  expect(readNumber(text).value).toBe(value)
})

// Missing goods are reported first, then the quantity, then a doubtful price, and last an amount
// that doesn't fit. For 24 at 4.17 the product is 100.08, which is 0.08 off; the tolerance is
// 0.005 × 25 = 0.125, so it passes.
test.each<[fields: Partial<RecognizedProduct>, trouble?: string]>([
  [{}, '系统无此产品，请调整'],
  [{ Id: 1 }, '数量未能识别，请填写'],
  [{ Id: 1, qty: -2 }, '数量未能识别，请填写'],
  [{ Id: 1, qty: 12, price: 2.5, amount: 99 }, '金额与数量、单价不符，请核对'],
  // 100 for 24, with the price rounded to the fen.
  [{ Id: 1, qty: 24, price: 4.17, amount: 100 }, undefined],
  [{ Id: 1, qty: 1 }, undefined],
  [{ Id: 1, qty: 1, doubts: { price: 'unprinted' } }, undefined],
  [{ Id: 1, qty: 1, doubts: { price: 'unread' } }, '单价未能识别，请填写'],
  [{ Id: 1, qty: 1, price: 2, doubts: { price: 'reckoned' } }, '单价由金额算出，请核对数量'],
])('the trouble with %o', (fields, trouble) => {
  expect(troubleOf({ name: '', code: '', barcode: '', ...fields })).toBe(trouble)
})

test('a code decides which goods it is, and a name only where one goods alone has it', () => {
  const [milk, twin, tea] = [
    { Id: 1, Code: '01', Name: '牛奶' },
    { Id: 2, Code: '02', Name: '牛奶' },
    { Id: 3, Code: '03', MatchCode: '6903', Name: '茶' },
  ]
  // The last one has no `Id`, so it isn't on file and neither its code nor its name may match.
  const found = [milk, twin, tea, { Code: '04', Name: '新品' }]
  expect(goodsNamed({ code: '01', name: '牛奶' }, found)).toBe(milk)
  expect(goodsNamed({ code: '02', name: '牛奶' }, found)).toBe(twin)
  expect(goodsNamed({ name: '牛奶' }, found)).toBeUndefined()
  expect(goodsNamed({ code: '6903' }, found)).toBe(tea)
  // An unknown code doesn't rule out the name, which a single goods bears here.
  expect(goodsNamed({ code: '99', name: '茶' }, found)).toBe(tea)
  expect(goodsNamed({ code: '04', name: '新品' }, found)).toBeUndefined()
})

test('goods bear the name that they have on file, and a failed look-up is no answer', async () => {
  const backend = await loggedInBackend()
  // Without a code, the name itself is sent to be looked up.
  const spoken = [{ name: '香蕉', code: '', barcode: '' }]
  expect(await withGoods(spoken)).toMatchObject([{ Id: 246, code: '20246', name: '香蕉' }])
  // The second code was misread. Its goods may be another one of that name.
  const twins = ['20246', '2O246'].map((code) => ({ name: '香蕉', code, barcode: code }))
  expect(await withGoods(twins)).toMatchObject([{ Id: 246 }, twins[1]])
  // `toMatchObject` ignores additional fields, so a wrongly assigned `Id` would go unnoticed
  // above.
  expect((await withGoods(twins))[1]).not.toHaveProperty('Id')
  backend.trouble = { status: 404 }
  // Returning the products unchanged would make them look like goods that aren't on file.
  await expect(withGoods(spoken)).rejects.toThrow()
})
