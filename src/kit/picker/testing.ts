/*
 * Lets tests work the pickers as an operator would: show their screens, open one, tap, and read
 * what is marked. `choose` builds on `openPicker`, which waits for the list to be drawn, so the
 * screen must have been shown before, as `showPickers` does.
 */
import { nextTick, type Component } from 'vue'
import { vi } from 'vitest'
import { pickAnew } from '@/common/pick'
import { pickerRoutes, type Pickers } from '@/common/pickers'
import { showScreens, tap, textsOf } from '@/components2/shared/testing'

type Kind = keyof Pickers

/**
 * The screens are keyed by their bare path, so any query is cut off the route.
 */
export const showPickers = (pickers: Partial<Record<Kind, Component>>) =>
  showScreens(
    Object.fromEntries(
      Object.entries(pickers).map(([kind, screen]) => [
        pickerRoutes[kind as Kind].replace(/\?.*/, ''),
        screen,
      ]),
    ),
  )

export const marked = () => textsOf('[aria-checked=true]')
export const recent = () => textsOf('.recent button')

/** Opens the picker and waits for its list. The answer comes in a record, or it would be awaited. */
export async function openPicker<K extends Kind>(kind: K, ask?: Pickers[K]['ask']) {
  const answer = pickAnew(kind, ask)
  await nextTick()
  // A picker whose list stays empty makes this time out and fail the test.
  await vi.waitUntil(() => textsOf('.list button').length > 0)
  return { answer }
}

export async function choose<K extends Kind>(kind: K, ask: Pickers[K]['ask'], ...taps: string[]) {
  const { answer } = await openPicker(kind, ask)
  for (const text of taps) await tap(text)
  return answer
}
