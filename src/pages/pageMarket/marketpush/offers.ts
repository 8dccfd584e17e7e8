/*
 * Brings coupons and voucher packages into one shape, so that a list can show either and send its
 * push without knowing the kind. Both functions run a paged query and pass the reply through
 * asOffers with their own mapping.
 */
import type { ResponseEnvelope } from '@/common/records'
import type { PageQuery } from '@/common/usePagedList'
import {
  getCouponPutInGiftVoucherList,
  GetGiftVoucherPackagesList,
  type Push,
} from '@/services/member'

/** Something that can be pushed, and how. */
export interface Offer {
  Id: number
  name: string
  note?: string
  push: Push
}

type Query = PageQuery & { GiftVoucherName: string }
type Page<Row> = ResponseEnvelope & { rows: Row[] }

/**
 * A missing reply stays undefined. One whose Code isn't 0 keeps its other fields but gets empty
 * rows, and its own are not mapped.
 */
const asOffers = <Row>(reply: Page<Row> | undefined, offerOf: (row: Row) => Offer) =>
  reply && { ...reply, rows: reply.Code === 0 ? reply.rows.map(offerOf) : [] }

export const listCoupons = async (query: Query) =>
  asOffers(await getCouponPutInGiftVoucherList(query), (coupon) => {
    const { CouponPutInId, GiftVoucherId, GiftVoucherName, ValidString } = coupon
    return {
      Id: CouponPutInId,
      name: GiftVoucherName,
      note: `有效期：${ValidString}`,
      push: {
        PushType: 0,
        QvToolGiftVoucherModel: { CouponPutInId, GiftVoucherId, GiftVoucherName },
      },
    }
  })

export const listPackages = async (query: Query) =>
  asOffers(await GetGiftVoucherPackagesList(query), ({ Id, Name }) => ({
    Id,
    name: Name,
    push: { PushType: 2, GiftVoucherPackageId: Id },
  }))
