import { expect, test, vi } from 'vitest'
import { useDrag } from './useDrag'

test.each([
  ['a tap that trembles', [103, 102], 1, []],
  ['a drag', [160, 260], 0, [{ x: 40, y: 50 }]],
])('%s', (_, [clientX, clientY], taps, drops) => {
  const [tapped, dropped] = [vi.fn(), vi.fn()]
  const element = { offsetLeft: 40, offsetTop: 50, setPointerCapture: () => undefined }
  const at = (x = 0, y = 0) =>
    ({ currentTarget: element, clientX: x, clientY: y }) as unknown as PointerEvent
  const { place, handlers } = useDrag({}, tapped, dropped)
  handlers.pointerdown(at(100, 100))
  handlers.pointermove(at(clientX, clientY))
  handlers.lostpointercapture(at())
  handlers.click()
  // The grip is (100 - 40, 100 - 50) = (60, 50), so (160, 260) gives (100, 210). The tremble moves
  // about 3.6 pixels, within the range of 6.
  expect(place.value).toEqual(drops.length > 0 ? { x: 100, y: 210 } : {})
  expect(tapped).toHaveBeenCalledTimes(taps)
  expect(dropped.mock.calls.flat()).toEqual(drops)
})
