/*
 * Taps the first button of a list whose rows remove themselves, at moments set by a faked clock.
 * As each removal moves the next row under the finger, quick further taps must remove nothing.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import LongList from './LongList.vue'

test('a row that takes the place of another hears no tap that was meant for that one', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const rows = reactive(['可乐', '雪碧', '芬达'])
  const remove = (row: string) => rows.splice(rows.indexOf(row), 1)
  const list = document.createElement('div')
  const app = createApp(() =>
    h(
      LongList<string>,
      { rows, keyOf: (row) => row },
      { default: ({ row }: { row: string }) => h('button', { onClick: () => remove(row) }, row) },
    ),
  )
  app.mount(list)
  const tap = async (pause: number) => {
    vi.setSystemTime(Date.now() + pause)
    list.querySelector('button')?.click()
    await nextTick()
  }
  await tap(0)
  await tap(300)
  // This tap comes 600 ms after the first one and is still ignored, while 500 ms after the last
  // one suffices below: ignored taps prolong the wait.
  await tap(300)
  expect(rows).toEqual(['雪碧', '芬达'])
  await tap(500)
  expect(rows).toEqual(['芬达'])
  app.unmount()
  vi.useRealTimers()
})
