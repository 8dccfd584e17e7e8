import { toNothing } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { succeeded } from '@/common/succeeded'
import type { DistributionHeader } from '@/services/distributionCalls'
import type { StoredSheet } from '@/services/sheetCalls'

type Quoted = ResponseEnvelope & StoredSheet<DistributionHeader>

/**
 * Adds the document of the next stage, with all that the quoted one says. Tells whether it stands.
 */
export async function takeOver(
  quoted: Promise<Quoted | undefined>,
  add: (record: object) => Promise<ResponseEnvelope | undefined>,
): Promise<boolean> {
  const given = await quoted.catch(toNothing)
  if (!succeeded(given)) return false
  const { BranchId, DBranchId, SheetNo: VoucherNo, Memo } = given.header
  const reply = await add({
    BranchId,
    DBranchId,
    VoucherNo,
    SheetDetails: given.lines,
    Memo,
    ModifiedCount: 0,
    WarehouseId: 0,
  }).catch(toNothing)
  return succeeded(reply)
}
