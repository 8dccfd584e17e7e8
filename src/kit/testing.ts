import { nextTick, type Component } from 'vue'
import { beforeEach, vi } from 'vitest'
import type { Backend } from '../../backend/server'
import { keepEarlyScans } from '@/bll/scan'
import { currentRoute, open, pause, relaunch, type Options } from '@/common/wxp'
import { showScreens, tap } from '@/components2/shared/testing'
import { browserPlatform } from '@/platform/browser/browserPlatform'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import type { Dialogs } from '@/platform/services'

const HOME = 'pages/home/home'

const pathOf = (route: string) => route.split('?')[0] ?? ''

/**
 * Runs these screens like the app does; those without a component are only opened and left.
 * Questions are answered with "yes", and remembered until the next test.
 */
export function runScreens(screens: Record<string, Component | undefined>) {
  const entries = Object.entries(screens)
  const app = showScreens(
    Object.fromEntries(entries.map(([route, screen]) => [pathOf(route), screen ?? (() => null)])),
  )
  const modal = vi.fn<Dialogs['modal']>(async () => true)
  beforeEach(async () => {
    modal.mockReset()
    // What the screen of the test before says would meet a wait.
    relaunch(HOME)
    await nextTick()
  })
  usePlatform({ dialogs: { ...browserPlatform.dialogs, modal } })
  const told = () => modal.mock.calls.map(([{ title, content }]) => title || content)
  return {
    app,
    modal,
    /** What the operator has been told and asked in this test. */
    told,
    /** The same since the last look; waits for the first word. */
    async news(): Promise<string[]> {
      await vi.waitUntil(() => told().length > 0)
      const texts = told()
      modal.mockClear()
      // Until the screen takes taps again.
      await pause(0)
      return texts
    },
  }
}

/** Opens a screen above the home screen, and waits until it shows this text. */
export async function openScreen(route: string, options: Options, text: string) {
  relaunch(HOME)
  open(route, options)
  // The screen before has to go first.
  await nextTick()
  await shown(text)
}

export const isOn = (route: string) => vi.waitUntil(() => currentRoute() === pathOf(route))

const topOne = () => [...document.querySelectorAll<HTMLElement>('.screen')].at(-1)

/** Whether the screen on top shows this text. */
export const shows = (text: string) => topOne()?.textContent.includes(text)
export const shown = (text: string) => vi.waitUntil(() => shows(text))

export const element = <Found extends HTMLElement = HTMLElement>(selector: string) =>
  vi.waitUntil(() => document.querySelector<Found>(selector))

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

/** Types into the field with this label, or the first that a selector finds, and leaves it. */
export async function enter(target: string, text: string) {
  const input = rowOf(target)?.querySelector('input') ?? (await element<HTMLInputElement>(target))
  input.dispatchEvent(new Event('focus'))
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
  input.dispatchEvent(new Event('blur'))
  await nextTick()
}

/** Taps what was tapped just before, after the while for which a button takes no second tap. */
export async function tapAgain(target: string) {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
  await tap(target)
  vi.useRealTimers()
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

/** Gives the terminal a scanner. The function reads a code with it. */
export function connectScanner() {
  keepEarlyScans()
  let read: ((code: string) => void) | undefined
  usePlatform({ scanner: { listen: (heard) => ((read = heard), () => (read = undefined)) } })
  return (code: string) => read?.(code)
}

/** Waits until a detail screen has loaded its document and the operator's rights. */
export const canApprove = () =>
  vi.waitUntil(() =>
    [...document.querySelectorAll('[aria-disabled=false]')].some(
      ({ textContent }) => textContent.trim() === '审核单据',
    ),
  )

/** What was sent to calls whose path ends like this. */
export const sentTo = ({ received }: Backend, path: string) =>
  received.filter((one) => one.path.endsWith(path)).map(({ params }) => params)
