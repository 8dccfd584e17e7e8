/*
 * Lays a print request out as the text of a ticket, each line ending in CRLF. ticketText strips
 * control characters from the texts, then puts them with the paper's measures and two text
 * wrappers into one ticket object, which the block functions read and turn into arrays of lines.
 * The template version picks what stands above the goods, while a settlement has a layout of its
 * own. Widths are counted in paper columns throughout.
 */
import dayjs from 'dayjs'
import { OrderType, PrintPaper } from '@/common/enums'
import { formatFloat } from '@/common/numberFormat'
import type { PrintData, PrintRequest, SettledLine, TicketLine } from '@/common/printData'
import {
  AlignCenter,
  ComputeSpaceByStr,
  ExceptionSpaceByStr,
  getMultLineStr,
} from '@/pagejs/printFormat'
import { dayOf } from '@/utils/date'

interface TicketStyle {
  /** How many columns the paper has. */
  columns: number
  /** The tenant's own lines at the end. */
  footer: string[]
  /** With the tags by which the service for cloud printers tells bold and tall text. */
  hasTags?: boolean
}

interface Ticket extends PrintData, TicketStyle {
  isNarrow: boolean
  isWholesale: boolean
  bold(text: unknown): string
  tall(text: string): string
}

/**
 * Keyed by templateVersion. 1 and 4 name the same blocks and differ through isWholesale, which the
 * goods functions read. A version without a key finds no layout, and the ticket then has no lines.
 */
const layouts: Record<number, (ticket: Ticket) => string[]> = {
  1: (ticket) => [...partner(ticket), ...goodsBody(ticket)],
  2: (ticket) => [...branches(ticket), ...goodsBody(ticket)],
  3: (ticket) => [...handler(ticket), ...goodsBody(ticket)],
  4: (ticket) => [...partner(ticket), ...goodsBody(ticket)],
}

/** The whole ticket, as every printer takes it. */
export function ticketText(
  { printData, templateVersion = 1 }: PrintRequest,
  { columns, hasTags, footer }: TicketStyle,
): string {
  // A settlement overrides the template version, and its text stays unwrapped even when hasTags is
  // set.
  const isSettlement = printData.orderTypeCode === OrderType.WS
  const layOut = isSettlement ? settlement : layouts[templateVersion]
  const bold = (text: unknown) => (hasTags && !isSettlement ? `<BOLD>${text}</BOLD>` : String(text))
  const tall = (text: string) => (hasTags && !isSettlement ? bold(`<HB>${text}</HB>`) : text)
  // The texts are cleaned before the wrappers join them: the JSON round trip would drop functions,
  // and the tags that bold and tall add must survive.
  const ticket = {
    ...withoutOrders({ ...printData, footer }, hasTags),
    columns,
    isNarrow: columns === PrintPaper.size58.character,
    isWholesale: templateVersion === 4,
    bold,
    tall,
  }
  const names = [ticket.tenantName, ticket.branchName]
  // Centred first and wrapped afterwards, so the tags don't count as width.
  const heading = names.map((name) => tall(AlignCenter(joined(name), columns)))
  const lines = layOut ? [...heading, ...layOut(ticket)] : []
  return (hasTags ? '<L></L>' : '') + lines.map((line) => `${line}\r\n`).join('')
}

/** What somebody has typed must give the printer no orders, by whatever signs or tags it takes them. */
const withoutOrders = <T>(texts: T, hasTags = false) =>
  JSON.parse(JSON.stringify(texts), (_, value: unknown) => {
    if (typeof value !== 'string') return value
    // The double negation matches control characters other than the newline. Each becomes one
    // space, so a tab between two words still parts them.
    const plain = value.replaceAll(/[^\P{Cc}\n]/gu, ' ')
    // The full-width sign looks alike but can't open a tag.
    return hasTags ? plain.replaceAll('<', '＜') : plain
  }) as T

/** Whatever is missing leaves no trace. */
const joined = (...parts: unknown[]) => parts.join('')
/**
 * Drops undefined and empty lines, so a missing field takes up no blank line.
 */
const present = (...lines: (string | undefined)[]) => lines.filter((line) => line) as string[]

const title = ({ orderType, sheetNoFormat, status }: Ticket) => [
  joined(orderType, sheetNoFormat),
  ...present(status),
]
const date = ({ dateName, checkDate }: Ticket) => joined(dateName, checkDate)

/**
 * The name's line starts with filler made from the label, to stand under the number. The phone is
 * tested before it is wrapped, because an empty text inside tags would no longer count as missing.
 */
function partner(ticket: Ticket): string[] {
  // Without the default, a missing label would print as the word undefined.
  const { vendorType = '', vendorNo, vendorName, vendorPhone, bold } = ticket
  return [
    ...title(ticket),
    ...present(ticket.warehouseName),
    vendorType + bold(joined(vendorNo)),
    ComputeSpaceByStr(vendorType) + bold(joined(vendorName)),
    ...present(vendorPhone && bold(vendorPhone)),
    ...present(ticket.vendorAddress, ticket.workerName, ticket.approveName),
    date(ticket),
  ]
}

/**
 * Both branch labels are printed even when a name is missing, since they don't go through present.
 */
const branches = (ticket: Ticket) => [
  ...title(ticket),
  joined('发货门店：', ticket.fhBranchName),
  joined('收货门店：', ticket.shBranchName),
  ...present(ticket.warehouseName),
  date(ticket),
]

const handler = (ticket: Ticket) => [
  ...title(ticket),
  ...present(ticket.warehouseName, ticket.workerName),
  date(ticket),
]

/**
 * Texts side by side, each ending at its column. One that would touch what stands before it begins
 * another line.
 */
function row(start: string, ...cells: [text: string, end: number][]): string[] {
  // The last entry is the line being filled; start opens it even when empty.
  const lines = [start]
  // Empty cells are skipped. With an empty start and no cells left the result is still one blank
  // line, which is why goodsLines checks for gifts before it calls this.
  for (const [text, end] of cells.filter(([content]) => content)) {
    const line = lines.at(-1) ?? ''
    const gap = ExceptionSpaceByStr(line + text, end)
    // Only a line that already has something on it is broken. A text too wide for its end goes
    // onto an empty line as it is.
    if (line && !gap) lines.push(ExceptionSpaceByStr(text, end) + text)
    else lines[lines.length - 1] = line + gap + text
  }
  return lines
}

/** Where prices end: 单价*数量 in the middle of the paper, 小计 at its edge. */
const priceEnd = ({ isNarrow }: Ticket) => (isNarrow ? 23 : 36)

/**
 * Wholesale puts the count before the amount, adds sumNoPayAmount and leaves out the separate
 * block for mainList.
 */
function goodsBody(ticket: Ticket): string[] {
  const { columns, isWholesale, mainList = [], sumNoPayAmount, memo, tall } = ticket
  const rule = '-'.repeat(columns)
  const name = isNumbered(ticket) ? '# 品名' : '品名'
  const heads = row(name, ['单价*数量', priceEnd(ticket)], ['小计', columns])
  // Numbers start from 1 in each list, so the main goods and the details count separately.
  const goods = (lines: TicketLine[]) => [
    rule,
    ...heads,
    rule,
    ...lines.flatMap((line, index) => goodsLines(ticket, line, index + 1)),
    rule,
  ]
  // The colon takes two columns on the paper.
  const total = (label: string, value: string) =>
    tall(label + ExceptionSpaceByStr(value, columns - 10) + value)
  // Both labels are five characters of two columns each, the 10 that total takes off. On 48
  // columns the value is padded to 38 and ends at the edge.
  const amount = total('合计金额：', priced(ticket.totalPrice))
  const count = total('合计数量：', joined(ticket.totalCount))
  return [
    ...(mainList.length > 0 && !isWholesale ? ['主商品', ...goods(mainList), '明细商品'] : []),
    ...goods(ticket.listData as TicketLine[]),
    ...(isWholesale ? [count, amount] : [amount, count]),
    rule,
    ...(isWholesale ? present(sumNoPayAmount && tall(sumNoPayAmount)) : []),
    ...present(memo),
    ...footerLines(ticket),
    ...printTime(ticket),
  ]
}

/**
 * The heading and the name lines both ask this, so that the # and the numbers appear together.
 */
const isNumbered = ({ orderTypeCode }: Ticket) =>
  ['SE', 'SW', 'SR', 'PI', 'RO'].includes(orderTypeCode)

function goodsLines(ticket: Ticket, line: TicketLine, number: number): string[] {
  const { columns, isNarrow, isWholesale, bold } = ticket
  // A missing quantity becomes NaN, which is not above 0, so no gift line is printed.
  const gifts = Number(line.OtherQty) > 0 ? `赠送${line.OtherQty}` : ''
  const memo = isWholesale && line.Memo ? `备注：${line.Memo}` : ''
  return [
    bold(joined(isNumbered(ticket) ? `${number}.` : '', line.ItemName)),
    ...(isNarrow ? narrowPrices : widePrices)(ticket, {
      code: joined(line.ItemCode),
      price: `${priced(line.Price)} * ${line.Qty}`,
      amount: joined(line.SubTotal),
      day: (isWholesale && dayOf(line.ProductionDate)) || '',
    }),
    ...(gifts ? row('', [gifts, columns]) : []),
    ...present(getMultLineStr(memo, columns)),
  ]
}

/**
 * Finished texts that goodsLines hands to either layout. An empty day means that there is no date
 * to print.
 */
interface Prices {
  code: string
  price: string
  amount: string
  /** Of the production. */
  day: string
}

/** Longer codes have a line of their own on narrow paper. */
const LONGEST_CODE = 13
/**
 * Counted in characters and used on wide paper only: 1234567.89 has exactly 10 and is still short.
 */
const LONGEST_AMOUNT = 10

/**
 * In wholesale the price ends five columns before the amount begins: with 32 columns and 120.00 it
 * ends at 21. Otherwise it ends at the fixed column and the amount takes the next line.
 */
function narrowPrices(ticket: Ticket, { code, price, amount, day }: Prices): string[] {
  const { columns, isWholesale } = ticket
  if (isWholesale) {
    return [
      ...row(code, [day && `生产日期:${day}`, columns]),
      ...row('', [price, columns - 5 - amount.length], [amount, columns]),
    ]
  }
  const end = priceEnd(ticket)
  const isLong = code.length > LONGEST_CODE
  return [
    ...(isLong ? [code, ...row('', [price, end])] : row(code, [price, end])),
    ...row('', [amount, columns]),
  ]
}

function widePrices(ticket: Ticket, { code, price, amount, day }: Prices): string[] {
  const { columns } = ticket
  const end = priceEnd(ticket)
  const isLong = amount.length > LONGEST_AMOUNT
  // Code and price would touch here: 20 and 16 characters fill all 36 columns, while 20 and 15
  // leave one space. The price then moves down to the amount's line, two columns before it if the
  // amount is long.
  if (code.length + price.length >= end) {
    return [
      ...row(code, [day && `生产日期:${day}`, columns]),
      ...row('', [price, isLong ? columns - amount.length - 2 : end], [amount, columns]),
    ]
  }
  const made = day && `生产日期：${day}`
  // A short amount shares the line with code and price, and the date follows alone. A long one
  // goes down to the date's line.
  if (!isLong) return [...row(code, [price, end], [amount, columns]), ...present(made)]
  // The colon takes two columns on the paper, and counts for one.
  return [...row(code, [price, end]), ...row(made, [amount, made ? columns - 1 : columns])]
}

/** The documents that a customer has settled. */
function settlement(ticket: Ticket): string[] {
  const { isNarrow, listData, totalPrice } = ticket
  // The columns at which the two amounts end, shared by the heading and the rows.
  const [due, paid] = isNarrow ? [22, 30] : [34, 46]
  // The same field holds goods in the other layouts, hence the cast.
  const rows = (listData as SettledLine[]).flatMap((line, index) => {
    const name = `${index + 1}  ${line.sheetNo}`
    const amounts: [string, number][] = [
      [joined(line.TotalAmount), due],
      [joined(line.SettledAmount), paid],
    ]
    // On narrow paper the number has a line to itself and the amounts stand below it.
    return isNarrow ? [name, ...row('', ...amounts)] : row(name, ...amounts)
  })
  return [
    ...partner(ticket),
    ...row(`#  ${AlignCenter('业务单号', 16)}`, ['应付', due], ['实付', paid]),
    ...rows,
    '',
    joined('合计实付金额：', priced(totalPrice)),
    ...footerLines(ticket),
    '',
    ...printTime(ticket),
  ]
}

const footerLines = ({ footer, columns }: Ticket) =>
  footer.map((line) => AlignCenter(line, columns))

/** The blank lines push the end of the ticket out of the printer. */
const printTime = ({ columns }: Ticket) => [
  AlignCenter(dayjs().format('YYYY-M-D HH:mm:ss'), columns),
  '',
  '',
  '',
]

/** With two decimals at least; what hides a price stays as it is. */
function priced(value: unknown): string {
  const text = joined(value)
  const [, decimals = ''] = text.split('.')
  // 12.345 already has enough decimals and is returned unchanged, while 12 and 12.5 go through
  // formatFloat. Nothing but spaces, or two asterisks in a row, counts as a hidden price.
  return /^ +$|\*\*/.test(text) || decimals.length > 1 ? text : formatFloat(text)
}
