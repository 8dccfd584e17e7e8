import type { DataModalName } from './dataModals'
import type { Kind, ReportType, Where } from './report'

/** A figure of an analysis. Names of fields are those of the answer `Data`. */
export interface Figure<Data> extends ReportType {
  /** Its total. */
  field: keyof Data & string
  /** The list of its days. */
  days: keyof Data & string
  /** What a day calls its value, where that isn't the name of the total. */
  dayField?: string
  /** An amount unless given. */
  kind?: Kind
  explanation: DataModalName
  /** `where` goes along to the next report. */
  tap?: (where: Where) => unknown
  /** False where the tenant doesn't have it. */
  open?: boolean
}

/** A figure as it is shown in a row. */
export interface FigureRow {
  name: string
  text: string
  tap?: () => unknown
  /** Whether it is the chosen one, where the operator chooses among them. */
  isChosen?: boolean
}
