import { handleSheetFormat, type DocumentLine } from '@/bll/product'
import { amountFacts, brandFacts, brandSuccess } from '@/kit/delivery/brandSheet'
import { amountOf } from '@/kit/delivery/lines'
import { deliveryPrices } from '@/kit/delivery/prices'
import PlainQuantity from '@/kit/sheet/cart/inputs/PlainQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet } from '@/kit/sheet/save'
import StockLine from '@/kit/stock/StockLine.vue'
import * as calls from '@/services/psReceiveSheet'

const area = 'pages/pagePsReceive'

/** A branch takes in what the brand tenant has shipped to it. */
export const receipt = {
  code: 'WR',
  name: '配送收货单',
  routes: {
    list: `${area}/psReceiveGoods/psReceiveGoods`,
    query: `${area}/psReceiveGoodsQuery/psReceiveGoodsQuery`,
    form: `${area}/psReceiveGoodsAdd/psReceiveGoodsAdd`,
    cart: `${area}/psReceiveGoodsCommit/psReceiveGoodsCommit`,
    detail: `${area}/checkPsReceiveDetail/checkPsReceiveDetail`,
    success: `${area}/psReceiveSuccess/psReceiveSuccess`,
  },
  points: {
    list: '配送收货单单据列表',
    query: '配送收货单单据查询条件',
    cart: '配送收货-编辑商品',
    detail: '配送收货单单据详情',
    success: '配送收货单成功页',
  },
  list: {
    load: calls.getQueryWRSheetList,
    remove: calls.getDeltetWRSheets,
    query: () => ({}),
  },
  lines: {
    prices: deliveryPrices,
    staysWith: 'zero',
    facts: amountFacts,
    inputs: () => [PlainQuantity],
  },
  saving: {
    load: calls.getQueryWRSheetDetail,
    add: calls.getSaveWRSheets,
    edit: calls.getSaveWRSheets,
    record: (draft) =>
      changeSet(draft, { ...shipment(draft.header), TenantId: draft.header.TenantId }, writeLine),
  },
  detail: {
    facts: brandFacts,
    line: StockLine,
    record: (draft) =>
      changeSet(
        draft,
        { ...shipment(draft.header), WorkerId: draft.header.WorkerId, Amount: draft.amount },
        writeLine,
      ),
    approve: (header) => calls.getApproveWRSheets(header),
  },
  success: brandSuccess,
} satisfies SheetFamily<calls.ReceiptHeader>

const shipment = (header: calls.ReceiptHeader) => {
  const { ToTenantId, ToBranchId, VoucherNo, VoucherNoId, Memo } = header
  return { ToTenantId, ToBranchId, VoucherNo, VoucherNoId, Memo }
}

function writeLine(line: DocumentLine) {
  const Qty = handleSheetFormat({ type: 'QtyFormat', value: line.Qty })
  const Price = handleSheetFormat({ type: 'PriceFormat', value: line.Price })
  return {
    ItemId: line.ItemId,
    Qty,
    // As shipped, whatever has been counted.
    OriginalQty: handleSheetFormat({ type: 'QtyFormat', value: line.OriginalQty }),
    Price,
    Amount: amountOf({ Qty, Price }),
    PackFactor: line.PackFactor,
    ItemPackType: line.ItemPackType ?? '',
  }
}
