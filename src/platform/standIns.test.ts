import { expect, test, vi } from 'vitest'

const isOdd = (number: number) => number % 2 === 1
const backwards = (one: number, other: number) => other - one

/** What the stand-ins do as the functions do that they stand for. */
const uses: Record<string, (list: number[]) => unknown> = {
  at: (list) => [list.at(0), list.at(-1), list.at(9)],
  findLast: (list) => [list.findLast(isOdd), list.findLast((_, index) => index < 2)],
  findLastIndex: (list) => [list.findLastIndex(isOdd), list.findLastIndex((one) => one > 99)],
  toReversed: (list) => [list.toReversed(), list],
  toSorted: (list) => [list.toSorted(), list.toSorted(backwards), list],
  with: (list) => [list.with(1, 9), list],
  toSpliced: (list) => [list.toSpliced(1, 2), list.toSpliced(1, 0, 7, 8), list],
}

test('lists have in older browsers what they have today', async () => {
  const results = () => Object.values(uses).map((use) => use([3, 10, 5, 4]))
  const today = results()
  const own = Object.entries(Object.getOwnPropertyDescriptors(Array.prototype))
  vi.stubGlobal('CanvasRenderingContext2D', Object)
  for (const name of Object.keys(uses)) Reflect.deleteProperty(Array.prototype, name)
  try {
    await import('./standIns')
    expect(Object.keys(Array.prototype)).toEqual([])
    expect(results()).toEqual(today)
  } finally {
    for (const [name, descriptor] of own) {
      Reflect.defineProperty(Array.prototype, name, descriptor)
    }
  }
})
