import { isSolvane } from '@/common/edition'
import { GetDecimalPrecision } from '@/bll/product'
import { formatFloat } from '@/common/numberFormat'
import type { SheetFamily } from '@/kit/sheet/family'
import { goodsFields } from '@/kit/sheet/save'
import * as poSheet from '@/services/poSheet'

const area = 'pages/pagePOSheet'

export const purchaseOrder: SheetFamily = {
  code: 'PO',
  name: '订货单',
  routes: {
    query: `${area}/buyorderQuery/buyorderQuery`,
    header: `${area}/buyOrderAdd/buyOrderAdd`,
    cart: `${area}/buyOrderCommit/buyOrderCommit`,
    detail: `${area}/checkOrderDetail/checkOrderDetail`,
    success: `${area}/orderSuccess/orderSuccess`,
  },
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
