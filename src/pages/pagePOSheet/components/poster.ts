/** What an order's poster says, each text with its label. */
export interface PosterTexts {
  tenantName: string
  orderCode: string
  operDate: string
  address: string
  phoneNum: string
  /** The QR code: a PNG picture in Base64. */
  imgUrl: string
}

const WIDTH = 750
const HEIGHT = 1334
/** Twice as fine as it is reckoned, so that the texts are sharp on any phone. */
const SCALE = 2
const LEFT = 80
const LINE_HEIGHT = 40
const LINE_WIDTH = 580
const MOST_LINES = 2
const CODE_SIZE = 261

export function drawPoster(canvas: HTMLCanvasElement, texts: PosterTexts, code: CanvasImageSource) {
  canvas.width = WIDTH * SCALE
  canvas.height = HEIGHT * SCALE
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('This phone has no canvas')
  pen.scale(SCALE, SCALE)
  drawBackground(pen)

  pen.fillStyle = '#1f1d2b'
  pen.textAlign = 'left'
  pen.font = font(28)
  const greetingEnd = drawWrapped(pen, texts.tenantName, 200)
  pen.fillText(texts.orderCode, LEFT, greetingEnd + 40)
  pen.fillText(texts.operDate, LEFT, greetingEnd + 80)
  const addressEnd = drawWrapped(pen, texts.address, greetingEnd + 120)
  pen.fillText(texts.phoneNum, LEFT, addressEnd + 40)
  pen.drawImage(code, (WIDTH - CODE_SIZE) / 2, 714, CODE_SIZE, CODE_SIZE)
}

const font = (size: number, weight = 400) =>
  `${weight} ${size}px system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif`

/** Draws at most two lines from this height on, and tells the height of the last. */
function drawWrapped(pen: CanvasRenderingContext2D, text: string, top: number): number {
  const lines = ['']
  for (const character of text) {
    const line = lines.at(-1) ?? ''
    if (pen.measureText(line).width < LINE_WIDTH) lines[lines.length - 1] = line + character
    else lines.push(character)
  }
  const shown = lines.slice(0, MOST_LINES)
  if (lines.length > MOST_LINES) shown[MOST_LINES - 1] += '...'
  shown.forEach((line, index) => pen.fillText(line, LEFT, top + LINE_HEIGHT * index))
  return top + LINE_HEIGHT * (shown.length - 1)
}

/** A white card on the app's colours, torn between what the order says and its code. */
function drawBackground(pen: CanvasRenderingContext2D) {
  const colours = pen.createLinearGradient(0, 0, WIDTH, HEIGHT)
  colours.addColorStop(0, '#679ee6')
  colours.addColorStop(1, '#934df6')
  pen.fillStyle = colours
  pen.fillRect(0, 0, WIDTH, HEIGHT)

  pen.fillStyle = '#fff'
  pen.textAlign = 'center'
  pen.font = font(48, 600)
  pen.fillText('采购订单', WIDTH / 2, 96)
  pen.beginPath()
  pen.roundRect(30, 140, 690, 1110, 32)
  pen.fill()

  pen.fillStyle = colours
  for (const x of [30, 720]) {
    pen.beginPath()
    pen.arc(x, 540, 24, 0, 2 * Math.PI)
    pen.fill()
  }
  pen.strokeStyle = '#d6d3e3'
  pen.lineWidth = 2
  pen.setLineDash([12, 10])
  pen.beginPath()
  pen.moveTo(70, 540)
  pen.lineTo(680, 540)
  pen.stroke()

  pen.fillStyle = '#6f6b80'
  pen.font = font(28)
  pen.fillText('扫一扫，查看订单详情', WIDTH / 2, 1050)
}
