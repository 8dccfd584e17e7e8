import { nextTick } from 'vue'
import { isAsking } from '../questions'
import type { Screen } from '../screens/screen'
import { topScreen } from '../screens/stack'
import { LONGEST_GAP, undoneByCode } from './scanner'
import { forgetTap } from './taps'

/**
 * What is typed after a scan or a search before its dialog has opened: on terminals with keys nobody
 * waits for it. All comes out as if each dialog had opened at once.
 */
export interface TypedAhead {
  text: string
  /** By Enter, or by the next scan. */
  hasEnded: boolean
  /** It follows a search by hand, since when no dialog has taken the focus from the search. */
  isSearch: boolean
  /** Its dialog may still open. */
  isExpected: () => boolean
}

const TEXT_KEY = /^(.|Backspace|Enter)$/u
/** What is typed there is meant for it. The search has the focus while goods are scanned, too. */
const FIELDS = 'input:not([type=search]), textarea, select, [aria-modal] button'
const SEARCHES = 'input[type=search]'
/** Whoever meant a number presses Enter again. */
const MAY_BE_CODE = /^\d{5,}$/

/** In the order of their scans. */
let all: TypedAhead[] = []
/** Its goods is being booked on this screen. */
let due: { ahead: TypedAhead; screen?: Screen } | undefined

/** Gets all of the number or code that is being typed; without one, the field that has the focus does. */
let taker: TypedAhead | undefined
let lastKey = -Infinity
/** Gets the rest of what was begun elsewhere, when a dialog has taken the focus meanwhile. */
const NOBODY: TypedAhead = { text: '', hasEnded: true, isSearch: false, isExpected: () => false }

/** The next key begins something new. */
const endTyping = () => void (lastKey = -Infinity)

/** Begins with each scan and search. */
export function typeAhead(isExpected: () => boolean, isSearch = false): TypedAhead {
  for (const ahead of all) {
    // Whoever scans on behind a question about a goods has no number for that.
    const isGivenUp = isAsking.value && ahead === due?.ahead
    ahead.hasEnded ||= ahead.text !== '' || isGivenUp
  }
  const ahead = { text: '', hasEnded: false, isSearch, isExpected }
  all.push(ahead)
  endTyping()
  return ahead
}

/** The next field of this screen that takes the focus by itself gets it. */
export function bringTyped(ahead: TypedAhead) {
  due = { ahead, screen: topScreen() }
}

/** Its goods has been booked, or its screen was left. */
export function forgetTyped(ahead: TypedAhead) {
  all = all.filter((one) => one !== ahead)
  if (due?.ahead === ahead) due = undefined
}

/** Types what came too early for this field into it. Tells whether it is confirmed, too. */
export async function takeTyped(field: HTMLInputElement): Promise<boolean> {
  if (!due || due.screen !== topScreen()) return false
  const { ahead } = due
  forgetTyped(ahead)
  for (const other of all) other.isSearch = false
  taker = taker === ahead && !ahead.hasEnded ? undefined : (taker ?? NOBODY)
  // Until its number has given way to the hint.
  await nextTick()
  if (!ahead.text) return false
  undoneByCode(field, () => write(field, ahead.text, 'historyUndo'))
  write(field, ahead.text)
  const isConfirmed = ahead.hasEnded && !MAY_BE_CODE.test(ahead.text)
  // Whoever has typed it means "确定", even if the loading indicator took a tap there before.
  if (!isConfirmed) forgetTap()
  return isConfirmed
}

function write(field: HTMLInputElement, text: string, inputType?: string) {
  field.value = text
  field.dispatchEvent(new InputEvent('input', { inputType }))
}

// After the scanner, which keeps the end of a code to itself.
addEventListener('keydown', holdKey, true)
addEventListener('pointerdown', endTyping, true)

function holdKey(event: KeyboardEvent) {
  const { code, ctrlKey, metaKey, timeStamp } = event
  // Chinese keyboards make something else of it, and don't always say what.
  const key = code === 'Period' ? '.' : event.key
  if (ctrlKey || metaKey || !TEXT_KEY.test(key)) return
  if (!taker || timeStamp - lastKey >= LONGEST_GAP) taker = takerOf(event)
  const ahead = taker
  if (key === 'Enter') endTyping()
  else lastKey = timeStamp
  if (!ahead) return
  event.preventDefault()
  event.stopPropagation()
  if (ahead.hasEnded) return
  const { text } = ahead
  undoneByCode(ahead, () => (ahead.text = text))
  if (key === 'Enter') ahead.hasEnded = text !== ''
  else ahead.text = key === 'Backspace' ? text.slice(0, -1) : text + key
}

/** The first that hasn't ended. Once all have, nobody waits for what is typed. */
function takerOf({ target }: KeyboardEvent): TypedAhead | undefined {
  const expected = all.filter((ahead) => ahead.isExpected())
  const fields = expected.some(({ isSearch }) => isSearch) ? `${FIELDS}, ${SEARCHES}` : FIELDS
  if ((target as Element).matches(fields)) return undefined
  return expected.find(({ hasEnded }) => !hasEnded) ?? expected.at(-1)
}
