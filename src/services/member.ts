import { listCall, type PageAsk } from '@/bll/call'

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
  ask: (params) => ({ ...params, PageSize: 20 }),
})
