/*
 * Turns the draft of a transfer into the change set that is saved. Of the header only the
 * receiving branch, the memo and the amount are passed on, and each line is written out with
 * defaults for what it lacks.
 */
import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { formatFloat } from '@/common/numberFormat'
import { changeSet, goodsFields, type SheetDraft } from '@/kit/sheet/save'
import type { TransferHeader } from '@/services/transferOrder'

/** What is sent of an order or a receipt. */
export function transferRecord(draft: SheetDraft<TransferHeader>) {
  const { DBranchId, Memo } = draft.header
  // Row numbers come from the stored lines, looked up by Id: a line stored at row 3 keeps 3.
  const places = new Map(draft.stored.map(({ Id, RowNo }) => [Id, RowNo]))
  return changeSet(draft, { DBranchId, Memo, Amount: draft.amount }, (line) => ({
    ...writeLine(line),
    // The back end finds a place for new lines.
    RowNo: places.get(line.Id) ?? 0,
  }))
}

function writeLine(line: DocumentLine) {
  // Qty 12 with a PackFactor of 6 gives a LargeQty of 2.
  const fields = goodsFields(line)
  const { PackFactor = 1, ItemPackType = '', UnitId = 0, ProductionDate = '' } = line
  return {
    ...fields,
    ItemPackType,
    UnitId,
    LargeQty: formatFloat(Number(fields.Qty) / PackFactor, GetDecimalPrecision('QtyFormat')),
    ProductionDate,
  }
}
