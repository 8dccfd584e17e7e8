import type { Scanner } from '../services'

/** Milliseconds. Scanners need a few for each character, hands take longer. */
const LONGEST_GAP = 50
const SHORTEST_CODE = 4

/** A scanner on USB or Bluetooth types its codes like a keyboard, and ends each with Enter. */
export const keyboardScanner: Scanner = {
  listen(heard) {
    let typed = ''
    let lastKey = -Infinity
    let leaveField: () => void = () => undefined

    function hear(event: KeyboardEvent) {
      if (event.timeStamp - lastKey > LONGEST_GAP) {
        typed = ''
        leaveField = restorer(event.target)
      }
      lastKey = event.timeStamp
      if (event.key.length === 1) typed += event.key
      if (event.key !== 'Enter' || typed.length < SHORTEST_CODE) return
      // Enter would press the button that has the focus, or confirm a quantity of 13 digits.
      event.preventDefault()
      event.stopImmediatePropagation()
      leaveField()
      heard(typed)
      typed = ''
    }

    addEventListener('keydown', hear, true)
    return () => removeEventListener('keydown', hear, true)
  },
}

/** Gives the text field that the scanner types into its present text back. */
function restorer(field: EventTarget | null) {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement))
    return () => undefined
  const { value } = field
  return () => {
    field.value = value
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
}
