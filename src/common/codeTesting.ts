import { readFileSync } from 'node:fs'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

/** As much of a canvas as codes need, with every pixel at hand. The page behind it is white, or dark. */
export function createCanvas(width = 0, height = 0, page = 255) {
  let data = new Uint8ClampedArray()
  const paint = (colour: () => number) => (x: number, y: number, across: number, down: number) => {
    if (data.length === 0) data = new Uint8ClampedArray(canvas.width * canvas.height * 4).fill(page)
    for (let row = y; row < y + down; row++) {
      data.fill(colour(), (row * canvas.width + x) * 4, (row * canvas.width + x + across) * 4)
    }
  }
  const context = {
    fillStyle: '',
    clearRect: paint(() => page),
    fillRect: paint((): number => (context.fillStyle === '#fff' ? 255 : 0)),
  }
  const ctx = context as unknown as CanvasRenderingContext2D
  const canvas = { ctx, width, height, getContext: () => ctx, read }

  /** The texts of all codes that a scanner finds there. */
  async function read(): Promise<string[]> {
    const wasm = readFileSync('node_modules/zxing-wasm/dist/reader/zxing_reader.wasm')
    prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })
    // Opaque, as the page behind the canvas is.
    const picture = data.map((value, index) => (index % 4 === 3 ? 255 : value))
    const found = await readBarcodes({
      data: picture,
      width: canvas.width,
      height: canvas.height,
    } as ImageData)
    return found.map(({ text }) => text)
  }
  return canvas
}
