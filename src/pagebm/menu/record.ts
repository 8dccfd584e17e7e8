import type * as editions from '@/common/edition'
import type { TenantType } from '@/common/enums'
import type { Session } from '@/common/session'
import type * as modules from '../modules'
import type * as icons from './icons'

/** What conditions are read from, each time that a menu is built. */
export type MenuState = typeof editions & typeof modules & { session: Session }

export type IconName = keyof typeof icons

/** What the home screens do for the entries that open no screen by themselves. */
export interface MenuActions {
  handleAIAdviser: () => unknown
  handleAICustomer: () => unknown
  toFixService: () => unknown
}

/**
 * One entry, with only what is special about it. The records import nothing at run time, so that
 * the local back end can read them as well.
 */
export interface MenuRecord {
  /** The grant that gives the entry to an operator: its `Id`, its `KeyId` or its `Name`. */
  id?: number
  KeyId?: number
  apiName?: string
  /** Operators' favourites are stored by it, so it never changes. */
  name: string
  icon: IconName
  /** A small badge on the tile. */
  tagIcon?: IconName
  /** The spoken command finds an entry by it. */
  routeType?: number
  path?: string | ((state: MenuState) => string)
  /** Given to the screen on a tap alone. */
  tapOptions?: Record<string, string>
  /** In place of a path. */
  action?: keyof MenuActions
  /** Always, unless it says otherwise. */
  open?: (state: MenuState) => boolean
  /** Offered to everybody, without a grant. */
  noControl?: (state: MenuState) => boolean
  /** The editions that have the function; a tap in others says so. All, unless they are named. */
  useType?: (keyof typeof TenantType)[]
}

/** The entries of a group by key, in the order of the menu. */
export type MenuRecords = Record<string, MenuRecord>
