/*
 * Declares the reports on members: an analysis with daily figures, and lists of movements in
 * savings, services, purchases and points. The analysis comes through `recordCall` as a single
 * record, which `withDays` brings into one list of days. The lists come through `reportCall` as
 * rows with their sums in `Data`. Their calls spread shared settings that name the reply's field
 * with the rows: `Details` for the ExtraReport paths, `DataList` for the MemberReport ones.
 */
import type { Numeric } from '@/common/numberFormat'
import { recordCall, reportCall } from './query'

interface MemberFigures {
  RealAmount: Numeric
  GiveAmount: Numeric
  ConsumptionAmount: Numeric
  MemberCount: Numeric
  RemainSavingAmount: Numeric
  SavingGiveRemainAmt: Numeric
  MemberScoreTotal: Numeric
}

/** The older back end knows fewer figures, and fewer still of each day. */
export interface MemberAnalysis extends Partial<MemberFigures> {
  DataList?: ({ Date: string } & Partial<MemberFigures>)[]
}

/**
 * Each figure has a list of its own here, and only the one for gifts carries the dates.
 */
interface OlderDays {
  GiveAmountList?: { Date: string; giveAmount: Numeric }[]
  RealAmountList?: { realAmount: Numeric }[]
  MemberCountList?: { memberCount: Numeric }[]
  ConsumptionAmountList?: { consumptionAmount: Numeric }[]
}

function withDays(record: MemberAnalysis & OlderDays): MemberAnalysis {
  const { GiveAmountList, RealAmountList, MemberCountList, ConsumptionAmountList } = record
  // A record without this list is handed on as it came, so one that already has a `DataList` keeps
  // it.
  if (!GiveAmountList) return record
  // The lists are matched by position, so they must run over the same days in the same order: the
  // third gift is joined with the third recharge, consumption and member count. Where one of the
  // others is missing or shorter, that day's figure stays undefined rather than 0.
  const DataList = GiveAmountList.map(({ Date, giveAmount }, index) => ({
    Date,
    GiveAmount: giveAmount,
    RealAmount: RealAmountList?.[index]?.realAmount,
    ConsumptionAmount: ConsumptionAmountList?.[index]?.consumptionAmount,
    MemberCount: MemberCountList?.[index]?.memberCount,
  }))
  return { ...record, DataList }
}

export const getMemberAnaysis = recordCall<MemberAnalysis>({
  name: '获取会员分析数据',
  key: 'getMemberAnaysis',
  newer: 'api/Report/MemberReport/MemberAnlysis',
  older: 'qvtool/ClientQVTool/QVMember',
  cacheTime: 180,
  answer: withDays,
})

/** What all movements on members' accounts say. */
interface Movement {
  BranchName: string
  MemberCode: string
  MemberName?: string
  OperDate?: string
}

export interface Savings extends Movement {
  BillNo: string
  SavingAmount: Numeric
  GiveAmount: Numeric
  /** What was paid for them. */
  RealAmount: Numeric
}

export interface StoredValue extends Savings {
  /** In words. */
  TransType: string
  /** The gift, as the quaden family tells it. */
  SavingGiveAmount?: Numeric
  RemainSavingAmount?: Numeric
}

export interface SpecialValue extends Savings {
  SpecialReserveName: string
  RemainAmount?: Numeric
}

/** A service that somebody has paid ahead for: a member, or else another customer. */
interface ServiceRecharge extends Movement {
  SheetNo: string
  ShopperCode?: string
  ShopperName?: string
  ServiceName: string
  PlanName?: string
  Amount: Numeric
  QtyStr: string
  RealAmount: Numeric
}

export interface MovementSums {
  TotalAmount: Numeric
  SheetCount: Numeric
}

/**
 * Calls spread this before their own fields, so a field written after the spread wins.
 */
const movements = { cacheTime: 10, rowsField: 'Details' } as const
/** What was imported has no receipt. */
const savings = { ...movements, has: { rows: [{ BillNo: '', BranchName: '' }] } } as const

export const memberStoredQuery = reportCall<StoredValue, MovementSums>({
  name: '储值明细',
  key: 'memberStoredQuery',
  newer: 'api/Report/ExtraReport/MemberSavingQuery',
  ...savings,
})

export const memberSpecialStoredQuery = reportCall<SpecialValue, MovementSums>({
  name: '专项储值明细',
  key: 'memberSpecialStoredQuery',
  newer: 'api/Report/ExtraReport/SpecialReserveSaving',
  ...savings,
  // The fixed fields come after the query and replace what it carries under the same names: a
  // `MemberQuery` from the caller is emptied, and the order is by `OperDate` whatever was chosen.
  ask: (query) => ({
    ...query,
    MemberQuery: '',
    SortOptions: { Column: 'OperDate', Direction: 1 },
  }),
})

export const rechargeServiceDetailQuery = reportCall<ServiceRecharge, MovementSums>({
  name: '项目充值明细',
  key: 'rechargeServiceDetailQuery',
  newer: 'api/Report/ExtraReport/RechargeServiceDetailQuery',
  ...movements,
  has: { rows: [{ SheetNo: '', BranchName: '' }] },
})

/** What a member bought, gave back or was given. */
export interface MemberTicket extends Movement {
  BillNo: string
  Amount: Numeric
  OperName?: string
  /** In words. */
  SaleWay: string
}

export interface PointChange extends Movement {
  MemberCategoryName: string
  ScoreTypeName: string
  Score?: Numeric
  RemainScore?: Numeric
  /** What the points were given for. */
  ItemName?: string
  Qty?: Numeric
  OperName?: string
  Memo?: string
}

/**
 * Holds no cache time, because the two calls that share it keep their answers for different times.
 */
const records = { rowsField: 'DataList' } as const

export const rptMemberConsumptionDetail = reportCall<
  MemberTicket,
  { TotalQty: Numeric; TotalAmount: Numeric }
>({
  name: '获取会员消费明细报表',
  key: 'rptMemberConsumptionDetail',
  newer: 'api/Report/MemberReport/MemberConsumption',
  cacheTime: 180,
  ...records,
})

export const memberScoreQuery = reportCall<PointChange, { TotalQty: Numeric; TotalScore: Numeric }>(
  {
    name: '会员积分明细',
    key: 'memberScoreQuery',
    newer: 'api/Report/MemberReport/MemberScoreDetail',
    cacheTime: 10,
    ...records,
  },
)
