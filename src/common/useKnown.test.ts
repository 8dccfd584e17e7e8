/*
 * Takes a record through rounds of editing, sending and reading again with `useKnown`, where
 * `changedOnto` merges what is stored with what was entered. One test draws its steps from a
 * repeatable random sequence, the other edits lines after they were taken over.
 */
import { expect, test } from 'vitest'
import { changedOnto } from './changedOnto'
import { useKnown } from './useKnown'

/** Always the same numbers, from 0 to below 1. */
function* chances(seed: number) {
  // The product stays below 2^53, so the remainder is exact and a seed gives the same run each
  // time.
  for (let state = seed; ; state = (state * 48_271) % 2_147_483_647) yield state / 2_147_483_647
}

test('whatever gets lost on the way, what one person sees is what is saved', async () => {
  type Shop = { name: number; phone: number }
  const chance = chances(7)
  const next = (most: number) => Math.floor(Number(chance.next().value) * most)
  for (let round = 0; round < 300; round++) {
    let stored: Shop = { name: 0, phone: 0 }
    let form = stored
    const known = useKnown<Shop>([stored])
    for (let step = 0; step < 8; step++) {
      form = next(2) ? { ...form, name: next(3) } : { ...form, phone: next(3) }
      if (known.isUnsure()) {
        form = known.takeOver(stored, form, changedOnto)
      }
      const [sent, outcome] = [form, next(3)]
      const answer = [{ Code: 0, Data: null }, { Code: 1, Data: null }, undefined][outcome]
      // Outcome 0 is stored and confirmed, 1 is refused and not stored, 2 brings no answer and is
      // stored half the time. That last case leaves two known states, so the next step merges
      // first.
      if (outcome === 0 || (outcome === 2 && next(2))) stored = sent
      await known.send(sent, async () => answer)
      if (outcome > 0) continue
      known.settle(sent)
      expect(stored).toEqual(form)
    }
  }
})

test('what is entered in the lines that were taken over is a change', () => {
  type Sheet = { lines: { price: number }[]; memo?: string }
  const known = useKnown<Sheet>([{ lines: [{ price: 2 }] }])
  const sheet = known.takeOver({ lines: [{ price: 3 }] }, { lines: [{ price: 2 }] }, changedOnto)
  // Writes into what `takeOver` returned. The known state is a copy and still says 3, so 9 counts
  // as entered here.
  for (const line of sheet.lines) line.price = 9
  const now = { lines: [{ price: 3 }], memo: '急' }
  expect(known.takeOver(now, sheet, changedOnto)).toEqual({ lines: [{ price: 9 }], memo: '急' })
})
