/*
 * Opens the receipt modal on two bills in turn and checks that nothing of the first shows with the
 * second, neither after a normal switch nor when the first answer comes late.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { showWidget } from '@/components2/shared/testing'
import { shown, shows } from '../testing'
import TradingDetailModal from './TradingDetailModal.vue'

const reduced = '00120261230000102'
const plain = '00120261230000101'

test('a receipt tells what was taken off, and no more than there is', async () => {
  await loggedInBackend()
  const { props } = showWidget(TradingDetailModal, { billNo: reduced })
  const optional = ['原价￥', '优惠金额', '会员：', '备注：']
  const found = () => optional.filter(shows)
  props.visible = true
  await shown('谢谢惠顾')
  expect(found()).toEqual(optional)
  props.visible = false
  Object.assign(props, { billNo: plain, visible: true })
  await shown('谢谢惠顾')
  // The closing words may still be those of the first receipt, so its number has to be gone before
  // the optional parts are looked for.
  await vi.waitUntil(() => !shows(reduced))
  expect(found()).toEqual([])
})

test('a late answer is not taken for that of the next receipt', async () => {
  const backend = await loggedInBackend()
  const { props } = showWidget(TradingDetailModal, { billNo: reduced })
  backend.trouble = { delay: 300 }
  props.visible = true
  // The delay is lifted once the first request has arrived, so that request stays slow and the
  // next one is quick.
  await vi.waitUntil(() => backend.received.length === 1)
  backend.trouble = {}
  props.visible = false
  await vi.waitUntil(() => document.querySelector('[inert]'))
  Object.assign(props, { billNo: plain, visible: true })
  await shown('谢谢惠顾')
  // Outlasts the delay of 300, so the first answer has come by the time of the checks.
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(shows(plain)).toBe(true)
  expect(shows('会员：')).toBe(false)
})
