// @vitest-environment node -- the library compiles no response but Node's own
import { readFile } from 'node:fs/promises'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { ALL_KINDS, createCodeReader, GOODS_KINDS } from './codeReader'

const MODULE_SIZE = 3
const MARGIN = 12

beforeEach(async () => {
  // Both halves of the library ask a server for their code; here it comes from the disk.
  const file = (name: string) => `node_modules/zxing-wasm/dist/${name}`
  const wasmBinary = (await readFile(file('writer/zxing_writer.wasm'))).buffer as ArrayBuffer
  prepareZXingModule({ overrides: { wasmBinary } })
  const reader = await readFile(file('reader/zxing_reader.wasm'))
  const headers = { 'content-type': 'application/wasm' }
  vi.stubGlobal('fetch', async () => new Response(reader, { headers }))
})
afterEach(() => vi.unstubAllGlobals())

/** A photo of the code: dark grey on light grey, with a margin. */
async function pictureOf(text: string, format: 'EAN13' | 'EAN8' | 'Code128' | 'QRCode' | 'Code39') {
  const { symbol } = await writeBarcode(text, { format, scale: 1 })
  const width = (symbol.width + 2 * MARGIN) * MODULE_SIZE
  const height = (symbol.height + 2 * MARGIN) * MODULE_SIZE
  const data = new Uint8ClampedArray(width * height * 4).fill(220)
  for (let pixel = 0; pixel < width * height; pixel++) {
    const x = Math.floor((pixel % width) / MODULE_SIZE) - MARGIN
    const y = Math.floor(pixel / width / MODULE_SIZE) - MARGIN
    const isInside = x >= 0 && y >= 0 && x < symbol.width && y < symbol.height
    if (isInside && symbol.data[y * symbol.width + x] === 0) data.fill(40, pixel * 4, pixel * 4 + 3)
  }
  return { width, height, data } as ImageData
}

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

test("the browser's own detector is used where it knows all kinds, and gives 13 digits", async () => {
  const { BuiltIn, detect } = builtInDetector(GOODS_KINDS)
  vi.stubGlobal('BarcodeDetector', BuiltIn)
  const picture = await pictureOf('6901234567892', 'EAN13')
  expect(await (await createCodeReader(GOODS_KINDS))(picture)).toEqual([
    '0012345678905',
    '96385074',
  ])
  expect(await (await createCodeReader(ALL_KINDS))(picture)).toEqual(['6901234567892'])
  expect(detect).toHaveBeenCalledTimes(1)
})

function builtInDetector(kinds: string[]) {
  const detect = vi.fn(async () => [
    { format: 'upc_a', rawValue: '012345678905' },
    { format: 'ean_8', rawValue: '96385074' },
  ])
  class BuiltIn {
    static getSupportedFormats = async () => kinds
    detect = detect
  }
  return { BuiltIn, detect }
}
