import { nextTick } from 'vue'
import { vi } from 'vitest'
import type { Backend } from '../../../backend/server'
import { open, pause, relaunch, type Options } from '@/common/wxp'
import { dialogState } from '@/platform/browser/dialogs'

const HOME = 'pages/home/home'

/** Opens a screen above the home screen, and waits until it shows this text. */
export async function openScreen(route: string, options: Options, text: string) {
  relaunch(HOME)
  open(route, options)
  // The screen before has to go first.
  await nextTick()
  await shown(text)
}

const topOne = () => [...document.querySelectorAll<HTMLElement>('.screen')].at(-1)

export const shown = (text: string) => vi.waitUntil(() => topOne()?.textContent.includes(text))

export function rowOf(label: string): Element | undefined {
  const rows = [...(topOne()?.querySelectorAll('.qv-form-row') ?? [])]
  const nameOf = (row: Element) => row.querySelector('label')?.textContent.replace('*', '').trim()
  return rows.find((row) => nameOf(row) === label)
}

/** The field with this label. */
export function field(label: string): HTMLInputElement {
  const input = rowOf(label)?.querySelector('input')
  if (!input) throw new Error(`No field: ${label}`)
  return input
}

/** Types into a field, and leaves it. */
export async function enter(label: string, text: string) {
  const input = field(label)
  input.dispatchEvent(new Event('focus'))
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
  input.dispatchEvent(new Event('blur'))
  await nextTick()
}

/** Waits for the next question or message, and confirms it. */
export async function confirmed(): Promise<string> {
  await vi.waitUntil(() => dialogState.modal)
  const { modal } = dialogState
  modal?.answer(true)
  // Until the screen takes taps again.
  await pause(0)
  return modal?.content ?? ''
}

/** What was sent to calls whose path ends like this. */
export const sentTo = ({ received }: Backend, path: string) =>
  received.filter((one) => one.path.endsWith(path)).map(({ params }) => params)
