/*
 * Describes the purchase receipt as one constant, `receipt`, that tells the document screens where
 * to go, how to load, search and save, and what to show. It spreads the shared purchase pieces
 * first and overrides them afterwards, so the order of the keys matters. Checks of the edition run
 * inside functions, when a screen asks. On saving, a draft goes through `record`, which writes
 * each line with `writeLine`; once stored, the sheet feeds the facts of the detail, the printed
 * ticket and the price adjustment.
 */
import { BadgeJapaneseYen } from '@lucide/vue'
import { handleSheetFormat, type DocumentLine } from '@/bll/product'
import { getSessionConfig } from '@/bll/scan'
import { addPoint } from '@/bll/usagePoint'
import { isOnlyQuaden, isQuaden, isRt, isSolvane, isVarsen, isZB } from '@/common/edition'
import { session } from '@/common/session'
import { open } from '@/common/wxp'
import { purchaseList, purchaseTicket } from '@/kit/purchase/documents'
import FreshnessInputs from '@/kit/purchase/FreshnessInputs.vue'
import { arePricesAllowed } from '@/kit/purchase/priceChecks'
import TradedLine from '@/kit/purchase/TradedLine.vue'
import PurchaseAmount from '@/kit/purchase/PurchaseAmount.vue'
import PurchasePrice from '@/kit/purchase/PurchasePrice.vue'
import { storeReceivedPackFactor } from '@/kit/purchase/storePackFactor'
import { goodsFacts, purchaseTrade, writePurchaseLine } from '@/kit/purchase/trade'
import GiftInput from '@/kit/sheet/cart/inputs/GiftInput.vue'
import PackedQuantity from '@/kit/sheet/cart/inputs/PackedQuantity.vue'
import type { SheetFamily, StoredSheet } from '@/kit/sheet/family'
import { changeSet, flatRecord } from '@/kit/sheet/save'
import * as piSheet from '@/services/piSheet'

/**
 * The screens in routes.ts spell these paths out in full as their keys, so a folder that moves has
 * to change in both places.
 */
const area = 'pages/pageReceive'

export const quoteRoute = `${area}/shOrder/shOrder`
export const pickRoute = `${area}/receiveOrderPick/receiveOrderPick`

/**
 * What `writePurchaseLine` gives comes first, so the fields below win over it. `PurcPrice` is
 * written only for Varsen and only if the line has one; otherwise nothing is spread and the key is
 * absent, not undefined.
 */
const writeLine = (line: DocumentLine, RowNo: number) => ({
  ...writePurchaseLine(line, RowNo),
  ValidityDays: line.ValidityDays || 0,
  ValidityDate: line.ValidityDate ?? '',
  Memo: line.Memo ?? '',
  Name: line.ItemName,
  Code: line.ItemCode,
  IsFresh: line.IsFresh,
  ...(isVarsen() &&
    line.PurcPrice !== undefined && {
      PurcPrice: handleSheetFormat({ type: 'PriceFormat', value: line.PurcPrice }),
    }),
})

/**
 * `satisfies` checks the shape but keeps the exact type, so others can spread `receipt.lines` or
 * read `receipt.routes.form` without asking whether they are there.
 */
export const receipt = {
  code: 'PI',
  name: '采购收货单',
  routes: {
    list: `${area}/receiveGoods/receiveGoods`,
    query: `${area}/receiveGoodsQuery/receiveGoodsQuery`,
    form: `${area}/receiveGoodsAdd/receiveGoodsAdd`,
    cart: `${area}/receiveGoodsCommit/receiveGoodsCommit`,
    detail: `${area}/checkReceiveDetail/checkReceiveDetail`,
    success: `${area}/receiveSuccess/receiveSuccess`,
  },
  points: {
    list: '收货单单据列表',
    query: '收货单单据查询条件',
    cart: '采购收货-选择商品',
    detail: '收货单单据详情',
    success: '收货单成功页',
  },
  list: {
    ...purchaseList,
    load: piSheet.getPISheetList,
    remove: piSheet.deletePISheet,
    staysAfterRefusal: true,
  },
  lines: {
    ...purchaseTrade,
    search: {
      // Branch and vendor are spread after the query and overrule any that it carries.
      find: (query, { BranchId, VendorId }) =>
        piSheet.queryPIItems({ ...query, BranchId, VendorId, IsPureQuery: query.isPrecise }),
      words: { elsewhere: '此商品不在此供应商下或没有该商品类别权限，请对应核实' },
      entries: ['scan', 'voice', 'photo'],
      filesGoods: true,
    },
    staysWith: 'gifts',
    // Asked on each call, because edition and session settings can differ from what they were when
    // the module was loaded.
    showsSalePrice: () => isVarsen() && getSessionConfig('isShowSalePrice'),
    facts: (goods) => goodsFacts(goods, isSolvane() || isOnlyQuaden()),
    inputs: () => [PackedQuantity, PurchasePrice, PurchaseAmount, GiftInput, FreshnessInputs],
    entered: storeReceivedPackFactor,
  },
  saving: {
    load: piSheet.getPISheetDetails,
    add: piSheet.addPISheet,
    edit: piSheet.editPISheet,
    words: { save: '保存单据' },
    // A lent cart passes at once, since its lines go back to the picking screen instead of being
    // stored. Prices are compared only for Varsen.
    check: async (lines, isLent) => isLent || !isVarsen() || arePricesAllowed(lines),
    // Varsen stores a flat record with worker, warehouse and modification count in its header; the
    // others hand a change set only vendor, memo and voucher number. A new draft has neither
    // number nor count, hence the defaults '' and 0.
    record(draft) {
      const { VendorId, WorkerId, WarehouseId, ArrivalDate, Memo } = draft.header
      const { VoucherNo = '', ModifiedCount = 0 } = draft.header
      if (!isVarsen()) return changeSet(draft, { VendorId, Memo, VoucherNo }, writeLine)
      const own = { VendorId, WorkerId, ModifiedCount, Memo, VoucherNo, WarehouseId }
      // An empty arrival date leaves its key out altogether.
      return flatRecord(draft, { ...own, ...(ArrivalDate && { ArrivalDate }) }, writeLine)
    },
  },
  detail: {
    facts: (header) => [
      { label: '业务单号', value: header.SheetNo },
      { label: '收货门店', value: header.BranchName },
      ...(isQuaden() ? [{ label: '收货仓库', value: header.WarehouseName }] : []),
      { label: '供应商', value: header.VendorName },
      { label: '经手人', value: header.WorkerName },
    ],
    approve: ({ Id, ModifiedCount, SheetNo, BranchId, VoucherNo = '' }) =>
      piSheet.approvePISheet({ Id, ModifiedCount, SheetNo, BranchId, VoucherNo }),
    action: {
      text: '一键调价',
      icon: BadgeJapaneseYen,
      // All conditions must hold. Where `isZB()` is true any branch will do, otherwise only a
      // receipt of the session's own branch.
      isOffered: ({ header }, { hasAdjustPrice }) =>
        hasAdjustPrice &&
        session.isGenerateAdjustment &&
        !isRt() &&
        (isZB() || header.BranchId === session.branchId),
      run: adjustPrices,
    },
    line: TradedLine,
    // Keys after the spread replace those of the ticket. The warehouse is printed only for Quaden,
    // and one without a name leaves just the label.
    ticket: (sheet) => ({
      printData: {
        ...receivedTicket(sheet),
        orderType: '采购收货: ',
        ...(isQuaden() && { warehouseName: `收货仓库：${sheet.header.WarehouseName ?? ''}` }),
      },
      templateVersion: 1,
    }),
  },
  success: {
    title: '审核成功',
    facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
    ways: ['again', 'print'],
  },
} satisfies SheetFamily<piSheet.ReceiptHeader>

/** Tells the gifts too. */
function receivedTicket(sheet: StoredSheet<piSheet.ReceiptHeader>) {
  const ticket = purchaseTicket('PI', sheet)
  // Gifts are matched to the ticket by position, so `purchaseTicket` has to keep one entry for
  // each line, in the same order. Gifts of 1, undefined and 2 become [1, 0, 2].
  const gifts = sheet.lines.map(({ OtherQty = 0 }) => OtherQty)
  return {
    ...ticket,
    listData: ticket.listData.map((entry, index) => ({ ...entry, OtherQty: gifts[index] })),
  }
}

/** Begins a price adjustment with the goods that have come. */
function adjustPrices({ header }: StoredSheet) {
  addPoint('采购收货单-一键调价')
  const { Id, BranchId, BranchName } = header
  // With the grant the type is 1 + 2 + 8 = 11; without it the purchase price drops out and 10 is
  // left. The branch -1 stands for all stores.
  open('pages/pageAdjust/addProduct/addProduct', {
    // Sums of purchase price 1, sale price 2 and member price 8.
    addAdjustType: session.hasInPriceGrant ? 11 : 10,
    selectedBranches: [
      isZB() ? { BranchId: -1, BranchName: '所有门店' } : { BranchId, BranchName },
    ],
    receiveSheetId: Id,
    isOffered: true,
  })
}
