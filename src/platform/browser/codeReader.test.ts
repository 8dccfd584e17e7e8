// @vitest-environment node -- the library compiles no response but Node's own
import { readFile } from 'node:fs/promises'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readBarcodes } from 'zxing-wasm/reader'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { ALL_KINDS, createCodeReader, GOODS_KINDS } from './codeReader'

/**
 * Pixels to each side of a module, the smallest square or bar width of a code.
 */
const MODULE_SIZE = 3
/**
 * Counted in modules, so it makes 12 * 3 = 36 pixels on each side.
 */
const MARGIN = 12

/**
 * Node has no `ImageData`. This one has the size and the data, with four bytes to a pixel.
 */
class PlainPicture {
  data: Uint8ClampedArray

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.data = new Uint8ClampedArray(width * height * 4)
  }
}

beforeEach(async () => {
  vi.stubGlobal('ImageData', PlainPicture)
  // Both halves of the library ask a server for their code; here it comes from the disk.
  const file = (name: string) => `node_modules/zxing-wasm/dist/${name}`
  const wasmBinary = (await readFile(file('writer/zxing_writer.wasm'))).buffer as ArrayBuffer
  prepareZXingModule({ overrides: { wasmBinary } })
  const reader = await readFile(file('reader/zxing_reader.wasm'))
  const headers = { 'content-type': 'application/wasm' }
  // A response's body can be read only once, so each call gets a new one.
  vi.stubGlobal('fetch', async () => new Response(reader, { headers }))
})
// Without this, the `BarcodeDetector` of one test would still be there in the next.
afterEach(() => vi.unstubAllGlobals())

/** A photo of the code: dark grey on light grey, with a margin. */
async function pictureOf(text: string, format: 'EAN13' | 'EAN8' | 'Code128' | 'QRCode' | 'Code39') {
  const { symbol } = await writeBarcode(text, { format, scale: 1 })
  const width = (symbol.width + 2 * MARGIN) * MODULE_SIZE
  const height = (symbol.height + 2 * MARGIN) * MODULE_SIZE
  const picture = new ImageData(width, height)
  const data = picture.data.fill(220)
  for (let pixel = 0; pixel < width * height; pixel++) {
    // Pixel column 40 gives 13 - 12 = 1, the second module. Columns 0 to 35 come out negative and
    // belong to the margin.
    const x = Math.floor((pixel % width) / MODULE_SIZE) - MARGIN
    const y = Math.floor(pixel / width / MODULE_SIZE) - MARGIN
    const isInside = x >= 0 && y >= 0 && x < symbol.width && y < symbol.height
    // A 0 in the symbol is a dark module. Only red, green and blue are set, so the fourth byte
    // keeps its 220.
    if (isInside && symbol.data[y * symbol.width + x] === 0) data.fill(40, pixel * 4, pixel * 4 + 3)
  }
  return picture
}

// Codes must come back whole: the EAN-13 code keeps both its zeros, and the twelve digits in Code
// 128 gain none. Code 39 is read with `ALL_KINDS`, as `GOODS_KINDS` doesn't include it.
test.each([
  ['6901234567892', 'EAN13', GOODS_KINDS],
  ['0012345678905', 'EAN13', GOODS_KINDS],
  ['96385074', 'EAN8', GOODS_KINDS],
  ['012345678905', 'Code128', GOODS_KINDS],
  ['https://example.com/商品', 'QRCode', GOODS_KINDS],
  ['BOX-7', 'Code39', ALL_KINDS],
] as const)('the library reads %s from a picture of %s', async (text, format, kinds) => {
  const read = await createCodeReader([...kinds])
  expect(await read(await pictureOf(text, format))).toEqual([text])
})

type Found = { format: string; rawValue: string }[]

/** Reads as phones do: without the 0 that such a code begins with. */
async function detect(picture: ImageData): Promise<Found> {
  // The sample '96385074' comes back unchanged, so the trial succeeds. '0012345678905' comes back
  // as '012345678905' of kind `upc_a`, and the reader has to put the 0 back.
  const codes = await readBarcodes(picture)
  return codes.map(({ text }) =>
    text.startsWith('0')
      ? { format: 'upc_a', rawValue: text.slice(1) }
      : { format: 'ean_8', rawValue: text },
  )
}

// The code must be read in every row, by the detector or by the library. `slice(1)` takes away
// 'ean_13', so that detector isn't even tried on the sample. The one that never answers holds the
// library back for the full `LONGEST_TRIAL`.
test.each([
  ['reads', GOODS_KINDS, detect, true],
  ['reads, but knows fewer kinds', GOODS_KINDS.slice(1), detect, false],
  ['finds nothing', GOODS_KINDS, async () => [], false],
  ['fails', GOODS_KINDS, () => Promise.reject(new Error('unavailable')), false],
  ['never answers', GOODS_KINDS, () => new Promise<Found>(() => undefined), false],
])("the browser's own detector is used only where it reads: one that %s", async (...row) => {
  const [, kinds, behave, isUsed] = row
  const own = vi.fn(behave)
  vi.stubGlobal(
    'BarcodeDetector',
    class {
      static getSupportedFormats = async () => kinds
      detect = own
    },
  )
  const read = await createCodeReader(GOODS_KINDS)
  const picture = await pictureOf('0012345678905', 'EAN13')
  expect(await read(picture)).toEqual(['0012345678905'])
  // The trial on the sample calls `own` as well, so only a call with this very picture shows that
  // the detector was used.
  expect(own.mock.calls.some(([seen]) => seen === picture)).toBe(isUsed)
})
