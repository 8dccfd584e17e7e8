import { getOperateBranchId } from '@/bll/branch'
import { arrivalName, shipmentName } from '@/kit/delivery/names'
import { quoteSheet, type SheetSource } from '@/kit/sheet/quoting'
import { getRefDOSheetDetails, getRefDOSheetList } from '@/services/diSheet'
import type { DistributionHeader } from '@/services/distributionCalls'
import type { StoredSheet } from '@/services/sheetCalls'
import { routes } from './arrivalRoutes'

export type Shipment = StoredSheet<DistributionHeader>

/** The operator's own, unless the tenant lets its head office work for the branches. */
export const receivingBranch = () => getOperateBranchId(false)

/** What has been shipped to the branch and not yet taken in. */
export const shipments = (): SheetSource<DistributionHeader> => ({
  point: `${arrivalName()}引用调拨单页`,
  emptyText: `暂无${shipmentName()}单~`,
  load: ({ SheetNo: Query, ...page }) =>
    getRefDOSheetList({
      ...page,
      Query,
      IsFilterVoucher: 0,
      BranchId: 0,
      DBranchId: receivingBranch(),
    }),
  open: getRefDOSheetDetails,
})

export const quoteShipment = () => quoteSheet<DistributionHeader>(routes.quote)
