import { call, listCall, type PageAsk } from '@/bll/call'

interface MemberListQuery extends PageAsk {
  /** A name, card number or phone number. */
  MemberCondition: string
  /** 0 for all members, -2 for the week's new ones, -1 for the month's birthdays, or a saved group. */
  GroupId: number
  /** 1 answers everybody at once. */
  isAll: 0 | 1
  /** Whose members they are. */
  SalesmanId?: number | ''
}

export interface MemberRow {
  Id: number
  Name: string | null
  Phone: string | null
  /** "M", or else a woman. */
  Sex: string | null
  MemberCategoryName: string
  SalesmanName?: string | null
  /** The last visit. */
  MemberMaintenanceRecordTime?: string | null
}

export interface MemberGroup {
  Id: number
  Name: string
}

export const marketingGetMemberList = listCall<
  MemberListQuery,
  MemberRow,
  { TotalCount?: number; MemberGroupList: MemberGroup[] }
>({
  name: '获取营销会员列表',
  key: 'marketingGetMemberList',
  older: 'qvtool/ClientQVTool/MarketingGetMemberList',
  rowsField: 'MemberList',
  has: { MemberGroupList: [] },
})

export const memberGroupCreate = call<{ MemberIdList: number[]; GroupName: string }>({
  name: '创建会员分组',
  key: 'memberGroupCreate',
  older: 'qvtool/ClientQVTool/MemberGroupCreate',
  writes: true,
})

export const memberGroupDelete = call<{ GroupId: number }>({
  name: '删除会员分组',
  key: 'memberGroupDelete',
  older: 'qvtool/ClientQVTool/MemberGroupDelete',
  writes: true,
  ask: (params) => ({ ...params, PageSize: 20 }),
})
