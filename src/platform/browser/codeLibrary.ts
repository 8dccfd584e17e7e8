import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Left to itself, the library would fetch this file from a server of others.
prepareZXingModule({ overrides: { locateFile: () => wasm } })

export { readBarcodes }
