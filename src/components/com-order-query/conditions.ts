import type { Choice } from '@/common/pickers'
import { getDate } from '@/utils/date'
import type { Party } from './parties'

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

/** What the form hands to the `getBackData` of the list that opened it. */
export interface OrderConditions extends Record<Party, Choice> {
  startTime: string
  /** With the day's last moment. */
  endTime: string
  id: number | ''
}

/** Both as yyyy-mm-dd. */
export interface Days {
  begin: string
  end: string
}

export const today = (): Days => ({ begin: getDate(), end: getDate() })

/** The days that were chosen, to be asked each time: today is another day after midnight. */
export function daysOf({ startTime: begin, endTime }: OrderConditions): () => Days {
  const end = endTime.slice(0, 10)
  return begin === end && end === getDate() ? today : () => ({ begin, end })
}

export const ALL_STATES = -1

export function statesOf({ giftQuery, hasStopStatus }: OrderQueryProps) {
  const states = [
    { id: ALL_STATES, name: '全部' },
    { id: 0, name: giftQuery ? '停用' : '未审核' },
    { id: 1, name: giftQuery ? '启用' : '已审核' },
  ]
  return hasStopStatus ? [...states, { id: 3, name: '已终止' }] : states
}

/** The state as the family's list knows it. */
export function stateForList(id: number, { curIndexPar }: OrderQueryProps): number | '' {
  if (id !== ALL_STATES) return id
  if (curIndexPar === ' ') return ''
  return curIndexPar === 2 ? 2 : ALL_STATES
}
