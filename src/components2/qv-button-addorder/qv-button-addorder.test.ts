/*
 * Mounts the add button with an amount and a count, and checks that both appear in its subtotal
 * and that one tap sends one event.
 */
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvButtonAddorder from './qv-button-addorder.vue'

test('the add button shows the total of its list, and a tap arrives once', async () => {
  const onOnBtnTap = vi.fn()
  showWidget(QvButtonAddorder, { text: '新增', sumAmount: '86.50', sumCount: 2, onOnBtnTap })
  expect(textsOf('button span')).toEqual(['小计 ￥86.50/2单', '新增'])
  await tap('新增')
  expect(onOnBtnTap).toHaveBeenCalledOnce()
})
