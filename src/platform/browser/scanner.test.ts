/*
 * Types codes and numbers into the page at chosen paces and checks which of them the scanner takes
 * for scans. The listener must hear a scan once and whole, and its Enter must not reach the page,
 * while typing by hand passes through. The scanner keeps its state in its module across tests;
 * each sequence ends with Enter, which makes the next key a new beginning.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { keyboardScanner } from './scanner'

afterEach(() => document.body.replaceChildren())

/**
 * Types the keys, each so many milliseconds after the one before, and tells whether Enter went
 * through.
 */
function type(keys: string[], pauseBefore: (index: number) => number, isHeld = false) {
  let timeStamp = 1000
  // Stops at the first key that was held back. For a scan that is the Enter at the end, so false
  // means that a code was recognised.
  return keys.every((key, index) => {
    timeStamp += pauseBefore(index)
    const event = new KeyboardEvent('keydown', {
      key,
      bubbles: true,
      cancelable: true,
      repeat: isHeld && index > 0 && key !== 'Enter',
    })
    // An event's own time can't be set through its constructor, so a property on the object hides
    // it.
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    const target = document.activeElement ?? document.body
    const goesThrough = target.dispatchEvent(event)
    // Events made by script type nothing, so the text is added here, and only after the key
    // handlers have run, as in a browser.
    if (target instanceof HTMLInputElement && key.length === 1) {
      target.value += key
      target.dispatchEvent(new Event('input'))
    }
    return goesThrough
  })
}

const steady = (pause: number) => () => pause
const stopping = (stopAt: number, stop: number) => (index: number) => (index === stopAt ? stop : 8)

// The middle gap decides. With 20161 the gaps are 400, 8, 8, 8 and 8, whose middle is 8, within
// the scanner's 50. At 120 only a number of eight digits or more passes, for which up to 150 is
// allowed.
test.each<[string, string, (index: number) => number, boolean]>([
  ['a scanner', '6901A', steady(10), true],
  ['a slow scanner', '6901234567892', steady(120), true],
  ['a scanner that stops shortly', '20161', stopping(1, 400), true],
  ['a scanner that stops for long', '6901234567892', stopping(2, 1500), true],
  ['a hand', '1200', steady(90), false],
  ['a slow hand', '13800138000', steady(200), false],
  ['a quick Enter', '12', steady(10), false],
])('%s', (_, code, pause, isScan) => {
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  expect(type([...code, 'Enter'], pause)).toBe(!isScan)
  stop()
  type([...code, 'Enter'], pause)
  expect(hear.mock.calls).toEqual(isScan ? [[code]] : [])
})

test('whoever begins to listen within a code hears all of it', () => {
  const hear = vi.fn()
  let stop: (() => void) | undefined
  type([...'6901000003005', 'Enter'], (index) => {
    // Five digits have gone by before anybody listens, and still the code must arrive with all
    // thirteen.
    if (index === 5) stop = keyboardScanner.listen(hear)
    return 8
  })
  stop?.()
  expect(hear.mock.calls).toEqual([['6901000003005']])
})

test('a key that is held down is no scanner', () => {
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  // At 30 ms the eight digits would pass for a scan by their pace alone; only the repeat flag
  // tells them apart.
  type([...'11111111', 'Enter'], steady(30), true)
  stop()
  expect(hear).not.toHaveBeenCalled()
})

test('what was typed by hand is no part of the code that follows', () => {
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  // Delete cuts off the 3. Then 1 and 2 come 140 ms apart, too slow for a scanner, so the 700 ms
  // before the 6 exceed the 500 allowed to a hand and begin a new code.
  type(
    ['3', 'Delete', ...'126901234567892', 'Enter'],
    (index) => [0, 140, 20, 140, 700][index] ?? 8,
  )
  stop()
  expect(hear.mock.calls).toEqual([['6901234567892']])
})

test.each([
  ['a quantity is no part of the code that follows', '12', 2, 300, 8],
  ['a slow code stays whole', '', 2, 120, 120],
  ['so does one that falters', '', 5, 300, 120],
])('after a tap, %s', (_, quantity, tapped, pause, pace) => {
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  // The tap comes just before the key at that index. After "12", fewer than four characters, a gap
  // of 300 exceeds 150 and begins anew. A gap of 120 doesn't, nor does one of 300 once five digits
  // are there.
  type([...quantity, ...'6901234567892', 'Enter'], (index) => {
    if (index !== tapped) return pace
    dispatchEvent(new Event('pointerdown'))
    return pause
  })
  stop()
  expect(hear.mock.calls).toEqual([['6901234567892']])
})

test('a scan leaves all fields as they were, also one that took the focus meanwhile', () => {
  const [first, second] = ['12', '510'].map((value) => {
    const field = document.body.appendChild(document.createElement('input'))
    field.value = value
    return field
  })
  const heardByField = vi.fn()
  second?.addEventListener('keydown', ({ key }) => key === 'Enter' && heardByField())
  first?.focus()
  // The field holds "12", so the fourth digit of the code makes six characters and moves the
  // focus. The remaining digits land in the second field, and both have to be restored.
  first?.addEventListener('input', () => first.value.length === 6 && second?.focus())
  second?.setSelectionRange(1, 3)
  const hear = vi.fn()
  const stop = keyboardScanner.listen(hear)
  type([...'6901234567892', 'Enter'], steady(5))
  stop()
  expect([hear.mock.calls, first?.value, second?.value]).toEqual([[['6901234567892']], '12', '510'])
  // Setting a field's value loses its selection, so this shows that the marked part was marked
  // again.
  expect([second?.selectionStart, second?.selectionEnd]).toEqual([1, 3])
  expect(heardByField).not.toHaveBeenCalled()
})
