/*
 * Lists the coupons and coupon packages that can be pushed, and pushes one of them, or a text
 * message, to chosen members. Both lists share `askOffers`, which adds the tenant's code from the
 * session at the time of each call. What the operator picks from a list goes back in a `Push`,
 * where `PushType` decides which other field must be there.
 */
import { call, listCall, ofTenant, type PageAsk } from '@/bll/call'
import { session } from '@/common/session'

type OfferQuery = PageAsk & { GiftVoucherName: string }

/** What may be pushed, found by its name. */
const askOffers = (params: OfferQuery) => ofTenant({ ...params, TenantCode: session.tenantCode })

/**
 * The ids and the name go back in a push of type 0; `ValidString` is left out of it.
 */
interface CouponOffer {
  CouponPutInId: number
  GiftVoucherId: number
  GiftVoucherName: string
  ValidString: string
}

export const getCouponPutInGiftVoucherList = listCall<OfferQuery, CouponOffer>({
  name: '投放优惠券推送列表',
  key: 'getCouponPutInGiftVoucherListSet',
  older: 'qvtool/ClientQVTool/GetCouponPutInGiftVoucherList',
  rowsField: 'QvToolGiftVoucherList',
  ask: askOffers,
  has: { rows: [{ ValidString: '' }] },
})

/**
 * `Id` goes back as `GiftVoucherPackageId` in a push of type 2.
 */
export interface PackageOffer {
  Id: number
  Name: string
}

export const GetGiftVoucherPackagesList = listCall<OfferQuery, PackageOffer>({
  name: '投放券包推送列表',
  key: 'GetGiftVoucherPackagesList',
  older: 'qvtool/ClientQVTool/GetGiftVoucherPackagesList',
  rowsField: 'QvToolGiftVoucherPackagesList',
  ask: askOffers,
})

export interface PushMember {
  MemberId: number
  MemberName: string | null
  Phone: string | null
}

/** One coupon, text message or coupon package for all these members. */
export type Push =
  | { PushType: 0; QvToolGiftVoucherModel: Omit<CouponOffer, 'ValidString'> }
  | { PushType: 1; SmsContent: string }
  | { PushType: 2; GiftVoucherPackageId: number }

export const getCouponPutInGiftVoucherPush = call<Push & { MemberList: PushMember[] }>({
  name: '优惠券推送',
  key: 'getCouponPutInGiftVoucherPushSet',
  older: 'qvtool/ClientQVTool/CouponPutInGiftVoucherPush',
  writes: true,
  // The whole push as text, members included: the same coupon for member 1 and for member 2 gives
  // two different texts, and so does another order of the same members.
  adds: (push) => JSON.stringify(push),
  ask: (push) => ofTenant({ ...push, TenantCode: session.tenantCode, PageSize: 20 }),
})
