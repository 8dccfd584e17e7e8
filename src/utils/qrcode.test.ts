import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { logLines } from '@/common/log'
import { draw } from './qrcode'

const SIDE = 200

/** As much of a canvas as the code needs, with every pixel at hand. */
function createCanvas() {
  const data = new Uint8ClampedArray(SIDE * SIDE * 4)
  const paint = (colour: number) => (x: number, y: number, width: number, height: number) => {
    for (let row = y; row < y + height; row++) {
      data.fill(colour, (row * SIDE + x) * 4, (row * SIDE + x + width) * 4)
    }
  }
  const ctx = { fillStyle: '', clearRect: paint(255), fillRect: paint(0) }
  return { ctx: ctx as unknown as CanvasRenderingContext2D, width: SIDE, height: SIDE, data }
}

test('a scanner reads the text that was drawn last', async () => {
  const wasm = readFileSync('node_modules/zxing-wasm/dist/reader/zxing_reader.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })
  const canvas = createCanvas()
  draw('https://example.com/a/longer/text/that/fills/more/modules', canvas)
  draw('会员码 0123456789', canvas, 150, 'H')
  // Opaque, as the page behind the canvas is.
  const picture = canvas.data.map((value, index) => (index % 4 === 3 ? 255 : value))
  const found = await readBarcodes({ data: picture, width: SIDE, height: SIDE } as ImageData)
  expect(found.map(({ text }) => text)).toEqual(['会员码 0123456789'])
})

test('without a canvas it only says so', () => {
  draw('text', undefined)
  expect(logLines.at(-1)?.text).toBe('No canvas provided to draw QR code in!')
})
