/*
 * Drives the quantity row through its DOM input and checks what is shown, what reaches the model
 * and which events are heard. A test mounts the row with showRow, focuses the input, types, and
 * often blurs, since focus and blur switch the held value between hint and text. The model takes
 * typed text as a string, whereas an untouched value stays the number it was.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { bringTyped, forgetTyped, typeAhead } from '@/common/wxp'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvCountItem from './qv-count-item.vue'

function showRow(given: Record<string, unknown>) {
  const heard = vi.fn()
  // Each listener puts its own name before its arguments, so the one spy records the order of
  // different events as well.
  const listeners = Object.fromEntries(
    ['onInputConfirm', 'onOnTailTap', 'onOnTailTap2', 'onInputPlusOrMinus'].map((name) => [
      name,
      (...values: unknown[]) => heard(name, ...values),
    ]),
  )
  const { props } = showWidget(QvCountItem, { label: '数量', ...given, ...listeners })
  const input = document.querySelector<HTMLInputElement>('.input')
  if (!input) throw new Error('The row has no input')
  // The event must follow the assignment, as setting value from a script fires none, and the tick
  // lets the row redraw before the next check.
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
  // An empty text before anything was typed leaves the 5 alone. After the 7 it counts as clearing,
  // and the model becomes an empty string.
  await type('')
  expect(props.modelValue).toBe(5)
  await type('7')
  expect(props.modelValue).toBe('7')
  await type('')
  expect(props.modelValue).toBe('')
})

// The columns are the typed text, extra props, the text after leaving the field, the model and the
// number of confirmations by Enter. A full-width comma becomes a point, so "12，5" is taken as
// "12.5". "5个" stays visible but is refused: the model keeps 5 and Enter confirms nothing.
test.each([
  ['12，5', {}, '12.5', '12.5', 1],
  ['１２', {}, '12', '12', 1],
  ['5个', {}, '5个', 5, 0],
  ['-5', {}, '-5', 5, 0],
  ['-5', { allowNagative: true }, '-5', '-5', 1],
  ['1.5', { allowDecimal: false }, '1.5', 5, 0],
  ['', { required: true }, '5', 5, 1],
  ['5个', { inputOfType: 'text' }, '5个', '5个', 1],
])(
  '"%s" typed with %j shows as "%s" and is taken as %j',
  async (text, rule, shown, value, times) => {
    const { props, input, type, heard } = showRow({ modelValue: 5, ...rule })
    input.focus()
    await nextTick()
    // Without this first key the empty text would count as an untouched hint, and the case with
    // required would prove nothing.
    await type('x')
    await type(text)
    input.blur()
    await nextTick()
    expect([input.value, props.modelValue]).toEqual([shown, value])
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
    expect(heard).toHaveBeenCalledTimes(times)
  },
)

test('a button changes the sign on iPhones, whose number pad has no minus', async () => {
  const agent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  const { props, input, type } = showRow({ modelValue: 5, allowNagative: true })
  await tap('±')
  expect([props.modelValue, input.value, document.activeElement]).toEqual(['-5', '-5', input])
  input.blur()
  input.focus()
  await nextTick()
  // Focusing has emptied the field, so the button puts in a lone minus and the appended 3 makes
  // "-3".
  await tap('±')
  await type(`${input.value}3`)
  expect(props.modelValue).toBe('-3')
  await tap('±')
  expect(props.modelValue).toBe('3')
  agent.mockRestore()
})

test('a refused text stays until it is corrected', async () => {
  const { props, input, type } = showRow({ modelValue: 5 })
  input.focus()
  // The "2" on the way is a number, yet the model ends at 5: a refused text brings back the value
  // from before the typing, not the last good beginning.
  for (const text of ['2', '2.', '2..', '2..5']) await type(text)
  input.blur()
  input.focus()
  await nextTick()
  expect([input.value, props.modelValue]).toEqual(['2..5', 5])
  await type('2.5')
  expect(props.modelValue).toBe('2.5')
})

test('a scan that is taken back leaves the value, as a hint again', async () => {
  const { props, input, type } = showRow({ modelValue: 5 })
  input.focus()
  await nextTick()
  await type('6901')
  input.value = ''
  // The input type tells this apart from clearing by hand, which would leave an empty model.
  input.dispatchEvent(new InputEvent('input', { inputType: 'historyUndo' }))
  await nextTick()
  expect([input.placeholder, props.modelValue]).toEqual(['5', 5])
  input.blur()
  await nextTick()
  expect(input.value).toBe('5')
})

// With enableTempValue off, focus leaves the 5 in the field as text to edit instead of turning it
// into a hint.
test('a row edited in place keeps its value at hand', async () => {
  const { input } = showRow({ modelValue: 5, enableTempValue: false, maxLength: 3 })
  input.focus()
  await nextTick()
  expect([input.value, input.maxLength]).toEqual(['5', 3])
})

test('Enter confirms, unless it ends the choice of a word; in a memo it begins a line', () => {
  const enter = (told: object = {}) =>
    Object.assign(new KeyboardEvent('keydown', { key: 'Enter' }), told)
  const row = showRow({ focus: true })
  expect(document.activeElement).toBe(row.input)
  // The first two mark a key that an input method uses up; the plain Enter alone confirms.
  for (const told of [{ isComposing: true }, { keyCode: 229 }, {}]) {
    row.input.dispatchEvent(enter(told))
  }
  expect(row.heard.mock.calls).toEqual([['onInputConfirm']])

  const memo = showRow({ isTextarea: true })
  memo.input.dispatchEvent(enter())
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
  // The row reports the held 80 for both signs and leaves the new quantity to the listener.
  expect(heard.mock.calls).toEqual([
    ['onOnTailTap', '箱数'],
    ['onOnTailTap2', '追加'],
    ['onInputPlusOrMinus', { type: 'minus', value: 80 }],
    ['onInputPlusOrMinus', { type: 'plus', value: 80 }],
  ])
  expect(textsOf('label')).toEqual(['数       量'])
})

test('it takes the focus when shown, and never back from another input', async () => {
  const { props, input } = showRow({ modelValue: 5, focus: true })
  await nextTick()
  expect(document.activeElement).toBe(input)
  input.blur()
  // The boxes are typed there, and the pieces follow.
  props.modelValue = 60
  await nextTick()
  expect(document.activeElement).not.toBe(input)
})

test.each([
  [false, '12'],
  [true, 5],
])(
  'a quantity typed too early goes in, unless the field is disabled: %o',
  async (disabled, held) => {
    // The second bringTyped takes the place of the first, so forgetting the first afterwards must
    // not drop the "12".
    const left = typeAhead(() => true)
    bringTyped(left)
    const ahead = typeAhead(() => true)
    ahead.text = '12'
    bringTyped(ahead)
    // On a screen that was left before its goods had been found.
    forgetTyped(left)
    // The row has to get hold of the text while mounting, because it is forgotten before the next
    // tick.
    const { props } = showRow({ modelValue: 5, focus: true, disabled })
    // Some screens are done as soon as their dialog opens.
    forgetTyped(ahead)
    await nextTick()
    expect(props.modelValue).toBe(held)
  },
)
