interface Box {
  x: number
  y: number
  width: number
  height: number
}

/** A part of a poster, in pixels of the picture. Each type reads what it needs. */
export interface PosterElement extends Box {
  /** A "textarea" is a text of several lines, a "stroke" an outline, a "square" a filled one. */
  type: 'text' | 'textarea' | 'image' | 'square' | 'stroke' | 'roundrect'
  text?: string
  /** As CSS writes it: weight, size and family. */
  font?: string
  /** Of the letters. */
  size?: number
  color?: string
  /** Struck through. */
  textdelete?: boolean
  /** The most lines; as many as there is room for unless given. */
  line?: number
  /** Between lines. */
  lineSpace?: number
  /** Where the picture lies. */
  path?: string
  /** All that shows of the picture. */
  area?: Box
  /** What the picture is cut to: a circle, or a box with corners of this radius. */
  shape?: 'circle' | number
  /** A picture with a shape fills its box and keeps its proportions. */
  mode?: string
  /** In degrees, about the middle: a square, or a picture that is cut. */
  rotate?: number
  fillStyle?: string
  radius?: number
  backgroundColor?: string
}

/** Of the outline around a picture. */
const STROKE = 4
const LINE_SPACE = 2
const ELLIPSIS = '...'

export function drawElement(
  pen: CanvasRenderingContext2D,
  element: PosterElement,
  picture?: HTMLImageElement,
) {
  const { type, x, y, width, height, radius = 0 } = element
  pen.save()
  if (type === 'text') drawText(pen, element)
  else if (type === 'textarea') drawLines(pen, element)
  else if (type === 'square') {
    turn(pen, element)
    pen.fillStyle = element.fillStyle ?? ''
    pen.fillRect(x, y, width, height)
  } else if (type === 'stroke') {
    pen.strokeStyle = element.color ?? ''
    pen.lineWidth = STROKE
    pen.strokeRect(x + STROKE / 2, y + STROKE / 2, width - STROKE, height - STROKE)
  } else if (type === 'roundrect') {
    pen.fillStyle = element.backgroundColor ?? 'transparent'
    pen.beginPath()
    pen.roundRect(x, y, width, height, radius)
    pen.fill()
  } else if (picture) drawPicture(pen, element, picture)
  pen.restore()
}

/** Stands in the middle of its line, as it does on a screen. */
function drawText(pen: CanvasRenderingContext2D, element: PosterElement) {
  const { x, y, width, height, text = '', font = '', color = '', size = height } = element
  pen.font = font
  pen.fillStyle = color
  const { fontBoundingBoxAscent: above, fontBoundingBoxDescent: below } = pen.measureText(text)
  const baseline = y + (height + above - below) / 2
  pen.fillText(text, x, baseline)
  if (element.textdelete) pen.fillRect(x, baseline - size * 0.35, width, Math.max(size / 16, 2))
}

function drawLines(pen: CanvasRenderingContext2D, element: PosterElement) {
  const { y, width, height, text = '', font = '', size = height, lineSpace = LINE_SPACE } = element
  const { line = Math.trunc((height + lineSpace) / (size + lineSpace)) } = element
  pen.font = font
  const widthOf = (part: string) => pen.measureText(part).width
  wrapText(text, width, line, widthOf).forEach((part, row) => {
    const lineHeight = size + lineSpace
    drawText(pen, { ...element, text: part, y: y + row * lineHeight, height: lineHeight })
  })
}

/** The text in lines of at most this width. What is too long for them ends in "...". */
export function wrapText(
  text: string,
  width: number,
  most: number,
  widthOf: (part: string) => number,
): string[] {
  const lines = ['']
  for (const character of text) {
    const line = lines.at(-1) ?? ''
    if (line === '' || widthOf(line + character) <= width) lines[lines.length - 1] += character
    else lines.push(character)
  }
  if (lines.length <= most) return lines
  const last = [...(lines[most - 1] ?? '')]
  while (last.length > 0 && widthOf(last.join('') + ELLIPSIS) > width) last.pop()
  return [...lines.slice(0, most - 1), last.join('') + ELLIPSIS]
}

function turn(pen: CanvasRenderingContext2D, { x, y, width, height, rotate = 0 }: PosterElement) {
  const [middle, centre] = [x + width / 2, y + height / 2]
  pen.translate(middle, centre)
  pen.rotate((rotate * Math.PI) / 180)
  pen.translate(-middle, -centre)
}

function drawPicture(
  pen: CanvasRenderingContext2D,
  element: PosterElement,
  picture: HTMLImageElement,
) {
  const { x, y, width, height, area, shape, mode } = element
  if (area || shape !== undefined) {
    pen.beginPath()
    if (area) pen.rect(area.x, area.y, area.width, area.height)
    else if (shape === 'circle') pen.arc(x + width / 2, y + height / 2, width / 2, 0, 2 * Math.PI)
    else pen.roundRect(x, y, width, height, shape)
    pen.clip()
    turn(pen, element)
  }
  const { naturalWidth, naturalHeight } = picture
  const covers = mode && !area && shape !== undefined
  const scale = Math.max(width / naturalWidth, height / naturalHeight)
  const [across, down] = covers ? [width / scale, height / scale] : [naturalWidth, naturalHeight]
  const [left, top] = [(naturalWidth - across) / 2, (naturalHeight - down) / 2]
  pen.drawImage(picture, left, top, across, down, x, y, width, height)
}
