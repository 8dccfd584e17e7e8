import { call, withRows, type PageAsk, type Rows } from '@/bll/call'
import type { Choice } from '@/common/pickers'

/** Conditions of a kind. A member meets all that are sent. */
export interface MemberFilter {
  Code: string
  Name: string
  Items: MemberCondition[]
}

export interface MemberCondition {
  Code: string
  Name: string
  Selected: true
  /** Both bounds are in. */
  RangeText?: { Show: true; BeginValue: number; EndValue: number; ValueUnit: string }
  /** The place of a period in its list, from 1, and the number of the list. */
  Date?: { Show: true; Type: number; Range: number }
  SelectText?: { Show: true; SelectModel: string; Value: Choice[]; Selected: false }
}

export interface FoundMember {
  Name: string | null
  Phone: string | null
  /** "M", or else a woman. */
  Sex: string | null
  CategoryName: string
}

export const getMemberMarketingQueryMemberList = call<
  PageAsk & { Filters: MemberFilter[] },
  unknown,
  Rows<FoundMember> & { TotolCount: number; MemberIdList: number[] }
>({
  name: '筛选会员',
  key: 'getMemberMarketingQueryMemberList',
  older: 'qvtool/ClientQVTool/MemberMarketingQueryMemberList',
  ask: ({ Filters, PageIndex, PageSize = 20 }) => ({
    Filters,
    Refresh: true,
    Pager: {
      PageIndex: PageIndex + 1,
      Total: 0,
      PageCount: 0,
      PageSize,
      IsNext: true,
      IsPrev: true,
    },
  }),
  answer: withRows('MarketingMemeberList'),
  has: { MemberIdList: [] },
})
