/*
 * Lets tests mount a component that expects to live on a screen.
 */
import { h, provide, type Component } from 'vue'
import type { Options } from '@/common/wxp'
import { showWidget } from '@/components2/shared/testing'
import { createChannel } from '@/platform/screens/channel'
import { createScreen } from '@/platform/screens/screen'
import { screenKey } from '@/platform/screens/useScreen'

/** Shows a component as a screen of its own, opened with these options. */
export function showScreen(component: Component, options: Options = {}, props: object = {}) {
  const place = { route: 'pages/test/test', options }
  const screen = createScreen(place, {}, createChannel()[1], () => undefined)
  // What is provided reaches only components further down, so a wrapper provides the screen and
  // renders the component inside it.
  showWidget({
    setup() {
      provide(screenKey, screen)
      return () => h(component, props)
    },
  })
  // Tests use it to run the screen's hooks themselves.
  return screen
}
