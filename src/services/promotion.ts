import { call, listCall, withLines, type PageAsk } from '@/bll/call'
import type { Choice } from '@/common/pickers'
import type { Promotion, PromotionQuery } from './product/pricing'
import { formatItem, nameGoods } from './product/reshape'
import { withoutDashes, type SheetListQuery, type SheetRow } from './sheetCalls'

/** What a promotion holds for: the whole shop, single goods, categories, brands or suppliers. */
export type RangeFlag = 'A' | 'I' | 'C' | 'B' | 'S'

/** "1" is on. */
export type Flag = '0' | '1'

export interface PlanGoods {
  /** Of the entry; 0 when it is sent. */
  Id: number
  ItemId: number
  Code: string
  Name?: string
  /** "F": these alone take part; "E": these don't. */
  ItemFlag: 'E' | 'F'
}

/** A goods, or whatever else the promotion holds for, with its terms. */
export interface PlanLine {
  Id?: number
  /** Names the stored line of a goods. */
  MasterId?: number
  RowNo?: number
  /** Of the goods, category, brand or supplier. For the whole shop a number that tells lines apart. */
  ItemId: number
  Code: string
  Name?: string
  SelfCode?: string | null
  UnitName?: string | null
  SalePrice?: number | null
  SpecialPrice?: number | null
  LimitQty?: number | null
  Qty?: number | null
  Amount?: number | null
  OtherAmount?: number | null
  /** 0.95 is 95 % of the price. */
  Discount?: number | null
  /** 0.125 is 12.5 %. */
  NewJointRate?: number | null
  Memo?: string
  SendList?: PlanGoods[]
}

/** A promotion as the back end stores it. */
export interface PubPlanSheet {
  Id?: number
  TenantId?: number
  ModifiedCount?: number
  PlanName: string
  PlanMemo: string
  /** The first and the last day, as yyyy-mm-dd. */
  BeginDate: string
  EndDate: string
  /** It holds only from `TimeBegin` to `TimeEnd`, both as hh:mm:ss. */
  IsTime?: Flag
  TimeBegin: string
  TimeEnd: string
  /** A flag for each weekday, Monday first. */
  Week: string
  /** What the limits of its goods count: "0" none. */
  CardLimit: string
  VipList: Choice[]
  BranchList: (Pick<Choice, 'Id'> & Partial<Choice>)[]
  RangeFlag: RangeFlag
  RuleNo: string
  MultipleFlag?: Flag
  SectDis?: Flag
  OverNodis?: Flag
  OrgiCond?: Flag
  OrgiCompute?: Flag
  IsVipDay?: Flag
  IsSpecDay?: Flag
  ItemFlag?: PlanGoods['ItemFlag']
  SendList?: PlanGoods[]
  DiscountList?: never[]
  DetailList: PlanLine[]
  /** It is approved as soon as it is stored, by this operator. */
  ApproveSheet?: true
  ApproveOperId?: number
}

export interface StoredPlan extends PubPlanSheet {
  Id: number
  ModifiedCount: number
  BranchList: Choice[]
  PlanNo: string
  /** 0 unapproved, 1 approved, 2 stopped. */
  ApproveFlag: 0 | 1 | 2
  StopOperName?: string
  StopDate?: string
}

/** Answers with the new promotion's id. */
export const commonCreatePromotionOrder = call<PubPlanSheet, number>({
  name: '生成促销单',
  key: 'commonCreatePromotionOrder',
  newer: 'api/v1/PubPlanSheet/Create',
  writes: true,
  adds: true,
})

export const editPmtSheet = call<PubPlanSheet, number>({
  name: '编辑促销单',
  key: 'editPmtSheet',
  newer: 'api/v1/PubPlanSheet/Edit',
  writes: true,
})

export const getPmtDetail = call<{ Id: number }, StoredPlan | null>({
  name: '获取促销详情数据',
  key: 'getPmtDetail',
  newer: 'api/v1/PubPlanSheet/{Id}',
  send: 'get',
  answer(reply) {
    nameGoods(reply.Data?.DetailList)
    return withLines(reply, reply.Data?.DetailList)
  },
})

interface PlanRow {
  PlanNo: string
  ApproveFlag: StoredPlan['ApproveFlag']
  RuleNo: string
}

const STOPPED = { here: 3, there: 2 }

export const getPmtList = listCall<SheetListQuery & { RuleNo: string }, SheetRow>({
  name: '获取促销单列表',
  key: 'getPmtList',
  newer: 'api/v1/PubPlanSheet/Index',
  ask: ({ RuleNo, SheetNo, Status, begin, end, PageIndex, PageSize }) => ({
    RuleNo,
    PlanNo: withoutDashes(SheetNo).trim(),
    ApproveFlag: Status === STOPPED.here ? STOPPED.there : Status,
    BeginDate: begin,
    EndDate: end,
    PageIndex,
    PageSize,
    Sort: [{ Name: 'OperDate', Direction: false }],
  }),
  answer(reply) {
    const rows = reply.rows.map((row) => {
      const { PlanNo, ApproveFlag, RuleNo } = row as SheetRow & PlanRow
      const Status = ApproveFlag === STOPPED.there ? STOPPED.here : ApproveFlag
      return { ...row, SheetNoFormat: PlanNo, Status, InfoName: RuleNo }
    })
    return { ...reply, rows }
  },
})

export const deletePmtSheet = call<{ Ids: number[] }>({
  name: '删除促销单',
  key: 'deletePmtSheet',
  newer: 'api/v1/PubPlanSheet/Delete',
  writes: true,
})

export const approvePmtList = call<{ Ids: number[] }>({
  name: '审核促销单',
  key: 'approvePmtList',
  newer: 'api/v1/PubPlanSheet/Approve',
  writes: true,
})

export const stopPmtList = call<{ Ids: number[] }>({
  name: '终止促销单',
  key: 'stopPmtList',
  newer: 'api/v1/PubPlanSheet/Stop',
  writes: true,
})

export interface PromotableQuery extends PageAsk {
  Query: string
  CategoryIds: number[]
  BrandIds: number[]
  /** Only goods of this category (type 0), brand (1) or supplier (2). */
  ParentCode?: string
  ParentType?: number
}

export interface PromotableGoods {
  ItemId: number
  ItemCode: string
  ItemName: string
  SelfCode?: string | null
  UnitName?: string | null
  SalePrice?: number | null
  /** Percent. */
  JointRate?: number | null
}

export const getProductForPMT = listCall<PromotableQuery, PromotableGoods>({
  name: '促销选择商品',
  key: 'getProductForPMT',
  newer: 'api/v1/PubPlanSheet/queryselectitem',
  ask: (params) => ({
    ...params,
    BranchIds: [],
    // Those that may be promoted.
    MoreFeature: 16,
    Sort: [{ Name: 'Code', Direction: true }],
  }),
  answer(reply) {
    formatItem(reply.rows)
    return reply
  },
})

/** As `getPromotionList`, which knows the older promotions. */
export const commonQueryPromotionOrder = listCall<
  PromotionQuery,
  Promotion,
  { ModelTypes: string[] }
>({
  name: '通用促销查询',
  key: 'commonQueryPromotionOrder',
  newer: 'api/v1/PubPlanSheet/qvpubplan',
  cacheTime: 5,
  pageField: 'pageIndex',
  showLoading: false,
  answer(reply) {
    const { ModelTypes = [] } = (reply.Data ?? {}) as { ModelTypes?: string[] }
    return { ...reply, ModelTypes }
  },
})
