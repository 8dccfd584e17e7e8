interface Point {
  x: number
  y: number
}

const STEPS = 30
/** How far the curve's peak lies above the higher end, in pixels. */
const RISE = 150

/** Points along the arc from a tap to the cart. */
export function flight(from: Point, to: Point): Point[] {
  const peak = { x: (from.x + to.x) / 2, y: Math.min(from.y, to.y) - RISE }
  return Array.from({ length: STEPS + 1 }, (_, step) => {
    const t = step / STEPS
    const along = (a: number, b: number, c: number) =>
      (1 - t) ** 2 * a + 2 * t * (1 - t) * b + t ** 2 * c
    return { x: along(from.x, peak.x, to.x), y: along(from.y, peak.y, to.y) }
  })
}
