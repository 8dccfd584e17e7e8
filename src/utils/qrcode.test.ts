/*
 * Checks `draw` by reading the canvas back as a scanner would, and by the warning it logs when it
 * gets no canvas.
 */
import { expect, test } from 'vitest'
import { createCanvas } from '@/common/codeTesting'
import { logLines } from '@/common/log'
import { draw } from './qrcode'

test('a scanner reads the text that was drawn last, also from a dark page', async () => {
  const canvas = createCanvas(200, 200, 0)
  draw('https://example.com/a/longer/text/that/fills/more/modules', canvas)
  // The smaller second code would leave remains of the first around it if nothing cleared them.
  draw('会员码 0123456789', canvas, 150, 'H')
  expect(await canvas.read()).toEqual(['会员码 0123456789'])
})

test('without a canvas it only says so', () => {
  draw('text', undefined)
  expect(logLines.at(-1)?.text).toBe('No canvas provided to draw QR code in!')
})
