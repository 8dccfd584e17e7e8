/*
 * Checks the arc as plain points first, then the component that animates along it, with the
 * browser's animation and motion setting replaced by mocks.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import ComFlyInCart from './com-fly-in-cart.vue'
import { flight } from './flight'

test.each([
  [
    { x: 300, y: 400 },
    { x: 0, y: 980 },
  ],
  [
    { x: -5, y: 400 },
    { x: 0, y: 100 },
  ],
])('the piece rises from %j and comes down at %j', (from, to) => {
  const path = flight(from, to)
  expect([path[0], path.at(-1)]).toEqual([from, to])
  // Screen y grows downwards, so rising means a smaller y than at both ends: about 374 in the
  // first row and 63 in the second.
  expect(Math.min(...path.map(({ y }) => y))).toBeLessThan(Math.min(from.y, to.y))
})

test('a new flight takes the place of the last, and there is none where motion disturbs', () => {
  const cancel = vi.fn()
  const animate = vi.spyOn(Element.prototype, 'animate').mockReturnValue({ cancel } as never)
  const flyIn = createApp(ComFlyInCart, { cartx: '0', carty: '1.3' }).mount(
    document.createElement('div'),
  ) as InstanceType<typeof ComFlyInCart>
  const tap = { touches: [{ clientX: 300, clientY: 400 }] }
  flyIn.touchOnGoods(tap)
  flyIn.touchOnGoods(tap)
  expect([animate.mock.calls.length, cancel.mock.calls.length]).toEqual([2, 1])

  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList)
  // The motion query now matches, so the count stays at two.
  flyIn.touchOnGoods(tap)
  expect(animate).toHaveBeenCalledTimes(2)
})
