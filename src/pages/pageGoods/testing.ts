import type { Component } from 'vue'
import { vi } from 'vitest'
import { pause } from '@/common/wxp'
import { showScreens, tap } from '@/components2/shared/testing'
import { rowOf } from '@/kit/testing'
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
  // Until the screen takes taps again.
  await pause(0)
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
export async function isToasted(part: string) {
  await vi.waitUntil(() => toast.mock.calls.some(([text]) => text.includes(part)))
  // Until the screen takes taps again.
  await pause(0)
}

/** What the row with this label shows. */
export function valueOf(label: string) {
  const row = rowOf(label)
  return row?.querySelector('input')?.value ?? row?.querySelector('.right')?.textContent.trim()
}

/** Taps a button that was perhaps tapped just before. */
export async function press(text: string) {
  vi.setSystemTime(Date.now() + 2000)
  await tap(text)
}
