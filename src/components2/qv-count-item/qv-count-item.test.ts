import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvCountItem from './qv-count-item.vue'

function showRow(given: Record<string, unknown>) {
  const heard = vi.fn()
  const listeners = Object.fromEntries(
    ['onInputConfirm', 'onOnTailTap', 'onOnTailTap2', 'onInputPlusOrMinus'].map((name) => [
      name,
      (...values: unknown[]) => heard(name, ...values),
    ]),
  )
  const { props } = showWidget(QvCountItem, { label: '数量', ...given, ...listeners })
  const input = document.querySelector<HTMLInputElement>('.input')
  if (!input) throw new Error('The row has no input')
  const type = async (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
    await nextTick()
  }
  return { props, input, type, heard }
}

test('the value stands as a hint until something is typed in its place', async () => {
  const { props, input, type } = showRow({ modelValue: 5 })
  input.focus()
  await nextTick()
  expect([input.value, input.placeholder]).toEqual(['', '5'])
  input.blur()
  await nextTick()
  expect([input.value, props.modelValue]).toEqual(['5', 5])

  input.focus()
  await nextTick()
  await type('')
  expect(props.modelValue).toBe(5)
  await type('7')
  expect(props.modelValue).toBe('7')
  await type('')
  expect(props.modelValue).toBe('')
})

test('a row edited in place keeps its value at hand', async () => {
  const { input } = showRow({ modelValue: 5, enableTempValue: false, maxLength: 3 })
  input.focus()
  await nextTick()
  expect([input.value, input.maxLength]).toEqual(['5', 3])
})

test('Enter confirms, unless it ends the choice of a word; in a memo it begins a line', () => {
  const enter = (isComposing: boolean) =>
    new KeyboardEvent('keydown', { key: 'Enter', isComposing })
  const row = showRow({ focus: true })
  expect(document.activeElement).toBe(row.input)
  row.input.dispatchEvent(enter(true))
  row.input.dispatchEvent(enter(false))
  expect(row.heard.mock.calls).toEqual([['onInputConfirm']])

  const memo = showRow({ isTextarea: true })
  memo.input.dispatchEvent(enter(false))
  expect(memo.heard).not.toHaveBeenCalled()
})

test('the buttons of the row say which they are', async () => {
  const { heard } = showRow({
    modelValue: 80,
    showTail: true,
    tailEditable: true,
    showTail2: true,
    isInputOperater: true,
    isInputOperaterPercent: true,
  })
  await tap('箱数')
  await tap('追加')
  await tap('[aria-label=减少]')
  await tap('[aria-label=增加]')
  expect(heard.mock.calls).toEqual([
    ['onOnTailTap', '箱数'],
    ['onOnTailTap2', '追加'],
    ['onInputPlusOrMinus', { type: 'minus', value: 80 }],
    ['onInputPlusOrMinus', { type: 'plus', value: 80 }],
  ])
  expect(textsOf('label')).toEqual(['数       量'])
})
