import { barsOf, cellsOf, codePath } from '../src/common/codePicture'
import { encodeGb18030 } from '../src/platform/gb18030'
import { escapeHtml } from './paper'
import type { Printout } from './world'

const DOTS_PER_MM = 8
const FONT_DOTS = 24

/** What a label printer remembers between the bytes that it gets. */
export interface LabelMachine {
  /** The command that has not ended yet. */
  line: number[]
  width: number
  height: number
  /** What has been drawn on the label. */
  texts: string[]
  drawing: string
}

export const newMachine = (): LabelMachine => ({
  line: [],
  width: 0,
  height: 0,
  texts: [],
  drawing: '',
})

/** Takes bytes, and gives the labels that they make come out. */
export function feed(machine: LabelMachine, name: string, bytes: number[]): Printout[] {
  return bytes.flatMap((byte) => {
    if (byte !== 10) {
      machine.line.push(byte)
      return []
    }
    const line = new TextDecoder('gb18030').decode(Uint8Array.from(machine.line)).trim()
    machine.line = []
    return run(machine, name, line)
  })
}

/** What can't be understood, such as a command that broke off, does nothing. */
function run(machine: LabelMachine, name: string, line: string): Printout[] {
  const [, command = '', rest = ''] = /^(\w+) ?(.*)$/.exec(line) ?? []
  const parts = rest.match(/"(?:\\\["\]|[^"])*"|[^,"]+/g) ?? []
  if (parts.join(',') !== rest) return []
  const texts = parts.map((part) => part.replaceAll(/^"|"$/g, '').replaceAll('\\["]', '"'))
  const numbers = texts.map(Number.parseFloat)
  const content = texts.at(-1) ?? ''
  const [x = 0, y = 0] = numbers
  const draw = (turn: number, scale: string, shape: string) => {
    machine.texts.push(content)
    machine.drawing += `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${shape}</g>`
  }
  const codeOf = (rows: boolean[][]) => `<path d="${codePath(rows)}"/>`

  if (command === 'SIZE') {
    Object.assign(machine, { width: x * DOTS_PER_MM, height: y * DOTS_PER_MM })
  } else if (command === 'CLS') {
    Object.assign(machine, { texts: [], drawing: '' })
  } else if (command === 'TEXT' && texts.length === 7) {
    const [, , , turn = 0, across, down] = numbers
    draw(turn, `${across} ${down}`, letters(content, FONT_DOTS))
  } else if (command === 'BARCODE' && texts.length === 9) {
    const [, , , height = 0, , turn = 0, bar] = numbers
    draw(turn, `${bar} ${height}`, codeOf([barsOf(content)]))
    machine.drawing += `<g transform="translate(${x} ${y}) rotate(${turn}) translate(0 ${height})">${letters(content, 16)}</g>`
  } else if (command === 'QRCODE' && texts.length === 7) {
    draw(0, `${numbers[3]}`, codeOf(cellsOf(content)))
  } else if (command === 'PRINT') {
    return Array.from({ length: y || 1 }, () => labelOf(machine, name))
  }
  return []
}

/** Each sign in its own cell, as wide as high or half of it. */
function letters(text: string, size: number): string {
  let column = 0
  const places = [...text].map((sign) => {
    const place = column
    column += (encodeGb18030(sign).length * size) / 2
    return place
  })
  return `<text x="${places.join(' ')}" y="${size * 0.83}" font-size="${size * 0.9}">${escapeHtml(text)}</text>`
}

const labelOf = ({ width, height, texts, drawing }: LabelMachine, printer: string): Printout => ({
  printer,
  lines: texts,
  html: `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" style="outline: 1px dashed #aaa">${drawing}</svg>`,
})
