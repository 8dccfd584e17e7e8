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

/** The browser's own detector where it knows these kinds, else the library. */
export async function createCodeReader(kinds: CodeKind[]): Promise<CodeReader> {
  return (await ownReader(kinds)) ?? libraryReader(kinds)
}

interface Detector {
  detect(picture: ImageData): Promise<{ format: string; rawValue: string }[]>
}

interface DetectorClass {
  new (options: { formats: string[] }): Detector
  getSupportedFormats(): Promise<string[]>
}

async function ownReader(formats: CodeKind[]): Promise<CodeReader | undefined> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: DetectorClass }
  const known = new Set(await BarcodeDetector?.getSupportedFormats())
  if (!BarcodeDetector || !formats.every((format) => known.has(format))) return undefined
  const detector = new BarcodeDetector({ formats })
  return async (picture) => {
    const codes = await detector.detect(picture)
    // An EAN-13 code that begins with 0 looks the same as a UPC-A code, and comes without the 0.
    return codes.map(({ format, rawValue }) => (format === 'upc_a' ? `0${rawValue}` : rawValue))
  }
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
