/*
 * Reads and edits one member: the profile, the labels, the notes of conversations and the
 * purchases. Calls about a member take `OfMember`, while the tenant's own labels are listed and
 * created without one. Label ids link the two sides: they come from the lists and go back to
 * attach or take off a label. Lists reach the caller as rows through `withRows`, which is told the
 * reply's field where the name is its own.
 */
import { call, withRows, type Rows } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'

/** Whom it concerns, as most calls want to know. */
export interface OfMember {
  MemberId: number
}

/**
 * Nearly all of it may be null or absent, while `memberUpdate` wants texts, so a form has to fill
 * the gaps before it saves.
 */
interface MemberProfile {
  Name: string | null
  Phone: string | null
  /** "M" or "W", where anybody has asked. */
  Sex: string | null
  Birthday: string | null
  CardNo?: string | null
  MemberCategoryName?: string | null
  RemainScore?: Numeric
  SavingRemainAmt?: Numeric
  QvToolLastVisitedTime?: string | null
}

/**
 * `Id` goes back as `MemberLabelId` to attach the label and inside `IdList` to take it off.
 */
export interface MemberLabel {
  Id: number
  Name: string
}

/**
 * The profile may be missing or null and has to be checked; the labels are declared as a list in
 * every case, empty when there are none.
 */
export const getMemberDetail = call<
  OfMember,
  unknown,
  { QvToolMemberDetails?: MemberProfile | null; MemberLabelList: MemberLabel[] }
>({
  name: '获取会员详情',
  key: 'getMemberDetail',
  older: 'qvtool/ClientQVTool/GetMemberDetail',
  has: { MemberLabelList: [] },
})

/**
 * All four fields are required, so a change to one still sends the other three. `Sex` must be
 * settled here, though the profile may have null.
 */
export const memberUpdate = call<
  OfMember & { Name: string; Phone: string; Sex: 'M' | 'W'; Birthday: string }
>({
  name: '会员资料编辑',
  key: 'memberUpdate',
  older: 'qvtool/ClientQVTool/MemberUpdate',
  writes: true,
})

/** Visits are days. */
export const memberVisitedTimeUpdate = call<OfMember & { VisitedTime: string }>({
  name: '更新会员回访时间',
  key: 'memberVisitedTimeUpdate',
  older: 'qvtool/ClientQVTool/MemberVisitedTimeUpdate',
  writes: true,
})

/** The labels that the tenant has. */
export const getMemberLabelList = call<void, unknown, Rows<MemberLabel>>({
  name: '获取标签信息',
  key: 'getMemberLabelList',
  older: 'qvtool/ClientQVTool/GetMemberLabelList',
  answer: withRows('MemberLabelList'),
})

/**
 * Belongs to no member yet. The reply is not typed to carry an id, so look the label up with
 * `getMemberLabelList` before `memberLabelUpdate` attaches it.
 */
export const memberLabelCreate = call<{ LabelName: string }>({
  name: '创建标签',
  key: 'memberLabelCreate',
  older: 'qvtool/ClientQVTool/MemberLabelCreate',
  writes: true,
})

/** Attaches a label to a member. */
export const memberLabelUpdate = call<OfMember & { MemberLabelId: number }>({
  name: '更新标签',
  key: 'memberLabelUpdate',
  older: 'qvtool/ClientQVTool/MemberLabelUpdate',
  writes: true,
})

/** Takes labels off a member. */
export const memberLabelDelete = call<OfMember & { IdList: number[] }>({
  name: '删除标签',
  key: 'memberLabelDelete',
  older: 'qvtool/ClientQVTool/MemberLabelDelete',
  writes: true,
})

/** A note of a conversation with a member. */
export interface MaintenanceRecord {
  OperTime: string
  Content: string
}

export const quryMemberMaintenanceRecords = call<OfMember, unknown, Rows<MaintenanceRecord>>({
  name: '查找两月内前五条会员维护记录',
  key: 'QuryMemberMaintenanceRecords',
  older: 'qvtool/QVTMiniProgram/QuryMemberMaintenanceRecords',
  answer: withRows(),
})

export const addMemberMaintenanceRecords = call<OfMember & { Content: string }>({
  name: '保存会员维护记录',
  key: 'AddMemberMaintenanceRecords',
  older: 'qvtool/QVTMiniProgram/AddMemberMaintenanceRecords',
  writes: true,
  adds: true,
})

/** One goods that a member bought. */
export interface MemberPurchase {
  OperDate: string
  ItemCode: string
  ItemName: string
  Qty: Numeric
  Amount: Numeric
}

/**
 * Dates and branch are optional conditions. The rows are taken from the field exactly as spelt
 * here, which has to match the reply.
 */
export const getMemberSaleDetails = call<
  OfMember & { BeginDate?: string; EndDate?: string; BranchId?: number | string },
  null,
  Rows<MemberPurchase>
>({
  name: '获取会员消费明细',
  key: 'getMemberSaleDetails',
  older: 'qvtool/ClientQVTool/MemberConsumptionDetailQuery',
  answer: withRows('MemberConsumptionDetaillList'),
})
