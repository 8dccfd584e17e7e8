/*
 * Checks off one of two lines of the same goods, then has both come back under other ids: the tick
 * must move from 72 to 82, and 81 must stay without one.
 */
import { effectScope } from 'vue'
import { expect, test } from 'vitest'
import type { PickingFamily } from '../family'
import { usePicking } from './usePicking'

const family: PickingFamily = {
  routes: {},
  points: {},
  lines: { prices: () => 'shown', facts: () => [] },
  saving: { record: ({ lines }) => lines, add: async () => undefined },
  picking: { beginsFull: () => true, countingChecks: true },
}

const line = (Id: number) => ({ Id, ItemId: 1, ItemCode: '', ItemName: '', Qty: 3, Price: 1 })

test('what was checked off stays so when its lines come back under new ids', () => {
  const [lines, now] = [[71, 72].map(line), [81, 82].map(line)]
  const sheet = { header: { BranchId: 1, Memo: '' }, lines, stored: lines }
  const picking = effectScope().run(() => usePicking(family, sheet)) as ReturnType<
    typeof usePicking
  >
  picking.entry.change({ ...line(72), Qty: 4 })
  // `showStored` builds its rows from `sheet.stored`, so this has to be replaced first, or the
  // rows would keep 71 and 72.
  Object.assign(picking.sheet, { stored: now })
  picking.showStored(now)
  expect(picking.lines.value.map(picking.isChecked)).toEqual([false, true])
})
