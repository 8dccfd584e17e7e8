import { call, listCall, ofTenant, withRows, type PageAsk, type Rows } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'
import type { OfMember } from './profile'

type PageOfMember = PageAsk & OfMember

/** What a member has comes in pages, and without a list where there is nothing. */
const listRow = { rowsField: 'list', ask: ofTenant } as const

// Coupons

/** 0 unused, 1 used, 2 expired. */
export type CouponStatus = 0 | 1 | 2

export interface MemberCoupon {
  CodeNo: string
  Name: string
  /** Such as "全场折扣券". */
  Type: string
  /** Percent of the price to pay for a discount, and yuan for a voucher. */
  Value: Numeric
  MinimumConsumeAmt: Numeric
  ValidStartDate: string
  ValidEndDate: string
}

export const getMGiftVoucher = listCall<PageOfMember & { Status: CouponStatus }, MemberCoupon>({
  ...listRow,
  name: '获取会员优惠券列表',
  key: 'getMGiftVoucher',
  older: 'qvtool/ClientQVTool/MGiftVoucher',
  rowsField: 'GiftVoucherList',
  has: { rows: [{ Type: '', Value: 0, MinimumConsumeAmt: 0 }] },
})

interface MemberCouponDetail extends MemberCoupon {
  CoverPhotoUrl?: string | null
  /** The shops that take it. */
  TenantName?: string | null
  IncludeGoods?: string | null
  ExceptionGoods?: string | null
  Description?: string | null
}

/** Answers a list with the one coupon. */
export const getGiftVoucherInfo = call<
  OfMember & { CodeNo: string },
  unknown,
  Rows<MemberCouponDetail>
>({
  name: '获取会员优惠券详情',
  key: 'getGiftVoucherInfo',
  older: 'qvtool/ClientQVTool/GiftVoucherInfo',
  ask: ofTenant,
  answer: withRows('GiftVoucherList'),
})

/** Writes the coupon with this code off. */
export const cancelGiftVoucher = call<{ Id: string }>({
  name: '核销会员优惠券',
  key: 'CancelGiftVoucher',
  older: 'ostrel/clientostrel/CancelGiftVoucher',
  writes: true,
  ask: ofTenant,
})

// Goods that a member has left with the shop

export interface Deposit {
  timesCardsid: number
  ItemId: number
  itemCode: string
  name: string
  Unitname?: string | null
  validDate: string
  cumulativeQty: number
  remainCount: number
}

export const getMemberTimesCards = listCall<PageOfMember, Deposit>({
  ...listRow,
  name: '获取寄存未领取列表',
  key: 'getMemberTimesCards',
  older: 'qvtool/ClientQVTool/GetMemberItemStorages',
})

export interface DepositMove {
  name: string
  /** 0 in, 1 out. */
  operType: 0 | 1
  operDate: string
  currentCount: number
  Unitname?: string | null
}

export const getMemberTimesCardsUsed = listCall<PageOfMember, DepositMove>({
  ...listRow,
  name: '获取寄存领取记录列表',
  key: 'getMemberTimesCardsUsed',
  older: 'qvtool/ClientQVTool/GetMemberItemStoragesUsed',
})

export const saveCheckedProduct = call<
  OfMember & { Items: { ItemId: number; CurrentStorageQty: number }[] },
  null
>({
  name: '新增寄存',
  key: 'MemberItemStorageSave',
  older: 'qvtool/clientqvtool/MemberItemStorageSave',
  writes: true,
  adds: true,
})

export const takeOutProduct = call<OfMember & { ItemId: number; CurrentTakeOutQty: number }>({
  name: '会员寄存取货',
  key: 'MemberItemStorageTakeOut',
  older: 'qvtool/clientqvtool/MemberItemStorageTakeOut',
  writes: true,
  adds: true,
})

// Services

interface Project {
  name: string
  remainQty: Numeric
  /** "0001-01-01" for no end. */
  validDateEnd: string
  /** 0 counts its uses; of the others a text tells what there is. */
  comeIntoForceType: number
  comeIntoForceTypeStr?: string | null
}

export interface ProjectRow extends Project {
  id: number
  /** 1 came with a package. */
  sourceType: number
}

export const getMemberServiceMatterProject = listCall<PageOfMember & { type: 0 | 1 }, ProjectRow>({
  ...listRow,
  name: '获取服务项目列表',
  key: 'getMemberServiceMatterProject',
  older: 'qvtool/ClientQVTool/GetMemberServiceMatterProject',
  has: { rows: [{ remainQty: 0 }] },
})

interface ProjectCard extends Project {
  totalQty: Numeric
  /** The number of its card. */
  code: string | number
  operDate: string
  branchName: string
}

interface OfProject extends OfMember {
  msmsId: number
}

export const getMemberServiceMatterProjectInfo = call<
  OfProject,
  unknown,
  { info?: ProjectCard | null }
>({
  name: '获取服务项目详情',
  key: 'getMemberServiceMatterProjectInfo',
  older: 'qvtool/ClientQVTool/GetMemberServiceMatterProjectInfo',
  ask: ofTenant,
})

export interface ProjectUse {
  name: string
  operDate: string
  /** "充值" where uses were added. */
  qty: string
}

export const getMemberServiceMatterProjectExpired = listCall<PageAsk & OfProject, ProjectUse>({
  ...listRow,
  name: '获取服务项目使用记录',
  key: 'getMemberServiceMatterProjectExpired',
  older: 'qvtool/ClientQVTool/GetMemberServiceMatterProjectUsed',
  has: { rows: [{ qty: '' }] },
})
