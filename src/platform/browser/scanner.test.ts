import { afterEach, expect, test, vi } from 'vitest'
import { keyboardScanner } from './scanner'

afterEach(() => document.body.replaceChildren())

/** Types the keys with this pause between them, and tells whether Enter went through. */
function type(target: EventTarget, keys: string[], pause: number) {
  return keys.every((key, index) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    Object.defineProperty(event, 'timeStamp', { value: 1000 + index * pause })
    const goesThrough = target.dispatchEvent(event)
    if (target instanceof HTMLInputElement && key.length === 1) target.value += key
    return goesThrough
  })
}

test.each([
  ['a scanner', ['6', '9', '0', '1', 'Shift', 'A', 'Enter'], 10, ['6901A'], false],
  ['a hand', ['6', '9', '0', '1', 'Enter'], 90, [], true],
  ['a quick Enter', ['1', '2', 'Enter'], 10, [], true],
])('%s', (_, keys, pause, codes, goesThrough) => {
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  expect(type(document.body, keys, pause)).toBe(goesThrough)
  stop()
  type(document.body, keys, pause)
  expect(hear.mock.calls.flat()).toEqual(codes)
})

test('a code scanned into a field leaves the field as it was', () => {
  const field = document.body.appendChild(document.createElement('input'))
  const heardByField = vi.fn()
  field.value = '12'
  field.addEventListener('keydown', ({ key }) => key === 'Enter' && heardByField())
  field.addEventListener('input', () => heardByField(field.value))
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  type(field, [...'6901234567892', 'Enter'], 5)
  stop()
  expect(hear).toHaveBeenCalledWith('6901234567892')
  expect(heardByField.mock.calls).toEqual([['12']])
})
