import type { Scanner } from '../services'

// Milliseconds from one key to the next.
/** Scanners need a few, hands take longer. */
const SCANNER_PACE = 50
/** Nobody types a number of eight digits and more as fast as the slowest scanners do. */
const SLOWEST_PACE = 150
/** It takes a hand longer to change from the keys to the scanner. */
export const LONGEST_GAP = 500
/** For as long as this a scanner may stop within a code, when its radio link falters. */
const LONGEST_BREAK = 2000

const SCANNER_KEY = /^(.|Shift|Enter)$/u
export const SHORTEST_CODE = 4
const LONG_NUMBER = /^\d{8,}$/

let hearCode: ((code: string) => void) | undefined
let typed = ''
let gaps: number[] = []
let lastKey = -Infinity
let hasTapped = false
/** Give whatever was typed into its text back. Focus may move within a code. */
const restorers = new Map<object | null, () => void>()

/** A scanner on USB or Bluetooth types its codes like a keyboard, and ends each with Enter. */
export const keyboardScanner: Scanner = {
  listen(heard) {
    hearCode = heard
    return () => {
      if (hearCode === heard) hearCode = undefined
    }
  },
}

// All the time: a screen may open within a code, of which half would be another one.
addEventListener('keydown', hearKey, true)
addEventListener('pointerdown', () => void (hasTapped = true), true)

function hearKey(event: KeyboardEvent) {
  // Only hands correct themselves, and a key that they hold down comes as fast as a scanner's.
  if (event.repeat || !SCANNER_KEY.test(event.key)) return void (lastKey = -Infinity)
  const gap = event.timeStamp - lastKey
  // Two digits of a quick hand come as fast as a scanner's, but then it taps a button.
  const isScanning = !hasTapped && paceOf(gaps) <= SCANNER_PACE
  // From the keys to a button and on to the scanner takes a hand longer than a slow code pauses.
  const isQuantity = hasTapped && typed.length < SHORTEST_CODE && gap > SLOWEST_PACE
  hasTapped = false
  if (isQuantity || gap > (isScanning ? LONGEST_BREAK : LONGEST_GAP)) begin()
  else gaps.push(gap)
  lastKey = event.timeStamp
  undoneByCode(event.target)
  if (event.key.length === 1) typed += event.key
  if (event.key === 'Enter') end(event)
}

function begin() {
  typed = ''
  gaps = []
  restorers.clear()
}

function end(event: KeyboardEvent) {
  const slowest = LONG_NUMBER.test(typed) ? SLOWEST_PACE : SCANNER_PACE
  if (hearCode && typed.length >= SHORTEST_CODE && paceOf(gaps) <= slowest) {
    // Enter would press the button that has the focus, or confirm a quantity of 13 digits.
    event.preventDefault()
    event.stopImmediatePropagation()
    for (const restore of restorers.values()) restore()
    hearCode(typed)
  }
  lastKey = -Infinity
}

/** What is being typed into this is taken back if it turns out to be part of a code. */
export function undoneByCode(target: object | null, undo = restorer(target)) {
  if (!restorers.has(target)) restorers.set(target, undo)
}

/** The middle one, which a few breaks don't change. */
function paceOf(pauses: number[]): number {
  return pauses.toSorted((a, b) => a - b)[pauses.length >> 1] ?? Infinity
}

/** Gives a text field its present text back, as if the operator undid what was typed since. */
function restorer(field: object | null) {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement))
    return () => undefined
  const { value, selectionStart, selectionEnd } = field
  const isMarked = selectionStart !== selectionEnd
  return () => {
    field.value = value
    field.dispatchEvent(new InputEvent('input', { inputType: 'historyUndo', bubbles: true }))
    // The next key is to replace the same as before.
    if (isMarked && field === document.activeElement)
      field.setSelectionRange(selectionStart, selectionEnd)
  }
}
