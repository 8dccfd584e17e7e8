import { vi } from 'vitest'
import { pause } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { rowOf } from '@/kit/testing'
import { dialogState } from '@/platform/browser/dialogs'

/** Notes wait for those before them. */
export async function isToasted(part: string) {
  await vi.waitUntil(() => dialogState.toast.includes(part))
  // Until the screen takes taps again.
  await pause(0)
}

/** What the row with this label shows. */
export function valueOf(label: string) {
  const row = rowOf(label)
  return row?.querySelector('input')?.value ?? row?.querySelector('.right')?.textContent.trim()
}

/** Taps a button that was perhaps tapped just before, and so ignores taps for a while. */
export async function press(text: string) {
  if (!vi.isFakeTimers()) vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(Date.now() + 2000)
  await tap(text)
}
