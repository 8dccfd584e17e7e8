/*
 * Checks what the filter drawer hands to `onConfirm` after edits, resets, new values from the
 * screen and lists that come late. `show` mounts the drawer open with mocks for both events;
 * `type` and `tap` then act on the page as an operator would. Vue and the lists answer
 * asynchronously, so the tests await `settle` before they look at the outcome.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Choice } from '@/common/pickers'
import { showWidget, tap, textsOf } from '../shared/testing'
import type { FilterValues, ListRow, TextRow } from './filterRows'
import QvReportQuerySelect from './qv-report-query-select.vue'

const all = { Id: 0, Name: '全部' }
const wensan = { Id: 5, Name: '文三路店' }
const binjiang = { Id: 6, Name: '滨江店' }
const wang = { Id: 1, Name: '王小燕' }
const chen = { Id: 2, Name: '陈志强' }

const branch: ListRow = {
  kind: 'branches',
  label: '门店',
  none: all,
  list: () => [all, wensan, binjiang],
}
const goods: TextRow = { kind: 'text', label: '商品', none: '' }

async function show(props: Record<string, unknown>) {
  const onConfirm = vi.fn<(values: FilterValues) => void>()
  const onReset = vi.fn<() => void>()
  const shown = showWidget(QvReportQuerySelect, { modelValue: true, onConfirm, onReset, ...props })
  await settle()
  return { ...shown, onConfirm, onReset }
}

/**
 * A timer fires after the pending promise callbacks, so Vue's updates and the lists that were
 * answered are through by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

async function type(label: string, text: string) {
  const labels = [...document.querySelectorAll('label')]
  const input = labels.find(({ textContent }) => textContent === label)?.control
  if (!(input instanceof HTMLInputElement)) throw new Error(`No field: ${label}`)
  input.value = text
  // A value set by script fires no event of its own, so the widget would not hear of the text.
  input.dispatchEvent(new Event('input'))
  await nextTick()
}

const applied = { branch: wensan, goods: '可乐' }

test('what was not confirmed is dropped by the mask', async () => {
  const { props, onConfirm } = await show({ rows: { branch, goods }, applied })
  await type('商品', '雪碧')
  await tap('.van-overlay')
  expect(props.modelValue).toBe(false)
  props.modelValue = true
  await settle()
  await tap('确定')
  await settle()
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith(applied)
})

test('a new value from the screen replaces its own row alone', async () => {
  const { props, onConfirm } = await show({ rows: { branch, goods }, applied })
  await type('商品', '雪碧')
  // Only the branch differs from what was applied before; `goods` is 可乐 again, so the typed 雪碧 has
  // to survive.
  props.applied = { branch: binjiang, goods: '可乐' }
  await settle()
  await tap('确定')
  await settle()
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith({ branch: binjiang, goods: '雪碧' })
})

test('after "重置" it shows what the screen applies, even if that has not changed', async () => {
  const { onConfirm, onReset } = await show({ rows: { branch, goods }, applied })
  await type('商品', '雪碧')
  await tap('重置')
  // The mock leaves `applied` as it is, so no change of that property can bring 可乐 back.
  expect(onReset).toHaveBeenCalledOnce()
  await tap('确定')
  await settle()
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith(applied)
})

test('a list follows the row that it depends on, and "确定" waits for it', async () => {
  const staff = new Map([
    [wensan.Id, [all, wang, chen]],
    [binjiang.Id, [all, chen]],
  ])
  const answers: (() => void)[] = []
  const cashier: ListRow = {
    kind: 'list',
    label: '收银员',
    none: all,
    // Reading `branch` inside the getter that `useFilterLists` watches is what makes a new branch
    // ask again. The answer waits in `answers` until the test releases it.
    list: ({ branch: { Id } }: { branch: Choice }) =>
      new Promise((resolve) => answers.push(() => resolve(staff.get(Number(Id)) ?? []))),
  }
  const { onConfirm } = await show({
    rows: { branch, cashier },
    applied: { branch: wensan, cashier: wang },
  })
  answers.shift()?.()
  await settle()

  await tap('.branch button')
  await tap('滨江店')
  await tap('确定')
  await settle()
  expect(onConfirm).not.toHaveBeenCalled()
  // This answer, for 滨江店, offers 全部 and 陈志强. 王小燕 (Id 1) is not among them, so the first entry, 全部,
  // takes her place.
  answers.shift()?.()
  await settle()
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith({ branch: binjiang, cashier: all })
})

test('the branch alone stands open', async () => {
  const { onConfirm } = await show({ rows: { branch }, applied: { branch: all } })
  expect(textsOf('[role=radio]')).toEqual(['全部', '文三路店', '滨江店'])
  await tap('滨江店')
  await tap('确定')
  await settle()
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith({ branch: binjiang })
})

test('a list that opens in the drawer covers the whole screen, and closes first', async () => {
  const modes: ListRow = {
    kind: 'list',
    label: '计价方式',
    none: all,
    list: () => [all, { Id: 'Z', Name: '计重' }],
  }
  const { props, operatorBack } = await show({ rows: { modes, goods }, applied: { modes: all } })
  await tap('.qv-form-picker button')
  // A single text, since both options stand in one column and their texts run together.
  expect(textsOf('.van-popup .van-picker-column')).toEqual(['全部计重'])
  expect(document.querySelector('.van-popup .van-popup')).toBeNull()
  // The first "back" closes the picker and leaves the drawer open; the second closes the drawer.
  for (const isOpen of [true, false]) {
    operatorBack()
    await nextTick()
    expect(props.modelValue).toBe(isOpen)
  }
})
