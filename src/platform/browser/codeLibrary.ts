import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Left to itself, the library would fetch this file from a server of others.
const overrides = { locateFile: () => wasm }

/** Fetches the file. The library would remember for good that it didn't come. */
export async function prepare() {
  try {
    await prepareZXingModule({ overrides, fireImmediately: true })
  } catch (error) {
    purgeZXingModule()
    throw error
  }
}

export { readBarcodes }
