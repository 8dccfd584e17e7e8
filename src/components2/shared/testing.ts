import { createApp, h, nextTick, reactive, type Component } from 'vue'
import { dialogState } from '@/platform/browser/dialogs'
import { registerScreens } from '@/platform/screens/registry'
import ScreenStack from '@/platform/screens/ScreenStack.vue'
import type { Screen } from '@/platform/screens/screen'
import { setHome } from '@/platform/screens/stack'
import { screenKey } from '@/platform/screens/useScreen'

let unmount = () => {}

/**
 * Shows a widget on a screen, in place of the one before. Its properties may change later, and
 * `modelValue` is bound.
 */
export function showWidget(widget: Component, given: Record<string, unknown> = {}) {
  const props = reactive(given)
  const back: Screen['hooks']['back'] = new Set()
  const app = createApp(() =>
    h(widget, {
      ...props,
      'onUpdate:modelValue': (value: unknown) => (props.modelValue = value),
    }),
  )
  app.provide(screenKey, { hooks: { back } } as Screen)
  const place = document.createElement('main')
  place.className = 'screen'
  unmount()
  document.body.replaceChildren(place)
  app.mount(place)
  unmount = () => app.unmount()
  return { props, operatorBack: () => [...back].toReversed().some((holds) => holds()) }
}

const HOME = 'pages/home/home'

/** Shows the app with these screens, by their routes, and an empty home beneath them. */
export function showScreens(screens: Record<string, Component>) {
  const files = Object.entries({ [HOME]: () => null, ...screens }).map(
    ([route, screen]) => [route, async () => ({ default: screen })] as const,
  )
  registerScreens({}, Object.fromEntries(files), () => undefined)
  setHome(HOME)
  const app = createApp(ScreenStack)
  app.mount(document.body.appendChild(document.createElement('main')))
  return app
}

/** Taps the innermost element with this text, or the first that a selector finds. */
export async function tap(target: string) {
  const elements = [...document.querySelectorAll<HTMLElement>('main *')]
  const named = elements.findLast((element) => element.textContent.trim() === target)
  const element = named ?? document.querySelector<HTMLElement>(target)
  if (!element) throw new Error(`Nothing to tap: ${target}`)
  // As in a browser, where nothing in a disabled button or an inert element hears the tap.
  if (!element.closest(':disabled, [inert]')) element.click()
  await nextTick()
}

/** The texts of the elements that a selector finds. */
export const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map((element) => element.textContent.trim())

/** Confirms the open question or denies it, and waits until the screen takes taps again. */
export async function confirmMessage(isConfirmed = true) {
  dialogState.modal?.answer(isConfirmed)
  await new Promise((resolve) => setTimeout(resolve))
}

/** Turns the open wheels to these texts, from the year on, and confirms. */
export async function pickDay(...texts: string[]) {
  // Others may be there still, closed or fading out.
  const inOpen = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(`[role=dialog] ${selector}`)].filter(
      (element) => !element.closest('[inert], [class*=-leave-]'),
    )
  for (const [index, text] of texts.entries()) {
    const options = inOpen('.van-picker-column')[index]?.querySelectorAll('li')
    ;[...(options ?? [])].find(({ textContent }) => textContent === text)?.click()
    await nextTick()
  }
  inOpen('button')
    .findLast(({ textContent }) => textContent === '确定')
    ?.click()
  await nextTick()
  await nextTick()
}
