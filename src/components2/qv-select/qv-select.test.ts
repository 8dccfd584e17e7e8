/*
 * Checks the drop-down list in its single and multiple modes, when disabled, under the operator's
 * "back", and for its height. `show` mounts it closed unless told otherwise, and a tap on `.row`
 * opens it through the bound `modelValue`. Choices are read both from `onSelect` and from the
 * page.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvSelect from './qv-select.vue'

const data = [
  { Id: 0, Code: 'ALL', Name: '全部门店' },
  { Id: 1, Code: '001', Name: '文三路店' },
  { Id: 2, Code: '002', Name: '滨江店' },
]

function show(given: Record<string, unknown>) {
  const onToogle = vi.fn()
  const onSelect = vi.fn()
  const shown = showWidget(QvSelect, { modelValue: false, data, onToogle, onSelect, ...given })
  // The first name is the one that the row displays; the marked entries of the list follow it.
  const chosen = () => [textsOf('.name')[0], ...textsOf('[aria-selected=true]')]
  return { ...shown, onToogle, onSelect, chosen }
}

test('a single choice closes the list, also when it was chosen already', async () => {
  const { props, onSelect, chosen } = show({ defaultSelectName: '总部' })
  // The second round taps the entry that is chosen already, and still expects a call and a closed
  // list.
  for (const time of [1, 2]) {
    await tap('.row')
    expect(props.modelValue).toBe(true)
    await tap('滨江店')
    expect(props.modelValue).toBe(false)
    expect(onSelect).toHaveBeenCalledTimes(time)
    expect(onSelect).toHaveBeenLastCalledWith(data[2])
  }
  expect(chosen()).toEqual(['滨江店', '滨江店'])
  props.defaultSelectName = '文三路店'
  // A new default from the parent replaces what the operator has tapped.
  props.defaultSelectId = 1
  await nextTick()
  expect(chosen()).toEqual(['文三路店', '文三路店'])
})

// With `isOnlyAllWhenIncludeAll`, 全部门店 drops the 滨江店 tapped before it and keeps out the 文三路店
// tapped after it. The box 全选 is different: it takes all three entries together.
test.each([
  ['in the order of the taps', ['滨江店', '文三路店'], '滨江店, 文三路店'],
  ['taken back', ['滨江店', '文三路店', '滨江店'], '文三路店'],
  ['"all" stands alone', ['滨江店', '全部门店', '文三路店'], '全部门店'],
  ['"all" taken back', ['全部门店', '全部门店'], ''],
  ['every entry by the box', ['全选'], '全部门店, 文三路店, 滨江店'],
])('several choices: %s', async (_, taps, name) => {
  const { props, onSelect, chosen } = show({ multiSelect: true, isOnlyAllWhenIncludeAll: true })
  await tap('.row')
  for (const text of taps) await tap(text)
  await tap('.mask')
  expect(props.modelValue).toBe(true)
  expect(chosen()[0]).toBe(name)
  const [choices] = onSelect.mock.lastCall ?? []
  expect(choices.map(({ Name }: { Name: string }) => Name).join(', ')).toBe(name)
})

test('"back" closes the list before it leaves the screen', async () => {
  const { props, operatorBack } = show({})
  await tap('.row')
  expect([operatorBack(), props.modelValue]).toEqual([true, false])
  // `useBackToClose` removes its hook in a watcher, which runs with Vue's next flush and not at
  // the moment of closing.
  await nextTick()
  expect(operatorBack()).toBe(false)
})

test('a disabled row tells of the tap and does nothing else', async () => {
  const { props, onToogle, onSelect } = show({ disable: true })
  await tap('.row')
  expect(onToogle).toHaveBeenCalledOnce()
  expect(props.modelValue).toBe(false)
  // Opened by the parent, as the row does not open it; its entries and its mask must stay without
  // effect too.
  props.modelValue = true
  await nextTick()
  await tap('滨江店')
  await tap('.mask')
  expect(props.modelValue).toBe(true)
  expect(onSelect).not.toHaveBeenCalled()
})

// `line` caps the height: 12 entries in 5 lines stand lower than 9 entries without it.
test.each([
  [12, 5, '4.95rem'],
  [3, undefined, '3.15rem'],
  [9, undefined, '7.2rem'],
])('%i entries with %s lines make a list of %s', async (count, line, height) => {
  const entries = Array.from({ length: count }, (_, Id) => ({ Id, Name: `${Id}` }))
  show({ modelValue: true, line, data: entries })
  expect(document.querySelector<HTMLElement>('.list')?.style.height).toBe(height)
})
