/*
 * Exercises the drop-down in its two modes: tapping to choose from the list, and typing to narrow
 * it. One mounted component goes through several states in each test, by changed props or
 * successive texts, so the steps depend on their order.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { showWidget, tap, textsOf } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import ComSelect from './com-select.vue'

const options = [
  { Id: 1, Name: '总部', Mnemonic: 'ZB' },
  { Id: 2, Name: '文三路店', Mnemonic: 'WSL' },
]
/**
 * Counts options inside an open list, so a closed one gives an empty array.
 */
const offered = () => textsOf('.isOpen [role=option]')

test('a tap drops the list and chooses from it, unless it is disabled or empty', async () => {
  const onOnSelect = vi.fn()
  const { props } = showWidget(ComSelect, { title: '收货门店', options, onOnSelect, disable: true })
  await tap('.row')
  expect(offered()).toEqual([])
  props.disable = false
  await nextTick()
  await tap('.row')
  expect(offered()).toEqual(['总部', '文三路店'])
  await tap('文三路店')
  expect([offered(), textsOf('.name')]).toEqual([[], ['文三路店']])
  expect(onOnSelect.mock.calls).toEqual([[{ detail: options[1] }]])

  props.options = []
  await nextTick()
  await tap('.row')
  await vi.waitUntil(() => dialogState.modal?.content === '没有可以选择的项')
  expect(offered()).toEqual([])
})

test('a typed text narrows the list and lets go of what was chosen', async () => {
  const onOnSelect = vi.fn()
  showWidget(ComSelect, { options, selectItem: options[0], editable: true, onOnSelect })
  const type = async (text: string) => {
    const input = document.querySelector('input')
    if (!input) throw new Error('There is no field')
    input.value = text
    input.dispatchEvent(new Event('input'))
    await nextTick()
  }
  await type('')
  expect(offered()).toEqual(['总部', '文三路店'])
  // The mask closes the list before the next text is typed.
  await tap('.mask')
  // Typing the name already chosen keeps the choice.
  await type('总部')
  expect(onOnSelect).not.toHaveBeenCalled()
  await type('wsl')
  expect(offered()).toEqual(['文三路店'])
  // Lower-case wsl finds the mnemonic WSL, and the event without a detail says that the choice is
  // gone.
  expect(onOnSelect.mock.calls).toEqual([[{}]])
  await type('没有')
  expect(offered()).toEqual([])
})
