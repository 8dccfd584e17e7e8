import { nextTick } from 'vue'
import { dialogState } from './dialogs'
import { LONGEST_GAP, SHORTEST_CODE, undoneByCode } from './scanner'

/**
 * The quantity that is typed after a scan, while its goods is still looked up: on terminals with keys
 * nobody waits for the dialog. What is typed counts as if each dialog had opened at once.
 */
export interface TypedAhead {
  text: string
  /** Enter came, too. */
  isEntered: boolean
  /** Its dialog may still open. */
  isExpected: () => boolean
}

const TEXT_KEY = /^(.|Backspace|Enter)$/u
const QUANTITY_KEY = /^([\d.]|Backspace|Enter)$/
/** What is typed there is meant for it. The search has the focus while goods are scanned. */
const FIELDS = 'input:not([type=search]), textarea, select'

/** In their order. */
let scans: TypedAhead[] = []
/** The one whose goods is being booked. */
let due: TypedAhead | undefined

/** Gets all of the number or code that is being typed; without one, the field that has the focus does. */
let taker: TypedAhead | undefined
let lastKey = -Infinity
/** Gets the rest of what was begun elsewhere, when a dialog has taken the focus meanwhile. */
const NOBODY: TypedAhead = { text: '', isEntered: true, isExpected: () => false }

function endTyping() {
  taker = undefined
  lastKey = -Infinity
}

/** Begins with each scan. */
export function typeAhead(isExpected: () => boolean): TypedAhead {
  const ahead = { text: '', isEntered: false, isExpected }
  scans.push(ahead)
  endTyping()
  return ahead
}

/**
 * Until the returned function is called, when the goods has been booked, the next field that takes the
 * focus by itself gets its quantity.
 */
export function bringTyped(ahead: TypedAhead): () => void {
  due = ahead
  return () => forget(ahead)
}

function forget(ahead?: TypedAhead) {
  scans = scans.filter((scan) => scan !== ahead)
  if (due === ahead) due = undefined
}

/** Types what came too early for this field into it. Tells whether it is confirmed, too. */
export async function takeTyped(field: HTMLInputElement): Promise<boolean> {
  const ahead = due
  forget(ahead)
  taker = ahead && taker === ahead ? undefined : (taker ?? NOBODY)
  // Until its number has given way to the hint. By then, the goods may count as booked.
  await nextTick()
  // Enter ended it. What is being typed since is something else.
  if (!ahead?.isEntered) undoneByCode(field)
  if (!ahead?.text) return false
  field.value = ahead.text
  field.dispatchEvent(new Event('input'))
  const mayBeCode = ahead.text.length >= SHORTEST_CODE && !ahead.text.includes('.')
  // Whoever meant a number presses Enter again, and whatever else is typed replaces it.
  if (ahead.isEntered && mayBeCode) field.select()
  return ahead.isEntered && !mayBeCode
}

// After the scanner, which keeps the end of a code to itself.
addEventListener('keydown', holdKey, true)
addEventListener('pointerdown', forgetScans, true)

/** A tap may open the dialog of another goods, unless the loading indicator takes it. */
function forgetScans() {
  const { loading, modal, sheet } = dialogState
  if (loading && !modal && !sheet) return
  forget(due)
  // What waits behind an open dialog still gets its own.
  if (scans.some((scan) => scan.isExpected())) scans = []
  endTyping()
}

function holdKey(event: KeyboardEvent) {
  const { key, timeStamp } = event
  if (!TEXT_KEY.test(key)) return
  const goesOn = taker && timeStamp - lastKey < LONGEST_GAP
  if (!goesOn) taker = takerOf(event)
  const ahead = taker
  if (key === 'Enter') endTyping()
  else lastKey = timeStamp
  if (!ahead) return
  event.preventDefault()
  event.stopPropagation()
  const { text, isEntered } = ahead
  undoneByCode(ahead, () => Object.assign(ahead, { text, isEntered }))
  if (isEntered || !QUANTITY_KEY.test(key)) return
  if (key === 'Enter') ahead.isEntered = text !== ''
  else ahead.text = key === 'Backspace' ? text.slice(0, -1) : text + key
}

/** A slow hand goes on with its number. A new one is for the first scan that has none. */
function takerOf({ key, target }: KeyboardEvent): TypedAhead | undefined {
  if (!QUANTITY_KEY.test(key) || (target as Element).matches(FIELDS)) return undefined
  const open = scans.filter((scan) => scan.isExpected())
  return open.find((scan) => scan === taker) ?? open.find(({ text }) => !text) ?? open.at(-1)
}
