/*
 * Taps the row and its choices, and checks which of them reach the model.
 */
import { expect, test } from 'vitest'
import { showWidget, tap } from '@/components2/shared/testing'
import DropRow from './DropRow.vue'

test('only another choice is told, or a first one', async () => {
  const choices = [
    { Id: 0, Name: '不指定' },
    { Id: 1, Name: '滨江店' },
  ]
  // The id is that of the first choice, but without a name it has yet to be told.
  const { props } = showWidget(DropRow, {
    title: '门店',
    choices,
    modelValue: { Id: 0, Name: '' },
  })
  const told = new Set()
  for (const name of ['不指定', '不指定', '滨江店', '滨江店']) {
    await tap('.row')
    await tap(name)
    told.add(props.modelValue)
  }
  expect([...told]).toEqual(choices)
  // Some back ends tell ids as texts.
  const stored = { Id: '1', Name: '滨江店' }
  // Told anew, it would have the number 1 as its id.
  props.modelValue = stored
  await tap('.row')
  await tap('滨江店')
  expect(props.modelValue).toEqual(stored)
})
