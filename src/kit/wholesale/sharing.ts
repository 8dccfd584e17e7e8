import { isOnlyQuaden } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showMessage, type ShareContent } from '@/common/wxp'
import type { StoredSheet } from '@/kit/sheet/family'
import chatPicture from '@/kit/sheet/share.png'
import type { CustomerHeader } from '@/services/wholesaleCalls'
import { getPFOrderOnlyToken, getPFOrderToken } from '@/services/wholesalePre'

const FAILURE = '分享失败，请重试'

/** A link to the detail screen of this route, by which the customer sees an approved document. */
export async function linkTo(
  route: string,
  { header }: StoredSheet<CustomerHeader>,
): Promise<ShareContent | undefined> {
  const token = await askToken(header)
  if (!token) return undefined
  return {
    title: `您好，【${session.branchName}商户】给您下订单啦！`,
    path: `/${route}?tenantType=${session.tenantType}&orderToken=${encodeURIComponent(token)}`,
    imageUrl: chatPicture,
  }
}

/** Each share has a token of its own. Without one the operator is told, since nobody could open the link. */
async function askToken({ Id, BranchId, CustomerId }: StoredSheet<CustomerHeader>['header']) {
  const ask = isOnlyQuaden() ? getPFOrderOnlyToken : getPFOrderToken
  const reply = await ask({ SheetId: Id, BranchId, CustomerId }).catch(toNothing)
  if (!succeeded(reply, FAILURE)) return undefined
  if (!reply.Data) void showMessage(FAILURE)
  return reply.Data
}
