import { CODE128 } from 'jsbarcode/bin/barcodes/CODE128/index.js'
import { encode } from 'uqr'

/**
 * The text as a Code 128 barcode: bars of equal width, true where they are dark. What has other
 * characters than ASCII has no such code.
 */
export const barsOf = (text: string): boolean[] =>
  /^[ -~]+$/.test(text) ? [...new CODE128(text, {}).encode().data].map((bar) => bar === '1') : []

export const cellsOf = (text: string): boolean[][] => encode(text, { ecc: 'L', border: 0 }).data

/** The dark ones as the path of an SVG picture, each a unit wide and high. */
export const codePath = (rows: boolean[][]) =>
  rows.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : ''))).join('')
