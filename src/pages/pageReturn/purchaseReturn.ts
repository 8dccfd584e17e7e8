/*
 * Describes the purchase return as a SheetFamily for the shared sheet screens. It is one constant
 * built on loading, so whatever depends on the edition is asked inside its functions, when the
 * session is known. A return may quote a receipt by its VoucherNo, which closes the search for
 * goods, is stored with the record and goes along with the older approval. Missing stock is asked
 * about by shortage before a varsen approval, and elsewhere after the back end has answered with a
 * warning.
 */
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { isQuaden, isVarsen } from '@/common/edition'
import { purchaseList, purchaseTicket } from '@/kit/purchase/documents'
import PurchaseAmount from '@/kit/purchase/PurchaseAmount.vue'
import PurchasePrice from '@/kit/purchase/PurchasePrice.vue'
import TradedLine from '@/kit/purchase/TradedLine.vue'
import { purchaseTrade, writePurchaseLine } from '@/kit/purchase/trade'
import GiftInput from '@/kit/sheet/cart/inputs/GiftInput.vue'
import PackedQuantity from '@/kit/sheet/cart/inputs/PackedQuantity.vue'
import ProductionDateInput from '@/kit/sheet/cart/inputs/ProductionDateInput.vue'
import type { SheetFamily, StoredSheet } from '@/kit/sheet/family'
import { changeSet, flatRecord, withoutDashes } from '@/kit/sheet/save'
import * as roSheet from '@/services/roSheet'

const area = 'pages/pageReturn'

/** The older back end warns of what speaks against an approval. */
const WARNING = 4

/**
 * Stands apart from the family's routes because only returns have this screen, on which a receipt
 * is picked.
 */
export const quoteRoute = `${area}/quoteReceiveOrder/quoteReceiveOrder`

export const purchaseReturn = {
  code: 'RO',
  name: '退货单',
  routes: {
    list: `${area}/returnOrderList/returnOrderList`,
    query: `${area}/returnGoodsQuery/returnGoodsQuery`,
    form: `${area}/returnGoodsAdd/returnGoodsAdd`,
    cart: `${area}/returnGoodsCommit/returnGoodsCommit`,
    detail: `${area}/checkReturnDetail/checkReturnDetail`,
    success: `${area}/returnSuccess/returnSuccess`,
  },
  points: {
    list: '退货单单据列表',
    query: '退货单单据查询条件',
    cart: '退货单-选择商品',
    detail: '退货单详情',
    success: '退货单成功页',
  },
  list: {
    ...purchaseList,
    load: roSheet.getROSheetList,
    remove: roSheet.deleteROSheet,
    staysAfterRefusal: true,
  },
  lines: {
    ...purchaseTrade,
    search: {
      // The header's branch and supplier come after the query, so they win over fields of the same
      // name in it.
      find: (query, { BranchId, VendorId }) =>
        roSheet.queryROItems({ ...query, BranchId, VendorId }),
      entries: ['scan', 'voice', 'photo'],
      // An empty number counts as no quote, just like a missing one, and leaves the search open.
      isClosed: ({ VoucherNo }) => Boolean(VoucherNo),
    },
    staysWith: 'gifts',
    inputs: () => [PackedQuantity, PurchasePrice, PurchaseAmount, GiftInput, ProductionDateInput],
  },
  saving: {
    load: roSheet.getROSheetDetails,
    add: roSheet.addROSheet,
    edit: roSheet.editROSheet,
    words: { save: '保存单据' },
    forgetsQuotes: true,
    // Both forms share the supplier, the memo and the quoted number, which is sent as an empty
    // text where there is none. Varsen takes a flat record with worker, warehouse and change
    // count, the others a set of changes with the total amount. writePurchaseLine writes the lines
    // in either case.
    record(draft) {
      const { VendorId, WorkerId, WarehouseId, Memo } = draft.header
      const { VoucherNo = '', ModifiedCount = 0 } = draft.header
      const own = { VendorId, Memo, VoucherNo }
      return isVarsen()
        ? flatRecord(draft, { ...own, WorkerId, ModifiedCount, WarehouseId }, writePurchaseLine)
        : changeSet(draft, { ...own, Amount: draft.amount }, writePurchaseLine)
    },
  },
  detail: {
    // The quoted receipt, the warehouse and the handling person are left out as whole rows where
    // they do not apply, instead of standing there empty.
    facts: (header) => [
      { label: '退货单号', value: header.SheetNo },
      ...(header.VoucherNo ? [{ label: '引用收货单号', value: header.VoucherNo }] : []),
      { label: '门店', value: header.BranchName },
      ...(isQuaden() ? [{ label: '仓库', value: header.WarehouseName }] : []),
      { label: '供应商', value: header.VendorName },
      ...(isVarsen() ? [{ label: '经手人', value: header.WorkerName }] : []),
    ],
    line: TradedLine,
    doubt: shortage,
    // For the older back end isCheck starts at 1, which lets it answer with a warning. After the
    // operator has agreed, the same call is repeated with 0. Varsen has put its question
    // beforehand and needs no such flag. The sheet number is sent without dashes, so RO1-2 would
    // become RO12.
    approve: ({ Id, ModifiedCount, SheetNo, BranchId, VoucherNo = '' }, isConfirmed) =>
      roSheet.approveROSheet(
        isVarsen()
          ? { Id, ModifiedCount }
          : {
              Id,
              ModifiedCount,
              SheetNo: withoutDashes(SheetNo),
              BranchId,
              VoucherNo,
              isCheck: isConfirmed ? 0 : 1,
            },
      ),
    // Only this code leads to a question and a second attempt. With varsen a Code of 4 is no
    // warning.
    isWarning: ({ Code }) => !isVarsen() && Code === WARNING,
    // orderType comes after the shared ticket data, so it replaces one that is set there.
    ticket: (sheet) => ({
      printData: { ...purchaseTicket('RO', sheet), orderType: '采购退货: ' },
      templateVersion: 1,
    }),
  },
  success: {
    title: '审核成功',
    facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
    ways: ['detail', 'again', 'print'],
  },
} satisfies SheetFamily<roSheet.ReturnHeader>

/** The newer back end leaves it to the app to ask about goods that are out of stock. */
function shortage({ lines }: StoredSheet) {
  // Goods of pack type P are passed over. The stock is compared with zero and not with the
  // quantity that goes back, so 0 and -2 count as out while 3 does not.
  const isOut = (line: DocumentLine) => line.ItemPackType !== 'P' && toNumber(line.StockQty) <= 0
  // The first such line is enough, and the question names that one alone. Undefined means there is
  // nothing to ask.
  const short = isVarsen() ? lines.find(isOut) : undefined
  return short && `商品【${short.ItemName}】库存数量不足以本次出库！请确认是否继续审核？`
}
