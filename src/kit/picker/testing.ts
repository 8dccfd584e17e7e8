import { createApp, nextTick, type Component } from 'vue'
import { vi } from 'vitest'
import { pick } from '@/common/pick'
import { pickerRoutes, type Pickers } from '@/common/pickers'
import { tap, textsOf } from '@/components2/shared/testing'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'

type Kind = keyof Pickers

/** Shows the app's screens, among which are these pickers and an empty home. */
export function showPickers(pickers: Partial<Record<Kind, Component>>) {
  const files = Object.entries(pickers).map(([kind, screen]) => [
    pickerRoutes[kind as Kind],
    async () => ({ default: screen }),
  ])
  const home = async () => ({ default: () => null })
  registerScreens({}, { ...Object.fromEntries(files), 'pages/home/home': home }, () => undefined)
  createApp(ScreenStack).mount(document.body.appendChild(document.createElement('main')))
}

export const marked = () => textsOf('[aria-checked=true]')
export const recent = () => textsOf('.recent button')

/** Opens the picker and waits for its list. The answer comes in a record, or it would be awaited. */
export async function openPicker<K extends Kind>(kind: K, ask?: Pickers[K]['ask']) {
  const answer = pick(kind, ask)
  await nextTick()
  await vi.waitUntil(() => textsOf('.list button').length > 0)
  return { answer }
}

export async function choose<K extends Kind>(kind: K, ask: Pickers[K]['ask'], ...taps: string[]) {
  const { answer } = await openPicker(kind, ask)
  for (const text of taps) await tap(text)
  return answer
}
