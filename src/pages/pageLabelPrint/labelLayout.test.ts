/*
 * Checks the printer commands that `labelCommands` makes, and the sizes, places and faults that
 * the design screen works with. Plain cases compare command strings. For codes, `scanned` draws
 * the commands onto a canvas as large as the paper and reads it back, so that `fitted`, `sizeOf`
 * and `faultsOf` are held against what a scanner would see. The cases share one element, template
 * and goods, and change copies of them.
 */
import { expect, test } from 'vitest'
import { barsOf, cellsOf } from '@/common/codePicture'
import { createCanvas } from '@/common/codeTesting'
import type { LabelData } from '@/common/labelData'
import type { LabelElement, LabelViewConfig } from '@/common/labelTemplate'
import { getDate } from '@/utils/date'
import { faultsOf, fitted, labelCommands, rangeOf, sampleOf, sizeOf } from './labelLayout'

/**
 * The place and size are pixels of the phone, unlike `moveWidth` and `moveHeight` of the template,
 * which are lengths of the design.
 */
const element: LabelElement = {
  id: 'name',
  content: '品名',
  type: 'text',
  left: 100,
  top: 60,
  width: '61.00',
  height: '24.00',
  fontSizeXMult: 1,
  fontSizeYMult: 1,
  showFieldName: false,
  isRotation: false,
}
/**
 * 650 of the design are 325 pixels on a phone 375 wide, and stand for 40 mm or 320 dots. So left
 * 100 becomes 100 × 320 / 325 = 98.5, cut to 98.
 */
const template: LabelViewConfig = {
  id: '1',
  name: '价签',
  pageWidth: '40',
  pageHeight: '30',
  bline: '2',
  pageType: 1,
  priceType: '2',
  moveWidth: 650,
  moveHeight: 487,
  data: [element],
}
/**
 * Sold by weight ('Z'), so with `priceType` 2 its prices are halved. A price of zero counts as
 * missing.
 */
const apple: LabelData = {
  name: '苹果',
  code: '123',
  price: '25.01',
  vipPrice: '0.00',
  specPrice: '0.00',
  oringinFreshPrice: '30.00',
  unitName: '公斤',
  produceArea: '',
  measureFlag: 'Z',
}

/** What is drawn, between the size of the paper and the word to print. */
function drawn(change: Partial<LabelElement>, goods = apple, own: Partial<LabelViewConfig> = {}) {
  // With a single element, what remains after four lines at the start and two at the end is its
  // own command, or '' when it has none.
  const data = [{ ...element, ...change }]
  return labelCommands(goods, { ...template, data, ...own })
    .split('\r\n')
    .slice(4, -2)
    .join()
}

test('the paper comes first, and every command ends', () => {
  const start = '\r\nSIZE 40 mm,30 mm\r\nBLINE 2 mm,0 mm\r\nCLS\r\n'
  expect(labelCommands(apple, { ...template, data: [] })).toBe(`${start}PRINT 1,1\r\n`)
  // The type of paper may be a number or a text; both are compared as numbers.
  expect(labelCommands(apple, { ...template, pageType: '2' })).toContain('\r\nGAP 2 mm,0 mm\r\n')
})

/**
 * Below 1 on both axes, which gives bars of one dot. The height factor of 0.2 is raised to 0.4,
 * and texts stay at 1.
 */
const small = { fontSizeXMult: 0.5, fontSizeYMult: 0.2 }

// Turned elements start from the far corner: (100 + 61) × 320 / 325 gives 158. QR codes ignore the
// turn. A barcode's height leaves out the 30 for its digits: 100 - 30 = 70 of the design, or 35
// pixels, come to 34 dots, and at scale 2 it is 120 - 30 = 90, or 44 dots.
test.each<[Partial<LabelElement>, string]>([
  [{}, 'TEXT 98,59,"TSS24.BF2",0,1,1,"苹果"'],
  [{ ...small, fontSizeXMult: 2 }, 'TEXT 98,59,"TSS24.BF2",0,2,1,"苹果"'],
  [{ isRotation: true }, 'TEXT 158,82,"TSS24.BF2",180,1,1,"苹果"'],
  [{ id: 'code', type: 'barcode' }, 'BARCODE 98,59,"128",34,1,0,2,2,"123"'],
  [{ id: 'code', type: 'barcode', ...small }, 'BARCODE 98,59,"128",4,1,0,1,1,"123"'],
  [
    { id: 'code', type: 'barcode', fontSizeYMult: 2, isRotation: true },
    'BARCODE 158,82,"128",44,1,180,3,3,"123"',
  ],
  [{ type: 'qrcode', fontSizeXMult: 3, isRotation: true }, 'QRCODE 98,59,L,7,A,0,"苹果"'],
  [{ id: 'extra', content: '5"\n特价' }, String.raw`TEXT 98,59,"TSS24.BF2",0,1,1,"5\["] 特价"`],
])('%j is printed as %s', (change, command) => {
  expect(drawn(change)).toBe(command)
})

test('what a goods lacks stays away, and prices follow the template', () => {
  // Undefined means that no command was made, while '' is a command with an empty text.
  const text = (id: string, goods?: LabelData) => / ?"([^"]*)"$/.exec(drawn({ id }, goods))?.[1]
  const fields = ['price', 'unitName', 'oringinFreshPrice', 'produceArea']
  // 25.01 / 2 = 12.505 is rounded up. The empty `produceArea` is a value, so it is still printed.
  expect(fields.map((id) => text(id))).toEqual(['12.51', '斤', '15.00', ''])
  const missing = ['vipPrice', 'specPrice', 'discount']
  expect(missing.filter((id) => text(id) !== undefined)).toEqual([])
  const piece = { ...apple, measureFlag: 'P' }
  expect(fields.slice(0, 2).map((id) => text(id, piece))).toEqual(['25.01', '公斤'])
  const today = drawn({ id: 'curDate', content: '当前日期', showFieldName: true })
  expect(today).toContain(`"当前日期:${getDate()}"`)
})

test('the design shows whether the barcode of a pack that is marked down fits the paper', () => {
  const code = { ...element, id: 'disCountOrPriceCode', type: 'barcode' } as const
  // The template's `moveWidth` of 650 in pixels.
  const areaWidth = 325
  expect(sizeOf(code, template).width).toBeGreaterThan(areaWidth)
  expect(sizeOf({ ...code, ...small }, template).width).toBeLessThan(areaWidth)
})

/** Dots are drawn so large. */
const DOT = 3

/** What a scanner reads on the label, of which the paper's edge has cut off the rest. */
async function scanned(data: LabelElement[], own: Partial<LabelViewConfig>) {
  const goods = { code: sampleOf({ ...element, id: 'code', type: 'barcode' }) }
  const pack = sampleOf({ ...element, id: 'disCountOrPriceCode', type: 'barcode' })
  const label = { ...template, ...own, data }
  const commands = labelCommands({ ...goods, disCountOrPriceCode: pack }, label)
  // Eight dots to the millimetre, each drawn `DOT` pixels wide.
  const [width, height] = [label.pageWidth, label.pageHeight].map((side) => Number(side) * 8 * DOT)
  const canvas = createCanvas(width, height)
  const draw = (rows: boolean[][], x: number, y: number, across: number, down: number) =>
    rows.forEach((row, line) =>
      row.forEach((isDark, column) => {
        // Bars that start beyond an edge are dropped, and one across the right edge is drawn as
        // far as the canvas goes.
        const left = (x + column * across) * DOT
        if (!isDark || left < 0 || left >= canvas.width) return
        const seen = Math.min(across * DOT, canvas.width - left)
        canvas.ctx.fillRect(left, (y + line * down) * DOT, seen, down * DOT)
      }),
    )
  for (const line of commands.split('\r\n')) {
    const [, command, rest = ''] = /^(\w+) (.*)$/.exec(line) ?? []
    // Field 3 is the height of a barcode or the cell of a QR code, 5 the turn and 6 the width of a
    // bar. Splitting at commas works because the samples are digits only.
    const parts = rest.replaceAll('"', '').split(',')
    const [x = 0, y = 0] = parts.map(Number)
    const content = parts.at(-1) ?? ''
    if (command === 'QRCODE') draw(cellsOf(content), x, y, Number(parts[3]), Number(parts[3]))
    if (command !== 'BARCODE') continue
    const [bars, size, down] = [barsOf(content), Number(parts[6]), Number(parts[3])]
    // A turned barcode runs left and up from its place, with its bars in reverse.
    if (parts[5] === '180') draw([bars.toReversed()], x - bars.length * size, y - down, size, down)
    else draw([bars], x, y, size, down)
  }
  return { read: await canvas.read(), printed: [goods.code, pack], label }
}

/**
 * Each `moveHeight` keeps the shape of the paper, as in 650 × 30 / 50 = 390, so a pixel is about
 * as many dots across as down.
 */
const papers = [
  { pageWidth: '40', pageHeight: '30', moveHeight: 487 },
  { pageWidth: '50', pageHeight: '30', moveHeight: 390 },
  { pageWidth: '60', pageHeight: '40', moveHeight: 433 },
]

test.each(papers)('new codes are read from a label $pageWidth mm wide', async (own) => {
  const paper = { ...template, ...own }
  for (const [index, id] of ['code', 'disCountOrPriceCode'].entries()) {
    for (const type of ['barcode', 'qrcode'] as const) {
      // Scale 3 is too wide for the long code on 40 mm paper, where `fitted` goes down by way of 2
      // and 1 to 0.9, whose bars are one dot.
      for (const [isRotation, scale] of [
        [false, 1],
        [true, 1],
        [false, 3],
      ] as const) {
        const sizes = { fontSizeXMult: scale, fontSizeYMult: scale }
        const begun = {
          ...element,
          ...sizes,
          id,
          type,
          isRotation,
          left: type === 'qrcode' ? 9 : 162,
        }
        const code = fitted(begun, paper)
        const { width, height } = sizeOf(code, paper)
        // A turned code is placed by `left` plus `width`, so the stored size has to be the one it
        // is printed in. The 61 of the shared element would shift it.
        const placed = { ...code, width: width.toFixed(2), height: height.toFixed(2) }
        const { read, printed, label } = await scanned([placed], own)
        expect(read).toEqual([printed[index]])
        expect(faultsOf({ [id]: printed[index] }, label)).toEqual([])
      }
    }
  }
})

test('codes and prices that nobody can read on the label are named, and nothing else is', async () => {
  const pack = { ...element, id: 'disCountOrPriceCode', type: 'barcode', content: '折扣' } as const
  const { read, printed, label } = await scanned([{ ...pack, left: 0 }], {})
  expect(read).toEqual([])
  // The long name runs off the paper too, but only codes and prices are reported.
  const goods = { name: '长'.repeat(40), disCountOrPriceCode: printed[1], specPrice: '128.00' }
  const code = { ...element, id: 'code', content: '货号', left: 250 }
  const price = { ...element, id: 'specPrice', content: '特价' }
  const faults = (data: LabelElement[], own: LabelData = {}) =>
    faultsOf({ code: '123', ...goods, ...own }, { ...label, data }).map(
      ({ caption, reason }) => caption + reason,
    )
  const cut = '超出标签，会被截断，无法扫描'
  const codes = [
    { ...pack, left: 0 },
    { ...code, type: 'barcode' as const },
    { ...code, type: 'qrcode' as const, content: '二维码', top: 200 },
  ]
  expect(faults([...codes, element])).toEqual([`折扣${cut}`, `货号${cut}`, `二维码${cut}`])
  expect(faults([{ ...code, type: 'barcode', left: 12 }])).toEqual([])
  // No bars can be made of Chinese, and that is found before the width is looked at.
  expect(faults([{ ...code, type: 'barcode' }], { code: '苹果1' })).toEqual([
    '货号含有中文，印不出条码',
  ])
  // On the right, and turned on the left, where its last digits are.
  const turned = { ...price, isRotation: true, left: 10, width: '61.00' }
  // "128.00" takes 6 × 12 = 72 dots, or 73.1 pixels. From 260 it ends at 333, beyond 325 and the
  // one pixel allowed. Turned, it starts at 10 + 61 - 73.1 = -2.1.
  expect(faults([{ ...price, left: 260 }, turned])).toEqual(
    ['特价超出标签，会少印数字'].flatMap((text) => [text, text]),
  )
  // 250 + 73.1 = 323.1 still fits.
  expect(faults([{ ...price, left: 250 }])).toEqual([])
})

test.each([
  [{}, 9999.99],
  [{ showFieldName: true }, 9999.99],
  [{ isRotation: true }, 9999.99],
])('a price %j that is put onto a label has room for %d', (change, specPrice) => {
  const price = { ...element, id: 'specPrice', content: '特价', ...change }
  for (const left of rangeOf(price, template)) {
    const { width } = sizeOf(price, template)
    const data = [{ ...price, left, width: String(width) }]
    expect(faultsOf({ specPrice }, { ...template, data })).toEqual([])
  }
})

// The paper is 160 dots high. From top 166, or dot 122, 38 remain, and 14 for the digits leave 24.
// Turned, the 50 pixels above the corner are 37 dots, which leaves 23. Elsewhere the full 25 are
// used.
test.each([
  ['at the lower edge', { top: 166 }, 24],
  ['turned at the upper one', { top: 0, height: '50', isRotation: true }, 23],
  ['elsewhere', { top: 60 }, 25],
])('a barcode %s of small paper leaves room for its digits', (_, place, height) => {
  const paper = { pageWidth: '30', pageHeight: '20', moveHeight: 433 }
  const code = { id: 'code', type: 'barcode', ...place } as const
  expect(drawn(code, apple, paper)).toContain(`"128",${height},`)
})

test('a template from a wider phone prints the same', () => {
  // Twice the screen width doubles the pixels of the place and of the design area, so the dots
  // stay equal. `width` and `height` can stay, since an element that isn't turned is placed
  // without them.
  const scale = 750 / 375
  const onTablet = { left: element.left * scale, top: element.top * scale }
  expect(drawn(onTablet, apple, { screenWidth: 750 })).toBe(drawn({}))
})
