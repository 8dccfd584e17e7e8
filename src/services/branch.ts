/*
 * Describes the back end's requests for branches and warehouses, each as a function made by `call`
 * or `listCall`. Two of them get their list under `Branchs`, and `withBranches` puts it into
 * `Data` as well, so both hand it on in the same place.
 */
import { call, listCall, type PageAsk, type Sort } from '@/bll/call'
import { unconfirmed } from '@/bll/unconfirmed'
import { isRt } from '@/common/edition'
import type { BranchRecord, WarehouseRecord } from '@/common/records'

interface Branches {
  Branchs?: BranchRecord[]
}

/**
 * Leaves the reply's other fields as they are, so `IsMemberBranchAll` stays readable beside the
 * list. A reply with two entries in `Branchs` gets the same two in `Data`; one without `Branchs`
 * gets an empty list there.
 */
const withBranches = <Reply extends Branches>(reply: Reply) => ({
  ...reply,
  Data: reply.Branchs ?? [],
})

interface BranchScope extends Branches {
  /** The branches whose members the operator covers are all there are. */
  IsMemberBranchAll?: boolean
}

/** The tenant's branches, or those whose member data the operator covers. */
export const getInfo = call<
  { FilterByMemberBranch?: true } | undefined,
  BranchRecord[],
  BranchScope
>({
  name: '获取登录门店信息',
  key: 'getInfo',
  older: 'qvtool/ClientQVTool/QVToolBranch',
  answer: withBranches,
})

/** The branches that ship to `YHBranch`. */
export const getYHInfo = call<{ YHBranch?: number }, BranchRecord[], Branches>({
  name: '获取要货时发货门店信息',
  key: 'getYHInfo',
  older: 'qvtool/ClientQVTool/QVToolBranch',
  cacheTime: 6000,
  answer: withBranches,
})

export const getDBBranch = call<{ ShowZb?: boolean }, BranchRecord[], Branches>({
  name: '调拨单获取门店信息',
  key: 'getDBBranch',
  newer: 'qvtool/ClientQVToolTransferOrder/QVToolDBBranch',
  older: 'qvtool/ClientQVTChainSheet/QVToolDBBranch',
  // A function, so `isRt` is asked when this is called and not while the module loads.
  isNewer: () => !isRt(),
  cacheTime: 6000,
})

export interface BranchQuery {
  Query?: string
  IsBranchGrant?: boolean
  IsSupervision?: boolean
  /** Adds an entry with the code "ALL". */
  ShowAllBranchItem?: boolean
  OnlyShowCurrent?: boolean
  RegionId?: number
  FilterBranchTypeArray?: string[]
  Type?: string
  Sort?: Sort
}

export const queryBranch = listCall<BranchQuery & PageAsk, BranchRecord>({
  name: '门店查询',
  key: 'queryBranch',
  newer: 'api/v1/branch/query',
  cacheTime: 6000,
  useCache: true,
})

export const queryBranchDetail = call<
  { Id: number },
  BranchRecord & { DefaultYHBranchId?: number }
>({
  name: '门店详情查询',
  key: 'queryBranchDetail',
  newer: 'api/v1/branch/{Id}',
  send: 'get',
  cacheTime: 6000,
  useCache: true,
})

export const queryWarehouse = listCall<{ BranchId: number } & PageAsk, WarehouseRecord>({
  name: '查询仓库',
  key: 'queryWarehouse',
  newer: unconfirmed.warehouses,
  // `Query` and `Sort` stand after the spread, so they win over fields of the same name from the
  // caller, while `BranchId` passes through.
  ask: (query) => ({ ...query, Query: '', Sort: [{ Name: 'Code', Direction: true }] }),
})
