/*
 * Taps through the category column as an operator would and checks which category was chosen,
 * which entries are marked and that no dialog stays behind. Each test logs in to a test backend
 * before it mounts the column, then waits for what the loading brings before it taps.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { showWidget, tap, textsOf } from '@/components2/shared/testing'
import { dialogState } from '@/platform/browser/dialogs'
import type { Category } from '@/services/product'
import CategoryColumn from './CategoryColumn.vue'

const current = () => textsOf('[aria-current=true], [aria-pressed=true]')

/** The column on a screen that takes every choice. */
function show() {
  const { props } = showWidget(CategoryColumn, {
    onChoose: (category?: Category) => (props.current = category),
  })
  return props as { current?: Category }
}

// Going back from 饮料 to 食品 leaves 饮料 chosen, but going back by way of 日用品 chooses 食品 itself.
test.each([
  [['食品'], '食品', ['食品']],
  [['食品', '饮料'], '饮料', ['食品', '饮料']],
  [['食品', '饮料', '乳品'], '乳品', ['食品', '乳品']],
  [['食品', '饮料', '食品'], '饮料', ['食品', '饮料']],
  [['食品', '饮料', '日用品', '食品'], '食品', ['食品']],
  [['食品', '饮料', '全部'], undefined, ['全部']],
  [['食品', '[aria-label=更多]', '粮油'], '粮油', ['食品', '粮油']],
  [['食品', '饮料', '[aria-label=更多]', '重置'], '食品', ['食品']],
])('after %j the category is %s', async (taps, name, marked) => {
  await loggedInBackend()
  const props = show()
  await vi.waitUntil(() => textsOf('nav button').length > 1)
  for (const target of taps) await tap(target)
  expect(props.current?.Name).toBe(name)
  expect(current()).toEqual(marked)
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

test('without categories all goods remain, and a tap asks for them again', async () => {
  const backend = await loggedInBackend()
  // Set before the column is mounted, so that its first request fails, and cleared before the tap
  // that asks again.
  backend.trouble = { status: 404 }
  show()
  await vi.waitUntil(() => dialogState.modal)
  expect(textsOf('nav button')).toEqual(['全部'])
  dialogState.modal?.answer(true)
  backend.trouble = {}
  await tap('全部')
  await vi.waitUntil(() => textsOf('nav button').length > 1)
})
