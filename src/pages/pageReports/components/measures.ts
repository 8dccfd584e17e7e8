import { money, quantity, type Numeric } from '@/common/numberFormat'
import type { ReportType } from '@/kit/report/report'

/** A field of a report on a month or a year, and how its values read. */
export interface Measure extends ReportType {
  text: (value: Numeric | undefined) => string
}

export const sales: Measure = { name: '销售额', field: 'SaleAmount', text: money }
export const customers: Measure = { name: '客流量', field: 'SaleCount', text: quantity }
