import { call, listCall, ofTenant, withLines, withList, type PageAsk, type Sort } from '@/bll/call'
import { isVarsen } from '@/common/edition'
import { session } from '@/common/session'
import { nameGoods, readStatus } from './reshape'

interface PriceAdjustQuery extends PageAsk {
  SheetType: number
  SheetNo: string
  /** -1 all, 0 unapproved, 1 approved. */
  Status: number
  TakeEffectStatus: number
  BeginDate: string
  EndDate: string
  BranchId?: number
  Sort: Sort
}

export interface PriceAdjustEntry {
  Id: number
  SheetNo: string
  SheetNoFormat: string
  /** 0 unapproved, 1 approved, 3 stopped. */
  Status: 0 | 1 | 3
  AdjustType: number
  ModifiedCount: number
  /** 1 stands for all branches. */
  BranchRang: 0 | 1
  BranchNames: string
  OperName: string
  OperDate: string
}

export const getPriceAdjustSheet = listCall<PriceAdjustQuery, PriceAdjustEntry>({
  name: '获取调价单列表',
  key: 'getPriceAdjustSheet',
  newer: 'api/v1/ItemPriceAdjustSheet/Index',
  cacheTime: 180,
  ask: (params) => ({
    ...ofTenant(params),
    ...(isVarsen() && { BranchId: session.reportselectBranchId }),
  }),
  answer(reply) {
    readStatus(reply.rows)
    return reply
  },
})

/** The goods with its prices: `SalePrice` is the new one, `OrgSalePrice` the one before. */
export interface PriceAdjustLine {
  /** Of the line; 0 until it is stored. */
  Id: number
  /** 0 removes a stored line. */
  ItemId: number
  ItemCode: string
  ItemName: string
  SelfCode?: string
  UnitName?: string
  [field: string]: unknown
}

interface PriceAdjustHeader {
  /** The bits of the prices that change. */
  AdjustType: number
  /** 1 stands for all branches. */
  BranchRang: 0 | 1
  TakeEffectDate: string | null
  Memo: string
  SheetType: number
  SheetDetails: PriceAdjustLine[]
  /** Branches have prices of their own, which phones don't edit. */
  IsBranchSetItem?: boolean
  SheetBranchDetails?: unknown[]
}

export interface PriceAdjustDetail extends PriceAdjustHeader {
  Id: number
  ModifiedCount: number
  Status?: PriceAdjustEntry['Status']
  ItemPriceAdjustBranch?: { BranchId: number; BranchCode: string; BranchName: string }[]
}

export const getPriceAdjustSheetDetail = call<{ Id: number }, PriceAdjustDetail | null>({
  name: '获取调价单详情',
  key: 'getPriceAdjustSheetDetail',
  newer: 'api/v1/ItemPriceAdjustSheet/{+Id}',
  send: 'get',
  cacheTime: 180,
  ask: (params) => ofTenant({ ...params, PageSize: 20 }),
  answer(reply) {
    const { SheetDetails, SheetBranchDetails } = reply.Data ?? {}
    nameGoods(SheetDetails)
    readStatus([reply.Data ?? {}])
    return withLines(reply, SheetDetails?.length ? SheetDetails : SheetBranchDetails)
  },
})

export interface PriceAdjustSheet extends PriceAdjustHeader {
  /** -1 stands for all branches. */
  BranchIds: number[]
  VoucherNo: string
}

interface SavedPriceAdjust {
  Id: number
  SheetNo: string
  /** Of a refusal: branches that don't take prices from the head office. */
  RemoveBranchIds?: number[]
}

export const createItemPriceAdjust = call<PriceAdjustSheet, SavedPriceAdjust>({
  name: '新增调价单',
  key: 'createItemPriceAdjust',
  newer: 'api/v1/ItemPriceAdjustSheet/create',
  writes: true,
  adds: true,
  ask: ofTenant,
})

export const editItemPriceAdjust = call<
  PriceAdjustSheet & { Id: number; ModifiedCount: number },
  SavedPriceAdjust
>({
  name: '编辑调价单',
  key: 'editItemPriceAdjust',
  newer: 'api/v1/ItemPriceAdjustSheet/edit',
  writes: true,
  ask: ofTenant,
})

export const approveItemPriceAdjust = call<{ Id: number; ModifiedCount: number }>({
  name: '审核调价单',
  key: 'approveItemPriceAdjust',
  newer: 'api/v1/ItemPriceAdjustSheet/approve',
  writes: true,
  ask: ofTenant,
})

export const deleteItemPriceAdjustSheet = call<{ Id: number }>({
  name: '删除调价单',
  key: 'deleteItemPriceAdjustSheet',
  newer: 'api/v1/ItemPriceAdjustSheet/delete',
  writes: true,
  ask: (params) => ofTenant({ ...params, PageSize: 20 }),
})

/** The prices that the tenant adjusts; `Value` is the bit that stands for one in `AdjustType`. */
export const getPriceAdjustType = call<void, { Name: string; Value: number }[]>({
  name: '获取调价单调价类别',
  key: 'getPriceAdjustType',
  older: 'qvtool/ClientQVTool/GetPriceAdjustType',
  cacheTime: 180,
  ask: () => ofTenant({}),
  answer: withList,
  has: { Data: [{ Value: 0 }] },
})

/** Succeeds when an approved sheet has fresh goods that the shop's scales should know. */
export const getPriceAdjustSheetValidateScare = call<{ Id: number }>({
  name: '获取是否能生成传秤单',
  key: 'getPriceAdjustSheetValidateScare',
  older: 'qvtool/ClientQVTool/PriceAdjustSheetValidateScare',
  ask: ofTenant,
})

/** Makes the document that carries a sheet's fresh goods to the scales, and approves it. */
export const getPriceAdjustGenerateScale = call<{ Id: number }>({
  name: '已审核是否已自动生成传秤单',
  key: 'getPriceAdjustGenerateScale',
  older: 'qvtool/ClientQVTool/ItemPriceAdjustGenerateScaleSheet',
  writes: true,
  ask: ofTenant,
})

interface PriceChangeQuery extends PageAsk {
  OperDateBegin: string
  OperDateEnd: string
  BranchId?: number
  BrandId?: number
  CategoryCode?: string
  ItemQuery?: string
  ItemId?: number
}

export interface PriceChange {
  OperDate: string
  ItemName: string
  ItemCode: string
  SelfCode: string
  UnitName: string
  BranchName: string
  BranchCode: string
  /** Which price changed. The next two hold its values, whichever it is. */
  PriceTypeName: string
  OriginalPurcPrice: number
  NewPurcPrice: number
}

export const adjustTodayList = listCall<PriceChangeQuery, PriceChange>({
  name: '今日调价查询',
  key: 'ItemPriceAdjustLogQuery',
  older: 'qvtool/ClientQVTool/ItemPriceAdjustLogQuery',
  cacheTime: 10,
  ask: ofTenant,
})

export interface PromotionQuery extends PageAsk {
  OperDateBegin: string
  OperDateEnd: string
  /** 0 asks for those that will soon end. */
  OperDateType: number
  BranchId?: number
  Query?: string
  ItemId?: number
  CategoryCode?: string
  BrandId?: number
  ModelType?: number | string
}

export interface Promotion {
  SheetNo: string
  /** Its kind: a number, or the `RuleNo` of the newer promotions. */
  ModeType: number | string
  BranchNames: string
  BeginDate: string
  EndDate: string
  BeginTimeView: string
  EndTimeView: string
  RangeFlag: number | string
  RangeFlagStr: string
  Description: string
  /** Before the promotion. */
  SalePrice?: number
}

/** `ModelTypes` are the kinds that the whole result has, as texts. */
export const getPromotionList = listCall<PromotionQuery, Promotion, { ModelTypes: string[] }>({
  name: '获取当前促销数据',
  key: 'ItemPromotionQuery',
  older: 'qvtool/ClientQVTool/ItemPromotionQuery',
  cacheTime: 5,
  pageField: 'pageIndex',
  has: { ModelTypes: [] },
})

export interface QuickSpecialPrice {
  ItemId: number
  BranchId: number
  PromotionName: string
  SpecialPrice: number
  StartPromotionDate: string
  EndPromotionDate: string
}

export const CreatePromotionOrder = call<QuickSpecialPrice>({
  name: '生成促销单',
  key: 'createPromotionOrder',
  older: 'qvtool/promotion/QuickSpecialPrice',
  writes: true,
  adds: true,
  showLoading: false,
})
