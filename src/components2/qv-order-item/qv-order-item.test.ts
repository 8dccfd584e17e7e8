/*
 * Checks the goods row in two layers: the pure helpers for picture addresses and hidden counter
 * parts, then the mounted row with its events, texts and pictures. The mounted tests share one
 * record, apple, so the row must hand out copies instead of changing it. The session is reset
 * before each test because some of them set formats or switch pictures on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { resetSession, session } from '@/common/session'
import { showWidget, tap, textsOf } from '../shared/testing'
import { hiddenParts, smallPicture } from './goodsRow'
import QvOrderItem from './qv-order-item.vue'

beforeEach(resetSession)

// The suffix goes before the last extension and ahead of a query. The dots of a host are followed
// by a slash further on and don't count, and a closing dot without letters is no extension.
test.each([
  ['a/b.jpg', 'a/b_small.jpg'],
  ['a/b.c.jpg?v=1.2', 'a/b.c_small.jpg?v=1.2'],
  ['https://img.shop.cn/photo', 'https://img.shop.cn/photo'],
  ['img/x.y/photo.', 'img/x.y/photo.'],
])('the small variant of %s', (path, small) => {
  expect(smallPicture(path)).toBe(small)
})

const out = { isInCart: false }
const inCart = { isInCart: true }
// For a row that tells isInCart, the number follows that flag alone. Minus follows it only with
// allowNagative; otherwise it hides below 1, so 3 outside the cart shows minus without a number.
test.each([
  [{}, 0, 0, {}, [true, true]],
  [{}, 0, 2, {}, [true, false]],
  [{}, 0.5, 0, {}, [true, false]],
  [{}, 1, 0, {}, [false, false]],
  [{}, 0, 0, { allowZero: true }, [true, false]],
  [{}, -1, 0, { allowZero: true }, [true, true]],
  [out, 3, 0, { allowNagative: true }, [true, true]],
  [out, 3, 0, {}, [false, true]],
  [inCart, -3, 0, { allowNagative: true }, [false, false]],
  [inCart, 0, 0, {}, [true, false]],
])('of %j with %j and %j, by %j, minus and number hide: %j', (row, qty, other, options, hidden) => {
  const { hideDesc, hideNum } = hiddenParts(row, qty, other, options)
  expect([hideDesc, hideNum]).toEqual(hidden)
})

const apple = {
  ItemName: '红富士苹果',
  ItemCode: '20161',
  ImagePath: '/goods/161.svg',
  UnitName: 'kg',
  Price: 9.22,
  Qty: 1.125,
  PackFactor: 0,
  Status: '3',
}

function showRow(given: Record<string, unknown> = {}) {
  const heard = vi.fn()
  const events = ['Plus', 'Desc', 'Edit', 'Delete', 'ClickCodeOrName', 'PreventPlusNumEvent']
  const listeners = Object.fromEntries(
    events.map((name) => [`on${name}`, (...values: unknown[]) => heard(name, ...values)]),
  )
  showWidget(QvOrderItem, { data: apple, ...given, ...listeners })
  return heard
}

test('plus and minus hand out changed copies, by the decimals of quantities', async () => {
  session.sysSetting = {
    PriceFormat: '#########0.00',
    QtyFormat: '#########0.000',
    AmountFormat: '#########0.00',
    Type: 'standard',
  }
  const heard = showRow()
  await tap('[aria-label=增加]')
  await tap('[aria-label=减少]')
  const touch = { touches: [{ clientX: 0, clientY: 0 }] }
  // With three decimals in QtyFormat, 1.125 + 1 stays 2.125. The touch is at 0, 0 because the
  // simulated tap has no position.
  expect(heard.mock.calls).toEqual([
    ['Plus', { ...apple, Qty: 2.125 }, touch, 'add'],
    ['Desc', { ...apple, Qty: 0.125 }, touch, 'desc'],
  ])
  expect(apple.Qty).toBe(1.125)
})

// The whole list of calls is compared, so a tap on a part of the row must not also be heard as
// Edit from the row around it.
test.each([
  ['[aria-label=增加]', { preventPlus: true }, 'Edit', apple],
  ['[aria-label=增加]', { preventPlus: true, preventPlusNum: true }, 'PreventPlusNumEvent', apple],
  ['.row', {}, 'Edit', apple],
  ['红富士苹果', {}, 'Edit', apple],
  ['20161', { stopCodeEvent: true }, 'ClickCodeOrName', '/goods/161.svg'],
  ['删除', { showDeleteBtn: true }, 'Delete', apple],
])('a tap on %s with %j', async (target, given, ...expected) => {
  const heard = showRow(given)
  await tap(target)
  expect(heard.mock.calls).toEqual([expected])
})

// An element without text still adds its blank to the joined line. The record has no VipPrice, so
// showVipPrice changes nothing. The last keyObj replaces the usual field names as a whole: code
// and quantity are not named in it and stay empty.
test.each([
  [{}, '红富士苹果 20161 ￥9.22 1.125'],
  [
    { hidePrice: true, hidePriceLabel: false, showUnitName: true },
    '红富士苹果 20161 售价**kg 1.125',
  ],
  [{ hidePrice: true, hidePriceWithEmptyStr: true }, '红富士苹果 20161  1.125'],
  [
    { showUnit: true, showLargeqty: true, isNew: true },
    '红富士苹果/kg1.13箱新品 20161 ￥9.22 1.125',
  ],
  [{ showStatusText: true, showVipPrice: true }, '红富士苹果 20161 ￥9.22 1.125 淘汰'],
  [{ keyObj: { nameKey: 'ItemCode', priceKey: 'Qty' } }, '20161  ￥1.125 '],
])('the row with %j reads %s', (given, text) => {
  showRow(given)
  expect(textsOf('.l1, .l2, .prices, .number, .stamp').join(' ')).toBe(text)
})

test('pictures: the small one, the app’s own after a failure, ticks by tapping', async () => {
  session.productImageShow = true
  showRow({ enableChecked: true })
  const image = document.querySelector('img')
  expect(image?.getAttribute('src')).toBe('/goods/161_small.svg')
  // Stands in for a small picture that can't be loaded; the img element has to be gone afterwards.
  image?.dispatchEvent(new Event('error'))
  await tap('.row')
  expect(document.querySelector('img')).toBeNull()
  expect(document.querySelector('.tick')).not.toBeNull()
})
