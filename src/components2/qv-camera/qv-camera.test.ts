/*
 * Opens the camera panel on a screen built by hand, with a fake camera that writes its starts and
 * stops to a shared log. Running the screen's hooks stands for another screen covering it or going
 * away. The order of log entries is what the tests compare, so the log is emptied before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import { createChannel } from '@/platform/screens/channel'
import { createScreen } from '@/platform/screens/screen'
import { screenKey } from '@/platform/screens/useScreen'
import QvCamera from './qv-camera.vue'

const events: string[] = []
beforeEach(() => (events.length = 0))

function show(askPermission: () => Promise<boolean>) {
  const open = () => {
    events.push('starts')
    return { setTorch: async () => undefined, close: () => events.push('stops') }
  }
  usePlatform({ camera: { ...platform.camera, askPermission, open } })
  const { hooks, ...rest } = createScreen(
    { route: 'a', options: {} },
    {},
    createChannel()[0],
    () => undefined,
  )
  const isOpen = ref(false)
  const app = createApp(() =>
    h(QvCamera, {
      modelValue: isOpen.value,
      'onUpdate:modelValue': (value: boolean) => (isOpen.value = value),
      onCloseCamera: () => events.push('closes'),
    }),
  )
  // The panel finds its screen by injection, so the hooks it registers are the ones run below.
  app.provide(screenKey, { ...rest, hooks })
  app.mount(document.createElement('div'))
  const run = async (name: 'show' | 'hide') => {
    for (const hook of hooks[name]) hook()
    await nextTick()
  }
  return { isOpen, run }
}

test('the camera runs only while the panel is open and its screen on top', async () => {
  const { isOpen, run } = show(async () => true)
  isOpen.value = true
  await vi.waitFor(() => expect(events).toEqual(['starts']))
  await run('hide')
  await run('show')
  isOpen.value = false
  await nextTick()
  // Hiding stops the camera though the panel stays open, and showing starts it anew.
  expect(events).toEqual(['starts', 'stops', 'starts', 'stops'])
})

// A refusal closes the panel and asks about the permission; a rejected request closes it without a
// question.
test.each([
  ['refused', async () => false, '需要相机权限才能使用扫码功能'],
  ['impossible', () => Promise.reject(new Error('no camera')), undefined],
])('with the permission %s the panel closes', async (_, ask, question) => {
  const { isOpen } = show(ask)
  isOpen.value = true
  await vi.waitFor(() => expect(events).toEqual(['closes']))
  expect(isOpen.value).toBe(false)
  expect(dialogState.modal?.content).toBe(question)
  // Answers the question from the first row, so it isn't still there in the second, which expects
  // none.
  dialogState.modal?.answer(false)
})
