import { call, listCall, type PageAsk } from '@/bll/call'

/** One of the branches, categories or goods that a certificate is limited to. */
export interface GiftVoucherRelation {
  /** 0 for a new certificate. */
  GiftVoucherId: number | string
  RefId: number
  /** 0 branch, 1 category, 3 goods that it is for, 4 goods that it isn't for. There may be others. */
  RefType: number
  // In answers alone.
  RefModel?: { Name?: string } | null
  Name?: string
}

export interface GiftCertificate {
  /** Empty for a new one. */
  Id: number | string
  Code?: string
  Name: string
  /** From 0 to 6. */
  Type: number
  MinimumConsumeAmt: number
  /** An amount, or a discount in percent. */
  Value: number
  /** 0 counts days from the receipt, 1 has fixed dates. Only the fields of its own kind are sent. */
  ValidType: number
  ValidStart?: number | null
  ValidDays?: number | null
  ValidStartDate?: string | null
  ValidEndDate?: string | null
  Description: string
  CoverPhotoUrl: string
  GiftVoucherRelationShips?: GiftVoucherRelation[] | null
}

export interface CertificateRow {
  GiftVoucherId: number
  Name: string
  TypeName: string
  OperName: string
  OperDate: string
  StatusName: string
  CoverPhotoUrl: string
}

export interface CertificateQuery extends PageAsk {
  BeginDate: string
  EndDate: string
  /** A part of the name. */
  Query: string
  /** -1 all, 0 disabled, 1 enabled. */
  Status: number
  BranchId?: number
}

export const getCouponIndex = listCall<CertificateQuery, CertificateRow>({
  name: '获取礼券单列表',
  key: 'getCouponIndex',
  newer: 'api/v1/coupon/index',
  cacheTime: 180,
  ask: (query) => ({ ...query, Sort: [{ Name: 'OperDate', Direction: false }] }),
})

export const getCouponDetail = call<{ SheetId: number | string }, GiftCertificate>({
  name: '获取礼券单详情',
  key: 'getCouponDetail',
  newer: 'api/v1/coupon/{+SheetId}',
  send: 'get',
  cacheTime: 180,
  answer(reply) {
    for (const row of reply.Data?.GiftVoucherRelationShips ?? [])
      row.Name = row.RefModel?.Name ?? ''
    return reply
  },
})

export const createCoupon = call<GiftCertificate>({
  name: '礼券单新增',
  key: 'createCoupon',
  newer: 'api/v1/coupon/create',
  writes: true,
  adds: true,
})

export const editCoupon = call<GiftCertificate>({
  name: '礼券单编辑',
  key: 'editCoupon',
  newer: 'api/v1/coupon/edit',
  writes: true,
})
