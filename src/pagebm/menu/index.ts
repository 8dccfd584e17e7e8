/*
 * Ties each group of records to the operator's list of grants that unlocks it. The order of the
 * keys is the order of the menu, and the registry walks it to build, filter and flatten entries.
 * Two groups also accept grants from other lists, which small functions select or reshape first.
 */
import type { GrantEntry } from '@/common/records'
import type { OperatorGrant } from '@/common/session'
import { ai } from './ai'
import { delivery } from './delivery'
import { finance } from './finance'
import { goods } from './goods'
import { members } from './members'
import { purchase } from './purchase'
import type { MenuRecords } from './record'
import { reports } from './reports'
import { retail } from './retail'
import { stock } from './stock'
import { system } from './system'
import { todo } from './todo'
import { wholesale } from './wholesale'

/**
 * The pattern admits both spellings, Operator and Opertaor, and keeps out fields such as Code and
 * Data.
 */
type GrantList = Extract<keyof OperatorGrant, `Oper${string}` | 'AIList'>

export interface MenuGroup {
  records: MenuRecords
  /** The operator's grants for the group. */
  grants: GrantList
  /** Grants of other groups that count here too. */
  furtherGrants?: (grant: OperatorGrant) => GrantEntry[] | undefined
}

/** The groups of the menu, in its order. */
export const menuGroups = {
  dbList: { records: todo, grants: 'OperatorPendingList' },
  spList: { records: goods, grants: 'OperatorItemList' },
  aiList: { records: ai, grants: 'AIList', furtherGrants: receiving },
  cgList: { records: purchase, grants: 'OperatorPurchaseList' },
  psList: { records: delivery, grants: 'OperatorDeliveryList' },
  kcList: { records: stock, grants: 'OpertaorStockList' },
  hyList: { records: members, grants: 'OpertaorVipList' },
  cwList: { records: finance, grants: 'OperatorFinanceList' },
  pfList: { records: wholesale, grants: 'OpertaorwholesaleorderList' },
  reportList: { records: reports, grants: 'OpertaorAnalysisList', furtherGrants: singleReports },
  lsList: { records: retail, grants: 'OperatorSaleList' },
  xtList: { records: system, grants: 'OperatorSystemList' },
} satisfies Record<string, MenuGroup>

export type GroupName = keyof typeof menuGroups
/**
 * The union of the record keys of all groups. A key must be unique across groups, because the
 * registry puts them into one object, where a later group would replace an earlier entry.
 */
export type MenuKey = {
  [Name in GroupName]: keyof (typeof menuGroups)[Name]['records']
}[GroupName]

/**
 * Must stay a function declaration: menuGroups refers to it above, before a const would be
 * initialised.
 */
function receiving({ OperatorPurchaseList }: OperatorGrant) {
  // Lets through Id 64 or -64 and no other purchase grant. Without a purchase list the result is
  // undefined, which the caller treats as empty.
  return OperatorPurchaseList?.filter(({ Id }) => Math.abs(Id) === purchase.receiveOrder.id)
}

/** Rights to single reports go by name, and are worth nothing without the grant for reports. */
function singleReports(grant: OperatorGrant) {
  const { OpertaorAnalysisList, OpertaorReportList, OpertaorLongReportList } = grant
  if (!OpertaorAnalysisList?.length) return []
  const rights = [...(OpertaorReportList ?? []), ...(OpertaorLongReportList ?? [])]
  // Ids are replaced by 0 and KeyIds dropped, so that a number from these lists cannot match the
  // id of some other report.
  return rights.map(({ Name }) => ({ Id: 0, Name }))
}
