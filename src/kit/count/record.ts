import { GetDecimalPrecision, handleSheetFormat, type DocumentLine } from '@/bll/product'
import { formatFloat } from '@/common/numberFormat'
import type { ResponseEnvelope } from '@/common/records'
import { showMessage } from '@/common/wxp'
import { changeSet, type SheetDraft } from '@/kit/sheet/save'
import type { CountHeader } from '@/services/inventoryBatch'

/** What counts tell in place of the general words. */
export const countWords = {
  leaving: '页面内容有修改，是否保存？',
  empty: '单据明细为空，请先添加！',
}

const BUNDLES_REPLACED = '存在捆绑商品，已被自动转换为成分商品！'

/** What every count tells of a line. */
export function countFields(line: DocumentLine) {
  const Qty = handleSheetFormat({ type: 'QtyFormat', value: line.Qty })
  const PackFactor = line.PackFactor || 1
  return {
    Id: 0,
    CheckQty: Qty,
    ItemCode: line.ItemCode,
    ItemId: line.ItemId,
    Qty,
    LargeQty: formatFloat(Number(Qty) / PackFactor, GetDecimalPrecision('QtyFormat')),
    PackFactor,
    UnitName: line.UnitName,
    SalePrice: line.SalePrice,
    Memo: line.Memo ?? '',
  }
}

/** A count sheet of a batch, or a stored quick count. */
export function countRecord(draft: SheetDraft<CountHeader>) {
  const { Id = '', Memo, batch, OperDate, ModifiedCount = '', Status = null } = draft.header
  const master = {
    Id,
    Memo,
    CheckBatchNo: batch?.SheetNo,
    CheckId: batch?.Id,
    CheckDetails: batch?.CheckDetail,
    ModifiedCount,
    Status,
    ...(Id && { OperDate }),
  }
  return changeSet(draft, master, (line) => ({ ...countFields(line), IsStock: 'Y' }))
}

/** Tells the operator when the saved sheet isn't what they have entered. */
export async function tellBundles<Reply extends ResponseEnvelope | undefined>(
  saving: Promise<Reply>,
): Promise<Reply> {
  const reply = await saving
  if (reply?.Code === 0 && reply.Message === BUNDLES_REPLACED) await showMessage(BUNDLES_REPLACED)
  return reply
}
