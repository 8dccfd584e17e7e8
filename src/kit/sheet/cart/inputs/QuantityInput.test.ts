/*
 * Types texts into the quantity input of a line opened with 5 pieces and reads back what the
 * shared count holds.
 */
import { reactive } from 'vue'
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../../../backend/testing'
import { Count } from '@/bll/product'
import { showWidget } from '@/components2/shared/testing'
import PickedQuantity from './PickedQuantity.vue'

test('a quantity that would be rounded to nothing is refused', async () => {
  await loggedInBackend()
  const count = reactive(new Count())
  count.editItem({ ItemId: 2, ItemCode: '', ItemName: '', Qty: 5, Price: 3 })
  showWidget(PickedQuantity, { count })
  const input = document.querySelector('input')
  if (!input) throw new Error('The quantity has no input')
  const heldAfter = (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
    return count.countItem.Qty
  }
  // Both texts go into the same input in turn, and 0.0004 brings back the opening 5, not the
  // earlier 0.125.
  expect(['0.125', '0.0004'].map(heldAfter)).toEqual([0.125, 5])
})
