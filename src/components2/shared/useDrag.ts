import { ref } from 'vue'

/** Pixels from the top left corner of the element's parent. */
export interface Place {
  x: number
  y: number
}

/** A finger never rests quite still, so that a tap may move a little. */
const TAP_RANGE = 6

/** Lets a finger carry an element about: draw it at `place`, and bind `handlers` to it. */
export function useDrag(start: Partial<Place>, tapped: () => void, dropped: (at: Place) => void) {
  const place = ref(start)
  let finger: Place | undefined
  let grip: Place = { x: 0, y: 0 }
  let isDragged = false

  const handlers = {
    pointerdown({ currentTarget, pointerId, clientX, clientY }: PointerEvent) {
      const element = currentTarget as HTMLElement
      element.setPointerCapture(pointerId)
      finger = { x: clientX, y: clientY }
      grip = { x: clientX - element.offsetLeft, y: clientY - element.offsetTop }
      isDragged = false
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      if (!finger) return
      isDragged ||= Math.hypot(clientX - finger.x, clientY - finger.y) > TAP_RANGE
      if (isDragged) place.value = { x: clientX - grip.x, y: clientY - grip.y }
    },
    lostpointercapture({ currentTarget }: PointerEvent) {
      const { offsetLeft, offsetTop } = currentTarget as HTMLElement
      finger = undefined
      if (isDragged) dropped({ x: offsetLeft, y: offsetTop })
    },
    /** Follows the end of a drag, too. */
    click() {
      if (!isDragged) tapped()
      isDragged = false
    },
  }

  return { place, handlers }
}
