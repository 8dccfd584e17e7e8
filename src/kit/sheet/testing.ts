import type { Component } from 'vue'
import { vi } from 'vitest'
import { currentRoute } from '@/common/wxp'
import { showScreens } from '@/components2/shared/testing'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import type { Dialogs } from '@/platform/services'

const pathOf = (route: string) => route.split('?')[0] ?? ''

/**
 * Runs these screens like the app does; those without a component are only opened and left.
 * Questions are answered with "yes" and remembered.
 */
export function runScreens(screens: Record<string, Component | undefined>) {
  const entries = Object.entries(screens)
  showScreens(
    Object.fromEntries(entries.map(([route, screen]) => [pathOf(route), screen ?? (() => null)])),
  )
  const modal = vi.fn<Dialogs['modal']>(async () => true)
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
  return { modal, told: () => modal.mock.calls.map(([{ title, content }]) => title || content) }
}

export const shows = (text: string) => document.querySelector('main')?.textContent.includes(text)
export const shown = (text: string) => vi.waitUntil(() => shows(text))
export const isOn = (route: string) => vi.waitUntil(() => currentRoute() === pathOf(route))

/** Waits until a detail screen has loaded its document and the operator's rights. */
export const canApprove = () =>
  vi.waitUntil(() =>
    [...document.querySelectorAll('[aria-disabled=false]')].some(
      ({ textContent }) => textContent.trim() === '审核单据',
    ),
  )
