import { call, listCall, type PageAsk, type Sort } from '@/bll/call'
import type { Choice } from '@/common/pickers'

type YesNo = 'Y' | 'N'

/** Who logs in to the app and to the shops' tills. */
export interface Operator {
  /** 0 for a new one. */
  Id: number
  /** "1001" is the built-in administrator. */
  Code: string
  Name: string
  Password?: string
  BranchId: number
  /** The lowest discount that the user may give, in percent. */
  DiscountLimit: number | string
  IsCashier: YesNo
  /** "N" can't log in. */
  Status: YesNo
  /** 7 sees these prices, 1 doesn't. */
  DeliveryPriceGrant: number
  InPriceGrant: number
  IsSalesman: YesNo
  RoleIdList: number[]
  /** The salesman whom the user's sales count for. */
  SalesmanId?: number
}

/** A user as the back end tells of them. It may hold more, which goes back as it came. */
export interface StoredOperator extends Operator {
  BranchName: string
  /** As `BranchRecord` has it. */
  BranchType: string
  CashierPassword?: string
}

export interface UserRow {
  Id: number
  Code: string
  Name: string
  BranchName: string
  OperatorRoles: { RoleName: string }[]
}

export const getUserList = listCall<PageAsk & { Query: string; BranchId: number }, UserRow>({
  name: '获取用户列表',
  key: 'getUserList',
  newer: 'api/v1/Operator/index',
  has: { rows: [{ OperatorRoles: [] }] },
})

export const queryOperatorList = listCall<
  PageAsk & { Sort?: Sort; IsCashier?: true; BranchId?: number },
  Choice
>({
  name: '查询用户列表',
  key: 'queryOperatorList',
  newer: 'api/v1/Operator/query',
  useCache: true,
})

export const getUserDetail = call<{ Id: number }, StoredOperator>({
  name: '获取用户详情',
  key: 'getUserDetail',
  newer: 'api/v1/Operator/{+Id}',
  send: 'get',
  answer: ({ Data, ...reply }) => ({
    ...reply,
    Data: Data && { ...Data, RoleIdList: Data.RoleIdList ?? [] },
  }),
})

export const deleteUser = call<{ ids: number[] }>({
  name: '删除用户',
  key: 'deleteuUser',
  newer: 'api/v1/Operator/delete',
  writes: true,
})

/** Answers the new user's id. */
export const addUser = call<Operator, number>({
  name: '新增用户',
  key: 'addUser',
  newer: 'api/v1/Operator/create',
  writes: true,
  ask: (user) => ({
    ...user,
    DataGrantList: [],
    PosGrants: [],
    QvToolGrants: [],
    QvToolReportGrants: [],
  }),
})

export const editUser = call<Operator>({
  name: '修改用户',
  key: 'editUser',
  newer: 'api/v1/Operator/edit',
  writes: true,
})

/** The roles for users of one type of branch. */
export const getRoleList = listCall<PageAsk & { Query: string; branchType: string }, Choice>({
  name: '获取角色列表',
  key: 'getUserList',
  newer: 'api/v1/Role/index',
})

/** The salesmen that this user can be. */
export const getSalesmanList = listCall<PageAsk & { Sort: Sort; OperatorId: number }, Choice>({
  name: '获取营业员列表',
  key: 'getSalesmanList',
  newer: 'api/v1/salesman/query',
})

/** The password for the till, where the user is a cashier. */
export const setCashierPassword = call<{ Id: number; CashierPassword: string }>({
  name: '设置收银员密码',
  key: 'setCashierPassword',
  newer: 'api/v1/Operator/EditCashierPassword',
  writes: true,
})
