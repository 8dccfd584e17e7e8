/*
 * Checks the form row as a text field, a switch and a picker. Some tests hold the value in the
 * props that showWidget returns; others render the row from a ref of their own, to play a screen
 * that converts or replaces what it is given. For the field, the text in the input and the value
 * in the model are checked apart, since they may differ while something is being typed.
 */
import { h, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '../shared/testing'
import { useFieldCheck } from '../shared/useFieldCheck'
import QvFormRow from './qv-form-row.vue'

function theInput() {
  const input = document.querySelector('input')
  if (!input) throw new Error('The row has no input')
  const type = async (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
    await nextTick()
  }
  return { input, type }
}

test('the first key replaces the old price, which the screen keeps until then', async () => {
  const onBlur = vi.fn()
  const { props } = showWidget(QvFormRow, { modelValue: 12.5, enableTempValue: true, onBlur })
  const { input, type } = theInput()
  input.focus()
  await nextTick()
  // Focus alone moves the price to the placeholder and tells the model nothing.
  expect([input.value, input.placeholder, props.modelValue]).toEqual(['', '12.5', 12.5])
  input.blur()
  await nextTick()
  expect([input.value, props.modelValue]).toEqual(['12.5', 12.5])

  input.focus()
  await type('13')
  input.blur()
  expect(props.modelValue).toBe('13')
  // Blur hands out text both times, even for the untouched number 12.5.
  expect(onBlur.mock.calls).toEqual([['12.5'], ['13']])

  input.focus()
  // Clearing after a key is meant, so the old price doesn't come back as it does for an untouched
  // field.
  await type('9')
  await type('')
  input.blur()
  await nextTick()
  expect([input.value, props.modelValue]).toEqual(['', ''])
})

test('decimals can be typed where the screen keeps a number, and other changes show at once', async () => {
  const price = ref(1)
  showWidget(() =>
    h(QvFormRow, {
      modelValue: price.value,
      'onUpdate:modelValue': (text) => (price.value = Number(text)),
    }),
  )
  const { input, type } = theInput()
  input.focus()
  // The screen turns "2." into 2. Writing that back would swallow the point, so the row keeps its
  // text while both mean the same number; 13.9 doesn't, and replaces it.
  await type('2.')
  expect(input.value).toBe('2.')
  price.value = 13.9
  await nextTick()
  expect(input.value).toBe('13.9')
})

test('a code shows that was scanned into its field', async () => {
  const code = ref('')
  showWidget(() =>
    h(QvFormRow, {
      modelValue: code.value,
      'onUpdate:modelValue': (text) => (code.value = String(text)),
    }),
  )
  const { input, type } = theInput()
  input.focus()
  await type('690100')
  // The scanner takes back what it typed, and the screen hears of the code.
  input.value = ''
  input.dispatchEvent(new InputEvent('input', { inputType: 'historyUndo' }))
  // The code is the same as the one typed before, all within one tick, so a row that waited for a
  // changed prop would leave the field empty.
  code.value = '690100'
  await nextTick()
  await nextTick()
  expect(input.value).toBe('690100')
})

// A refused text reaches the screen as an empty string and makes the check fail. Numbers stay
// text, which keeps the leading zero of "0571".
test.each([
  ['digit', '１２，５', '12.5', true],
  ['digit', '12,', '12', true],
  ['digit', '5a', '', false],
  ['number', '0571', '0571', true],
  ['number', '1.5', '', false],
  ['text', '5a', '5a', true],
])('a field for %s given "%s" holds "%s"', async (inputType, typed, value, isSound) => {
  let check = () => false
  const held = ref('')
  showWidget({
    setup() {
      // Called in the setup of the component around the row, and handed out so that the test can
      // run it after typing.
      check = useFieldCheck()
      return () =>
        h(QvFormRow, {
          inputType: inputType as 'text',
          leftValue: '售价',
          modelValue: held.value,
          'onUpdate:modelValue': (text) => (held.value = String(text)),
        })
    },
  })
  const { input, type } = theInput()
  input.focus()
  await type(typed)
  expect([held.value, check()]).toEqual([value, isSound])
})

// A decimal field marks its whole text, 0 to 8 for "10000.55", so that the next key replaces it. A
// whole-number field puts the caret at the end, 11. Disabled and text fields leave it at 0.
test.each([
  [{ inputType: 'digit', modelValue: '10000.55' }, [0, 8]],
  [{ inputType: 'number', modelValue: '13905718123' }, [11, 11]],
  [{ inputType: 'digit', modelValue: '24', inputDisable: true }, [0, 0]],
  [{ inputType: 'text', modelValue: '24' }, [0, 0]],
])('a first tap before the text of %j marks %j', (given, marked) => {
  showWidget(QvFormRow, given)
  const { input } = theInput()
  input.focus()
  input.setSelectionRange(0, 0)
  input.click()
  expect([input.selectionStart, input.selectionEnd]).toEqual(marked)
})

test('a switch reports its change, and a disabled one only the tap', async () => {
  const heard = { onOnSwitchChange: vi.fn(), onOnRightTap: vi.fn() }
  const { props } = showWidget(QvFormRow, { type: 'switch', ...heard })
  await tap('[role=switch]')
  expect(heard.onOnSwitchChange.mock.calls).toEqual([[true]])
  expect(heard.onOnRightTap).not.toHaveBeenCalled()
  heard.onOnSwitchChange.mockClear()
  await tap('label')
  // True again, not false: reporting a change doesn't turn the switch by itself.
  expect(heard.onOnSwitchChange.mock.calls).toEqual([[true]])

  props.clickDisable = true
  await nextTick()
  await tap('[role=switch]')
  // Still the one call from the label, so the disabled switch has added none.
  expect(heard.onOnSwitchChange).toHaveBeenCalledOnce()
  expect(heard.onOnRightTap).toHaveBeenCalledOnce()
})

test('a picker opens only when it may, and hands back another index with its tag', async () => {
  const heard = { onOnPickerChange: vi.fn(), onOnRightTap: vi.fn() }
  const range = [{ Name: '总部' }, { Name: '人民路店' }]
  // The value is an index into range, so the second branch is chosen at first.
  const pickAttr = { range, 'range-key': 'Name', value: 1, 'data-type': 'branch' }
  const { props } = showWidget(QvFormRow, {
    type: 'picker',
    pickAttr: { ...pickAttr, disabled: true },
    ...heard,
  })
  await tap('button')
  expect(textsOf('.van-picker')).toEqual([])

  props.pickAttr = pickAttr
  await nextTick()
  await tap('button')
  expect(textsOf('.van-picker-column__item')).toEqual(['总部', '人民路店'])
  await tap('确定')
  // Confirming the index that was already chosen reports nothing.
  expect(heard.onOnPickerChange).not.toHaveBeenCalled()
  await tap('button')
  await tap('总部')
  await tap('确定')
  expect(heard.onOnPickerChange.mock.calls).toEqual([[0, 'branch']])
  // The taps in the pop-up are none on the row.
  expect(heard.onOnRightTap).toHaveBeenCalledTimes(3)
})
