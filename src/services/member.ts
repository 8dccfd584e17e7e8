/*
 * Looks up members and member categories page by page. The marketing list narrows by group and
 * reads its rows from MemberList; the other two give plain choices for a picker.
 */
import { listCall, type PageAsk, type Sort } from '@/bll/call'
import type { Choice } from '@/common/pickers'

interface MarketingMemberQuery extends PageAsk {
  /** A name, card number or phone number. */
  MemberCondition: string
  /** 0 for all members. */
  GroupId: number
  isAll: 0 | 1
}

interface MarketingMember {
  Id: number
  Name: string
  Phone: string
}

export const marketingGetMemberList = listCall<
  MarketingMemberQuery,
  MarketingMember,
  { TotalCount?: number }
>({
  name: '获取营销会员列表',
  key: 'marketingGetMemberList',
  older: 'qvtool/ClientQVTool/MarketingGetMemberList',
  rowsField: 'MemberList',
  cacheTime: 200,
  // PageSize follows the spread, so a caller's 50 still goes out as 20.
  ask: (params) => ({ ...params, PageSize: 20 }),
})

/**
 * Unlike the member lists, this sets no page size of its own.
 */
export const queryMemberCategory = listCall<PageAsk & { Query?: string }, Choice>({
  name: '查询会员类别',
  key: 'queryMemberCategory',
  newer: 'api/v1/MemberCategory/Query',
  showLoading: false,
})

export const getMemberListNew = listCall<PageAsk & { Query: string; Sort?: Sort }, Choice>({
  name: '查询会员列表',
  key: 'getMemberListNew',
  newer: 'api/v1/member/query',
  cacheTime: 180,
  ask: (params) => ({ ...params, PageSize: 20 }),
})
