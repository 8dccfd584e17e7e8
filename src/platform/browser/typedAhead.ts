import { dialogState } from './dialogs'
import { SHORTEST_CODE, undoneByCode } from './scanner'

/**
 * The quantity that is typed after a scan, while its goods is still looked up: on terminals with keys
 * nobody waits for the dialog. The first digits would be lost, or get into the search.
 */
export interface TypedAhead {
  text: string
  /** Enter came, too. */
  isEntered: boolean
  /** Its dialog may still open. */
  isExpected: () => boolean
}

const QUANTITY_KEY = /^([\d.]|Backspace|Enter)$/
/** What is typed there is meant for it. The search has the focus while goods are scanned. */
const FIELDS = 'input:not([type=search]), textarea, select'

/** Since the last scan. */
let latest: TypedAhead | undefined
/** For the goods that is being booked. */
let due: TypedAhead | undefined
/** Since the last scan. */
let hasTapped = false

/** What is typed from now on belongs to the scan that has just come. */
export function typeAhead(isExpected: () => boolean): TypedAhead {
  hasTapped = false
  latest = { text: '', isEntered: false, isExpected }
  return latest
}

/** While a goods is being booked, the next field that takes the focus by itself gets its quantity. */
export const bringTyped = (ahead?: TypedAhead) => void (due = ahead)

/** Types what came too early for this field into it. Tells whether it is confirmed, too. */
export function takeTyped(field: HTMLInputElement): boolean {
  const ahead = due
  due = undefined
  if (latest === ahead) latest = undefined
  if (!ahead?.text) return false
  // Enter ended it. What is being typed since is something else.
  if (!ahead.isEntered) undoneByCode(field)
  field.value = ahead.text
  field.dispatchEvent(new Event('input'))
  const mayBeCode = ahead.text.length >= SHORTEST_CODE && !ahead.text.includes('.')
  // Whoever meant a number presses Enter again, and whatever else is typed replaces it.
  if (ahead.isEntered && mayBeCode) field.select()
  return ahead.isEntered && !mayBeCode
}

// After the scanner, which keeps the end of a code to itself.
addEventListener('keydown', holdKey, true)
addEventListener('pointerdown', noteTap, true)

function noteTap() {
  const { loading, modal, sheet } = dialogState
  hasTapped = true
  // It may open the dialog of another goods, but not while the loading indicator takes all taps.
  if (!loading || modal || sheet) latest = due = undefined
}

function holdKey(event: KeyboardEvent) {
  const { key, target } = event
  const ahead = latest
  if (!ahead?.isExpected() || !QUANTITY_KEY.test(key)) return
  if ((target as Element).matches(FIELDS)) return
  const { text, isEntered } = ahead
  undoneByCode(ahead, () => Object.assign(ahead, { text, isEntered }))
  if (hasTapped && key !== 'Enter') {
    // Digits on both sides of a tap may be meant for two goods.
    if (!isEntered) ahead.text = ''
    latest = undefined
    return
  }
  event.preventDefault()
  if (isEntered) return
  if (key === 'Enter') ahead.isEntered = text !== ''
  else ahead.text = key === 'Backspace' ? text.slice(0, -1) : text + key
}
