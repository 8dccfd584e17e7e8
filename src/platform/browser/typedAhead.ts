import { LONGEST_GAP, SHORTEST_CODE, undoneByCode } from './scanner'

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

const TEXT_KEY = /^(.|Backspace|Enter)$/u
const QUANTITY_KEY = /^([\d.]|Backspace|Enter)$/
/** What is typed there is meant for it. The search has the focus while goods are scanned. */
const FIELDS = 'input:not([type=search]), textarea, select'

/** Takes what is typed for a field that has lost the focus. */
const NOTHING: TypedAhead = { text: '', isEntered: true, isExpected: () => false }

/** The scans whose dialogs may still open, in their order. */
let scans: TypedAhead[] = []
/** What is being typed belongs to this one. */
let current: TypedAhead | undefined
/** Unless Enter, a scan or a tap has ended what was being typed. */
let lastKey = -Infinity
/** For the goods that is being booked. */
let due: TypedAhead | undefined

/** What is typed from now on belongs to the first scan that has no quantity yet, as its dialog would. */
export function typeAhead(isExpected: () => boolean): TypedAhead {
  const ahead = { text: '', isEntered: false, isExpected }
  scans.push(ahead)
  forgetKeys()
  return ahead
}

function forgetKeys() {
  current = undefined
  lastKey = -Infinity
}

/** While a goods is being booked, the next field that takes the focus by itself gets its quantity. */
export function bringTyped(ahead?: TypedAhead) {
  scans = scans.filter((scan) => scan !== due)
  due = ahead
}

/** Types what came too early for this field into it. Tells whether it is confirmed, too. */
export function takeTyped(field: HTMLInputElement): boolean {
  const ahead = due
  bringTyped()
  // Whoever is typing something else doesn't mean this field, to the end of that.
  current = ahead && current === ahead ? undefined : (current ?? NOTHING)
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
// It may open the dialog of another goods.
addEventListener('pointerdown', forgetScans, true)

function forgetScans() {
  scans = []
  due = undefined
  forgetKeys()
}

function holdKey(event: KeyboardEvent) {
  const { key, timeStamp } = event
  if (!TEXT_KEY.test(key)) return
  const goesOn = timeStamp - lastKey < LONGEST_GAP
  const ahead = (goesOn && current) || scanFor(event)
  current = key === 'Enter' ? undefined : ahead
  lastKey = key === 'Enter' ? -Infinity : timeStamp
  if (!ahead) return
  event.preventDefault()
  event.stopPropagation()
  const { text, isEntered } = ahead
  undoneByCode(ahead, () => Object.assign(ahead, { text, isEntered }))
  if (isEntered || !QUANTITY_KEY.test(key)) return
  if (key === 'Enter') ahead.isEntered = text !== ''
  else ahead.text = key === 'Backspace' ? text.slice(0, -1) : text + key
}

function scanFor({ key, target }: KeyboardEvent): TypedAhead | undefined {
  if (!QUANTITY_KEY.test(key) || (target as Element).matches(FIELDS)) return undefined
  const open = scans.filter((scan) => scan.isExpected())
  return open.find((scan) => scan === current) ?? open.find(({ text }) => !text) ?? open.at(-1)
}
