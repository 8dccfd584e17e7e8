import { call, listCall, type PageAsk } from '@/bll/call'

type YesNo = 'Y' | 'N'

/** What the goods of one category or brand bring. */
interface ScoreWayDetail {
  ItemCategoryOrBrandId: number
  CategoryId: number | null
  BrandId: number | null
  Name: string
  Consume: number
  Score: number
}

/** How the members of one level earn points, and what points pay. */
export interface ScoreSetting {
  /** 0 for a new one. */
  Id: number
  /** By 0 amount, 1 purchases, 2 the goods' own points, 3 category, 4 brand, 5 amount on the receipt. */
  ScoreWay: number
  MemberCategoryId: number
  /** So many yuan or purchases bring `Score` points. */
  Consume: number
  Score: number
  ScoreWayDetails: ScoreWayDetail[]
  // How often points count at certain times. 0 is off, and so says its flag.
  TimesOnBirthday: number
  IsAddScoreOnBirthday: YesNo
  TimesOnBirthmonth: number
  IsAddScoreOnBirthmonth: YesNo
  /** As "09:00", for every day. */
  BeginTime: string
  EndTime: string
  TimesEveryday: number
  IsAddScoreEveryday: YesNo
  /** From 0 for Sunday. */
  WhichDayOfWeek: number
  TimesEveryweek: number
  IsAddScoreEveryweek: YesNo
  /** As "1,10". */
  WhichDayOfMonth: string
  TimesEverymonth: number
  IsAddScoreEverymonth: YesNo
  IsAddScoreByPayment: YesNo
  DiscountPriceAddScore: YesNo
  SpecialPriceAddScore: YesNo
  ChangePriceOneAddScore: YesNo
  NoStoredValuePaymentScore: YesNo
  NoGiftCertificatePaymentScore: YesNo
  AddScoreByInt: YesNo
  NoScorePaidByScore: YesNo
  /** For so many points on a sub-card, the parent card gets `ParentScore`. */
  ChildScore: string
  ParentScore: string
  /** What the parent card gets for a new sub-card. */
  CreateChildParentScore: string
  IsPaidByScore: YesNo
  /** So many points pay `ExchangeScoreWorthAmount` yuan. */
  ExchangeScoreForPaying: string
  ExchangeScoreWorthAmount: number | string
  /** The largest share of a sale that points may pay, in percent; 0 for all of it. */
  MaximumUsageRatio: number | string
  /** Where an edition has several: the sum of 2 for Sunday, 4 for Monday, up to 128. */
  DaysOfWeek?: number
}

/** As the back end answers it. */
export interface PointsRule extends Omit<ScoreSetting, 'ScoreWayDetails'> {
  MemberCategoryName?: string | null
  ScoreWayDetails?:
    | {
        CategoryId?: number | null
        CategoryName?: string | null
        BrandId?: number | null
        BrandName?: string | null
        Consume: number
        Score: number
      }[]
    | null
}

export interface PointsRuleRow {
  Id: number
  MemberCategoryCode: string
  MemberCategoryName: string
  ScoreWayName: string
}

export const getPointsRuleList = listCall<PageAsk & { Query: string }, PointsRuleRow>({
  name: '获取积分规则列表',
  key: 'getPointsRuleList',
  newer: 'api/v1/ScoreSetting/index',
})

export const getPointsRuleDetail = call<{ Id: number | string }, PointsRule>({
  name: '获取积分规则详情',
  key: 'getPointsRuleDetail',
  newer: 'api/v1/ScoreSetting/{+Id}',
  send: 'get',
})

export const deletePointsRule = call<{ ids: number[] }>({
  name: '删除积分规则',
  key: 'deleteuPointsRule',
  newer: 'api/v1/ScoreSetting/delete',
  writes: true,
})

export const addPointsRule = call<ScoreSetting>({
  name: '新增积分规则',
  key: 'addPointsRule',
  newer: 'api/v1/ScoreSetting/create',
  writes: true,
  adds: true,
})

export const editPointsRule = call<ScoreSetting>({
  name: '修改积分规则',
  key: 'editPointsRule',
  newer: 'api/v1/ScoreSetting/edit',
  writes: true,
})
