/*
 * Defines the delivery receipt as a sheet family, built on `brandFamily`, for goods that come from
 * a shipment and are then counted. Both `record` functions hand the draft to `changeSet` with the
 * reference to the shipment from `shipment` and the lines from `writeLine`. Goods counted as 0
 * stay on the sheet, so a shortfall remains visible beside the shipped quantity.
 */
import { handleSheetFormat, type DocumentLine } from '@/bll/product'
import { brandFamily } from '@/kit/delivery/brandSheet'
import { amountFacts, amountOf } from '@/kit/delivery/lines'
import { deliveryPrices } from '@/kit/delivery/prices'
import PlainQuantity from '@/kit/sheet/cart/inputs/PlainQuantity.vue'
import type { SheetFamily } from '@/kit/sheet/family'
import { changeSet } from '@/kit/sheet/save'
import * as calls from '@/services/psReceiveSheet'

const area = 'pages/pagePsReceive'

const family = brandFamily('配送收货单', '配送收货-编辑商品')

/** A branch takes in what the brand tenant has shipped to it. */
export const receipt = {
  ...family,
  code: 'WR',
  routes: {
    list: `${area}/psReceiveGoods/psReceiveGoods`,
    query: `${area}/psReceiveGoodsQuery/psReceiveGoodsQuery`,
    form: `${area}/psReceiveGoodsAdd/psReceiveGoodsAdd`,
    cart: `${area}/psReceiveGoodsCommit/psReceiveGoodsCommit`,
    detail: `${area}/checkPsReceiveDetail/checkPsReceiveDetail`,
    success: `${area}/psReceiveSuccess/psReceiveSuccess`,
  },
  list: { load: calls.getQueryWRSheetList, remove: calls.getDeltetWRSheets },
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
    forgetsQuotes: true,
    // `TenantId` goes along only here; the change of memo below sends the worker and the total
    // instead.
    record: (draft) =>
      changeSet(draft, { ...shipment(draft.header), TenantId: draft.header.TenantId }, writeLine),
  },
  detail: {
    ...family.detail,
    memo: {
      record: (draft) =>
        changeSet(
          draft,
          { ...shipment(draft.header), WorkerId: draft.header.WorkerId, Amount: draft.amount },
          writeLine,
        ),
    },
    approve: (header) => calls.getApproveWRSheets(header),
  },
} satisfies SheetFamily<calls.ReceiptHeader>

/**
 * Picks the fields by name, so that nothing else in the header slips into a request. The voucher
 * number and its id tie the receipt to its shipment.
 */
const shipment = (header: calls.ReceiptHeader) => {
  const { ToTenantId, ToBranchId, VoucherNo, VoucherNoId, Memo } = header
  return { ToTenantId, ToBranchId, VoucherNo, VoucherNoId, Memo }
}

function writeLine(line: DocumentLine) {
  // Quantity and price are formatted first and the amount is worked out from the results, so it
  // agrees with the figures sent beside it. Taken from the raw line, it could differ in the last
  // decimals.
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
