import { createApp, type Component } from 'vue'
import { vi } from 'vitest'
import { currentRoute } from '@/common/wxp'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { usePlatform } from '@/platform/platform'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import type { Dialogs } from '@/platform/services'

/** Screens by route. Those without a component are empty ones, to be opened and left. */
type Screens = Record<string, Component | undefined>

/** Runs these screens like the app does. Questions are answered with "yes" and remembered. */
export function runScreens(screens: Screens) {
  const files = Object.entries(screens).map(([route, component]) => [
    route.split('?')[0],
    async () => ({ default: component ?? { render: () => null } }),
  ])
  registerScreens({}, Object.fromEntries(files), () => undefined)
  const modal = vi.fn<Dialogs['modal']>(async () => true)
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
  return { modal, told: () => modal.mock.calls.map(([{ title, content }]) => title || content) }
}

export const shows = (text: string) => document.querySelector('main')?.textContent.includes(text)
export const shown = (text: string) => vi.waitUntil(() => shows(text))
export const isOn = (route: string) => vi.waitUntil(() => currentRoute() === route.split('?')[0])
