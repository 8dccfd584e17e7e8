/*
 * Checks which texts the bar shows for given props, and which listener each tap reaches. An
 * element that isn't rendered drops out of the list of texts: with hideIcon two entries are left,
 * while a blank button text still gives an empty third one.
 */
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvCartBar from './qv-cart-bar.vue'

test.each([
  [{ totalCount: 99, totalPrice: 8.5 }, ['99', '￥8.50', '']],
  [{ totalCount: 100, hidePrice: true, buttonText: '  ' }, ['99+', '**', '']],
  [{ totalCount: 2.5, hidePrice: true, hidePriceWithEmptyStr: true }, ['2.5', '', '']],
  [{ hideIcon: true, buttonText: '保存单据' }, ['￥0.00', '保存单据']],
  [{ buttonText: '保存单据', hideBtn: true }, ['0', '￥0.00', '']],
])('the bar with %j', (given, texts) => {
  showWidget(QvCartBar, given)
  expect(textsOf('.van-badge, .price, .action')).toEqual(texts)
})

test('icon and piece text open the cart, the button acts', async () => {
  const onImgTap = vi.fn()
  const onBtnTap = vi.fn()
  showWidget(QvCartBar, { totalCount: 3, buttonText: '保存单据', onImgTap, onBtnTap })
  await tap('[aria-label=购物车]')
  await tap('共3件商品')
  await tap('保存单据')
  // The icon and the piece text share onImgTap, hence two calls.
  expect([onImgTap.mock.calls.length, onBtnTap.mock.calls.length]).toEqual([2, 1])
})
