import { call, listCall, withRows, type PageAsk, type Rows } from '@/bll/call'
import type { Choice } from '@/common/pickers'

type YesNo = 'Y' | 'N'

/** What members of a level get, and what leads to the next one. */
export interface MemberCategory {
  /** 0 for a new one. */
  Id: number
  /** Two letters or digits. */
  Code: string
  Name: string
  /** "N" no discount, "D" `DiscountRate`, "P" the member price, "2" to "5" a further one. */
  Scheme: string
  /** Percent of the retail price. */
  DiscountRate: number
  IsCountScore: YesNo
  IsSaving: YesNo
  /** The tenant's way up, and how much of it leads here. */
  UpgradeWay: number
  UpgradeCondition: number
  // Only the quaden family has a way down.
  IsUpgradeOrDemote?: YesNo
  DemoteWay?: number
  DemoteCondition?: number
  /** The first time, a member stays. */
  IsFirstExemption?: YesNo
}

export type MemberCategoryRow = MemberCategory & { SchemeName?: string }

export const getMemberCategoryListNew = listCall<PageAsk & { Query?: string }, MemberCategoryRow>({
  name: '获取会员类别列表',
  key: 'getMemberCategoryListNew',
  newer: 'api/v1/memberCategory/index',
})

export const getMemberCategoryDetail = call<{ Id: number | string }, MemberCategory>({
  name: '获取会员类别详情',
  key: 'getMemberCategoryDetail',
  newer: 'api/v1/memberCategory/{+Id}',
  send: 'get',
})

export const addMemberCategory = call<MemberCategory>({
  name: '新增会员类别',
  key: 'addMemberCategory',
  newer: 'api/v1/memberCategory/create',
  writes: true,
  adds: true,
})

export const editMemberCategory = call<MemberCategory>({
  name: '修改会员类别',
  key: 'editMemberCategory',
  newer: 'api/v1/memberCategory/edit',
  writes: true,
})

export const deleteMemberCategory = call<{ ids: number[] }>({
  name: '删除会员类别',
  key: 'deleteMemberCategory',
  newer: 'api/v1/memberCategory/delete',
  writes: true,
})

/** For new cards. */
export const quryMemberCategorys = call<void, unknown, Rows<Choice>>({
  name: '获取商户下所有会员类别',
  key: 'QuryMemberCategorys',
  older: 'qvtool/QVTMiniProgram/QuryMemberCategorys',
  cacheTime: 200,
  answer: withRows(),
})
