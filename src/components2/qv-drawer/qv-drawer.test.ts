/*
 * Checks what closes the drawer with and without a mask. The model is set to true again in
 * between, so that "back" has an open drawer to close in both cases.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap } from '../shared/testing'
import QvDrawer from './qv-drawer.vue'

test.each([
  [true, 1],
  [false, 0],
])('a tap beside the panel closes it only with a mask (%s), "back" always', async (mask, taps) => {
  const onMasktap = vi.fn()
  const { props, operatorBack } = showWidget(QvDrawer, { modelValue: true, mask, onMasktap })
  await nextTick()
  await tap('.van-overlay')
  expect(props.modelValue).toBe(!mask)
  expect(onMasktap).toHaveBeenCalledTimes(taps)
  props.modelValue = true
  await nextTick()
  operatorBack()
  expect(props.modelValue).toBe(false)
})
