import { loadCode } from '../code'

/** Finds the codes in a picture. */
export type CodeReader = (picture: ImageData) => Promise<string[]>

/** The kinds of code, as the browser's own detector and as the library call them. */
const KINDS = {
  ean_13: 'EAN13',
  upc_a: 'UPCA',
  ean_8: 'EAN8',
  code_128: 'Code128',
  qr_code: 'QRCode',
  code_39: 'Code39',
  itf: 'ITF14',
} as const

export type CodeKind = keyof typeof KINDS

export const GOODS_KINDS: CodeKind[] = ['ean_13', 'upc_a', 'ean_8', 'code_128', 'qr_code']
export const ALL_KINDS: CodeKind[] = [...GOODS_KINDS, 'code_39', 'itf']

/** Milliseconds. A detector that takes longer may never answer. */
const LONGEST_TRIAL = 1000

/** The browser's own detector where that reads codes, else the library. */
export async function createCodeReader(kinds: CodeKind[]): Promise<CodeReader> {
  const own = ownReader(kinds).catch(() => undefined)
  const inTime = new Promise<void>((resolve) => setTimeout(resolve, LONGEST_TRIAL))
  const reader = await Promise.race([own, inTime])
  if (reader) return reader
  // On a weak network, a detector that was only slow is ready long before the library has come.
  const late = new Promise<CodeReader>((resolve) => own.then((slow) => slow && resolve(slow)))
  return Promise.race([late, libraryReader(kinds)])
}

interface Detector {
  detect(picture: ImageData): Promise<{ format: string; rawValue: string }[]>
}

interface DetectorClass {
  new (options: { formats: string[] }): Detector
  getSupportedFormats(): Promise<string[]>
}

/**
 * Android's detector claims to know all kinds, and finds nothing where the phone lacks what it works
 * by. That may still come, so it is tried anew each time.
 */
async function ownReader(formats: CodeKind[]): Promise<CodeReader | undefined> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: DetectorClass }
  const known = new Set(await BarcodeDetector?.getSupportedFormats())
  if (!BarcodeDetector || !formats.every((format) => known.has(format))) return undefined
  const detector = new BarcodeDetector({ formats })
  const read: CodeReader = async (picture) => {
    const codes = await detector.detect(picture)
    // An EAN-13 code that begins with 0 looks the same as a UPC-A code, and comes without the 0.
    return codes.map(({ format, rawValue }) => (format === 'upc_a' ? `0${rawValue}` : rawValue))
  }
  return (await read(drawSample())).includes(SAMPLE.code) ? read : undefined
}

/** An EAN-8 code: the widths of its gaps and bars in turn, beginning with the white beside it. */
const SAMPLE = { code: '96385074', widths: '911131121114141112131111112313211131211321119' }

function drawSample(): ImageData {
  const [scale, margin, height] = [4, 36, 160]
  const [white, black] = [0xffffffff, 0xff000000]
  const row = [...SAMPLE.widths].flatMap((width, index) =>
    Array<number>(Number(width) * scale).fill(index % 2 ? black : white),
  )
  const picture = new ImageData(row.length, height)
  const pixels = new Uint32Array(picture.data.buffer).fill(white)
  for (let y = margin; y < height - margin; y++) pixels.set(row, y * row.length)
  return picture
}

/** Nearly a megabyte, so it is loaded when a camera opens for the first time. */
async function libraryReader(kinds: CodeKind[]): Promise<CodeReader> {
  const { readBarcodes } = await loadCode(async () => {
    const library = await import('./codeLibrary')
    await library.prepare()
    return library
  })
  const formats = kinds.map((kind) => KINDS[kind])
  return async (picture) => (await readBarcodes(picture, { formats })).map(({ text }) => text)
}
