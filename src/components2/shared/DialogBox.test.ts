/*
 * Checks when the dialogs confirm, close or hold back. Buttons and mask speak through events, and
 * the dialog stays open until its owner changes the bound property, so the tests can go on tapping
 * after an answer. Fields inside a dialog are filled by setting the value and dispatching `input`.
 */
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import ComConfirm from '@/components/com-confirm/com-confirm.vue'
import QvCountItem from '../qv-count-item/qv-count-item.vue'
import QvDetailMemoPopover from '../qv-detail-memo-popover/qv-detail-memo-popover.vue'
import QvPopup from '../qv-popup/qv-popup.vue'
import { showWidget, tap } from './testing'

test.each([
  [false, true],
  [true, false],
])('a pop-up that its mask closes (%s) is open after that: %s', async (closes, isOpen) => {
  const heard = { onConfirm: vi.fn(), onCancel: vi.fn() }
  const { props } = showWidget(QvPopup, {
    modelValue: true,
    text: '是否要保存单据？',
    enableMaskTapClose: closes,
    ...heard,
  })
  await tap('取消')
  await tap('确定')
  expect(heard.onCancel).toHaveBeenCalledOnce()
  expect(heard.onConfirm).toHaveBeenCalledOnce()
  // Neither button closes the pop-up by itself; that is left to whoever hears the event.
  expect(props.modelValue).toBe(true)
  await tap('.van-overlay')
  expect(props.modelValue).toBe(isOpen)
})

test('nothing is confirmed while a field holds no number', async () => {
  const [discount, onConfirm] = [ref<number | string>(''), vi.fn()]
  // The render function reads `discount`, so each accepted text is passed down to the field again.
  showWidget(() =>
    h(
      QvPopup,
      { modelValue: true, onConfirm },
      {
        content: () =>
          h(QvCountItem, {
            modelValue: discount.value,
            'onUpdate:modelValue': (text) => (discount.value = text ?? ''),
          }),
      },
    ),
  )
  const type = (text: string) => {
    const input = document.querySelector('input')
    if (!input) throw new Error('The dialog has no field')
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  type('1')
  // The text "1 0" is no number. The "1" accepted before it must not be confirmed in its stead.
  type('1 0')
  await tap('确定')
  expect(onConfirm).not.toHaveBeenCalled()
  type('10')
  await tap('确定')
  expect([discount.value, onConfirm.mock.calls.length]).toEqual(['10', 1])
})

test('a double tap is answered once, though the question takes a moment to fade', async () => {
  // `props` is declared on the next line, but this runs only at a tap, when it has its value.
  const onOnTap = vi.fn(() => (props.hidden = true))
  const { props } = showWidget(ComConfirm, { hidden: false, tip: '是否确定要删除单据？', onOnTap })
  await tap('确定')
  // `tap` throws when it finds nothing, so the button has to be in the document still for this
  // second tap.
  await tap('确定')
  expect(onOnTap.mock.calls).toEqual([[{ detail: 'ok' }]])
})

test('a memo leaves its editor only when it is confirmed', async () => {
  const heard = { onConfirm: vi.fn(), onClose: vi.fn() }
  const { operatorBack } = showWidget(QvDetailMemoPopover, { value: '旧备注', ...heard })
  const box = document.querySelector('textarea')
  if (!box) throw new Error('The editor has no text box')
  const type = (text: string) => {
    box.value = text
    box.dispatchEvent(new Event('input'))
  }
  expect(box.value).toBe('旧备注')
  type('写了一半')
  await tap('取消')
  expect(box.value).toBe('旧备注')
  type('新备注')
  operatorBack()
  // One call comes from 取消, the other from "back".
  expect(heard.onClose).toHaveBeenCalledTimes(2)
  expect(heard.onConfirm).not.toHaveBeenCalled()
  // Nothing here reacts to `onClose`, so the editor is still mounted and confirms the text typed
  // before "back".
  await tap('确定')
  expect(heard.onConfirm.mock.calls).toEqual([['新备注']])
})

test('a field keeps the focus that it takes as its pop-up opens', async () => {
  // The function below declares no props, so Vue hands it everything given, `modelValue` and its
  // listener included.
  const content = () => h(QvCountItem, { focus: true })
  const { props } = showWidget((given: object) => h(QvPopup, given, { content }), {
    modelValue: false,
  })
  props.modelValue = true
  // Waits 50 ms and not just a tick, so that anything that moves the focus shortly after the
  // opening has had its turn.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(document.activeElement?.tagName).toBe('INPUT')
})
