import { Share2 } from '@lucide/vue'
import { isQuaden, isRt, isSolvane, isVarsen } from '@/common/edition'
import { GetDecimalPrecision } from '@/bll/product'
import { formatFloat } from '@/common/numberFormat'
import { open } from '@/common/wxp'
import { storePackFactor } from '@/kit/sheet/cart/packFactor'
import { ticketOf } from '@/kit/sheet/detail/ticket'
import type { CartOptions, SheetFamily } from '@/kit/sheet/family'
import { goodsFields } from '@/kit/sheet/save'
import * as poSheet from '@/services/poSheet'

const area = 'pages/pagePOSheet'

const routes = {
  query: `${area}/buyorderQuery/buyorderQuery`,
  header: `${area}/buyOrderAdd/buyOrderAdd`,
  cart: `${area}/buyOrderCommit/buyOrderCommit`,
  detail: `${area}/checkOrderDetail/checkOrderDetail`,
  success: `${area}/orderSuccess/orderSuccess`,
}

interface Head {
  warehouseId: number
  workerId: number
  memo: string
}

/** The header form hands over one record, recognition the same in options of their own. */
interface OrderOptions extends CartOptions, Head {
  data?: Head & { vendorId: number; branchId: number }
  VendorId: number
  BranchId: number
}

export const purchaseOrder: SheetFamily = {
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
  calls: poSheet.calls,
  query: () => ({
    showSupplier: isSolvane(),
    showBranch: true,
    showOperator: true,
    showApprover: true,
  }),
  begin({ data, VendorId, BranchId, ...own }: OrderOptions) {
    const head = data ?? { ...own, vendorId: VendorId, branchId: BranchId }
    return {
      BranchId: head.branchId,
      VendorId: head.vendorId,
      WarehouseId: head.warehouseId,
      WorkerId: head.workerId,
      Memo: head.memo,
    }
  },
  storePackFactor,
  facts: ({ orderCode, header }) => [
    { label: '业务单号', value: orderCode },
    { label: '门店信息', value: header.BranchName },
    ...(isQuaden() ? [{ label: '仓库信息', value: header.WarehouseName }] : []),
    { label: '供应商', value: header.VendorName },
    ...(isVarsen() ? [{ label: '经手人', value: header.WorkerName }] : []),
  ],
  action: {
    text: '分享',
    icon: Share2,
    isOffered: ({ header }) => header.Status === 1 && !isRt(),
    run: (sheet) => open(routes.success, { type: 'share', sheet }),
  },
  ticket: (sheet) => ({
    printData: {
      ...ticketOf('PO', sheet),
      orderType: '采购订货: ',
      vendorType: '供应商: ',
      vendorName: sheet.header.VendorName,
      vendorNo: sheet.header.VendorCode,
      ...(isQuaden() && { workerName: `经手人: ${sheet.header.WorkerName ?? ''}` }),
    },
    templateVersion: 1,
  }),
  saving: {
    master: ({ VendorId, Memo, Amount }) => ({ VendorId, Memo, Amount }),
    flat: ({ VendorId, WarehouseId, WorkerId, Memo }) => ({
      VendorId,
      WarehouseId,
      WorkerId,
      Memo,
    }),
    line: (line, RowNo) => ({
      ItemName: line.ItemName,
      ...goodsFields(line),
      OtherQty: formatFloat(line.OtherQty ?? 0, GetDecimalPrecision('QtyFormat')),
      RowNo,
      Memo: line.Memo ?? '',
    }),
    linesField: 'StockSheetDetails',
  },
}
