import { expect, test } from 'vitest'
import { changedOnto } from './changedOnto'
import { useKnown } from './useKnown'

test('what was changed here lies over what others have made of the record, with all that belongs to it', () => {
  type Goods = Record<string, unknown>
  const opened: Goods = { name: '可乐', price: 5, cost: 3, supplier: 1, way: '经销', tags: ['a'] }
  const here = { ...opened, price: '5', cost: 4, supplier: 2, memo: '', tags: ['a', 'b'] }
  const now = { ...opened, name: '雪碧', price: 9, cost: 8, way: '联营', tags: [], memo: '急' }
  expect(
    changedOnto(now, here, opened, [
      ['supplier', 'way'],
      ['name', 'price'],
    ]),
  ).toEqual({
    name: '雪碧',
    price: 9,
    cost: 4,
    supplier: 2,
    way: '经销',
    tags: ['a', 'b'],
    memo: '急',
  })
})

/** Always the same numbers, from 0 to below 1. */
function* chances(seed: number) {
  for (let state = seed; ; state = (state * 48_271) % 2_147_483_647) yield state / 2_147_483_647
}

test('whatever gets lost on the way, what one person sees is what is saved', async () => {
  type Shop = { name: number; phone: number }
  const chance = chances(7)
  const next = (most: number) => Math.floor(Number(chance.next().value) * most)
  for (let round = 0; round < 300; round++) {
    let stored: Shop = { name: 0, phone: 0 }
    let form = stored
    const known = useKnown<Shop>(changedOnto, [stored])
    for (let step = 0; step < 8; step++) {
      form = next(2) ? { ...form, name: next(3) } : { ...form, phone: next(3) }
      if (known.isUnsure()) {
        form = known.merge(stored, form)
        known.settle(stored)
      }
      const [sent, outcome] = [form, next(3)]
      const answer = [{ Code: 0, Data: null }, { Code: 1, Data: null }, undefined][outcome]
      if (outcome === 0 || (outcome === 2 && next(2))) stored = sent
      await known.send(sent, async () => answer)
      if (outcome > 0) continue
      known.settle(sent)
      expect(stored).toEqual(form)
    }
  }
})
