/*
 * Checks the layout of tickets by printing their text on simulated paper and comparing the lines
 * that can be read. Most cases run at 32 and 48 columns, where a Chinese character takes two, so
 * the same data may need more lines on the narrow paper. The last tests look at the raw text
 * instead, for tags and control characters that the paper wouldn't show.
 */
import { expect, test, vi } from 'vitest'
import { printOn } from '../../../../backend/paper'
import type { PrintData, PrintRequest, TicketLine } from '@/common/printData'
import { ticketText } from './ticketText'

const milk: TicketLine = {
  ItemName: '纯牛奶',
  ItemCode: '6901000104009',
  Price: 21.53,
  Qty: 24,
  SubTotal: '516.72',
}

const receipt: PrintData = {
  sheetId: 1,
  orderTypeCode: 'DB',
  printFormatType: undefined,
  tenantName: '晨光超市',
  branchName: '总部',
  orderType: '配送单: ',
  status: '单据状态：已审核',
  sheetNoFormat: 'DB-1',
  dateName: '日期: ',
  checkDate: '2026-03-08',
  totalPrice: 516.72,
  totalCount: 24,
  listData: [milk],
}

/** What can be read on the paper. */
const printed = (request: PrintRequest, columns: number) =>
  printOn({ name: '', columns }, ticketText(request, { columns, footer: [] })).lines

/** The lines below the name of a goods. */
function goods(columns: number, line: Partial<TicketLine>, templateVersion: number) {
  const printData = { ...receipt, listData: [{ ...milk, ...line }] }
  // The lines wanted lie between the name and the next rule of dashes. Searching from `start`
  // passes over any rule above the goods.
  const lines = printed({ printData, templateVersion }, columns)
  const start = lines.indexOf('纯牛奶') + 1
  return lines.slice(start, lines.indexOf('-'.repeat(columns), start))
}

const dear = { SubTotal: '12345678.90' }
const hidden = { Price: '    ', SubTotal: '**' }
/**
 * On 32 columns the memo's label takes 6, which leaves room for 13 characters of 2 columns each;
 * the other 7 go to the next line. On 48 columns 6 + 40 = 46 fit in one line.
 */
const made = { ProductionDate: '2026-01-02T00:00:00', Memo: '送'.repeat(20), OtherQty: 2 }

// On 32 columns the price part ends at column 23. The code takes 13 and “21.53 * 24” takes 10, so
// they would touch, and the code gets a line to itself. On 48 columns the price part ends at 36
// and both fit.
test.each<[number, string, Partial<TicketLine>, number, string[]]>([
  [
    32,
    'a price without room for a blank',
    {},
    2,
    ['6901000104009', '             21.53 * 24', '                          516.72'],
  ],
  [48, 'the same price', {}, 2, ['6901000104009             21.53 * 24      516.72']],
  [
    32,
    'a long amount',
    dear,
    2,
    ['6901000104009', '             21.53 * 24', '                     12345678.90'],
  ],
  [
    48,
    'a long amount',
    dear,
    2,
    ['6901000104009             21.53 * 24', '                                     12345678.90'],
  ],
  [32, 'hidden prices', hidden, 2, ['6901000104009      * 24', '                              **']],
  [48, 'hidden prices', hidden, 2, ['6901000104009                   * 24          **']],
  [
    32,
    'production day, gifts and memo',
    made,
    4,
    [
      '6901000104009',
      '             生产日期:2026-01-02',
      '           21.53 * 24     516.72',
      '                           赠送2',
      `备注：${'送'.repeat(13)}`,
      '送'.repeat(7),
    ],
  ],
  [
    32,
    'a memo with wide punctuation',
    { Memo: '外箱压坏，已拍照，说好按九五折结算' },
    4,
    [
      '6901000104009',
      '           21.53 * 24     516.72',
      '备注：外箱压坏，已拍照，说好按九',
      '五折结算',
    ],
  ],
  [
    48,
    'production day, gifts and memo',
    { ...made, ...dear },
    4,
    [
      '6901000104009             21.53 * 24',
      '生产日期：2026-01-02                 12345678.90',
      '                                           赠送2',
      `备注：${'送'.repeat(20)}`,
    ],
  ],
])('%i columns: %s', (columns, _, line, templateVersion, expected) => {
  expect(goods(columns, line, templateVersion)).toEqual(expected)
})

test.each([
  [32, ['1  SW001-260308-10023', '              12345.67', '                      12345.67']],
  [48, ['1  SW001-260308-10023     12345.67    12345.67']],
])('%i columns: settled amounts stay whole and apart', (columns, expected) => {
  // Row number and sheet number reach column 21. On the narrow paper the first amount ends at
  // column 22 and would start at 15, inside the number, so each amount moves to its own line.
  const settled = {
    sheetNo: 'SW001-260308-10023',
    TotalAmount: 12345.67,
    SettledAmount: 12345.67,
  }
  const printData: PrintData = { ...receipt, orderTypeCode: 'WS', listData: [settled] }
  const lines = printed({ printData }, columns)
  // The rows of the list begin below the heading that starts with # and end at the next blank
  // line.
  const start = lines.findIndex((line) => line.startsWith('#')) + 1
  expect(lines.slice(start, lines.indexOf('', start))).toEqual(expected)
})

test('a long name is left to the printer, which breaks it between characters', () => {
  const ItemName = `1${'奶'.repeat(20)}`
  const printData = { ...receipt, listData: [{ ...milk, ItemName }] }
  const lines = printed({ printData }, 32)
  // The digit and 15 characters take 1 + 30 = 31 columns. A sixteenth would need 33, so it moves
  // down and the last column stays empty.
  expect(lines).toContain(`1${'奶'.repeat(15)}`)
  expect(lines).toContain('奶'.repeat(5))
})

test('the tags of the service change nothing but the look', () => {
  // With the clock stopped, a time in the text can't differ between the two versions that are
  // compared.
  vi.useFakeTimers()
  const printData: PrintData = {
    ...receipt,
    orderTypeCode: 'PI',
    mainList: [milk],
    listData: [{ ...milk, ItemName: '<B>￥' }],
  }
  const style = { columns: 32, footer: ['<3'] }
  const plain = ticketText({ printData }, style)
  const tagged = ticketText({ printData }, { ...style, hasTags: true })
  vi.useRealTimers()
  expect(plain).toContain('1.<B>￥')
  expect(tagged).toMatch(/^<L><\/L><BOLD><HB> +晨光超市<\/HB><\/BOLD>\r\n/)
  // Once the tags are taken out, the tagged text differs only in the < of names and footers, which
  // is written as the wide ＜ so that the service doesn't read it as a tag.
  expect(tagged.replaceAll(/<\/?(BOLD|HB|L)>/g, '')).toBe(plain.replaceAll('<', '＜'))
})

test('a name that holds orders for the printer prints as a text', () => {
  // Opens the cash drawer.
  const vendorName = '晨光\u001Bp\0供货'
  const printData = { ...receipt, vendorName, memo: '一\n二' }
  const text = ticketText({ printData }, { columns: 32, footer: ['\u001Bi'] })
  // Escape and null each become a blank, while the letter between them stays as text.
  expect(text).toContain('晨光 p 供货\r\n')
  expect(text).toContain('一\n二\r\n')
  // Line breaks are removed first because they are control characters too, and the only ones a
  // ticket may hold.
  expect(text.replaceAll(/\r?\n/g, '')).not.toMatch(/\p{Cc}/u)
})
