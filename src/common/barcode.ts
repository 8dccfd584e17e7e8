import { barsOf } from './codePicture'
import { toPx } from './screenSize'

/** Bars of white on each side, without which scanners don't find the code. */
const MARGIN = 10

/**
 * Draws the text as a Code 128 barcode into the canvas with this id in the given part of the page.
 * Lengths are those of the design.
 */
export function barc(
  canvasId: string,
  text: string,
  width: number,
  height: number,
  scope: ParentNode,
) {
  const canvas = scope.querySelector<HTMLCanvasElement>(`canvas#${canvasId}`)
  const context = canvas?.getContext('2d')
  const bars = barsOf(text)
  if (!canvas || !context || bars.length === 0) return
  canvas.width = toPx(width) * devicePixelRatio
  canvas.height = toPx(height) * devicePixelRatio

  // Scanners tell bars apart by their width: each is as many whole pixels.
  const bar = Math.max(1, Math.floor(canvas.width / (bars.length + 2 * MARGIN)))
  const left = Math.round((canvas.width - bar * bars.length) / 2)
  // A phone in dark mode may blacken the page behind it.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.fillStyle = '#000'
  bars.forEach((isDark, index) => {
    if (isDark) context.fillRect(left + index * bar, 0, bar, canvas.height)
  })
}
