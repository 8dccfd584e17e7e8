/*
 * Asks the back end of the sharer for a spreadsheet of the order, then hands the address in the
 * reply to the platform to open. Opening happens only after a reply that counts as succeeded, and
 * the loading sign covers that second step alone.
 */
import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { platform, showLoading, showMessage } from '@/common/wxp'
import { withoutDashes } from '@/kit/sheet/save'
import { getDownSheet } from '@/services/product/stock'
import type { Sharer } from './shareLink'

/** Fetches a shared order as a spreadsheet, from the back end of whoever shared it. */
export async function downloadOrder(sheetNo: string, sharer: Sharer) {
  const { openId: Openid, branchId: BranchId, shopid: Shopid, operatorId: OperatorId } = sharer
  const who = { Openid, BranchId, Shopid, TenantId: Shopid, OperatorId }
  const order = { ...who, SheetNo: withoutDashes(sheetNo) }
  const reply = await getDownSheet(order, true, sharer.host).catch(toNothing)
  if (succeeded(reply)) await openSpreadsheet(reply.Data)
}

async function openSpreadsheet(address: string) {
  const release = showLoading()
  try {
    const status = await platform.documents.open(address)
    if (status !== 200) void showMessage('下载文件失败，请重试！', String(status))
  } catch {
    void showMessage('下载失败，请重新尝试')
  } finally {
    // Runs after a good status, a bad one and an exception alike, so the loading sign can't
    // outlast the attempt.
    release()
  }
}
