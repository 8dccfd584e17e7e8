import { call, listCall, type PageAsk } from '@/bll/call'

/** What a recharge brings on top. */
export interface MemberTopUpGift {
  /** 0 for a new one. */
  Id: number
  PayAmount: number
  /** At most three times what is paid. */
  DonateAmount: number
  DonateScore: number
  /** The first and the last day. */
  BeginTime: string
  EndTime: string
  /** 1 active, 0 paused. */
  Status: number
  /** 0 for all levels. */
  MemberCategoryId: number
  /** [0] for all branches. */
  BranchIds: number[]
}

/** As the back end answers it. Without branches, it holds in all. */
export interface RechargeRule extends Omit<MemberTopUpGift, 'BranchIds'> {
  MemberCategoryName?: string | null
  BranchList?: { BranchId: number; BranchName: string }[] | null
}

export const getDiscountRuleList = listCall<PageAsk & { Query: string }, RechargeRule>({
  name: '获取充值优惠规则列表',
  key: 'getDiscountRuleList',
  newer: 'api/v1/MemberTopUpGift/index',
})

export const getDiscountRuleDetail = call<{ Id: number | string }, RechargeRule>({
  name: '获取充值优惠规则详情',
  key: 'getDiscountRuleDetail',
  newer: 'api/v1/MemberTopUpGift/{+Id}',
  send: 'get',
})

export const deleteDiscountRule = call<{ ids: number[] }>({
  name: '删除充值优惠规则',
  key: 'deleteuDiscountRule',
  newer: 'api/v1/MemberTopUpGift/delete',
  writes: true,
})

export const addDiscountRule = call<MemberTopUpGift>({
  name: '新增充值优惠规则',
  key: 'addDiscountRule',
  newer: 'api/v1/MemberTopUpGift/create',
  writes: true,
  adds: true,
})

export const editDiscountRule = call<MemberTopUpGift>({
  name: '修改充值优惠规则',
  key: 'editDiscountRule',
  newer: 'api/v1/MemberTopUpGift/edit',
  writes: true,
})
