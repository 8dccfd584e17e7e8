import { call, listCall, type PageAsk, type Sort } from '@/bll/call'

/** A till program that has registered with the tenant. */
export interface PosClient {
  Id: number
  Code: string
  Name: string
  /** The name of the program, which also tells the device's system. */
  AppName: string
  AppVersion: string
  Guid: string
  OperDate: string
  /** Who has registered it. */
  OperCode: string
  OperName: string
  LastLoginTime: string
  BranchId: number
  BranchName: string
  /** 0 not yet in use, 1 in use, 2 stopped. */
  Status: number
  /** 1 may take recharges. */
  Grant: number
}

export const editPosclient = call<Pick<PosClient, 'Id' | 'Code' | 'BranchId' | 'Status' | 'Grant'>>(
  {
    name: '编辑POS登记',
    key: 'editPosclient',
    newer: 'api/v1/posclient/edit',
    writes: true,
  },
)

/** A `BranchId` of 0 stands for all branches. */
export const getPosclientIndex = listCall<
  PageAsk & { Sort: Sort; Query: string; BranchId: number },
  PosClient
>({
  name: '查询POS登记列表',
  key: 'getPosclientIndex',
  newer: 'api/v1/posclient/index',
})

export const getPosclientDetail = call<{ Id: number }, PosClient | null>({
  name: '查看POS登记详情',
  key: 'getPosclientDetail',
  newer: 'api/v1/posclient/{Id}',
  send: 'get',
})

export const deletePosclient = call<{ Ids: number[] }, boolean>({
  name: '删除POS登记',
  key: 'deletePosclient',
  newer: 'api/v1/posclient/delete',
  writes: true,
  // Only with true is it gone.
  answer: (reply) => ({ ...reply, Code: reply.Data ? 0 : 1 }),
})
