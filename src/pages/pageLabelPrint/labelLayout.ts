import { barsOf, cellsOf } from '@/common/codePicture'
import { entryOf } from '@/common/entryOf'
import type { LabelData } from '@/common/labelData'
import type { LabelElement, LabelViewConfig } from '@/common/labelTemplate'
import { formatFloat } from '@/common/numberFormat'
import { screenWidth, toPx } from '@/common/screenSize'
import { encodeGb18030 } from '@/platform/gb18030'
import { getDate } from '@/utils/date'

const DOTS_PER_MM = 8
/** The printer's font for Chinese: 24 dots high, and as wide or half of it. */
const FONT = 'TSS24.BF2'
const FONT_DOTS = 24
/** What the text under a barcode takes of its height, in lengths of the design. */
const CODE_TEXT = 30
/** What its digits need, on small paper as well. */
const DIGIT_DOTS = 14

const prices = [
  'price',
  'vipPrice',
  'vipPrice2',
  'vipPrice3',
  'vipPrice4',
  'vipPrice5',
  'specPrice',
  'tradePrice',
  'labelPrice',
  'oringinFreshPrice',
] as const
const money = new Set<string>([...prices, 'oringinAmount', 'amount'])

type Area = Pick<
  LabelViewConfig,
  'pageWidth' | 'pageHeight' | 'moveWidth' | 'moveHeight' | 'screenWidth'
>

/** A length of the design in pixels of the phone that the template was designed on. */
const pixels = (length: number, area: Area) =>
  Math.max(1, toPx(length, area.screenWidth || screenWidth()))

/** Pixels of the design area in dots of the printer, which may lie between two. */
const dotsAcross = (length: number, area: Area) =>
  (length * DOTS_PER_MM * Number(area.pageWidth)) / pixels(area.moveWidth, area)
const dotsDown = (length: number, area: Area) =>
  (length * DOTS_PER_MM * Number(area.pageHeight)) / pixels(area.moveHeight, area)

type Size = Pick<LabelElement, 'fontSizeXMult' | 'fontSizeYMult'>

/** Texts never get smaller than the font. */
const textScale = ({ fontSizeXMult, fontSizeYMult }: Size) => ({
  x: Math.max(1, fontSizeXMult),
  y: Math.max(1, fontSizeYMult),
})

const codeScale = ({ fontSizeXMult, fontSizeYMult }: Size) =>
  Math.trunc(Math.max(fontSizeXMult, fontSizeYMult))

const cellDots = (size: Size) => 4 + codeScale(size)
const barDots = (size: Size) => 1 + codeScale(size)

const codeHeights: Record<number, number> = { 2: 120, 3: 150 }

/** Of a barcode with the text under it, in lengths of the design. */
function codeHeight(size: Size): number {
  if (size.fontSizeYMult < 1) return 100 * Math.max(0.4, size.fontSizeYMult)
  return codeHeights[codeScale(size)] ?? 100
}

/** Stand for the codes of goods, and of packs that are marked down, which have as many digits. */
const SAMPLE_CODE = '6901234567892'
const SAMPLE_PACK = '34085000102001200100234'
/** Longer than the caption that stands for it in the design. */
const SAMPLE_PRICE = '9999.99'

/** What stands for the element until a goods is printed. */
export function sampleOf({ id, content, type, showFieldName }: LabelElement): string {
  if (id === 'extra') return content
  if (type !== 'text') return id === 'disCountOrPriceCode' ? SAMPLE_PACK : SAMPLE_CODE
  return `${showFieldName ? content : ''}@${content}`
}

/** The size in pixels that the sample, or another text, has when it is printed. */
export function sizeOf(
  element: LabelElement,
  area: Area,
  sample = sampleOf(element),
): { width: number; height: number } {
  const scale = textScale(element)
  const toPixels = (across: number, down: number) => ({
    width: across / dotsAcross(1, area),
    height: down / dotsDown(1, area),
  })
  if (element.type === 'barcode') {
    const { width } = toPixels(barsOf(sample).length * barDots(element), 0)
    return { width, height: pixels(codeHeight(element), area) }
  }
  if (element.type === 'qrcode') {
    const side = cellsOf(sample).length * cellDots(element)
    return toPixels(side, side)
  }
  const columns = encodeGb18030(sample).length
  return toPixels((columns * FONT_DOTS * scale.x) / 2, FONT_DOTS * scale.y)
}

/** Between which places across the label the element may stand, so that it is printed whole. */
export function rangeOf(element: LabelElement, area: Area): [least: number, most: number] {
  const { width } = sizeOf(element, area)
  const free = Math.max(0, Math.trunc(pixels(area.moveWidth, area) - width))
  if (element.type !== 'text' || !money.has(element.id)) return [0, free]
  const price = withCaption(element, SAMPLE_PRICE)
  const missing = Math.ceil(sizeOf(element, area, price).width - width)
  const room = Math.max(0, Math.min(free, missing))
  // What is turned grows to the left.
  return element.isRotation ? [room, free] : [0, free - room]
}

/** How many bars' width scanners need blank on either side. */
const BLANK_BARS = 10
/** From 1 on, bars are wider than a dot. */
const SMALLEST = 0.9

/** A new barcode in the size that was chosen, or else the largest that the paper takes. */
export function fitted(element: LabelElement, area: Area): LabelElement {
  const { left, fontSizeXMult, fontSizeYMult } = element
  const blank = Math.ceil((BLANK_BARS * barDots(element)) / dotsAcross(1, area))
  const most = Math.trunc(pixels(area.moveWidth, area) - sizeOf(element, area).width - blank)
  if (most >= blank || codeScale(element) === 0) {
    return { ...element, left: Math.max(blank, Math.min(left, most)) }
  }
  const scale = Math.max(SMALLEST, codeScale(element) - 1)
  const smaller = {
    fontSizeXMult: Math.min(fontSizeXMult, scale),
    fontSizeYMult: Math.min(fontSizeYMult, scale),
  }
  return fitted({ ...element, ...smaller }, area)
}

/** What can't be read on the label of this goods, by its caption, and why. */
interface Fault {
  caption: string
  reason: string
}

const CODE_CUT = '超出标签，会被截断，无法扫描'
const PRICE_CUT = '超出标签，会少印数字'
const NO_BARS = '含有中文，印不出条码'

/** The codes and prices of this goods that its label would spoil. */
export function faultsOf(record: LabelData, template: LabelViewConfig): Fault[] {
  const values = valuesOf(record, template)
  const [across, down] = [template.moveWidth, template.moveHeight].map((side) =>
    pixels(side, template),
  ) as [number, number]
  // A pixel may get lost by rounding.
  const isOutside = (start: number, length: number, side: number) =>
    start < -1 || start + length > side + 1
  const isCut = (element: LabelElement, content: string) => {
    const { width, height } = sizeOf(element, template, content)
    if (element.type === 'qrcode') {
      return isOutside(element.left, width, across) || isOutside(element.top, height, down)
    }
    const isTurned = element.isRotation
    const left = isTurned ? element.left + Number(element.width) - width : element.left
    return isOutside(left, width, across)
  }
  const reasonOf = (element: LabelElement) => {
    const content = contentOf(element, values)
    if (!content || (element.type === 'text' && !money.has(element.id))) return undefined
    if (element.type === 'barcode' && barsOf(content).length === 0) return NO_BARS
    if (!isCut(element, content)) return undefined
    return element.type === 'text' ? PRICE_CUT : CODE_CUT
  }
  return template.data.flatMap((element) => {
    const reason = reasonOf(element)
    return reason ? [{ caption: element.content, reason }] : []
  })
}

/** What a label printer has to be told to print this goods as the template wants it. */
export function labelCommands(record: LabelData, template: LabelViewConfig): string {
  const values = valuesOf(record, template)
  return [
    ...startOf(template),
    ...template.data.flatMap((element) => commandOf(element, values, template) ?? []),
    ...end,
  ].join(LINE_END)
}

export const LINE_END = '\r\n'
const end = ['PRINT 1,1', '']

/** Begins with a line of its own, since a job before may have broken off within one. */
const startOf = ({ pageWidth, pageHeight, pageType, bline }: LabelViewConfig) => [
  '',
  `SIZE ${pageWidth} mm,${pageHeight} mm`,
  `${Number(pageType) === 2 ? 'GAP' : 'BLINE'} ${bline} mm,0 mm`,
  'CLS',
]

function valuesOf(record: LabelData, { priceType }: LabelViewConfig): LabelData {
  const values = { ...record, curDate: getDate() }
  // Goods that lack a price have 0.
  for (const field of prices) {
    if (values[field] !== '' && Number(values[field]) === 0) delete values[field]
  }
  if (Number(priceType) === 2 && record.measureFlag === 'Z') {
    for (const field of prices) {
      const price = Number(values[field])
      if (values[field] !== undefined && !Number.isNaN(price)) {
        values[field] = formatFloat(price / 2)
      }
    }
    if (values.unitName !== undefined) values.unitName = '斤'
  }
  return values
}

/** Nothing for a field that the goods doesn't have. */
function contentOf(element: LabelElement, values: LabelData): string | undefined {
  if (element.id === 'extra') return element.content
  const value = entryOf<unknown>({ ...values }, element.id)
  if (value === undefined) return undefined
  const content = String(value ?? '')
  return element.type === 'text' ? withCaption(element, content) : content
}

const withCaption = ({ showFieldName, content }: LabelElement, value: string) =>
  showFieldName ? `${content}:${value}` : value

function commandOf(element: LabelElement, values: LabelData, template: LabelViewConfig) {
  const content = contentOf(element, values)
  if (content === undefined) return undefined
  const { type, left, top, width, height } = element
  if (type === 'qrcode') return qrCode(placeOf(left, top, template), cellDots(element), content)
  // What is turned begins at its far corner.
  const [place, turn] = element.isRotation
    ? [placeOf(left + Number(width), top + Number(height), template), 180]
    : [placeOf(left, top, template), 0]
  if (type === 'text') return text(place, turn, textScale(element), content)
  return barcode(
    place,
    turn,
    { height: Math.trunc(barHeight(element, template)), bar: barDots(element) },
    content,
  )
}

/** In dots. At the edge, bars are shorter where their digits need that. */
function barHeight(element: LabelElement, template: LabelViewConfig): number {
  const { isRotation, top, height } = element
  const dots = (length: number) => dotsDown(pixels(length, template), template)
  const whole = dots(codeHeight(element))
  const room = isRotation
    ? Math.trunc(dotsDown(top + Number(height), template))
    : Number(template.pageHeight) * DOTS_PER_MM - Math.trunc(dotsDown(top, template))
  const least = whole - Math.min(DIGIT_DOTS, whole / 2)
  return Math.min(dots(codeHeight(element) - CODE_TEXT), Math.max(least, room - DIGIT_DOTS))
}

const placeOf = (left: number, top: number, template: LabelViewConfig) =>
  `${Math.trunc(dotsAcross(left, template))},${Math.trunc(dotsDown(top, template))}`

const text = (place: string, turn: number, scale: { x: number; y: number }, content: string) =>
  `TEXT ${place},"${FONT}",${turn},${scale.x},${scale.y},${quoted(content)}`

const qrCode = (place: string, cell: number, content: string) =>
  `QRCODE ${place},L,${cell},A,0,${quoted(content)}`

const barcode = (
  place: string,
  turn: number,
  { height, bar }: { height: number; bar: number },
  content: string,
) => `BARCODE ${place},"128",${height},1,${turn},${bar},${bar},${quoted(content)}`

/** Quotation marks would end the text, and breaks the command. */
const quoted = (content: string) =>
  `"${content.replaceAll(/\p{Cc}+/gu, ' ').replaceAll('"', String.raw`\["]`)}"`

/**
 * All goods in one go, drawn plainly and with the captions. A printer prints once at the end, so that
 * the last one comes out.
 */
export function commandsInOne(records: LabelData[], template: LabelViewConfig): string {
  const drawn = records.flatMap((record) => [
    ...startOf(template),
    ...template.data.flatMap((element) => {
      const values = { ...record, curDate: getDate() }
      const content = contentOf({ ...element, showFieldName: true }, values)
      if (content === undefined) return []
      const { type, left, top, fontSizeXMult: x, fontSizeYMult: y } = element
      const place = placeOf(left, top, template)
      if (type === 'qrcode') return qrCode(place, 5, content)
      if (type === 'barcode') return barcode(place, 0, { height: 100, bar: 2 }, content)
      return text(place, 0, { x, y }, content)
    }),
  ])
  return [...drawn, ...end].join(LINE_END)
}
