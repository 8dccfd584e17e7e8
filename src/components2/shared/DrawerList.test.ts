/*
 * Checks the two drawers that choose from a list: what they mark, what they confirm, and what is
 * left of a choice once they are closed and opened again. Marks are read from `aria-checked`,
 * after a tick in which Vue draws the opened list.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { dialogState } from '@/platform/browser/dialogs'
import QvBranchSelect from '../qv-branch-select/qv-branch-select.vue'
import QvDrawerSelect from '../qv-drawer-select/qv-drawer-select.vue'
import { showWidget, tap, textsOf } from './testing'

const list = [
  { Id: 4, Name: '总部' },
  { Id: 5, Code: '001', Name: '文三路店' },
  { Id: 6, Code: '002', Name: '滨江店' },
]
const marked = () => textsOf('[aria-checked=true]')

test.each([
  ['the mask', () => tap('.van-overlay')],
  ['"back"', async (operatorBack: () => unknown) => void operatorBack()],
])('a branch that was marked but not confirmed is forgotten on leaving by %s', async (_, leave) => {
  // The selected Id is the text "5" and the list holds the number 5, yet the two must match.
  const onConfirm = vi.fn()
  const { props, operatorBack } = showWidget(QvBranchSelect, {
    modelValue: true,
    branchs: list,
    selectedBranch: { Id: '5', Name: '文三路店' },
    onConfirm,
  })
  await nextTick()
  expect(marked()).toEqual(['文三路店'])
  await tap('滨江店')
  await tap('确定')
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith({ Id: 6, Name: '滨江店' })
  await leave(operatorBack)
  expect(props.modelValue).toBe(false)
  // `selectedBranch` was never changed by the test, so the reopened drawer marks 文三路店 again,
  // whatever was tapped.
  props.modelValue = true
  await nextTick()
  expect(marked()).toEqual(['文三路店'])
})

const [headOffice, wensan, binjiang] = list

// A single choice is confirmed as an array too. An entry tapped by itself gets an empty `Code` if
// it has none, while 全选 hands over the entries as they came.
test.each([
  ['one replaces the other', false, ['文三路店', '滨江店'], [binjiang]],
  ['several, and one taken back', true, ['总部', '滨江店', '总部'], [binjiang]],
  ['an entry without a code', true, ['总部'], [{ ...headOffice, Code: '' }]],
  ['all of them, as they are', true, ['全选'], list],
  ['all but one', true, ['全选', '总部'], [wensan, binjiang]],
  ['all, then none', true, ['全选', '全选'], undefined],
])('choosing from a list: %s', async (_, isMultiSelect, taps, choices) => {
  const onConfirm = vi.fn()
  // A copy, to show at the end that choosing writes nothing into the caller's entries.
  const entries = structuredClone(list)
  showWidget(QvDrawerSelect, { modelValue: true, list: entries, isMultiSelect, onConfirm })
  await nextTick()
  for (const text of taps) await tap(text)
  await tap('确定')
  expect(onConfirm.mock.calls).toEqual(choices ? [[choices]] : [])
  // With nothing chosen, the drawer asks for a choice instead of confirming.
  if (!choices) expect(dialogState.toast).toBe('请选择')
  expect(entries).toEqual(list)
})

test('"全选" tells whether all are chosen, also after the drawer was closed', async () => {
  const { props } = showWidget(QvDrawerSelect, { modelValue: true, list, isMultiSelect: true })
  await nextTick()
  await tap('全选')
  // The box 全选 counts as marked itself, before the three names.
  expect(marked()).toEqual(['全选', ...list.map(({ Name }) => Name)])
  await tap('.van-overlay')
  props.modelValue = true
  await nextTick()
  expect(marked()).toEqual([])
})
