import { call, ofTenant } from '@/bll/call'
import { RootType } from '@/common/enums'
import { session } from '@/common/session'

/** Operators who win new tenants get memberships of video services. */
interface ShareActivityDetail {
  Id: number
  BeginTime: string
  EndTime: string
  /** When the rewards are given out. */
  CashPrizeBeginTime: string
  CashPrizeEndTime: string
}

/** What came of an operator's links, and what they have claimed for it. */
export interface SharerAchievement {
  RegCount: number
  PurchaseCount: number
  CasherName?: string | null
  CacherPhone?: string | null
  /** 1 腾讯会员, 2 爱奇艺会员, 3 优酷会员. */
  RewardType?: number | null
  IsCasher: boolean
}

const atPlatform = { hostType: RootType.platform, cacheTime: 180 }

export const queryActivityDetail = call<void, ShareActivityDetail>({
  ...atPlatform,
  name: '获取活动规则',
  key: 'QueryActivityDetail',
  newer: 'platform/api/ActivityService/QueryActivityDetail?tenantId={+tenantId}',
  ask: () => ({ tenantId: session.tenantId }),
  has: { Data: {} },
})

/** The `Id` of the answer marks the operator's links. */
export const getSharerId = call<{ MasterId: number }, { Id: number | string }>({
  ...atPlatform,
  name: '发起分享',
  key: 'SponsorActivitySharers',
  newer: 'platform/api/ActivityService/SponsorActivitySharers',
  ask: (params) => {
    const { operatorCode: OperatorCode, operatorName: OperatorName } = session
    return ofTenant({ ...params, OperatorCode, OperatorName })
  },
})

/** Somebody has opened a link with this title. */
export const updateActivitySharerType = call<{
  Id: string
  Type: string
  Name: string
  TenantId: string
}>({
  ...atPlatform,
  name: '更新主题次数',
  key: 'UpdateActivitySharersHitCount',
  newer: 'platform/api/ActivityService/ActivitySharerType',
  send: 'postWithoutCom',
  isQuiet: true,
})

/** Somebody goes on from a link to the registration. */
export const updateShareActivityCount = call<{ Id: string }>({
  ...atPlatform,
  name: '修改游览次数',
  key: 'UpdateActivitySharersHitCount',
  newer: 'platform/api/ActivityService/UpdateActivitySharersHitCount',
  send: 'postWithoutCom',
})

export const queryMyAchievement = call<{ ActivityId: number }, SharerAchievement[]>({
  ...atPlatform,
  name: '我的成就',
  key: 'MyActivitySharersAchievement',
  newer: 'platform/api/ActivityService/MyActivitySharersAchievement',
  has: { Data: [] },
  ask: ofTenant,
})

export const saveShareActivityInfo = call<{
  Id: number | string
  CasherName: string
  CacherPhone: string
  RewardType: number
}>({
  ...atPlatform,
  name: '兑换接口',
  key: 'ActivityCasher',
  newer: 'platform/api/ActivityService/ActivityCasher',
  ask: ofTenant,
  writes: true,
})
