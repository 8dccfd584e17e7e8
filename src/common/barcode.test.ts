import { expect, test } from 'vitest'
import { barc } from './barcode'
import { createCanvas } from './codeTesting'

/** Numbers, whose digits go in pairs, and texts; those without a code leave the canvas empty. */
test.each([
  ['00120261230000102', 626, 161],
  ['6901000003005', 348, 106],
  ['PO-2026/a7', 348, 106],
  ['会员', 348, 106],
])('a scanner reads %s, also where the phone darkens the page', async (text, width, height) => {
  const canvas = createCanvas(width, height, 0)
  barc('barcode', text, width, height, { querySelector: () => canvas } as unknown as ParentNode)
  expect(await canvas.read()).toEqual(text === '会员' ? [] : [text])
})
