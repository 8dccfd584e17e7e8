import { readFileSync } from 'node:fs'
import { prepareZXingModule, readBarcodes, writeBarcode } from 'zxing-wasm/full'

const { buffer } = readFileSync('node_modules/zxing-wasm/dist/full/zxing_full.wasm')
prepareZXingModule({ overrides: { wasmBinary: buffer as ArrayBuffer } })

/** A picture of goods that the shop sells. */
export async function pictureOf(code: string): Promise<Buffer> {
  const { image } = await writeBarcode(code, { format: 'EAN13', scale: 3 })
  if (!image) throw new Error(`Not a code: ${code}`)
  return Buffer.from(await image.arrayBuffer())
}

/** Reads the bars in one line of a picture, of which each pixel is given by its brightness. */
export async function readLine(line: number[]) {
  const height = 32
  const data = new Uint8ClampedArray(line.length * height * 4).fill(255)
  for (let pixel = 0; pixel < line.length * height; pixel++)
    data.fill(line[pixel % line.length] ?? 0, pixel * 4, pixel * 4 + 3)
  const codes = await readBarcodes({ width: line.length, height, data } as ImageData)
  return codes.map(({ text }) => ({ format: `ean_${text.length}`, rawValue: text }))
}
