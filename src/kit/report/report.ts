import type { PageAsk } from '@/bll/call'
import { amount, percent, quantity, type Numeric } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import type { ResponseEnvelope } from '@/common/records'
import type { FilterValues } from '@/components2/qv-report-query-select/filterRows'
import type { ReportQuery, SortOptions } from '@/services/report'
import type { OriginDate } from '@/utils/periods'
import type { ReportRows } from './rows'

/** `Sums` stand for all pages. */
type ReportAnswer<Row, Sums> = ResponseEnvelope & { rows: Row[]; Data: Sums }

/** A report as its screen tells it: how it is asked for, loaded and shown. */
export interface Report<Rows extends ReportRows, Row extends object, Sums> {
  /** As usage points and the AI adviser know it. */
  name: string
  /** Its usage point, where that isn't "报表-" with its name. */
  point?: string
  /** The rows of its drawer. Without any there is none. */
  filters: Rows
  /** Tells how things are now, without days. */
  isUndated?: boolean
  /** `mayBeStored` is true where an answer from storage does as well. */
  load: (
    query: ReportQuery & PageAsk,
    mayBeStored: boolean,
  ) => Promise<ReportAnswer<Row, Sums> | undefined>
  /** The placeholder of the field above the rows, by whose text it is searched. */
  search?: string
  /** Codes can be scanned into that field. */
  scansSearch?: boolean
  /** What it is asked for besides days and filters. */
  ask?: (state: ReportState<Rows>) => Partial<ReportQuery>

  /** Comes in one piece, since the phone adds it up or sorts it. */
  isWhole?: boolean
  /** Comes as a record of figures in `Data`, and has no rows. */
  isRecord?: boolean
  /** 20 unless given. Infinite where the call knows no pages. */
  pageSize?: number
  /** What tells rows apart, where that isn't their `Id`. */
  keyOf?: (row: Row) => unknown
  /** Ends with so many rows. */
  most?: number

  /** What stands below the days. */
  sums?: (sums: Sums) => string
  /** Buttons for what it is about, such as amount or quantity. */
  types?: ReportType[]
  /** The phone puts the rows in the order of the chosen type, largest first. */
  isRanking?: boolean
  /** The same by one field, whatever is chosen. */
  rankedBy?: keyof Row & string
  /** The operator can turn that order over. */
  canTurn?: boolean
  /** The heading by which the back end sorts it at first. Without one, headings don't sort. */
  sortedBy?: string
  /** The first tap on a heading shows the largest first, not the smallest. */
  sortsLargestFirst?: boolean
  columns?: (state: ReportState<Rows>, rows: Row[]) => Column<Row>[]
  isNumbered?: boolean
  /** Stands below a row, across all columns. */
  note?: (row: Row) => string
  /** Said in place of the usual words when there are no rows. */
  emptyText?: string
  /** `where` goes along to the next report. */
  tap?: (row: Row, where: Where) => unknown
  /** The AI adviser explains it. */
  isExplained?: boolean
  /** The operator can send a card of the app, which holds no figures. */
  isShared?: boolean
}

/** The conditions that one report hands on to the next. */
export interface Where {
  days: OriginDate
  branch: Choice
}

/** What the operator has chosen. */
export interface ReportState<Rows extends ReportRows = ReportRows> {
  days: OriginDate
  filters: FilterValues<Rows>
  type: ReportType
  sort: SortOptions
}

export interface ReportType {
  name: string
  /** The field of the rows that it stands for. */
  field: string
}

/** How values read. Amounts stand in tables, which have no room for their sign. */
export const writings = {
  amount,
  quantity,
  percent,
  text: (value: Numeric | undefined) => String(value ?? ''),
}

export type Kind = keyof typeof writings

export interface Cell<Row> {
  field: keyof Row & string
  kind?: Kind
  /** How it reads, where its kind can't say that. */
  text?: (row: Row) => string
  /** Green where nothing was earned. */
  isProfit?: boolean
  /** Red where nothing is left. */
  isStock?: boolean
}

export interface Column<Row> extends Cell<Row> {
  name: string
  /** What the back end sorts by, where that isn't the field itself. */
  sort?: string
  /** What the report is about. */
  isActive?: boolean
  /** Red: money that is still missing. */
  isDue?: boolean
  /** The operator may not see its values. */
  isSecret?: boolean
  /** Stands below the value, in smaller type. */
  below?: Cell<Row>
  /** How much of the row it takes, where that isn't usual for its kind. */
  width?: number
}
