/*
 * Checks how `importRead` turns goods read from a paper into document lines, converting units,
 * merging readings of the same goods and settling price against amount. Each test passes it the
 * goods and a function that plays the back end, then looks at the returned lines and at what the
 * mocked `modal` told or asked the operator.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import type { Dialogs } from '@/platform/services'
import type { DocumentLine } from '@/bll/product'
import type { ImportItem } from '@/services/ocr'
import { importRead, type ReadGoods } from './importing'

/**
 * Answers yes unless a test queues another answer. `mockClear` forgets the calls but keeps this
 * default.
 */
const modal = vi.fn<Dialogs['modal']>(async () => true)
beforeEach(() => {
  modal.mockClear()
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
})

const soda = { UnitName: '瓶', PackFactor: 24 }
const fruit = { UnitName: 'kg' }
/**
 * The `Id` is the same each time, so two readings in one case are two lines of the same goods.
 */
const read = (Qty: number, UnitName?: string, Price?: number): ReadGoods => ({
  Id: 1,
  Code: '01',
  Name: '商品',
  Qty,
  Price,
  UnitName,
})

/** A back end that makes a line of each goods, as it was read unless `changes` say otherwise. */
const backend = (goods: object, changes: object = {}) => {
  const send = vi.fn(async (items: ImportItem[]) => ({
    Code: 0,
    Data: items.map(({ Id, Code, Qty, Price }) => {
      // Both 0 and a missing price become 3, which plays the price on file.
      const line = { ItemId: Id, ItemCode: Code, ItemName: '商品', Qty, Price: Price || 3 }
      // The `Amount` of 1 is deliberately wrong for the cases, so an expected amount has to come
      // from `importRead`. `goods` is spread later and may override the echoed `Qty`, `Price` or
      // `ItemId`, as a back end with its own view would.
      return { ...line, Amount: 1, ...goods, ...changes } as DocumentLine
    }),
  }))
  return send
}

// Each row gives the back end's fields, the readings, the expected line and a part of the message,
// where an empty text means silence. Ten boxes of 24 at 48 become 240 bottles at 48 / 24 = 2. At
// 50 a box the price rounds to 2.0833, and the amount stays 10 × 50 = 500. Ten boxes at 3.24 with
// an amount of 777.6 fit only a price per bottle, since 240 × 3.24 = 777.6. Five 斤 at 4 are 2.5 kg
// at 8.
test.each<[what: string, goods: object, told: ReadGoods[], line: object, remark: string]>([
  ['boxes', soda, [read(10, '箱', 48)], { Qty: 240, Price: 2, Amount: 480 }, ''],
  // At the price of a bottle it would be 499.992.
  ['boxes at an odd price', soda, [read(10, '箱', 50)], { Price: 2.0833, Amount: 500 }, ''],
  [
    'an amount that the price comes close to',
    soda,
    [{ ...read(24, '瓶', 4.17), Amount: 100 }],
    { Qty: 24, Price: 4.17, Amount: 100 },
    '',
  ],
  [
    'boxes at the price of a bottle',
    soda,
    [{ ...read(10, '箱', 3.24), Amount: 777.6 }],
    { Qty: 240, Price: 3.24, Amount: 777.6 },
    '',
  ],
  [
    'an amount that fits neither',
    soda,
    [{ ...read(10, '箱', 48), Amount: 99 }],
    { Qty: 240, Price: 2, Amount: 480 },
    '商品：金额与数量、单价不符',
  ],
  ['next to nothing', fruit, [read(0.0004, 'kg')], { Qty: 0 }, '商品：数量 0.0004kg 取舍后为 0'],
  [
    'what may be boxes, by its price',
    { ...soda, PurcPrice: 1.5, SalePrice: 3 },
    [read(10, '', 36)],
    { Qty: 10, Price: 36 },
    '商品：单价 36 像是整箱的价格，请核对数量 10瓶',
  ],
  [
    'bottles at a high price',
    { ...soda, PurcPrice: 1.5, SalePrice: 3 },
    [read(10, '', 12), read(2, '瓶', 12)],
    { Qty: 12, Price: 12 },
    '',
  ],
  ['pounds', fruit, [read(5, '斤', 4)], { Qty: 2.5, Price: 8 }, ''],
  ['its own unit', soda, [read(5, '瓶', 2)], { Qty: 5, Price: 2, Amount: 10 }, ''],
  ['no price', soda, [read(2, '箱')], { Qty: 48, Price: 3, Amount: undefined }, ''],
  [
    'two lines of one goods',
    soda,
    [read(1, '箱', 48), read(6, '瓶', 2)],
    { Qty: 30, Price: 2 },
    '',
  ],
  [
    'two prices',
    soda,
    [read(1, '瓶', 2), read(1, '瓶', 3)],
    { Qty: 2, Price: 2 },
    '单价是 2、3，单据单价是 2',
  ],
  // Imports take 0 for no price, and tell their own.
  ['a gift', soda, [read(3, '瓶', 0)], { Qty: 3, Price: 3 }, '单价是 0，单据单价是 3'],
  [
    'a gift beside what was bought',
    soda,
    [read(1, '瓶', 0), read(10, '瓶', 2)],
    { Qty: 11, Price: 2 },
    '单价是 0、2，单据单价是 2',
  ],
  [
    'a price that the back end knows better',
    { ...soda, Price: 3 },
    [read(1, '箱', 48)],
    { Qty: 24, Price: 3 },
    '单价是 2，单据单价是 3',
  ],
  // Some back ends give the goods another id.
  ['boxes of another id', { ...soda, ItemId: 9 }, [read(10, '箱', 48)], { Qty: 240, Price: 2 }, ''],
  [
    'a price that follows from the amount',
    soda,
    [{ ...read(24, '瓶', 3.5), Amount: 84, Doubt: 'reckoned' }],
    { Price: 3.5, Amount: 84 },
    '商品：单价由金额算出，请核对数量',
  ],
  ['parts of a unit', fruit, [read(0.125, '吨')], { Qty: 125 }, ''],
  ['a foreign unit', fruit, [read(3, '袋')], { Qty: 3 }, '“袋”，档案单位是“kg”'],
  ['boxes of unknown size', { UnitName: '瓶' }, [read(3, '箱')], { Qty: 3 }, '“箱”'],
  [
    'boxes that the back end has counted itself',
    { ...soda, Qty: 240, Price: 2 },
    [read(10, '箱', 48)],
    { Qty: 240, Price: 2 },
    '',
  ],
  [
    'boxes and bottles that it has counted as one',
    { ...soda, Qty: 168 },
    [read(1, '箱'), read(6, '瓶')],
    { Qty: 168 },
    '不同的单位',
  ],
])('%s', async (_, goods, told, line, remark) => {
  const lines = await importRead(told, backend(goods))
  expect(lines).toHaveLength(1)
  expect(lines?.[0]).toMatchObject(line)
  // This count is what proves silence: with an empty remark, the `toContain` below holds for any
  // text.
  expect(modal).toHaveBeenCalledTimes(remark ? 1 : 0)
  expect(modal.mock.calls[0]?.[0].content ?? '').toContain(remark)
})

test('prices on file count where none was read, but only if the operator wants that', async () => {
  const send = backend(soda)
  modal.mockResolvedValueOnce(false)
  // A refusal gives `undefined` before anything is sent. The third argument names the price in the
  // question: 进价 here, and plain 价格 in the call below that leaves it out.
  expect(await importRead([{ ...read(2), Doubt: 'unread' }, read(1)], send, '进价')).toBeUndefined()
  expect(modal.mock.lastCall?.[0].content).toBe('商品“商品”的单价未能识别，按档案进价录入？')
  expect(send).not.toHaveBeenCalled()
  // The queued no is used up, so the default yes applies and the line takes the 3 on file.
  expect(await importRead([{ ...read(2), Doubt: 'unprinted' }], send)).toMatchObject([{ Price: 3 }])
  expect(modal.mock.lastCall?.[0].content).toBe('单据上没有单价，按档案价格录入？')
})

test('goods that the import leaves out are named, and a refusal brings no lines', async () => {
  // An empty list means that the import succeeded without lines; a refused import gives
  // `undefined` instead, so callers can tell them apart.
  expect(await importRead([read(1)], async () => ({ Code: 0, Data: [] }))).toEqual([])
  expect(modal.mock.lastCall?.[0].content).toBe('未能导入：商品')
  const refused = async () => ({ Code: 1, Message: '供应商已停用', Data: null })
  expect(await importRead([read(1)], refused)).toBeUndefined()
  // The refusal's message may come after `importRead` has resolved, so the test polls for it.
  await vi.waitUntil(() => modal.mock.lastCall?.[0].content === '供应商已停用')
})
