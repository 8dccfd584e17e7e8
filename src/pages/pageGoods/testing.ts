import { nextTick, type Component } from 'vue'
import { vi } from 'vitest'
import { currentRoute } from '@/common/wxp'
import { showScreens, tap } from '@/components2/shared/testing'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import type { Dialogs } from '@/platform/services'

/** Answers every question with yes, unless a test says otherwise. */
export const modal = vi.fn<Dialogs['modal']>(async () => true)
export const toast = vi.fn<Dialogs['toast']>()

/** What the operator has been told and asked since the last look; waits for the first word. */
export async function told(): Promise<string[]> {
  await vi.waitUntil(() => modal.mock.calls.length > 0)
  const texts = modal.mock.calls.map(([{ title, content }]) => title || content)
  modal.mockClear()
  return texts
}

/** Shows the app with these screens. */
export function runScreens(screens: Record<string, Component>) {
  showScreens(screens)
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal, toast } })
  // Buttons ignore a second tap for a while.
  vi.useFakeTimers({ toFake: ['Date'] })
}

/** Notes wait for those before them. */
export const isToasted = (part: string) =>
  vi.waitUntil(() => toast.mock.calls.some(([text]) => text.includes(part)), 4000)

const screenOnTop = () => [...document.querySelectorAll('.screen')].at(-1)

export const isOn = (route: string) => vi.waitUntil(() => currentRoute() === route)
export const shows = (text: string) => vi.waitUntil(() => screenOnTop()?.textContent.includes(text))

function row(label: string): Element {
  const rows = [...(screenOnTop()?.querySelectorAll('.qv-form-row') ?? [])]
  const found = rows.find(
    (one) => one.querySelector('label')?.textContent.replace('*', '').trim() === label,
  )
  if (!found) throw new Error(`There is no row ${label}`)
  return found
}

export const valueOf = (label: string) => {
  const place = row(label)
  return place.querySelector('input')?.value ?? place.querySelector('.right')?.textContent.trim()
}

/** Types into a row and leaves it. */
export async function enter(label: string, text: string) {
  const input = row(label).querySelector('input')
  if (!input || input.readOnly) throw new Error(`Nothing can be typed at ${label}`)
  input.dispatchEvent(new Event('focus'))
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
  input.dispatchEvent(new Event('blur'))
  await nextTick()
}

/** Taps a button that was perhaps tapped just before. */
export async function press(text: string) {
  vi.setSystemTime(Date.now() + 2000)
  await tap(text)
}
