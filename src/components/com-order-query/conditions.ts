import type { Options } from '@/common/wxp'
import { getDate } from '@/utils/date'
import type { Parties } from './parties'

/** What sets one document family's query form apart. */
export interface OrderQueryProps {
  showCustomer?: boolean
  showSupplier?: boolean
  showBranch?: boolean
  showOperator?: boolean
  showApprover?: boolean
  /** How the family's list calls all states: " " stands for an empty text, 2 for 2, else it is -1. */
  curIndexPar?: number | string
  /** Documents can be stopped. */
  hasStopStatus?: boolean
  /** Gift certificates are in use or not, rather than approved. */
  giftQuery?: boolean
  hideStatus?: boolean
}

/** Both as yyyy-mm-dd. */
export interface Days {
  begin: string
  end: string
}

/** What a list is searched by. Its query form begins with that, and answers with what was chosen. */
export interface OrderConditions extends Days, Options {
  state: number | ''
  parties: Parties
}

export const today = (): Days => ({ begin: getDate(), end: getDate() })

/** The days that were chosen, to be asked each time: today is another day after midnight. */
export const daysOf = ({ begin, end }: Days): (() => Days) =>
  begin === end && end === getDate() ? today : () => ({ begin, end })

export const ALL_STATES = -1

/** "全部", as the family's list knows it. */
export function allStates({ curIndexPar }: OrderQueryProps): number | '' {
  if (curIndexPar === ' ') return ''
  return curIndexPar === 2 ? 2 : ALL_STATES
}

export const statesOf = (props: OrderQueryProps) => [
  { id: allStates(props), name: '全部' },
  { id: 0, name: props.giftQuery ? '停用' : '未审核' },
  { id: 1, name: props.giftQuery ? '启用' : '已审核' },
  ...(props.hasStopStatus ? [{ id: 3, name: '已终止' }] : []),
]
