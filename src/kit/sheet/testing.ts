import type { Component } from 'vue'
import { beforeEach, vi } from 'vitest'
import { currentRoute } from '@/common/wxp'
import { showScreens } from '@/components2/shared/testing'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import type { Dialogs } from '@/platform/services'

const pathOf = (route: string) => route.split('?')[0] ?? ''

/**
 * Runs these screens like the app does; those without a component are only opened and left.
 * Questions are answered with "yes", and remembered until the next test.
 */
export function runScreens(screens: Record<string, Component | undefined>) {
  const entries = Object.entries(screens)
  showScreens(
    Object.fromEntries(entries.map(([route, screen]) => [pathOf(route), screen ?? (() => null)])),
  )
  const modal = vi.fn<Dialogs['modal']>(async () => true)
  beforeEach(() => void modal.mockReset())
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
  return { modal, told: () => modal.mock.calls.map(([{ title, content }]) => title || content) }
}

export const shows = (text: string) => document.querySelector('main')?.textContent.includes(text)
export const shown = (text: string) => vi.waitUntil(() => shows(text))
export const isOn = (route: string) => vi.waitUntil(() => currentRoute() === pathOf(route))

export const element = <Found extends HTMLElement = HTMLElement>(selector: string) =>
  vi.waitUntil(() => document.querySelector<Found>(selector))

/** Types into a field as soon as it is there. */
export async function enter(selector: string, text: string) {
  const field = await element<HTMLInputElement>(selector)
  field.value = text
  field.dispatchEvent(new Event('input'))
}

/** Gives the terminal a scanner. The function reads a code with it. */
export function connectScanner() {
  let read: (code: string) => void = () => undefined
  usePlatform({ scanner: { listen: (heard) => ((read = heard), () => undefined) } })
  return (code: string) => read(code)
}

/** Waits until a detail screen has loaded its document and the operator's rights. */
export const canApprove = () =>
  vi.waitUntil(() =>
    [...document.querySelectorAll('[aria-disabled=false]')].some(
      ({ textContent }) => textContent.trim() === '审核单据',
    ),
  )
