import { toNothing } from '@/common/failures'
import { queryAuthorize, sendMessage } from '@/services/officialAccount'
import type { StoredOrder } from '@/services/poSheet'
import { noticeOf } from './orderTexts'

/** Sends the supplier a message with the order, if they follow the account. Nobody waits for it. */
export function notifySupplier(order: StoredOrder) {
  // It runs behind the operator's back, failures included.
  notify(order).catch(toNothing)
}

async function notify(order: StoredOrder) {
  const notice = noticeOf(order)
  const { TenantId: tenantId, UserId } = notice
  const reply = await queryAuthorize({ tenantId, UserId })
  if (reply?.data === 1) await sendMessage(notice)
}
