import { TenantType } from '../src/common/enums'
import type { GrantEntry } from '../src/common/records'
import { menuGroups, type MenuGroup } from '../src/pagebm/menu'
import { getAllReportItem } from '../src/pagebm/reportMenu'
import { ok, refuse, type Area, type Ask, type Calls } from './server'
import type { Operator, Tenant } from './world'

type Role = Operator['role']

const everything = ['Index', 'Create', 'Edit', 'Delete', 'Approve', 'Print', 'AdjustPrice', 'Stop']

const actions: Record<Role, string[]> = {
  owner: everything,
  manager: everything,
  clerk: ['Index', 'Create', 'Edit', 'Print'],
  franchisee: everything.filter((action) => action !== 'Approve'),
}

const newerKey = (kind: string) => `Subsite/#/${kind}/list`

/** The rights to requisitions. Franchisees approve their own, since they pay for them. */
export const REQUISITIONS = newerKey('yhSheet')

/** Kinds of documents whose rights have another name on dalvo. */
const renamed = {
  POSheet: newerKey('poSheet'),
  PISheet: newerKey('piSheet'),
  ROSheet: newerKey('roSheet'),
  StockAdjustSheet: newerKey('stockAdjustSheet'),
}

/** Those that have one name everywhere. */
const kinds = new Set([
  'WholesalePreSheet',
  'WholesaleSaleSheet',
  'WholesaleRefundSheet',
  'FrmlossSheet',
  'AllocationSheet',
  'AllocationRecSheet',
  'TransferScaleSheet',
  'CRSheet',
  'CheckBatchNo',
  'CheckBatchNoDetailSheet',
  'ItemPriceAdjustSheet',
  'CostAdjustSheet',
  ...['switchSheet', 'consumerSheet', 'doSheet', 'diSheet', 'promotionCenter'].map(newerKey),
  REQUISITIONS,
])

const isKnown = ({ edition }: Tenant, key: string) =>
  kinds.has(key) ||
  (edition === TenantType.dalvo ? Object.values(renamed) : Object.keys(renamed)).includes(key)

/** What is bought, and sold wholesale: clerks only look at it. */
const isTrade = (key: string) => /^(PO|PI|RO|Wholesale)|\/(po|pi|ro)Sheet/.test(key)

export function mayDo({ role }: Operator, action: string, key = '') {
  if (role === 'clerk' && isTrade(key)) return ['Index', 'Print'].includes(action)
  return actions[role].includes(action) || (role === 'franchisee' && key === REQUISITIONS)
}

/** Purchase prices, price adjustment and settings, and what members are given. */
const notForClerks = new Set([
  'memberCoupon',
  'PickUp',
  'historyPurchasePrice',
  'priceAdjust',
  'costPriceAdjust',
  'pointRule',
  'rechargeDiscountRule',
  'memberSet',
  'pointsChange',
  'ostrelVerification',
  ...Object.keys(menuGroups.lsList.records),
  ...Object.keys(menuGroups.xtList.records),
  'SystemSetting',
  'TenantInfo',
])

/** Rights that no entry of the menu stands for, by the list that holds them. */
const furtherRights = {
  OpertaorVipList: ['Deposit', 'PickUp'],
  OperatorSystemList: ['SystemSetting', 'TenantInfo'],
  OpertaorReportList: [
    'WorkplaceReport',
    ...new Set(getAllReportItem().map(({ apiName }) => apiName)),
  ],
}

/** The calls as they are, but only for those who hold the right to this entry of the menu. */
export function onlyWith(key: string, calls: Calls): Calls {
  const entries = Object.entries(calls).map(([path, handler]) => [
    path,
    (ask: Ask<never>) =>
      holds(ask.operator.role, key) ? handler(ask) : refuse('您没有该功能的权限'),
  ])
  return Object.fromEntries(entries) as Calls
}

const holds = (role: Role, key: string) => role !== 'clerk' || !notForClerks.has(key)

interface Right {
  list: string
  key: string
  grant: GrantEntry
}

const rights: Right[] = [
  ...Object.values<MenuGroup>(menuGroups).flatMap(({ grants: list, records }) =>
    Object.entries(records).map(([key, { id = 0, KeyId, apiName, name }]) => ({
      list,
      key,
      grant: { Id: id, KeyId, Name: apiName ?? name },
    })),
  ),
  ...Object.entries(furtherRights).flatMap(([list, names]) =>
    names.map((Name) => ({ list, key: Name, grant: { Id: 0, Name } })),
  ),
]

function operatorGrant(role: Role) {
  const lists: Record<string, GrantEntry[]> = {}
  for (const { list, key, grant } of rights) {
    lists[list] ??= []
    if (holds(role, key)) lists[list].push(grant)
  }
  return lists
}

export const permission: Area = {
  calls: {
    'qvtool/ClientQVToolSystemSetting/GetSheetPermission'({
      tenant,
      operator,
      params: { Key },
    }: Ask<{ Key: string }>) {
      if (!isKnown(tenant, Key)) return refuse(`没有这种单据的权限：${Key}`)
      return ok(everything.filter((action) => mayDo(operator, action, Key)))
    },
    'qvtool/ClientQVTool/GetOperatorGrant': ({ tenant, operator }) =>
      ok(null, {
        ...operatorGrant(operator.role),
        NewChainVersion: tenant.edition === TenantType.dalvo,
        UseNewPromotion: tenant.edition === TenantType.dalvo,
      }),
  },
}
