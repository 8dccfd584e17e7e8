/*
 * Describes purchase orders as one object of settings and functions, in the shape that SheetFamily
 * prescribes. Loading, saving, approving and removing go to the poSheet service, while the edition
 * decides which facts are shown and how a draft is written. Approving and sharing both lead to
 * notifySupplier.
 */
import { Share2 } from '@lucide/vue'
import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { isQuaden, isRt, isVarsen } from '@/common/edition'
import { formatFloat } from '@/common/numberFormat'
import { open } from '@/common/wxp'
import { purchaseList, purchaseTicket } from '@/kit/purchase/documents'
import { purchaseTrade } from '@/kit/purchase/trade'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet, flatRecord, goodsFields } from '@/kit/sheet/save'
import * as poSheet from '@/services/poSheet'
import { notifySupplier } from './components/notifySupplier'
import { routes } from './orderRoutes'

/** What an order says of a line, in both generations. */
const writeLine = (line: DocumentLine, RowNo: number) => ({
  ItemName: line.ItemName,
  ...goodsFields(line),
  OtherQty: formatFloat(line.OtherQty ?? 0, GetDecimalPrecision('QtyFormat')),
  RowNo,
  Memo: line.Memo ?? '',
})

/**
 * Checked with satisfies at its end, so the object keeps its own precise types for those who
 * import it, such as the tests.
 */
export const purchaseOrder = {
  code: 'PO',
  name: '订货单',
  routes,
  points: {
    list: '订货单单据列表',
    query: '订货单单据查询条件',
    cart: '订货单-选择商品',
    detail: '订货单单据详情页',
    success: '订货单审核成功页',
  },
  list: {
    ...purchaseList,
    load: poSheet.getPOSheetList,
    remove: poSheet.deletePOSheet,
  },
  lines: {
    ...purchaseTrade,
    search: {
      // Narrows the search to the draft's branch, supplier and warehouse. These come after the
      // query's own fields and win over any of the same name.
      find: (query, { BranchId, VendorId, WarehouseId }) =>
        poSheet.queryPOItems({ ...query, BranchId, VendorId, WarehouseId }),
      entries: ['scan', 'voice', 'photo'],
      beginsWithGoods: true,
    },
  },
  saving: {
    load: poSheet.getPOSheetDetails,
    add: poSheet.addPOSheet,
    edit: poSheet.editPOSheet,
    record(draft) {
      // ModifiedCount becomes 0 when the header has none. Only the flat record sends it, along
      // with warehouse and worker; the change set sends the amount instead. Lines are written the
      // same way in both.
      const { VendorId, WarehouseId, WorkerId, Memo, ModifiedCount = 0 } = draft.header
      return isVarsen()
        ? flatRecord(draft, { VendorId, WarehouseId, WorkerId, ModifiedCount, Memo }, writeLine)
        : changeSet(draft, { VendorId, Memo, Amount: draft.amount }, writeLine)
    },
  },
  detail: {
    facts: (header) => [
      { label: '业务单号', value: header.SheetNo },
      { label: '门店信息', value: header.BranchName },
      ...(isQuaden() ? [{ label: '仓库信息', value: header.WarehouseName }] : []),
      { label: '供应商', value: header.VendorName },
      ...(isVarsen() ? [{ label: '经手人', value: header.WorkerName }] : []),
    ],
    approve: ({ Id, ModifiedCount, BranchId }) =>
      poSheet.approvePOSheet({ Id, ModifiedCount, BranchId }),
    approved: notifySupplier,
    action: {
      text: '分享',
      icon: Share2,
      // Offered for Status 1 only, and not at all in the rt edition.
      isOffered: ({ header }) => header.Status === 1 && !isRt(),
      run(sheet) {
        // Sends the notice again, besides the one sent on approval. Nothing is awaited, so the
        // success screen opens at once, and in its 'share' form.
        notifySupplier(sheet)
        open(routes.success, { type: 'share', sheet })
      },
    },
    ticket: (sheet) => ({
      printData: {
        ...purchaseTicket('PO', sheet),
        orderType: '采购订货: ',
      },
      templateVersion: 1,
    }),
  },
  success: {
    title: '审核成功',
    facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
    ways: ['again', 'share', 'print'],
  },
} satisfies SheetFamily<poSheet.SupplierHeader>
