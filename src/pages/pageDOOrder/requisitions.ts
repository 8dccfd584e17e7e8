import { getOperateBranchId } from '@/bll/branch'
import { shipmentName } from '@/kit/delivery/names'
import type { SheetSource } from '@/kit/sheet/quoting'
import type { DistributionHeader } from '@/services/distributionCalls'
import { getRefYHSheetDetail, getRefYHSheetList } from '@/services/doSheet'

/** What other branches have asked this one for, and not yet got. */
export const requisitions = (): SheetSource<DistributionHeader> => ({
  point: `${shipmentName()}引用要货单页`,
  emptyText: '暂无要货单~',
  async load({ SheetNo: Query, ...page }) {
    const reply = await getRefYHSheetList({
      ...page,
      Query,
      IsFilterVoucher: 0,
      BranchId: getOperateBranchId(),
      DBranchId: 0,
      TransNo: 'YH',
    })
    // The partner in a row is whoever asks.
    const rows = reply?.rows.map((row) => ({ ...row, BranchName: row.DBranchName })) ?? []
    return reply && { ...reply, rows }
  },
  open: getRefYHSheetDetail,
})
