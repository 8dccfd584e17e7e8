/*
 * Turns a stored order into the texts for the supplier, once as a message to send and once as the
 * lines of a poster. Both take the order's header and the tenant's name from the session, so they
 * need somebody logged in.
 */
import { session } from '@/common/session'
import type { OrderNotice } from '@/services/officialAccount'
import type { StoredOrder } from '@/services/poSheet'
import { dayOf } from '@/utils/date'
import type { PosterTexts } from './poster'
import { linkByToken } from './shareLink'

const LONGEST_NAME = 20

const greeting = (tenantName: string) => `您好,你有一张来自【${tenantName}】商户的采购订单,`

export function noticeOf({ header }: StoredOrder): OrderNotice {
  // One id fills both VendorId and UserId, as text: 2 becomes '2'.
  const supplier = String(header.VendorId)
  return {
    SheetId: header.Id,
    TenantId: session.tenantId,
    VendorId: supplier,
    UserId: supplier,
    MessageType: 4,
    Pagepath: linkByToken(),
    Content: {
      first: greeting(session.tenantName),
      keyword1: '采购订单',
      keyword2: header.OperName ?? '',
      keyword3: header.BranchPhone ?? '',
      keyword4: header.TenantPhone ?? '',
      keyword5: header.BranchAddress ?? '',
      remark: '点击参考订单详情',
    },
  }
}

/**
 * Only the poster shortens the tenant's name: of 25 characters it keeps the first 20.
 */
export const posterOf = ({ header }: StoredOrder, imgUrl: string): PosterTexts => ({
  tenantName: greeting(session.tenantName.slice(0, LONGEST_NAME)),
  orderCode: `单号：${header.SheetNo}`,
  operDate: `日期：${dayOf(header.ApproveDate)}`,
  address: `送货地址：${header.BranchAddress ?? ''}`,
  phoneNum: `联系电话：${header.BranchPhone ?? ''}`,
  imgUrl,
})
