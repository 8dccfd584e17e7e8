/*
 * Turns a stored document into the data of a printed ticket: totals come from its lines, texts
 * from its header and the session, and amounts pass through one filter that hides them from
 * operators who may not see prices. Quantities are printed regardless.
 */
import { isQuaden } from '@/common/edition'
import { OrderTemplateType, type OrderType } from '@/common/enums'
import { formatFloat } from '@/common/numberFormat'
import { session } from '@/common/session'
import type { SheetHeader, StoredSheet } from '@/services/sheetCalls'
import { dayOf } from '@/utils/date'
import { amountOf, storedTotals } from '../cart/line'
import type { PriceSight } from '../family'

/** What the tickets of all families say. Each family adds lines of its own. */
export function ticketOf(
  code: OrderType,
  { header, lines }: StoredSheet<SheetHeader & { WarehouseName?: string }>,
  prices: PriceSight,
) {
  const { totalCount, totalPrice } = storedTotals(lines)
  // Anything but 'shown' hides the value, even 'alone'. Totals and subtotals then become two
  // stars, and a line's price four blanks.
  const priced = <T>(value: T, hidden = '**') => (prices === 'shown' ? value : hidden)
  return {
    sheetId: header.Id,
    orderTypeCode: code,
    printFormatType: OrderTemplateType[code],
    tenantName: session.tenantName,
    branchName: header.BranchName ?? '',
    status: `单据状态：${header.Status === 1 ? '已审核' : '未审核'}`,
    sheetNoFormat: header.SheetNo,
    dateName: '日期: ',
    checkDate: dayOf(header.ApproveDate),
    totalPrice: priced(totalPrice),
    totalCount,
    ...(isQuaden() && { warehouseName: `仓库名称：${header.WarehouseName ?? ''}` }),
    listData: lines.map((line) => ({
      ItemName: line.ItemName,
      ItemCode: line.ItemCode,
      Price: priced(line.Price, '    '),
      SubTotal: priced(formatFloat(amountOf(line))),
      Qty: line.Qty,
    })),
  }
}
