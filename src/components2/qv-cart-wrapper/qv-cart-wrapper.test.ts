/*
 * Checks the drawer's heights and that clearing and the close icon merely report, while a tap on
 * the mask changes the model and calls neither listener.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap } from '../shared/testing'
import QvCartWrapper from './qv-cart-wrapper.vue'

test('the buttons leave the drawer to the screen; the mask closes it without a word', async () => {
  const onClear = vi.fn()
  const onClose = vi.fn()
  const sizes = { contentHeight: 252, footerHeight: 40 }
  const { props } = showWidget(QvCartWrapper, { modelValue: true, ...sizes, onClear, onClose })
  await nextTick()
  const heightOf = (part: string) => document.querySelector<HTMLElement>(part)?.style.height
  // The content's 2.12rem matches (252 - 40) / 100, so the footer's height is taken out of
  // contentHeight.
  expect([heightOf('.van-popup'), heightOf('.content')]).toEqual(['3.72rem', '2.12rem'])

  await tap('清空')
  await tap('[aria-label=关闭]')
  expect(props.modelValue).toBe(true)
  await tap('.van-overlay')
  expect(props.modelValue).toBe(false)
  expect([onClear.mock.calls.length, onClose.mock.calls.length]).toEqual([1, 1])
})
