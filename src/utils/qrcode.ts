import { encode, type QrCodeGenerateOptions } from 'uqr'
import { log } from '@/common/log'

interface QrCanvas {
  ctx: CanvasRenderingContext2D
  width: number
  height: number
}

/** Modules of white on each side, without which scanners don't find the code. */
const MARGIN = 4

/** Draws the text as a QR code in the middle of the canvas, in place of whatever was there. */
export function draw(
  text: string,
  canvas: QrCanvas | null | undefined,
  size?: number,
  ecc?: QrCodeGenerateOptions['ecc'],
) {
  if (!canvas) {
    log.warn('No canvas provided to draw QR code in!')
    return
  }
  const { ctx, width, height } = canvas
  const code = encode(text, { ecc, border: 0 })
  const module = Math.round((size ?? Math.min(width, height)) / (code.size + 2 * MARGIN))
  const left = Math.round((width - module * code.size) / 2)
  const top = Math.round((height - module * code.size) / 2)

  // A phone in dark mode may blacken the page behind it.
  ctx.fillStyle = '#fff'
  ctx.fillRect(0, 0, width, height)
  ctx.fillStyle = '#000'
  code.data.forEach((line, row) =>
    line.forEach((isDark, column) => {
      if (isDark) ctx.fillRect(left + column * module, top + row * module, module, module)
    }),
  )
}
