import { expect, test, vi } from 'vitest'
import { showWidget } from '@/components2/shared/testing'
import ReportTable from './ReportTable.vue'

test.each([6.74, 7.5])('a code has room below its name where digits are %s wide', (width) => {
  const pen = { measureText: () => ({ width }) } as unknown as CanvasRenderingContext2D
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen)
  const columns = [
    { name: '商品', field: 'name', below: { field: 'code' } },
    { name: '数量', field: 'count', kind: 'quantity' },
    { name: '单价', field: 'price', kind: 'amount' },
    { name: '金额', field: 'sum', kind: 'amount' },
  ]
  const rows = [{ name: '牧歌风味酸奶', code: '6901000065003', count: 12, price: 4.92, sum: 59.04 }]
  showWidget(ReportTable, { columns, rows })
  const style = document.querySelector<HTMLElement>('.report-table')?.style
  const shares =
    style
      ?.getPropertyValue('--columns')
      .match(/[\d.]+(?=fr)/g)
      ?.map(Number) ?? []
  const [name = 0] = shares
  const whole = shares.reduce((sum, share) => sum + share, 0)
  // Letters of the code, and the table, as they are drawn.
  expect((name / whole) * 327).toBeGreaterThan(13 * width)
})
