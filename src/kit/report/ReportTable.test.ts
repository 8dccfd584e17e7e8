/*
 * Shows `ReportTable` with a faked digit width and checks how it shares out its columns and which
 * cells may wrap. The widths go from normal digits to doubled ones, where a long code no longer
 * fits on one line.
 */
import { expect, test, vi } from 'vitest'
import { showWidget } from '@/components2/shared/testing'
import ReportTable from './ReportTable.vue'

const rows = [
  { name: '牧歌风味酸奶', code: '6901000065003', count: 12, price: 4.92, sum: 59.04, rate: 0.3756 },
]
const numbers = [
  { name: '数量', field: 'count', kind: 'quantity' },
  { name: '单价', field: 'price', kind: 'amount' },
  { name: '金额', field: 'sum', kind: 'amount', below: { field: 'rate', kind: 'percent' } },
]

/** Shows the rows on a phone whose digits are that wide in small type. */
function show(width: number, columns: object[]) {
  // Each measured element reports the width of ten digits, whatever it holds.
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue({
    width: 10 * width,
  } as DOMRect)
  showWidget(ReportTable, { columns, rows })
}

test.each([6.74, 7.5, 8.76])('a code has room below its name where digits are %s wide', (width) => {
  show(width, [{ name: '商品', field: 'name', below: { field: 'code' } }, ...numbers])
  const style = document.querySelector<HTMLElement>('.report-table')?.style
  const shares =
    style
      ?.getPropertyValue('--columns')
      .match(/[\d.]+(?=fr)/g)
      ?.map(Number) ?? []
  const [name = 0] = shares
  // The code has 13 digits. At 8.76 each they need about 114 of the table's 327, so the first
  // column must get over a third of the whole.
  const whole = shares.reduce((sum, share) => sum + share, 0)
  // Letters of the code, and the table, as they are drawn.
  expect((name / whole) * 327).toBeGreaterThan(13 * width)
})

test.each([
  ['normal', 6.74, 'nowrap'],
  ['doubled', 13.48, ''],
])('with %s letters numbers stay whole, but not a code that would get tiny', (_, width, code) => {
  show(width, [{ name: '货号', field: 'code' }, ...numbers])
  const cells = [...document.querySelectorAll<HTMLElement>('[role=cell] > *')]
  const wraps = cells.map(({ style }) => style.whiteSpace)
  // Five texts for four columns, because the rate stands below the sum.
  expect(wraps).toEqual([code, 'nowrap', 'nowrap', 'nowrap', 'nowrap'])
})
